#include "engine/base/Ref.h"

#include <vector>

namespace engine
{
namespace
{

// Both outlive every static that still refers to something at the end of the program.
std::vector<uint32_t>& Lives()
{
    static auto* lives = new std::vector<uint32_t>{0};
    return *lives;
}

std::vector<uint32_t>& FreePlaces()
{
    static auto* places = new std::vector<uint32_t>;
    return *places;
}

// One to one over 32 bits, so that ids stay unique, yet neighbours differ in every bit.
uint32_t Mix(uint32_t value)
{
    value = (value ^ (value >> 16)) * 0x7feb352du;
    value = (value ^ (value >> 15)) * 0x846ca68bu;
    return value ^ (value >> 16);
}

uint32_t s_LastInstance = 0;

} // namespace

const uint32_t* detail::g_Lives = Lives().data();

Referable::Referable() : m_InstanceId(static_cast<int>(Mix(++s_LastInstance)))
{
    if (FreePlaces().empty()) {
        m_Place = static_cast<uint32_t>(Lives().size());
        Lives().push_back(1);
        detail::g_Lives = Lives().data();
    }
    else {
        m_Place = FreePlaces().back();
        FreePlaces().pop_back();
    }
}

Referable::~Referable()
{
    Retire();
}

void Referable::Retire()
{
    if (!m_Place)
        return;
    ++Lives()[m_Place];
    FreePlaces().push_back(m_Place);
    m_Place = 0;
}

} // namespace engine

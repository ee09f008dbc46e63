/*
 * Makes one instance of each registered procedure and passes every frame's step to the current
 * one. Registration fills a table of makers by name; the first update after the start makes them
 * all, initialises them and enters the one that the entrance entry names. From then on control
 * moves through Change, until Shutdown leaves the current one and destroys them all.
 */
#include "framework/procedures/ProcedureComponent.h"

#include <stdexcept>

#include "engine/scene/Fields.h"
#include "framework/procedures/Procedure.h"

namespace framework
{

REGISTER_COMPONENT(ProcedureComponent);

namespace
{

// A local static, because registrations run while statics are still being initialised and the map
// has to exist by the first of them.
std::map<std::string, ProcedureComponent::Make>& Types()
{
    static std::map<std::string, ProcedureComponent::Make> types;
    return types;
}

} // namespace

int ProcedureComponent::Register(const std::string& name, Make make)
{
    Types()[name] = make;
    return 0;
}

ProcedureComponent::~ProcedureComponent() = default;

void ProcedureComponent::Describe(engine::Fields& f)
{
    f("entrance", m_Entrance);
}

void ProcedureComponent::SetData(const std::string& name, int64_t value)
{
    m_Data[name] = value;
}

int64_t ProcedureComponent::GetData(const std::string& name) const
{
    const auto found = m_Data.find(name);
    return found == m_Data.end() ? 0 : found->second;
}

int64_t ProcedureComponent::TakeData(const std::string& name)
{
    const int64_t value = GetData(name);
    m_Data.erase(name);
    return value;
}

void ProcedureComponent::Change(std::type_index next)
{
    // Looked up before the leave step: an unknown type throws here, and the current procedure
    // stays as it is.
    Procedure& entered = *m_Procedures.at(next);
    if (m_Current)
        m_Current->OnLeave(false);
    m_Current = &entered;
    m_Current->OnEnter();
}

void ProcedureComponent::Update(float elapsed, float realElapsed)
{
    if (m_Current) {
        m_Current->OnUpdate(elapsed, realElapsed);
        return;
    }
    // The first frame belongs to the start steps of the first scene, which bind the services.
    if (!m_Ready || m_Entrance.empty())
        return;
    // OnInit runs for all of them before any is entered, so the entrance's OnEnter can already
    // change to another.
    for (const auto& [name, make] : Types()) {
        std::unique_ptr<Procedure> procedure = make();
        Procedure& made = *procedure;
        m_Procedures.emplace(typeid(made), std::move(procedure));
        made.m_Machine = this;
        made.OnInit();
        if (name == m_Entrance)
            m_Current = &made;
    }
    if (!m_Current)
        throw std::runtime_error("there is no entrance procedure '" + m_Entrance + "'");
    m_Current->OnEnter();
}

void ProcedureComponent::Shutdown()
{
    if (m_Current)
        m_Current->OnLeave(true);
    m_Current = nullptr;
    for (const auto& [type, procedure] : m_Procedures)
        procedure->OnDestroy();
    m_Procedures.clear();
    // With no current procedure and the entrance still set, one more Update would make them all
    // again.
    m_Entrance.clear();
}

} // namespace framework

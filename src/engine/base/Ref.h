#pragma once

#include <concepts>
#include <cstdint>
#include <type_traits>

namespace engine
{

// What a Ref can point at. Each living one has a place in a table, and the place remembers how often it was reused.
class Referable
{
public:
    Referable();
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable();

    // Unique among the living, the same for the whole life, pooled uses included. The numbers are well mixed: code
    // spreads work over frames by their remainder.
    int InstanceId() const { return m_InstanceId; }

protected:
    // From here on every Ref to this reads as empty.
    void Retire();

private:
    template <class>
    friend class Ref;

    uint32_t m_Place;
    int m_InstanceId;
};

// A reference to something owned elsewhere. It reads as empty once the target is destroyed, so test it before use and
// keep no raw pointer across frames.
template <class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(U* target) : m_Target(target)
    {
        if (target)
            Remember(*target);
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : m_Target(other.m_Target), m_Place(other.m_Place), m_Life(other.m_Life)
    {
    }

    T* Get() const { return IsAlive() ? m_Target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return IsAlive(); }

    // Two references are the same when they were made from the same thing, also after its death.
    bool operator==(const Ref& other) const { return m_Place == other.m_Place && m_Life == other.m_Life; }
    bool operator==(const T* target) const { return Get() == target; }

private:
    template <class>
    friend class Ref;

    void Remember(const Referable& target);
    bool IsAlive() const;

    T* m_Target = nullptr;
    uint32_t m_Place = 0;
    uint32_t m_Life = 0;
};

namespace detail
{
// Life number of each place; 0 is the place of the empty reference.
extern const uint32_t* g_Lives;
} // namespace detail

template <class T>
void Ref<T>::Remember(const Referable& target)
{
    m_Place = target.m_Place;
    m_Life = m_Place ? detail::g_Lives[m_Place] : 0;
    if (!m_Place)
        m_Target = nullptr;
}

template <class T>
bool Ref<T>::IsAlive() const
{
    return m_Place && detail::g_Lives[m_Place] == m_Life;
}

} // namespace engine

#pragma once

#include <any>
#include <type_traits>

namespace framework
{

// Whatever a caller hands along with a request: a number, a text, a record, an object. Whoever made a request recognises
// its own answer by it.
class UserData
{
public:
    UserData() = default;
    template <class T>
        requires(!std::is_same_v<std::remove_cvref_t<T>, UserData>)
    UserData(T&& value) : m_Value(std::forward<T>(value))
    {
        if constexpr (std::is_pointer_v<std::remove_cvref_t<T>>)
            m_Identity = std::any_cast<std::remove_cvref_t<T>>(m_Value);
    }

    bool IsEmpty() const { return !m_Value.has_value(); }

    // The value if it has exactly this type, or none.
    template <class T>
    const T* As() const
    {
        return std::any_cast<T>(&m_Value);
    }
    template <class T>
    T Or(T otherwise) const
    {
        const T* value = As<T>();
        return value ? *value : otherwise;
    }

    // Whether this very object was handed along.
    bool Is(const void* requester) const { return m_Identity == requester && requester; }

private:
    std::any m_Value;
    const void* m_Identity = nullptr;
};

} // namespace framework

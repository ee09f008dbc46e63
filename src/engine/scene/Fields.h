#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include <nlohmann/json_fwd.hpp>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine
{

using Json = nlohmann::ordered_json;
class SpriteRef;

// What a component offers to templates, named once in its Describe:
//
//   void WaveForm::Describe(Fields& f)
//   {
//       f("m_WaveText", m_WaveText);           // an object, a component, a number, a text, a colour, a list of them
//       f.Optional("m_WaveBg", m_WaveBg);      // a reference that a template may leave out
//       f("Skip", &WaveForm::Skip);            // an operation for `tap:`, with an integer if it takes one
//   }
//
// A reference finds the object of the field's own name below the component, or the path that the template gives:
// from the component's object ("Bar/Fill", "." for itself), or from the template's root ("/Panel/Bar").
class Fields
{
public:
    using Operation = std::function<void(int)>;

    // Fills the fields of a component. What the template names and nobody offers is warned about.
    static void Fill(Component& component, const Json& values, SceneObject& root, std::string_view source);

    // An operation by name, or none.
    static Operation FindOperation(Component& component, std::string_view name);

    template <class T>
    void operator()(std::string_view name, T& value)
    {
        if (!m_Values)
            return;
        if (const Json* json = Find(name))
            Read(*json, value);
        else
            Default(name, value);
    }

    template <class T>
    void Optional(std::string_view name, T& value)
    {
        m_Optional = true;
        (*this)(name, value);
        m_Optional = false;
    }

    template <class C>
    void operator()(std::string_view name, void (C::*operation)())
    {
        if (name == m_Operation)
            m_Found = [self = Ref<C>(static_cast<C*>(&m_Component)), operation](int) {
                if (self)
                    ((*self).*operation)();
            };
    }
    template <class C>
    void operator()(std::string_view name, void (C::*operation)(int))
    {
        if (name == m_Operation)
            m_Found = [self = Ref<C>(static_cast<C*>(&m_Component)), operation](int argument) {
                if (self)
                    ((*self).*operation)(argument);
            };
    }

private:
    explicit Fields(Component& component) : m_Component(component) {}

    const Json* Find(std::string_view name);
    SceneObject* Object(const std::string& path) const;
    void NotFound(std::string_view what) const;

    void Read(const Json& json, bool& value) const;
    void Read(const Json& json, int& value) const;
    void Read(const Json& json, float& value) const;
    void Read(const Json& json, double& value) const;
    void Read(const Json& json, std::string& value) const;
    void Read(const Json& json, Vec2& value) const;
    void Read(const Json& json, Vec3& value) const;
    void Read(const Json& json, Color& value) const;
    void Read(const Json& json, Json& value) const;
    void Read(const Json& json, SpriteRef& value) const; // by its path below content/art

    template <class T>
        requires std::is_enum_v<T>
    void Read(const Json& json, T& value) const
    {
        int number = static_cast<int>(value);
        Read(json, number);
        value = static_cast<T>(number);
    }

    template <class T>
    void Read(const Json& json, Ref<T>& value) const
    {
        std::string path;
        Read(json, path);
        if (!path.empty())
            value = Resolve<T>(Object(path), path);
    }

    template <class T>
    void Read(const Json& json, std::vector<T>& value) const
    {
        value.assign(Size(json), T());
        for (size_t i = 0; i < value.size(); ++i)
            Read(At(json, i), value[i]);
    }

    template <class T>
    void Default(std::string_view, T&) const
    {
    }
    template <class T>
    void Default(std::string_view name, Ref<T>& value) const
    {
        value = Resolve<T>(m_Component.Object().FindDeep(name), name);
    }

    template <class T>
    T* Resolve(SceneObject* object, std::string_view name) const
    {
        T* found = nullptr;
        if constexpr (std::is_same_v<T, SceneObject>)
            found = object;
        else if (object)
            found = object->Get<T>();
        if (!found && !m_Optional)
            NotFound(name);
        return found;
    }

    static size_t Size(const Json& json);
    static const Json& At(const Json& json, size_t index);

    Component& m_Component;
    const Json* m_Values = nullptr;
    SceneObject* m_Root = nullptr;
    std::string_view m_Source;
    std::vector<std::string_view> m_Known;
    bool m_Optional = false;

    std::string_view m_Operation;
    Operation m_Found;
};

// "#rrggbb" or "#rrggbbaa"; anything else leaves the colour and answers false.
bool ParseColor(std::string_view text, Color& color);

} // namespace engine

#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

// What instances are made of (Template.h).
struct TemplateNode;
using Template = std::shared_ptr<const TemplateNode>;

// A named thing in the one tree that holds battlefield and screens. It owns its children and components.
class SceneObject final : public Referable
{
public:
    // Without a parent the object stands at the top of the world.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    ~SceneObject() override;

    // A copy as the template describes this object, with its whole subtree. A copy of an inactive object is inactive.
    SceneObject& Copy(SceneObject* parent) const;

    // Destroys the object with everything below it: references to it read empty at once, it leaves its parent at once,
    // and its memory lives to the end of the frame.
    void Destroy();

    // Raised first, while all is still in place: whoever has lent something to the object or below can take it away.
    static inline Event<const SceneObject&> OnDestroying;

    const std::string& Name() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }

    // Runs the enable or disable steps of everything below before it returns.
    void SetActive(bool active);
    bool IsActiveSelf() const { return m_ActiveSelf; }
    bool IsActive() const { return m_Active; } // with all its parents

    // --- tree -------------------------------------------------------------------------------------------------------

    SceneObject* Parent() const { return m_Parent; }
    // Keeps the place relative to the parent, or the place in the world. Without a parent: to the top of the world.
    void SetParent(SceneObject* parent, bool keepWorldPlace = false);

    size_t ChildCount() const { return m_Children.size(); }
    SceneObject& Child(size_t index) const { return *m_Children[index]; }
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return m_Children; }

    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index); // too large means last
    void MoveToFront() { SetSiblingIndex(~size_t(0)); }

    // A child by name or path ("BloodNum/Canvas"); the first of that name at any depth.
    SceneObject* Find(std::string_view path) const;
    SceneObject* FindDeep(std::string_view name) const;
    std::string Path() const;

    // --- components -------------------------------------------------------------------------------------------------

    template <std::derived_from<Component> T>
    T& Add()
    {
        auto made = std::make_unique<T>();
        T& component = *made;
        Adopt(std::move(made), {!std::is_same_v<decltype(&T::OnStep), decltype(&Component::OnStep)>,
                                !std::is_same_v<decltype(&T::OnAnimate), decltype(&Component::OnAnimate)>,
                                !std::is_same_v<decltype(&T::OnLateStep), decltype(&Component::OnLateStep)>});
        return component;
    }

    // The first component of a type or interface: on the object, on it or below (in the order of the tree), on it or
    // above. Inactive objects count where the name does not say otherwise.
    template <class T>
    T* Get() const
    {
        for (const auto& component : m_Components)
            if (T* found = dynamic_cast<T*>(component.get()))
                return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T>
    T* GetBelow() const
    {
        if (T* found = Get<T>())
            return found;
        for (const auto& child : m_Children)
            if (T* found = child->GetBelow<T>())
                return found;
        return nullptr;
    }
    template <class T>
    T* GetAbove() const
    {
        for (const SceneObject* object = this; object; object = object->m_Parent)
            if (T* found = object->Get<T>())
                return found;
        return nullptr;
    }
    // Calls back for every component of a type, here and below, inactive objects included.
    template <class T, class Visit>
    void ForEachBelow(const Visit& visit) const
    {
        for (const auto& component : m_Components)
            if (T* found = dynamic_cast<T*>(component.get()))
                visit(*found);
        for (const auto& child : m_Children)
            child->ForEachBelow<T>(visit);
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_Components; }

    // This object and everything below it, parents first.
    template <class Visit>
    void ForEach(const Visit& visit) const
    {
        visit(*this);
        for (const auto& child : m_Children)
            child->ForEach(visit);
    }

    // --- place ------------------------------------------------------------------------------------------------------

    Vec3 LocalPosition() const { return m_Position; }
    Quat LocalRotation() const { return m_Rotation; }
    Vec3 LocalScale() const { return m_Scale; }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalScale(Vec3 scale);

    Vec3 Position() const { return WorldMatrix().origin; }
    void SetPosition(Vec3 position);
    const Matrix& WorldMatrix() const;

    // The rectangle of an object on a screen; none for things of the world.
    RectTransform* Rect() const { return m_Rect.get(); }
    RectTransform& AddRect();

private:
    friend class RectTransform;
    friend class World;
    friend class TemplateBuilder;

    explicit SceneObject(std::string name);

    void Adopt(std::unique_ptr<Component> component, std::array<bool, Component::StepKinds> hasStep);
    void Attach(std::unique_ptr<SceneObject> child);
    std::unique_ptr<SceneObject> Detach();
    void ActivityChanged();
    void PlaceChanged();
    void RetireAll();

    std::string m_Name;
    SceneObject* m_Parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> m_Children;
    std::vector<std::unique_ptr<Component>> m_Components;
    std::unique_ptr<RectTransform> m_Rect;
    Template m_Template;

    Vec3 m_Position, m_Scale{1, 1, 1};
    Quat m_Rotation;
    mutable Matrix m_World;
    mutable bool m_WorldValid = false;

    bool m_ActiveSelf = true, m_Active = false, m_Destroyed = false;
};

// Knows how to make the components that templates name. A component's source file registers it:
// `REGISTER_COMPONENT(MeatGenerationUI);` inside its namespace.
class ComponentTypes
{
public:
    using Make = Component& (*)(SceneObject&);

    static int Register(std::string_view name, Make make);
    static Make Find(std::string_view name);
    static std::vector<std::string_view> Names();
};

#define REGISTER_COMPONENT(Type)                                                                                       \
    [[maybe_unused]] static const int s_##Type##Registered = ::engine::ComponentTypes::Register(                       \
        #Type, [](::engine::SceneObject& object) -> ::engine::Component& { return object.Add<Type>(); })

} // namespace engine

#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "framework/run/UserData.h"

namespace framework
{

// The behaviour of an entity: a pooled instance of a template, shown under a serial id and hidden again. It keeps every
// field between two shows, so the show step sets what matters and the hide step lets go of what it holds.
class EntityLogic : public engine::Component
{
public:
    virtual void OnInit(const UserData&) {}
    virtual void OnRecycle() {}
    virtual void OnShow(const UserData&) {}
    virtual void OnHide(bool /*isShutdown*/, const UserData&) {}
    virtual void OnUpdate(float /*elapsed*/, float /*realElapsed*/) {}

    // The id of this show; 0 while the instance waits in its pool.
    int EntityId() const { return m_Id; }
    const std::string& EntityAssetName() const { return m_Asset; }
    const std::string& EntityGroupName() const { return m_Group; }
    const UserData& ShowData() const { return m_Data; }
    bool IsAvailable() const { return m_Id != 0; } // between show and hide

private:
    friend class EntityComponent;

    int m_Id = 0;
    uint32_t m_ShownIn = 0; // the frame
    std::string m_Asset, m_Group;
    UserData m_Data;
};

// A reference to one show of an entity. A unit that has died stays readable, so that attackers can still ask where it
// stood; once its instance is shown again, as somebody else, the reference is empty.
template <class T>
class EntityRef
{
public:
    EntityRef() = default;
    EntityRef(T* target, int id) : m_Target(target), m_Id(id) {}

    T* Get() const
    {
        T* target = m_Target.Get();
        const EntityLogic* entity = target ? target->Object().template Get<EntityLogic>() : nullptr;
        return entity && entity->EntityId() != 0 && entity->EntityId() != m_Id ? nullptr : target;
    }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get(); }
    bool operator==(const EntityRef&) const = default;

private:
    engine::Ref<T> m_Target;
    int m_Id = 0;
};

} // namespace framework

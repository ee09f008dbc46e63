#pragma once

#include "core/GameEntry.h"

#include <memory>

namespace Corvane
{

// What an entity is shown with. The caller takes a serial id, fills a record, and shows it.
struct EntityData
{
    EntityData(int entityId, int typeId) : Id(entityId), TypeId(typeId) {}
    virtual ~EntityData() = default;

    const int Id;     // the serial id of this show
    const int TypeId; // the row of the table Entity that names the template

    engine::Vec3 Position; // local, like the other two
    engine::Quat Rotation;
    engine::Vec3 Scale{1, 1, 1};
    engine::Ref<engine::SceneObject> ParentTransform; // below which it is placed, if any
};

// The base of all that comes and goes: units and shots, flying rewards, figures and pages. It places itself as its
// record says. Nothing is ever destroyed: it is shown under a fresh id and hidden again.
class Entity : public framework::EntityLogic
{
public:
    int Id() const { return EntityId(); }

    // −1, −2, … for the life of the process. Take one first: it can be hidden by it at once.
    static int GenerateSerialId() { return --s_SerialId; }

    // Its template says what it is.
    static void Show(const char* group, int priority, std::shared_ptr<EntityData> data);

    static Entity* GetGameEntity(int entityId);
    static void HideEntity(Entity& entity) { GameEntry::Entity->HideEntity(entity); }

    // Attackers and victims know each other by the names of their objects.
    static Entity* Find(const std::string& name);

    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

protected:
    virtual bool IsBelowParent() const { return true; } // what flies only starts there

    // The record of this show, if it is of that kind.
    template <class Data>
    std::shared_ptr<const Data> GetData() const
    {
        return std::dynamic_pointer_cast<const Data>(m_EntityData);
    }

    std::shared_ptr<EntityData> m_EntityData; // none while hidden, or after a show with something else

private:
    static inline int s_SerialId = 0;
};

} // namespace Corvane

#pragma once

#include "framework/entities/EntityLogic.h"
#include "framework/run/PutAway.h"
#include "framework/run/Service.h"

#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace framework
{

// Shows and hides pooled things by serial id. A thing appears in the frame after its request, in the order of the
// requests. Its hide step runs inside the hiding call; from then on the id is unknown, and from the next frame on the
// instance can be shown again.
class EntityComponent : public Service
{
public:
    template <class Logic>
    void ShowEntity(int id, const std::string& asset, const std::string& group, int priority, UserData userData)
    {
        ShowEntity(id, [](engine::SceneObject& object) -> EntityLogic& { return object.GetOrAdd<Logic>(); }, asset,
                   group, priority, std::move(userData));
    }

    // Entities placed below this one are hidden first, as they are before any other object dies that they stand under.
    // An id that is still loading never appears.
    void HideEntity(int id, const UserData& userData = {});
    void HideEntity(EntityLogic& entity, const UserData& userData = {}) { HideEntity(entity.EntityId(), userData); }
    void HideAllLoadingEntities();
    void HideAllLoadedEntities();

    // The player goes where others live: what is hidden and shows pictures of an age gives back its memory, and what is
    // still shown does so once it is hidden.
    void LeaveAge();

    bool HasEntity(int id) const;
    bool IsLoadingEntity(int id) const;
    EntityLogic* GetEntity(int id) const;
    // In the order in which they were shown; a copy, since hides inside the walk change the original.
    std::vector<engine::Ref<EntityLogic>> GetAllLoadedEntities() const;
    int EntityCount(const std::string& group) const;
    std::vector<std::string> GroupNames() const;
    bool HasGroup(const std::string& group) const;

    void ShowRequested(); // the frame's step that shows what was asked for
    void Update(float elapsed, float realElapsed);

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void Shutdown() override;

private:
    using MakeLogic = EntityLogic& (*)(engine::SceneObject&);
    struct Request
    {
        int id;
        MakeLogic logic;
        std::string asset, group;
        UserData userData;
        engine::Template entity; // once it is loaded
        uint32_t frame;          // of the request
    };

    void ShowEntity(int id, MakeLogic logic, const std::string& asset, const std::string& group, int priority,
                    UserData userData);
    void Show(const Request& request);
    static bool HasLostBearer(const EntityLogic& entity, uint32_t since);
    void Hide(EntityLogic& entity, bool isShutdown, const UserData& userData);
    void HideEntitiesBelow(const engine::SceneObject& object, const UserData& userData);
    engine::SceneObject& Root(const std::string& group);

    std::vector<std::string> m_GroupNames;
    std::unordered_map<std::string, engine::Ref<engine::SceneObject>> m_Roots;
    std::deque<Request> m_Requests; // in the order in which they were made
    std::unordered_map<int, engine::Ref<EntityLogic>> m_Shown;
    std::vector<engine::Ref<EntityLogic>> m_InOrder, m_Stepped;
    PutAway<EntityLogic> m_JustHidden;
    std::unordered_map<std::string, std::vector<engine::Ref<EntityLogic>>> m_Pools; // by template
};

} // namespace framework

/*
 * Takes an entity from request to pool and back. ShowEntity queues a request, ShowRequested turns
 * the oldest ready ones into shown instances, and Hide takes an instance out of the shown lists
 * and puts it into m_JustHidden. The next ShowRequested recycles it from there into the pool of
 * its template, or destroys it if that template is not ready at hand. Game code runs inside most
 * of these steps and may show, hide or destroy entities itself, so the walks use copies and check
 * each reference again.
 */
#include "framework/entities/EntityComponent.h"

#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Tween.h"
#include "framework/assets/ResourceComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/events/Events.h"
#include "framework/run/Service.h"

#include <algorithm>

namespace framework
{

REGISTER_COMPONENT(EntityComponent);

using engine::Ref;
using engine::SceneObject;

void EntityComponent::Describe(engine::Fields& f)
{
    f("groups", m_GroupNames);
}

void EntityComponent::OnCreated()
{
    Service::OnCreated();
    // Entities standing under a dying object are hidden first. Hide moves them to their group's
    // root, so they are not destroyed along with it.
    m_Events += SceneObject::OnDestroying.Subscribe([this](const SceneObject& object) { HideEntitiesBelow(object, {}); });
}

void EntityComponent::ShowEntity(int id, MakeLogic logic, const std::string& asset, const std::string& group, int,
                                 UserData userData)
{
    // A hide step that asks for a new entity while the run ends gets none.
    if (IsShuttingDown())
        return;
    if (!HasGroup(group)) {
        engine::Log::Error("Can not show entity '{0}': there is no group '{1}'.", asset, group);
        return;
    }
    ResourceComponent& resources = *Find<ResourceComponent>();
    const engine::Template known = resources.LoadedTemplate(asset);
    // Queued at once, even without a template, so that the request keeps its place in the order
    // while the asset is read.
    m_Requests.push_back({id, logic, asset, group, std::move(userData), known, engine::Clock::Frame()});
    if (known)
        return;

    resources.LoadTemplate(
        asset,
        [this, id](const engine::Template& entity) {
            // If HideEntity has withdrawn the request in the meantime, no id matches and the
            // template is simply not used.
            for (Request& request : m_Requests)
                if (request.id == id)
                    request.entity = entity;
        },
        [this, id, asset](const std::string& error) {
            engine::Assets::Report(asset, error);
            // A failed request has to leave the queue, or it would hold up those behind it for
            // good.
            std::erase_if(m_Requests, [id](const Request& request) { return request.id == id; });
        });
}

void EntityComponent::ShowRequested()
{
    for (const Ref<EntityLogic>& entity : m_JustHidden.Take()) {
        engine::World::Guard(*entity, [&] { entity->OnRecycle(); });
        // One with big pictures of its own, as a map, or of an age that was left would keep them in memory; it is read
        // and made anew.
        if (Find<ResourceComponent>()->LoadedTemplate(entity->m_Asset))
            m_Pools[entity->m_Asset].push_back(entity);
        else
            entity->Object().Destroy();
    }
    // What is asked for in this frame, by a show too, appears in the next one. What is still being read holds up what was
    // asked for later.
    while (!m_Requests.empty() && m_Requests.front().entity && m_Requests.front().frame != engine::Clock::Frame()) {
        // Taken out of the queue before Show, whose game code may add or erase requests. Example:
        // A and B are asked for in frame 10 and only B is loaded. In frame 11 A stops the loop;
        // once A is read, A and B appear in that order.
        const Request request = std::move(m_Requests.front());
        m_Requests.pop_front();
        Show(request);
    }
}

void EntityComponent::Show(const Request& request)
{
    auto& pool = m_Pools[request.asset];
    // Pooled instances may have been destroyed while they waited. Their empty references go first,
    // so that an empty pool really means a new instance is needed.
    std::erase_if(pool, [](const Ref<EntityLogic>& entity) { return !entity; });
    EntityLogic* entity = nullptr;
    const bool isNew = pool.empty();
    if (isNew) {
        SceneObject& object = engine::Instantiate(request.entity, &Root(request.group), false);
        entity = &request.logic(object);
        entity->m_Asset = request.asset;
    }
    else {
        entity = pool.back().Get();
        pool.pop_back();
        entity->Object().SetParent(&Root(request.group));
    }
    // Id, group and data are set and the entity is listed before it becomes active, so OnInit and
    // OnShow can already use them and find it by its id.
    entity->m_Id = request.id;
    entity->m_ShownIn = engine::Clock::Frame();
    entity->m_Group = request.group;
    entity->m_Data = request.userData;
    m_Shown[request.id] = entity;
    m_InOrder.push_back(entity);

    // OnInit or OnShow may hide or destroy the entity. Then this reference is empty or the id has
    // changed, and neither the check below nor EntityShown may follow.
    const Ref<EntityLogic> shown = entity;
    entity->Object().SetActive(true);
    engine::World::Guard(*entity, [&] {
        if (isNew)
            entity->OnInit(request.userData);
        entity->OnShow(request.userData);
    });
    if (!shown || shown->m_Id != request.id)
        return;
    if (HasLostBearer(*shown, request.frame))
        Hide(*shown, false, {});
    else
        Find<EventComponent>()->Fire(EntityShown{request.id, shown, request.userData});
}

// Whether an entity has placed itself under another one that was hidden since; by now that may be somebody else.
bool EntityComponent::HasLostBearer(const EntityLogic& entity, uint32_t since)
{
    // Looks at each ancestor, not just the parent. An id of 0 means the bearer is hidden. For a
    // request made in frame 10, a bearer shown in frame 12 is taken for another show of a reused
    // instance, while one shown in frame 10 or before still counts.
    for (const SceneObject* object = entity.Object().Parent(); object; object = object->Parent())
        if (const auto* bearer = object->Get<EntityLogic>(); bearer && (!bearer->m_Id || bearer->m_ShownIn > since))
            return true;
    return false;
}

void EntityComponent::HideEntity(int id, const UserData& userData)
{
    // Withdraws requests that still wait, loaded or not, and then hides the entity if it is shown.
    std::erase_if(m_Requests, [id](const Request& request) { return request.id == id; });
    if (EntityLogic* entity = GetEntity(id))
        Hide(*entity, false, userData);
}

void EntityComponent::Hide(EntityLogic& entity, bool isShutdown, const UserData& userData)
{
    // Copied, since the member is cleared before EntityHidden needs it. Leaving the lists before
    // OnHide makes the id unknown there, so a hide of the same id inside it does not run this
    // twice.
    const int id = entity.m_Id;
    m_Shown.erase(id);
    std::erase(m_InOrder, Ref<EntityLogic>(&entity));
    // Passengers are hidden before their bearer. At shutdown this is left out, as Shutdown goes
    // through the shown entities itself.
    if (!isShutdown)
        HideEntitiesBelow(entity.Object(), userData);

    engine::World::Guard(entity, [&] { entity.OnHide(isShutdown, userData); });
    entity.m_Id = 0;
    entity.m_Data = {};
    // Tweens must end here; the instance is kept, and they would otherwise go on changing it in
    // the pool or in its next show.
    engine::Tweens::KillBelow(entity.Object());
    entity.Object().SetActive(false);
    if (isShutdown)
        return;
    // Back under the group's root, so that it no longer depends on the object it was placed under.
    entity.Object().SetParent(&Root(entity.m_Group));
    m_JustHidden.Add(entity);
    Find<EventComponent>()->Fire(EntityHidden{id, entity.m_Asset, entity.m_Group, userData});
}

void EntityComponent::HideEntitiesBelow(const SceneObject& object, const UserData& userData)
{
    std::vector<Ref<EntityLogic>> below;
    // Collected first, because Hide moves entities to other parents and would change the tree
    // during the walk. Hiding one may also hide others in the list, hence the second look at each.
    object.ForEachBelow<EntityLogic>([&](EntityLogic& entity) { below.push_back(&entity); });
    for (const Ref<EntityLogic>& entity : below)
        if (entity && HasEntity(entity->m_Id))
            Hide(*entity, false, userData);
}

void EntityComponent::HideAllLoadingEntities()
{
    m_Requests.clear();
}

void EntityComponent::HideAllLoadedEntities()
{
    for (const Ref<EntityLogic>& entity : GetAllLoadedEntities())
        if (entity && HasEntity(entity->m_Id))
            Hide(*entity, false, {});
}

void EntityComponent::LeaveAge()
{
    ResourceComponent& resources = *Find<ResourceComponent>();
    // The resources forget their templates first; the pools below are then judged by what is still
    // known. Shown entities are left alone, and ShowRequested decides about them after they are
    // hidden.
    resources.LeaveAge();
    std::erase_if(m_Pools, [&](const auto& pool) {
        if (resources.LoadedTemplate(pool.first))
            return false;
        for (const Ref<EntityLogic>& entity : pool.second)
            if (entity)
                entity->Object().Destroy();
        return true;
    });
}

bool EntityComponent::HasEntity(int id) const
{
    return m_Shown.contains(id);
}

bool EntityComponent::IsLoadingEntity(int id) const
{
    return std::ranges::any_of(m_Requests, [id](const Request& request) { return request.id == id; });
}

EntityLogic* EntityComponent::GetEntity(int id) const
{
    const auto found = m_Shown.find(id);
    return found == m_Shown.end() ? nullptr : found->second.Get();
}

std::vector<Ref<EntityLogic>> EntityComponent::GetAllLoadedEntities() const
{
    return m_InOrder;
}

int EntityComponent::EntityCount(const std::string& group) const
{
    // Skips references whose entity was destroyed.
    return static_cast<int>(
        std::ranges::count_if(m_InOrder, [&](const auto& entity) { return entity && entity->m_Group == group; }));
}

std::vector<std::string> EntityComponent::GroupNames() const
{
    return m_GroupNames;
}

bool EntityComponent::HasGroup(const std::string& group) const
{
    return std::ranges::find(m_GroupNames, group) != m_GroupNames.end();
}

// The roots lie at the origin, unscaled: the game mixes places in the group and in the world.
SceneObject& EntityComponent::Root(const std::string& group)
{
    Ref<SceneObject>& root = m_Roots[group];
    // Made on first use, and again if the old root was destroyed.
    if (!root)
        root = &SceneObject::Create(group, &Object());
    return *root;
}

void EntityComponent::Update(float elapsed, float realElapsed)
{
    // A copy, since OnUpdate may change m_InOrder. An entity hidden earlier in the same walk has
    // id 0 and is passed over.
    m_Stepped = m_InOrder;
    for (const Ref<EntityLogic>& entity : m_Stepped)
        if (entity && entity->m_Id != 0)
            engine::World::Guard(*entity, [&] { entity->OnUpdate(elapsed, realElapsed); });
}

void EntityComponent::Shutdown()
{
    // Cleared first, so that nothing still waiting can appear. The hides that follow neither pool
    // the instances nor fire EntityHidden.
    m_Requests.clear();
    for (const Ref<EntityLogic>& entity : GetAllLoadedEntities())
        if (entity && entity->m_Id != 0)
            Hide(*entity, true, {});
}

} // namespace framework

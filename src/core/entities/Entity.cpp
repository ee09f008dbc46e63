/*
 * Shows entities from a data record and finds them again by id or by object name. Show turns the
 * record's type into an asset and sends the record along as user data; OnShow takes it back, names
 * the object and places it. OnHide lets go of the record.
 */
#include "core/entities/Entity.h"

#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"
#include "engine/base/Log.h"

#include <charconv>

namespace Corvane
{
namespace
{

constexpr std::string_view NameBegin = "[Entity ";

} // namespace

Entity* Entity::GetGameEntity(int entityId)
{
    return dynamic_cast<Entity*>(GameEntry::Entity->GetEntity(entityId));
}

void Entity::Show(const char* group, int priority, std::shared_ptr<EntityData> data)
{
    if (!data) {
        engine::Log::Warning("Data is invalid.");
        return;
    }
    const auto* row = GameEntry::DataTable->GetDataRow<DREntity>(data->TypeId);
    if (!row) {
        engine::Log::Warning("Can not load entity id '{0}' from data table.", data->TypeId);
        return;
    }
    // Read before the call, because the record is moved away in the same argument list.
    const int id = data->Id;
    GameEntry::Entity->ShowEntity<Entity>(id, AssetUtility::GetEntityAsset(row->AssetName), group, priority,
                                          std::move(data));
}

void Entity::OnShow(const framework::UserData& userData)
{
    const auto* data = userData.As<std::shared_ptr<EntityData>>();
    m_EntityData = data ? *data : nullptr;
    if (!m_EntityData) {
        engine::Log::Error("Entity data is invalid.");
        return;
    }
    // Only the plain base class matches here, so the template brought no class of its own. The
    // entity is still placed.
    if (typeid(*this) == typeid(Entity))
        engine::Log::Error("The template '{0}' does not name what it is.", EntityAssetName());
    Object().SetName(std::string(NameBegin) + std::to_string(Id()) + "]");
    // The parent is set first, so that the local values below are relative to it.
    if (m_EntityData->ParentTransform && IsBelowParent())
        Object().SetParent(m_EntityData->ParentTransform.Get());
    Object().SetLocalPosition(m_EntityData->Position);
    Object().SetLocalRotation(m_EntityData->Rotation);
    Object().SetLocalScale(m_EntityData->Scale);
}

Entity* Entity::Find(const std::string& name)
{
    int id = 0;
    if (name.starts_with(NameBegin))
        std::from_chars(name.data() + NameBegin.size(), name.data() + name.size(), id);
    return GetGameEntity(id);
}

void Entity::OnHide(bool, const framework::UserData&)
{
    m_EntityData = nullptr;
}

} // namespace Corvane

#include "core/entities/Entity.h"

#include "battle/entities/EntityExtension.h"
#include "engine/base/Log.h"

#include <charconv>

namespace Corvane
{
namespace
{

constexpr std::string_view NameBegin = "[Entity ";

} // namespace

void Entity::OnShow(const framework::UserData& userData)
{
    const auto* data = userData.As<std::shared_ptr<EntityData>>();
    m_EntityData = data ? *data : nullptr;
    if (!m_EntityData) {
        engine::Log::Error("Entity data is invalid.");
        return;
    }
    if (typeid(*this) == typeid(Entity))
        engine::Log::Error("The template '{0}' does not name what it is.", EntityAssetName());
    Object().SetName(std::string(NameBegin) + std::to_string(Id()) + "]");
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
    return EntityExtension::GetGameEntity(id);
}

void Entity::OnHide(bool, const framework::UserData&)
{
    m_EntityData = nullptr;
}

} // namespace Corvane

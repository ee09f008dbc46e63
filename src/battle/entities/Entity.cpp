/*
 * Binds an object to its EntityData from show to hide. OnShow expects a shared_ptr<EntityData> as
 * user data; without one it logs an error and leaves name, parent and place as they were.
 */
#include "battle/entities/Entity.h"

#include "engine/base/Log.h"

namespace Corvane
{

void Entity::OnShow(const framework::UserData& userData)
{
    const auto* data = userData.As<std::shared_ptr<EntityData>>();
    m_EntityData = data ? *data : nullptr;
    if (!m_EntityData) {
        engine::Log::Error("Entity data is invalid.");
        return;
    }
    // Attackers and victims find each other by this name.
    Object().SetName("[Entity " + std::to_string(Id()) + "]");
    // The parent comes first, because the position, rotation and scale below are local to it.
    if (m_EntityData->ParentTransform && IsBelowParent())
        Object().SetParent(m_EntityData->ParentTransform.Get());
    Object().SetLocalPosition(m_EntityData->Position);
    Object().SetLocalRotation(m_EntityData->Rotation);
    Object().SetLocalScale(m_EntityData->Scale);
}

void Entity::OnHide(bool, const framework::UserData&)
{
    m_EntityData = nullptr;
}

} // namespace Corvane

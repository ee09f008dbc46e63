#include "battle/units/AttachedEffect.h"

#include "battle/entities/EntityExtension.h"
#include "core/GameEntry.h"

using namespace engine;

namespace Corvane
{

void AttachedEffect::Show(SceneObject& wearer, int effectId, float keepTime, const Place& place)
{
    Hide();
    if (!wearer.IsActive())
        return;
    m_EntityId = Entity::GenerateSerialId();
    auto data = std::make_shared<EffectData>(m_EntityId, effectId);
    data->ParentTransform = &wearer;
    data->Position = place.at;
    data->KeepTime = keepTime;
    data->UseTemplateLocalScale = place.templateScale;
    EntityExtension::ShowEffect(std::move(data));
}

// Also one that has not appeared yet; the id of one that is gone is unknown and does no harm.
void AttachedEffect::Hide()
{
    if (const int id = std::exchange(m_EntityId, 0))
        GameEntry::Entity->HideEntity(id);
}

bool AttachedEffect::IsShown() const
{
    return m_EntityId != 0 && GameEntry::Entity->HasEntity(m_EntityId);
}

} // namespace Corvane

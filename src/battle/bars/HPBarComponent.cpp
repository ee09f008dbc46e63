/*
 * Gives an owner its health bar by copying one of two hidden templates onto it. Calls for an
 * entity pass through the private ShowHPBar, which fetches the bar from the public one and then
 * slides it. Hiding only switches a bar off, so a later call finds the same one again.
 */
#include "battle/bars/HPBarComponent.h"

#include "core/GameEntry.h"
#include "core/entities/Entity.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(HPBarComponent);

void HPBarComponent::Describe(Fields& f)
{
    f("m_HPBarItemTemplate", m_HPBarItemTemplate);
    f("m_HPBarGreenItemTemplate", m_HPBarGreenItemTemplate);
}

void HPBarComponent::OnCreated()
{
    Service::OnCreated();
    GameEntry::HPBar = this;
}

HPBarItem* HPBarComponent::ShowHPBar(SceneObject& owner, bool isGreen) const
{
    const SceneObject& original = isGreen ? *m_HPBarGreenItemTemplate : *m_HPBarItemTemplate;
    // The template's name is the key: nothing else found under the owner may bear it, or that
    // would be taken for the bar.
    SceneObject* bar = owner.Find(original.Name());
    if (!bar)
        bar = &original.Copy(&owner); // hidden like its original
    return bar->Get<HPBarItem>();
}

void HPBarComponent::ShowHPBar(Entity* entity, float fromHPRatio, float toHPRatio) const
{
    ShowHPBar(entity, false, fromHPRatio, toHPRatio);
}

void HPBarComponent::ShowHPBarGreen(Entity* entity, float fromHPRatio, float toHPRatio) const
{
    ShowHPBar(entity, true, fromHPRatio, toHPRatio);
}

void HPBarComponent::ShowHPBar(Entity* entity, bool isGreen, float fromHPRatio, float toHPRatio) const
{
    if (entity)
        ShowHPBar(entity->Object(), isGreen)->Slide(fromHPRatio, toHPRatio);
    else
        Log::Warning("Entity is invalid.");
}

void HPBarComponent::HideHPBar(HPBarItem* hpBarItem) const
{
    if (hpBarItem)
        hpBarItem->Hide();
    else
        Log::Warning("HideHPBar: hpBarItem or its gameObject is null, skip Unspawn.");
}

} // namespace Corvane

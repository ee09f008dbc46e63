/*
 * Hands each owner a bar copied from the green or the plain template.
 */
#include "battle_flow/HPBarComponent.h"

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

HPBarItem* HPBarComponent::ShowHPBar(SceneObject& owner, bool isGreen) const
{
    const SceneObject& original = isGreen ? *m_HPBarGreenItemTemplate : *m_HPBarItemTemplate;
    // The bar is looked up by its template's name, so a second call finds the first copy instead
    // of adding another.
    SceneObject* bar = owner.Find(original.Name());
    if (!bar)
        bar = &original.Copy(&owner); // hidden like its original
    return bar->Get<HPBarItem>();
}

} // namespace Corvane

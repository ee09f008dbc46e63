/*
 * Shows a house, tints it, finds the middle of its picture and lets it take damage. OnShow fetches
 * the renderer that SetFill and Middle use later, and both cope without one. Health sits in the
 * BuildingData that the house was shown with: ApplyDamage lowers it, has the bar drawn and hides
 * the house once nothing is left.
 */
#include "battle/entities/Building.h"

#include "battle/bars/HPBarComponent.h"
#include "engine/anim/Animator.h"
#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_COMPONENT(Building);

void Building::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    if (!GetData<BuildingData>()) {
        engine::Log::Error("Targetable object data is invalid.");
        return;
    }
    m_Renderer = Object().Get<engine::SpriteRenderer>();
    SetFill({}, 0); // it may have fallen in the middle of a flash
}

void Building::SetFill(engine::Color color, float phase)
{
    if (m_Renderer)
        m_Renderer->SetFill(color, phase);
}

engine::Vec3 Building::Middle() const
{
    const engine::Sprite* picture = m_Renderer ? m_Renderer->GetSprite() : nullptr;
    // The pivot is a fraction of the picture. With a pivot at 0.2 and a width of 300, the middle
    // lies (0.5 - 0.2) * 300 / 100 = 0.9 local units to the right.
    const float aside = picture ? (0.5f - picture->pivot.x) * picture->size.x / 100 : 0;
    return Object().WorldMatrix().Point(engine::Vec3(aside, 0));
}

bool Building::IsDead() const
{
    const auto data = GetData<BuildingData>();
    return data && data->HP <= 0;
}

void Building::ApplyDamage(int damageHP)
{
    const auto data = std::dynamic_pointer_cast<BuildingData>(m_EntityData);
    if (!data)
        return;
    // Taken before the subtraction, because the bar needs both ends of the drop. With MaxHP 0 both
    // ratios are 0 and no bar appears.
    const float before = data->HPRatio();
    data->HP -= damageHP;
    if (before > data->HPRatio())
        framework::Service::Find<HPBarComponent>()->ShowHPBar(this, before, data->HPRatio());
    if (IsDead())
        HideEntity(*this);
}

void Building::SetSkin(const std::string& skinName)
{
    if (auto* skeleton = Object().Get<engine::Skeleton>())
        skeleton->SetSkin(skinName);
    else
        engine::Log::Error("SkeletonMecanim组件未初始化。");
}

void Building::PlayAnimation(const std::string& animationName)
{
    if (auto* animator = Object().Get<engine::Animator>())
        animator->Play(animationName);
    else
        engine::Log::Error("Animator组件未初始化。");
}

} // namespace Corvane

#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "heroes/equipment/EquipmentPlace.h"

namespace Corvane
{

struct HeroEquipmentBO;

// A piece of equipment as it lies on the equipment screens: its level, and the copies on the way to the next one. A tap
// opens its screen.
class HeroEuipmentInfo : public engine::Component
{
public:
    void Show(const HeroEquipmentBO& item, const EquipmentPlace& place);
    void ShowWearer(const HeroEquipmentBO& item);
    void ShowEmpty(int slotNum);

    void PlayLevelUp();
    void OpenHeroEquipmentUpgradeForm();

    void Describe(engine::Fields& f) override;

private:
    EquipmentPlace m_Place;
    engine::Ref<engine::Image> heroEuipmentBg, heroEuipmentIcon, heroEuipmentLevelUpProcessImg, equippedHeroIcon;
    engine::Ref<engine::Text> heroEuipmentLevel, heroEuipmentLevelUpProcessText;
    engine::Ref<engine::SceneObject> levelUpImg, levelBarObject, equipped;
    engine::Ref<engine::Skeleton> levelUpSkeleton;
};

} // namespace Corvane

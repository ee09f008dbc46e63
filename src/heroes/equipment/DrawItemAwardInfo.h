#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "heroes/equipment/DrawCenterManager.h"

namespace Corvane
{

struct DRHeroEquipmentInfo;

// The place of a prize on the screen of the results.
class DrawItemAwardInfo : public engine::Component
{
public:
    void Fill(const DrawCenterManager::DrawRandomItemStruct& prize);
    static bool IsLegendary(const DrawCenterManager::DrawRandomItemStruct& prize);
    void ShowBottles(DrawItemType kind, int count);

    void Describe(engine::Fields& f) override;

private:
    void ShowUse(const DRHeroEquipmentInfo* thing); // none: of no use to a hero

    engine::Ref<engine::Image> itemIcon, itemBg;
    engine::Ref<engine::SceneObject> itemCountObject, m_Awaits;
    engine::Ref<engine::Text> itemCount, m_Name, m_Effect;
};

} // namespace Corvane

#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "heroes/equipment/DrawCenterManager.h"

namespace Corvane
{

// The place of a prize on the screen of the results.
class DrawItemAwardInfo : public engine::Component
{
public:
    void Fill(const DrawCenterManager::DrawRandomItemStruct& prize);
    static bool IsLegendary(const DrawCenterManager::DrawRandomItemStruct& prize);
    void ShowBottles(DrawItemType kind, int count);

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Image> itemIcon, itemBg;
    engine::Ref<engine::SceneObject> itemCountObject, m_Awaits;
    engine::Ref<engine::Text> itemCount, m_Name, m_Effect;
};

} // namespace Corvane

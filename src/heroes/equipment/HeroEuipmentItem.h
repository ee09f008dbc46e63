#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "heroes/equipment/HeroEquipmentQuality.h"

namespace Corvane
{

// One of the six places for equipment around a hero. A tap shows what fits.
class HeroEuipmentItem : public engine::Component
{
public:
    int SlotNum() const { return slotNum; }

    void Show(int hero); // what he wears there, or the lock of a place that is to come
    void OpenHeroEquipmentListForm();

    static std::string LockText(int slotNum); // says when it opens

    // A piece on the colour of its quality.
    static void ShowPicture(int id, HeroEquipmentQuality quality, engine::Image& icon, engine::Image& frame);
    static void ShowEmpty(int slotNum, engine::Image& icon, engine::Image& frame);

    void Describe(engine::Fields& f) override;

private:
    int slotNum = 1, heroId = 0;
    engine::Ref<engine::Image> heroEuipmentBg, heroEuipmentIcon;
    engine::Ref<engine::SceneObject> plus, lockObject; // the lock keeps taps away
    engine::Ref<engine::Text> lockText;
};

} // namespace Corvane

#pragma once

#include "cards/CardBO.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A card as it lies in the grid and on the upgrade screen: its level, and the copies on the way to the next one.
class Card : public engine::Component
{
public:
    void Show(const CardBO& card);
    void UpgradeButtonCallBack(); // opens its screen

    void ShowNewMark(bool shown);
    void PlayLevelUp();

    // The card's picture and the frame of its rarity.
    static void ShowPicture(int id, CardColor color, engine::Image& icon, engine::Image& frame);

    void Describe(engine::Fields& f) override;

private:
    int m_Id = 0;
    engine::Ref<engine::Image> icon, color, levelBar, levelUp;
    engine::Ref<engine::Text> levelText, levelBarText;
    engine::Ref<engine::SceneObject> firstGet;
    engine::Ref<engine::Skeleton> levelUpSkeleton;
};

} // namespace Corvane

/*
 * Draws the level part of a collection cell. ShowLevel and ShowLastLevel both write the level and
 * leave bar, bar text and arrow to ShowBar, so that these change together.
 */
#include "boosts/CardCell.h"

#include "core/GameEntry.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

void CardCell::Describe(engine::Fields& f)
{
    f("icon", icon);
    f("color", color);
    f("levelText", levelText);
    f("levelBar", levelBar);
    f("levelBarText", levelBarText);
    f("levelUp", levelUp);
    f("firstGet", firstGet);
    f("levelUpSkeleton", levelUpSkeleton);
}

void CardCell::ShowLevel(int level, int copies, int needed)
{
    levelText->Fill(std::to_string(level));
    // With 3 copies of 4 needed the bar is at 0.75; with 5 it gets 1.25 and turns green. The
    // divisor needed must be above 0.
    ShowBar(std::to_string(copies) + "/" + std::to_string(needed),
            static_cast<float>(copies) / static_cast<float>(needed), copies >= needed);
}

void CardCell::ShowLastLevel(int level)
{
    levelText->Fill(std::to_string(level));
    // A full bar, yet grey and without the arrow, since no further level can be bought.
    ShowBar(GameEntry::Localization->GetString("max."), 1, false);
}

void CardCell::ShowBar(const std::string& text, float filled, bool canRise)
{
    levelBarText->SetContent(text);
    levelBar->SetFillAmount(filled);
    levelBar->SetColor(canRise ? engine::Color{0, 1, 0, 1} : engine::Color{0.5f, 0.5f, 0.5f, 1});
    // Alpha 0 hides the arrow while its object stays active.
    levelUp->SetColor({0, 1, 0, canRise ? 1.0f : 0.0f});
}

void CardCell::ShowNewMark(bool shown)
{
    firstGet->SetActive(shown);
}

void CardCell::PlayLevelUp(const std::string& animation)
{
    levelUpSkeleton->Object().SetActive(true);
    levelUpSkeleton->Play(animation, false);
}

} // namespace Corvane

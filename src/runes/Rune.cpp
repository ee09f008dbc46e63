/*
 * Shows one rune and opens its upgrade screen. Show must come first: it stores the id that
 * UpgradeButtonCallBack passes on, and sets the lock whose active flag is all that IsOpen looks
 * at. There is no second copy of the open state to keep in step.
 */
#include "runes/Rune.h"

#include "boosts/BoostText.h"
#include "boosts/CardAttributeExtensions.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(Rune);

namespace
{

// The last runes give no attribute that the player reads elsewhere.
std::string PictureOf(CardAttribute type)
{
    switch (type) {
    case CardAttribute::autoCompleteBossDungeons:
        return AssetUtility::GetUISpritesSpritesAsset("ui/icon/key-boss");
    case CardAttribute::autoCompleteZombieRush:
        return AssetUtility::GetUISpritesSpritesAsset("ui/icon/key-zombie");
    case CardAttribute::timelineSkip:
        return AssetUtility::GetUISpritesSpritesAsset("ui/icon/hourglass");
    default:
        return AssetUtility::GetCardAttributeAsset(CardAttributeExtensions::GetResourceName(type));
    }
}

} // namespace

void Rune::Describe(engine::Fields& f)
{
    f("icon", icon);
    f("levelBarText", levelBarText);
    f("gain", gain);
    f("unopen", unopen);
    f("UpgradeButtonCallBack", &Rune::UpgradeButtonCallBack);
}

void Rune::Show(const RuneBO& rune)
{
    // The exchange stores the new id and returns the old one, so the picture is set only when the
    // cell gets another rune, not at each new level.
    if (std::exchange(id, rune.Id) != rune.Id)
        AssetUtility::SetAttributeIcon(PictureOf(rune.Type), icon.Get());
    levelBarText->SetContent(std::to_string(rune.Level) + "/" + std::to_string(rune.MaxLevel));
    const bool hasGrown = rune.Level > 0 && rune.MaxLevel > 1; // a rune with a single level is a switch
    // The gain is counted from level 0, not from the level before: with 1, 1.1 and 1.25 in the
    // map, level 2 shows the text for 0.25.
    gain->SetContent(hasGrown ? IncreaseText(rune.LevelUpgradeMap[rune.Level] - rune.LevelUpgradeMap[0]) : "");
    unopen->SetActive(!rune.IsOpen);
}

bool Rune::IsOpen() const
{
    return !unopen->IsActiveSelf();
}

void Rune::UpgradeButtonCallBack()
{
    UIExtension::OpenUIForm(UIFormId::RuneUpgradeForm, id);
}

} // namespace Corvane

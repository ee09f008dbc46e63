/*
 * Draws one row of a board from a Place that the caller fills. The index from the top picks size,
 * colours and icon, while the rank is only printed, so the two may differ. Show sets every part on
 * each call, so a row can be given another place later without keeping traces of the former one.
 */
#include "events/rankings/RankingInformationForm.h"

#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "king/KingName.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(RankingInformationForm);

namespace
{

struct Style
{
    float fontSize;
    engine::Color color, pattern; // of the place and its ground, and of what is drawn on that
};

engine::Color Rgb(int red, int green, int blue)
{
    return {static_cast<float>(red) / 255, static_cast<float>(green) / 255, static_cast<float>(blue) / 255, 1};
}

// In order of the index. The last entry serves all places from the fourth on, so it has to stay
// last.
const Style Styles[] = {
    {78, Rgb(255, 192, 0), Rgb(255, 162, 0)},
    {70, Rgb(157, 218, 226), Rgb(111, 178, 197)},
    {62, Rgb(212, 157, 111), Rgb(189, 139, 104)},
    {48, Rgb(255, 255, 255), Rgb(229, 229, 229)},
};

} // namespace

void RankingInformationForm::Describe(engine::Fields& f)
{
    f("rankingNum", rankingNum);
    f("playerName", playerName);
    f("playerLevel", playerLevel);
    f.Optional("rewardNum", rewardNum);
    f("Back", Back);
    f("pattern", pattern);
    f("cup", cup);
}

void RankingInformationForm::Show(const Place& place, const Icons& icons)
{
    // Index 2 takes the third style. Index 7 is cut to 3, the last one, with size 48.
    const Style& style = Styles[std::min(place.index, std::size(Styles) - 1)];
    // Changes a copy of the present style, so that everything but the size stays as it was set.
    engine::TextStyle font = rankingNum->Style();
    font.size = style.fontSize;
    rankingNum->SetStyle(font);
    rankingNum->SetColor(style.color);
    Back->SetColor(style.color);
    pattern->SetColor(style.pattern);
    // There are three icons, so indexes 0 to 2 get one. The check also keeps the access to icons
    // below within its bounds.
    const bool isFirst = place.index < icons.size();
    cup->Object().SetActive(isFirst);
    if (isFirst)
        AssetUtility::SetAttributeIcon(AssetUtility::GetCardAttributeAsset(icons[place.index]), cup.Get());

    rankingNum->SetContent(std::to_string(place.rank));
    playerName->SetContent(KingName::OnBoard(place.name));
    playerLevel->SetContent(place.score);
    // Optional in Describe, so rows without this text are allowed and end here.
    if (!rewardNum)
        return;
    rewardNum->Object().SetActive(!place.reward.empty());
    rewardNum->SetContent(place.reward);
}

} // namespace Corvane

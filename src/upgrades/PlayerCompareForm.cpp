/*
 * Sets one of the player's soldiers beside the enemy of the same index, with attack, health and a
 * moving figure for each. OnOpen picks the first pair, and Show fills the whole page for an index
 * from 1 to LastIndex. ShowValue writes the numbers with their factors, and ShowFigure fits
 * figures of any size into equal frames.
 */
#include "upgrades/PlayerCompareForm.h"

#include "collection/PlayerAttributeManager.h"
#include "core/NumberUtility.h"
#include "datatables/BattleTables.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(PlayerCompareForm);

namespace
{

constexpr int LastIndex = 3;

// "125 (×1.25)". The factor stands back: both sides multiply soldiers of their own, so only the values can be compared.
void ShowValue(engine::Text& text, double value, double factor)
{
    text.SetContent(fmt::format("{} <color=#c2a988>(×{})</color>", NumberUtility::SimplifyAndRoundNumber(value),
                                NumberUtility::SimplifyAndRoundNumber(factor)));
}

// Between the name and the side's label. Whoever is too large for it, with all that he carries, shrinks.
constexpr float FrameDistance = 206; // from the middle
constexpr float RoomWidth = 352, RoomHeight = 340, Floor = -86, UsualSize = 1.25f;

void ShowFigure(engine::Skeleton& skeleton, int figure, std::string_view skin)
{
    // Figure, skin and pose have to be applied before Bounds is read, because the measure depends
    // on all of them.
    skeleton.SetFigure(std::to_string(figure));
    skeleton.SetSkin(skin);
    skeleton.Play(skeleton.DefaultAnimation(), true);
    skeleton.Apply();

    const engine::Rect bounds = skeleton.Bounds();
    const engine::Vec2 size = bounds.Size();
    // The tightest limit wins. A figure of 200 by 400 could grow to 1.76 in width but only to 0.85
    // in height, so it gets 0.85.
    const float scale = std::min({UsualSize, RoomWidth / size.x, RoomHeight / size.y});
    engine::SceneObject& object = skeleton.Object();
    // The side is taken from where the object stands at present, left or right of the middle.
    const float side = object.LocalPosition().x < 0 ? -1.0f : 1.0f; // they look at each other
    // The right figure gets a negative x scale, which mirrors it; the left one keeps its
    // direction.
    object.SetLocalScale({-side * scale, scale});
    // Moves the middle of the bounds, not the object's origin, to 206 from the centre. On the
    // right, with a middle at 10 and a scale of 1, the object goes to 216 and the mirrored 10
    // brings it back to 206. The lowest point lands on Floor in the same way.
    object.SetLocalPosition({side * FrameDistance + side * bounds.Center().x * scale, Floor - bounds.min.y * scale});
}

} // namespace

void PlayerCompareForm::Describe(engine::Fields& f)
{
    f("timeline", timeline);
    f("playerName", playerName);
    f("playAttak", playAttak);
    f("playHealth", playHealth);
    f("enemyAttak", enemyAttak);
    f("enemyHealth", enemyHealth);
    f("playerObj", playerObj);
    f("enemyObj", enemyObj);
    f("leftButton", leftButton);
    f("rightButton", rightButton);
    f("LeftButtonClick", &PlayerCompareForm::LeftButtonClick);
    f("RightButtonClick", &PlayerCompareForm::RightButtonClick);
}

void PlayerCompareForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    timeline->Fill(std::to_string(CurrencyManager::Instance().GetPlayerChapter()));
    // Without a number from the caller, the first pair is shown.
    Show(userData.Or(1));
}

void PlayerCompareForm::Show(int index)
{
    CurrencyManager& store = CurrencyManager::Instance();
    const DRPlayer* soldier = store.GetPlayerIndex(index);
    const DREnemy* enemy = store.GetEnemyIndex(index);
    // With either row absent the page keeps its former pair, and playerIndex stays in step with
    // what is shown.
    if (!soldier || !enemy)
        return;
    playerIndex = index;
    leftButton->SetActive(index > 1);
    rightButton->SetActive(index < LastIndex);

    playerName->SetKey(soldier->PlayerName);
    const auto showOurs = [](engine::Text& text, CardAttribute attribute, double base) {
        ShowValue(text, PlayerAttributeManager::GetRealValue(attribute, base),
                  PlayerAttributeManager::GetBuffValue(attribute));
    };
    showOurs(*playAttak, CardAttribute::damage, soldier->DamageAmount);
    showOurs(*playHealth, CardAttribute::health, soldier->MaxHealth);
    const double difficulty = store.GetEnemyDiff();
    // The value already contains the factor: a damage of 100 at a difficulty of 1.5 reads "150
    // (×1.5)".
    ShowValue(*enemyAttak, difficulty * enemy->DamageAmount, difficulty);
    ShowValue(*enemyHealth, difficulty * enemy->MaxHealth, difficulty);

    ShowFigure(*playerObj, soldier->AssetName, "");
    ShowFigure(*enemyObj, enemy->AssetName, "blue");
}

} // namespace Corvane

/*
 * Runs the food and the three soldier buttons of a battle. OnEnabled sets speed, starting food and
 * units; OnStep then produces food while the battle runs, HandleFoodUpgrade adds what comes from
 * elsewhere, and the buttons spend it. All of them change meatCount, and UpdateUI must follow each
 * change, since it redraws the costs and passes the count to BattleState. A routine started on
 * enabling may point an arrow at the first button.
 */
#include "battle/food/MeatGenerationUI.h"

#include "battle/entities/SunDrops.h"
#include "battle/food/PlayerManager.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/SoundExtension.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "core/visual/ColorUtils.h"
#include "datatables/BattleTables.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "guides/CommonItemComponent.h"
#include "rewards/Counters.h"
#include "state/BattleState.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

namespace Corvane
{

REGISTER_COMPONENT(MeatGenerationUI);

namespace
{

constexpr int SentSound = 20004, RefusedSound = 20007;
constexpr engine::Color DarkLine{59 / 255.0f, 36 / 255.0f, 23 / 255.0f, 1}, LightLine{1, 0.96f, 0.84f, 1};

} // namespace

void MeatGenerationUI::Describe(engine::Fields& f)
{
    f("meatFillImage", meatFillImage);
    f("meatCountText", meatCountText);
    f("Food", m_Arrival);
    f("Board", m_Board);
    f("exitButton", exitButton);
    f("zrFoodSpeed", zrFoodSpeed);
    f("m_GuideArrowWaitTime", m_GuideArrowWaitTime);

    struct Names
    {
        const char *object, *button, *icon, *nameBg, *background, *name, *cost;
    };
    // The first slot's keys mostly carry no number, so they can't be built from the index. Row i
    // belongs to m_Slots[i], and another slot would need another row here.
    static constexpr Names names[] = {
        {"spawnButtonObj", "spawnButton", "playerIcon", "nameBg", "playerBg", "_player1Text", "requiredmeatCountText"},
        {"spawnButton2Obj", "spawnButton2", "playerIcon2", "nameBg2", "playerBg2", "_player2Text",
         "requiredmeatCountText2"},
        {"spawnButton3Obj", "spawnButton3", "playerIcon3", "nameBg3", "playerBg3", "_player3Text",
         "requiredmeatCountText3"}};
    for (size_t i = 0; i < m_Slots.size(); ++i) {
        f(names[i].object, m_Slots[i].object);
        f(names[i].button, m_Slots[i].button);
        f(names[i].icon, m_Slots[i].icon);
        f(names[i].nameBg, m_Slots[i].nameBg);
        f(names[i].background, m_Slots[i].background);
        f(names[i].name, m_Slots[i].name);
        f(names[i].cost, m_Slots[i].cost);
    }
    f("LevelExitFormBtn", &MeatGenerationUI::LevelExitFormBtn);
}

void MeatGenerationUI::OnStarted()
{
    m_Events += BattleState::OnFoodUpgrade.Subscribe(this, &MeatGenerationUI::HandleFoodUpgrade);
    // Slots count from 0 and the click handler from 1. The lambda copies i, because it runs long
    // after the loop has ended.
    for (size_t i = 0; i < m_Slots.size(); ++i)
        m_Slots[i].button->OnClick.Add(this, [this, i] { OnSpawnButtonClick2(static_cast<int>(i) + 1); });
}

// Each battle begins with this.
void MeatGenerationUI::OnEnabled()
{
    Counters::Set(Counter::BattleFood, &meatCountText->Object());
    SunDrops::FoodBar = m_Board;
    // Before UpdateUI, which takes the prices from the units that this puts into the slots.
    SetPlayerData();
    UpdateUI();
    CheackGuide();
}

void MeatGenerationUI::SetPlayerData()
{
    CurrencyManager& store = CurrencyManager::Instance();
    meatFillImage->SetFillAmount(0);

    curFoodSpeed = CivilizationManager::GetFoodProduce(store.GetFoodAmount()).FoodSpeed;
    if (BattleState::IsMainLevel()) {
        m_Slots[1].object->SetActive(store.GetPlayerEnabled(2));
        m_Slots[2].object->SetActive(store.GetPlayerEnabled(3));
    } else if (BattleState::IsActivityLevel()) {
        // An activity level replaces the player's own food speed with the one set on this
        // component. The collections' boost comes after both branches and so applies to either
        // speed.
        curFoodSpeed = zrFoodSpeed;
        m_Slots[1].object->SetActive(true);
        m_Slots[2].object->SetActive(true);
    }
    curFoodSpeed = static_cast<float>(PlayerAttributeManager::GetRealValue(CardAttribute::food, curFoodSpeed));

    const DRBuilding* building = store.GetPlayerBuildingDR();
    // Only a main level with a building row starts with food in stock; others start at 0.
    meatCount = BattleState::IsMainLevel() && building ? building->Food : 0;

    for (int index = 1; index <= 3; ++index) {
        Slot& slot = m_Slots[index - 1];
        // Stored even when null: OnSpawnButtonClick2 then refuses the slot. The price below also
        // needs it, as GetPlayerMeat reads the unit from here.
        slot.unit = store.GetPlayerIndex(index);
        if (!slot.unit)
            continue;
        slot.name->SetKey(slot.unit->PlayerName);
        slot.cost->SetContent(std::to_string(GetPlayerMeat(index)));
        AssetUtility::SetAttributeIcon(AssetUtility::GetPlayerCardAsset(slot.unit->PlayerIcon), slot.icon.Get());
    }
    LocalStringUtils::UpdateLocalization(Object());
}

int MeatGenerationUI::GetPlayerMeat(int index) const
{
    // The price for an index outside 1 to 3, and for an empty slot outside activity levels.
    constexpr int unknown = 10;
    if (index < 1 || index > 3)
        return unknown;
    // Activity levels charge 3, 5 and 7 by slot, whatever unit stands there.
    if (BattleState::IsActivityLevel())
        return 2 * index + 1;
    const DRPlayer* unit = m_Slots[index - 1].unit;
    return unit ? unit->MeatRequirement : unknown;
}

void MeatGenerationUI::OnStep()
{
    // Nothing is produced before the battle starts or after it has left that state.
    if (BattleState::CurBattleType != BattleType::BattleStart)
        return;
    const float produced = engine::Clock::Delta() * curFoodSpeed;
    currentFillRate += produced;
    meatFillImage->SetFillAmount(meatFillImage->FillAmount() + produced);
    if (currentFillRate < 1)
        return;

    // Only whole pieces are paid out and the rest is carried over. At 0.96 with a speed of 4, a
    // frame of 0.02 s gives 1.04: one piece, and 0.04 stays. A long frame that reaches 2.3 pays
    // two at once.
    const int whole = static_cast<int>(currentFillRate);
    meatCount += whole;
    currentFillRate -= static_cast<float>(whole);
    meatFillImage->SetFillAmount(0);
    UpdateUI();
    // Only food produced here is reported; HandleFoodUpgrade tells no deed.
    Deeds::Tell(Deed::FoodProduced, whole);
}

void MeatGenerationUI::OnSpawnButtonClick2(int index)
{
    // The arrow points at the first button, so a tap there removes it even if the food doesn't
    // suffice.
    if (index == 1)
        HideGuideArrow();
    const Slot& slot = m_Slots[index - 1];
    const int cost = GetPlayerMeat(index);
    // Having exactly the cost is enough: 5 food buys a unit for 5 and leaves 0.
    const bool isSent = meatCount >= cost && slot.unit;
    if (isSent) {
        meatCount -= cost;
        UpdateUI();
        // Here the slot counts from 0 again.
        PlayerManager::Instance()->SpawnPlayerPrefab(*slot.unit, index - 1);
        constexpr Deed deeds[] = {Deed::FirstSoldierSent, Deed::SecondSoldierSent, Deed::ThirdSoldierSent};
        // Two deeds for each soldier, one for his slot and one for soldiers in general.
        Deeds::Tell(deeds[index - 1]);
        Deeds::Tell(Deed::SoldierSent);
    }
    SoundExtension::PlaySound(isSent ? SentSound : RefusedSound);
}

void MeatGenerationUI::HandleFoodUpgrade(int addNum)
{
    meatCount += addNum;
    UpdateUI();
    // Zero or a negative amount still changes the count, but plays no arrival.
    if (addNum > 0)
        m_Arrival->Play();
}

void MeatGenerationUI::UpdateUI()
{
    meatCountText->SetContent(std::to_string(meatCount));
    for (int index = 1; index <= 3; ++index) {
        const Slot& slot = m_Slots[index - 1];
        const bool affordable = meatCount >= GetPlayerMeat(index);
        ColorUtils::SetButtonJustColorState(*slot.button, affordable, {}, ColorUtils::BattleDisabledColor);
        ColorUtils::SetTextColorState(*slot.cost, affordable);
        slot.cost->SetOutline(affordable ? DarkLine : LightLine); // dark red would drown in the card's brown
        ColorUtils::SetImageColorState(*slot.nameBg, affordable, {}, ColorUtils::BattleDisabledColor);
        ColorUtils::SetImageColorState(*slot.background, affordable, {}, ColorUtils::BattleDisabledColor);
    }
    // Passed on at every redraw, even if the count is unchanged.
    BattleState::BattleMeatUpdate(meatCount);
}

void MeatGenerationUI::CheackGuide()
{
    exitButton->Object().SetActive(CurrencyManager::Instance().IsBattlePauseOpen());
    StartRoutine(GuideToFirstSoldier());
}

engine::Routine MeatGenerationUI::GuideToFirstSoldier()
{
    co_await engine::Until([] { return !CommonItemComponent::ShouldBlockGuideForIntroComic(); });
    co_await engine::Seconds(m_GuideArrowWaitTime);
    CurrencyManager& store = CurrencyManager::Instance();
    // Asked only after both waits, so it goes by the state at that moment. If the answer is no, no
    // arrow is shown.
    if (!store.IsPlayerBtnOpen())
        co_return;
    guideArrow = GameEntry::CommonItem->ShowGuideArrow(m_Slots[0].button->Object(), 0, 190, -1);
    store.IsPlayerBtnOpened();
}

void MeatGenerationUI::HideGuideArrow()
{
    // Reset is true only while an arrow is out, so later taps on the first button log nothing.
    if (guideArrow.Reset())
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, SysLogEnum::ActionType::ClickArrowBattlePlay1});
}

void MeatGenerationUI::LevelExitFormBtn()
{
    UIExtension::OpenUIForm(UIFormId::LevelExitForm);
}

} // namespace Corvane

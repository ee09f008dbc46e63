/*
 * Runs one hero button through locked, ready, fighting and fallen, or serves as a plain portrait,
 * depending on the icon type in its data. In battle, readiness depends on the waiting time, on the
 * food in hand against a price fixed in OnShow, and on whether he was already sent. Food events
 * and the end of the wait both go through UpdateUI, which calls SetReady only on a change. A click
 * pays the food, spawns the hero and leaves the button used until the next OnShow.
 */
#include "battle/screens/BattleHero.h"

#include "battle/GameManager.h"
#include "battle/food/PlayerManager.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/visual/ColorUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "guides/CommonItemComponent.h"
#include "heroes/HeroManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <cmath>

using engine::Log;

namespace Corvane
{

REGISTER_COMPONENT(BattleHero);

namespace
{

// Hero 3 has button 90203, player row 100003 and sound 90203. HeroId goes back from the button to
// the number, so the offsets must agree with whoever creates the entity.
constexpr int FirstHeroButton = 90200;                // entity of a hero's button, plus his number
constexpr int FirstHeroRow = 100000;                  // of the table Player, plus the hero's number
constexpr int HeroSound = 90200, HeroesWithVoice = 9; // likewise of the table Sound
constexpr float Cooldown = 3;
constexpr engine::Color TooExpensive{1, 0.55f, 0.45f, 1};

int Constant(GameConf constant)
{
    // A missing row counts as 0, and a fraction is cut off.
    const auto* row = GameEntry::DataTable->GetDataRow<DRGameConf>(static_cast<int>(constant));
    return row ? static_cast<int>(row->FloatValue) : 0;
}

// In main levels he costs more, the richer the player's kitchen is.
int CalculateSunRequirement(GameConf baseConfig, GameConf addConfig)
{
    const int base = Constant(baseConfig), step = Constant(addConfig);
    int food = 0, upgrades = 0;
    if (GameManager::Instance()->IsMainLevel()) {
        CurrencyManager& store = CurrencyManager::Instance();
        const DRBuilding* building = store.GetPlayerBuildingDR();
        food = building ? building->Food : 0;
        // Adds 1 for each full step of food: with a step of 100, an amount of 350 adds 3. A step
        // of 0 adds nothing, which also avoids dividing by it.
        upgrades = step != 0 ? store.GetFoodAmount() / step : 0;
    }
    Log::Info("英雄出战太阳需求：{0} + {1} + {2}", base, upgrades, food);
    return base + upgrades + food;
}

} // namespace

void BattleHero::Describe(engine::Fields& f)
{
    f("Progress", m_Progress);
    f("Seconds", m_Seconds);
    f("Fighting", m_Fighting);
    f("Fallen", m_Fallen);
}

int BattleHero::HeroId() const
{
    return m_BattleHeroData->TypeId - FirstHeroButton;
}

int BattleHero::GetHeroMeat() const
{
    // Only the places 2 and 3 have a price; a hero in any other place is free.
    switch (m_BattleHeroData->Index) {
    case 2:
        return CalculateSunRequirement(GameConf::BattleHero2Sun, GameConf::BattleHero2SunAdd);
    case 3:
        return CalculateSunRequirement(GameConf::BattleHero3Sun, GameConf::BattleHero3SunAdd);
    default:
        return 0;
    }
}

void BattleHero::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    m_BattleHeroData = GetData<BattleHeroData>();
    if (!m_BattleHeroData) {
        Log::Error("Entity data is invalid.");
        return;
    }
    if (!m_HeroBtn)
        m_HeroBtn = Object().Get<engine::Button>();
    // The button is kept from one showing to the next, so without clearing, a second showing would
    // make one click count twice.
    m_HeroBtn->OnClick.Clear();
    m_HeroBtn->OnClick.Add(this, &BattleHero::HeroBtnClick);
    m_HasBeenUsed = false;
    m_IsCoolingDown = false;
    m_HasFallen = false;
    // A portrait can be tapped at once; a battle button starts locked and waits for UpdateUI to
    // open it.
    m_HeroBtn->SetInteractable(!IsBattleButton());
    ShowState();

    needMeat = GetHeroMeat();
    if (m_BattleHeroData->ObjSun) {
        m_BattleHeroData->ObjSun->SetActive(true);
        m_BattleHeroData->ObjSun->MoveToFront(); // the glow would lie on the price
    }
    if (m_BattleHeroData->TxtSun)
        m_BattleHeroData->TxtSun->SetContent(std::to_string(needMeat));
    // A portrait needs neither the wait nor the events, and its click goes to HeroIconClickAction.
    if (!IsBattleButton())
        return;

    StartRoutine(CDProgressRoutine());
    m_Events += BattleState::OnBattleMeatUpdate.Subscribe(this, &BattleHero::UpdateUI);
    m_Events += PlayerHealth::OnHeroFallen.Subscribe(this, &BattleHero::HandleHeroFallen);
    UpdateUI(BattleState::meatCount);
}

engine::Routine BattleHero::CDProgressRoutine()
{
    m_IsCoolingDown = true;
    ShowState();
    for (float elapsed = 0; elapsed < Cooldown; elapsed += engine::Clock::Delta()) {
        m_Progress->SetFillAmount(elapsed / Cooldown);
        // Rounds up, so that the count never shows 0 while he still waits: after 0.5 of the 3
        // seconds it says 3, after 2.5 it says 1.
        m_Seconds->SetContent(std::to_string(static_cast<int>(std::ceil(Cooldown - elapsed))));
        co_await engine::NextFrame();
    }
    m_IsCoolingDown = false;
    ShowState();
    // Enough food may have come during the wait, and no new event need follow, so the last known
    // amount is checked again.
    UpdateUI(curMeat);
}

void BattleHero::UpdateUI(int meat)
{
    // Stored before anything else, since the end of the wait relies on it.
    curMeat = meat;
    if (m_HasBeenUsed)
        return;
    const bool canPay = curMeat >= needMeat;
    if (m_BattleHeroData->TxtSun)
        ColorUtils::SetTextColorState(*m_BattleHeroData->TxtSun, canPay, {}, TooExpensive);
    // Food changes often; acting only when readiness changes keeps the glow and the arrow from
    // being started again each time.
    if (const bool ready = canPay && !m_IsCoolingDown; ready != m_HeroBtn->IsInteractable())
        SetReady(ready);
}

// The glow appears in the next frame, unless the button is locked before that.
void BattleHero::SetReady(bool ready)
{
    // Comes before ShowState, which takes the colour from whether the button is interactable.
    m_HeroBtn->SetInteractable(ready);
    ShowState();
    if (!ready) {
        HideEffect();
        guideArrow.Reset();
        return;
    }
    m_Glow.Show(Object(), AttachedEffect::ButtonGlow, AttachedEffect::ForTheWholeBattle);
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.IsBattleHeroGuide() && store.IsBattleHeroOpen())
        guideArrow = GameEntry::CommonItem->ShowGuideArrow(Object(), 0, 140, -1);
}

// In colour while he can be sent or fights; a mark says why he is grey.
void BattleHero::ShowState()
{
    const bool isFighting = m_HasBeenUsed && !m_HasFallen;
    ColorUtils::SetButtonJustColorState(*m_HeroBtn, m_HeroBtn->IsInteractable() || isFighting);
    m_Progress->Object().SetActive(m_IsCoolingDown);
    m_Seconds->Object().SetActive(m_IsCoolingDown);
    m_Fighting->SetActive(isFighting);
    m_Fallen->SetActive(m_HasFallen);
}

void BattleHero::HandleHeroFallen(int heroId)
{
    // The event names any hero that fell, so the others are passed over, as is a hero not sent
    // from this button.
    if (!m_HasBeenUsed || heroId != HeroId())
        return;
    m_HasFallen = true;
    ShowState();
}

void BattleHero::EndGuide()
{
    if (guideArrow.Reset())
        CurrencyManager::Instance().IsBattleHeroGuide(true);
}

void BattleHero::Send(int heroId)
{
    // Numbers outside 1 to 9 have no voice here, but the hero is still spawned.
    if (heroId >= 1 && heroId <= HeroesWithVoice)
        SoundExtension::PlaySound(HeroSound + heroId);
    if (const DRPlayer* row = CurrencyManager::Instance().GetPlayer(FirstHeroRow + heroId))
        PlayerManager::Instance()->SpawnPlayerPrefab(*row, 0);
}

void BattleHero::HeroBtnClick()
{
    if (!IsBattleButton()) {
        if (HeroIconClickAction)
            HeroIconClickAction(m_BattleHeroData->Index);
        return;
    }
    // Set before the rest: ShowState needs it to draw him as fighting, and UpdateUI needs it so
    // that a later food change doesn't open the button again.
    m_HasBeenUsed = true;
    EndGuide();
    SetReady(false);
    if (m_BattleHeroData->ObjSun)
        m_BattleHeroData->ObjSun->SetActive(false);
    BattleState::AddFood(-needMeat);
    Send(HeroId());
    Deeds::Tell(Deed::HeroSent);
    Log::Info("英雄{0} 已出战，本次战斗不再激活", m_BattleHeroData->Index);
}

void BattleHero::OnHide(bool isShutdown, const framework::UserData& userData)
{
    m_Events.Release();
    HideEffect();
    // An arrow still up at this point counts as seen, just as after a click.
    EndGuide();
    Entity::OnHide(isShutdown, userData);
}

} // namespace Corvane

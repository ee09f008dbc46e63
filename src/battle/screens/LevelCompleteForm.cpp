/*
 * Settles a battle when the form opens: it shows the reward and advice, books the win or the
 * defeat, books experience for campaign stages, and then chooses the rows to show. The order
 * matters, because a win moves the store on to the next stage, and the last rows depend on what
 * has been booked. Afterwards the form only waits: the claim button ends the battle, and a
 * finished video first adds to the earnings and then takes the same way out.
 */
#include "battle/screens/LevelCompleteForm.h"

#include "battle/GameManager.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/RushLevels.h"

#include <cmath>
#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(LevelCompleteForm);

using engine::Log;

namespace
{

// A crowd that comes back falls to what won in its own age.
int AgeOfCrowds()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const int age = store.GetEnemyChapter();
    // The key is made of age and building, so age 3 and building 2 look up "Crowds.3-2". Without
    // an entry the age itself is the answer.
    return GameEntry::Config->GetInt(fmt::format("Crowds.{}-{}", age, store.GetEnemyBuildCur()), age);
}

} // namespace

void LevelCompleteForm::Describe(engine::Fields& f)
{
    f("coinObj", coinObj);
    f("diamondsObj", diamondsObj);
    f("redBottlesObj", redBottlesObj);
    f("bellObj", bellObj);
    f("expObj", expObj);
    f("eqObj", eqObj);
    f("winObj", winObj);
    f("failObj", failObj);
    f("Advice", m_Advice);
    f("dovelBottleObj", dovelBottleObj);
    f("trophyObj", trophyObj);
    f("NoFinds", m_NoFinds);
    f("Old", m_Old);
    f("adsOK", adsOK);
    f("adsLoading", adsLoading);
    f("coinText", coinText);
    f("expText", expText);
    f("eqText", eqText);
    f("dovelBottleText", dovelBottleText);
    f("trophyText", trophyText);
    f("videoBtn", videoBtn);
    f("LevelCompleteBtn", &LevelCompleteForm::LevelCompleteBtn);
    f("RequestAds", &LevelCompleteForm::RequestAds);
}

int LevelCompleteForm::GetFailExp(float killShare, int exp)
{
    // Rounded up, so a product above zero still gives at least 1.
    return static_cast<int>(std::ceil(NumberUtility::GetExpRangeValue(killShare) * static_cast<float>(exp)));
}

int LevelCompleteForm::GetDecayExp(int exp)
{
    // Adding 4 before the whole-number division rounds the fifth up: 5 gives 1, 6 gives 10 / 5 =
    // 2, and 0 stays 0.
    return (exp + 4) / 5;
}

void LevelCompleteForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore();         // the button that left the battle lies below the one that closes this
    const framework::HoldSaves together; // a stage that is won brings its experience, even if the game ends right here
    CurrencyManager& store = CurrencyManager::Instance();
    GameManager& game = *GameManager::Instance();

    if (UGuiForm* question = UIExtension::GetUIForm(UIFormId::LevelExitForm))
        question->Close(); // answered, one way or the other
    ShowReward();
    // Opened without a value, the form keeps the result it had before.
    isFail = userData.Or(isFail);
    m_Offer.Renew();
    isAdsLoaded = AdsManager::Instance().AdLoadedStatus();
    winObj->SetActive(!isFail);
    failObj->SetActive(isFail);
    // Must come before BookWin, because the advice speaks of the stage just fought and reads it
    // from the store.
    ShowAdvice();
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe(this, &LevelCompleteForm::LevelCompleteAdsBtn);
    m_Events += AdsManager::ActRewardedAdsLoaded.Subscribe(this, &LevelCompleteForm::AdsLoaded);
    m_Events += CurrencyManager::OnBattleCoinUpgrade.Subscribe(this, &LevelCompleteForm::HandleCoinUpgrade);

    // The stage that was fought: a win moves the enemy side on.
    const DRBuilding* stage = store.GetEnemyBuildingDR();
    const bool isDecay = store.IsDecayBattle(store.enemyBuildingCur);
    const int multiplier = game.IsMainLevel() ? store.GetBattleCoinMultiply() : 1;
    // A missing row counts as no experience. With multiplier 2 and Exp 13 a win is worth 26; if
    // the stage is a repeated one, BookExp makes that (26 + 4) / 5 = 6. A defeat is cut down by
    // GetFailExp before that step.
    int exp = stage ? multiplier * stage->Exp : 0;
    Log::Info("expMultiplier:{0}", multiplier);

    if (isFail) {
        game.CurBattleType = BattleType::BattleFail;
        if (game.IsMainLevel()) {
            Deeds::Tell(Deed::CampaignLost);
            exp = GetFailExp(BattleState::GetBattleKillPer(), exp);
        }
    } else {
        game.CurBattleType = BattleType::BattleWin;
        UISoundManager::PlayVictoryCheersSound();
        BookWin();
    }
    if (game.IsMainLevel())
        BookExp(exp, isDecay);
    // Needs the experience already booked, since the choice between m_Old and m_NoFinds looks at
    // the total in the store.
    ShowRows(isDecay);
    UpdateInfo();
    GameEntry::Base->ResetNormalGameSpeed();
    BattleState::canDropBells = false;
}

// Why a battle had to be lost, or how the people of its age are beaten. That takes soldiers of all three kinds.
void LevelCompleteForm::ShowAdvice()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const auto& texts = *GameEntry::Localization;
    m_Advice->SetActive(GameManager::Instance()->IsMainLevel());
    // The first reason that holds wins: a home that is behind hides the hint about missing
    // soldiers, and that one hides the advice for the age.
    m_Advice->GetBelow<engine::Text>()->SetContent(
        store.IsHomeBehind()      ? texts.GetString("Result.Behind", store.enemyBuildingCur, store.playerBuilding)
        : !store.HasAllSoldiers() ? texts.GetString("Result.Advice.Missing")
                                  : texts.GetString(fmt::format("Result.Advice.{}", AgeOfCrowds())));
}

void LevelCompleteForm::ShowReward()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const GameManager& game = *GameManager::Instance();
    // Stays empty for a boss level, which clears the coin text; its award goes to eqText instead.
    std::string amount;
    if (game.IsZombieLevel() || game.IsRomeLevel())
        amount = NumberUtility::FormatNumber(BattleState::award);
    else if (game.IsHolidayActivityLevel())
        amount = std::to_string(store.battleBell);
    else if (!game.IsBossLevel())
        amount = NumberUtility::SimplifyAndRoundNumber(store.GetBattleCoins());
    coinText->SetContent(amount);
    if (game.IsBossLevel())
        eqText->SetContent(std::to_string(BattleState::award));
}

void LevelCompleteForm::BookWin()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const GameManager& game = *GameManager::Instance();
    if (game.IsMainLevel()) {
        Deeds::Tell(Deed::CampaignWon);
        store.AddEnemyBuild(1, false);
        return;
    }
    // A level that is neither campaign nor dungeon has nothing to book here.
    const std::optional<RushKind> dungeon = DungeonOf(game.CurLevelType);
    if (!dungeon)
        return;
    // The key is taken on this path alone, and OnOpen comes here only after a win, so a lost
    // dungeon costs no key in this form.
    store.AddRushKeys(*dungeon, -1);
    store.AddRushLevel(*dungeon, 1);
    if (dungeon == RushKind::Zombie)
        store.AddBattleDiamonds(BattleState::award);
    else if (dungeon == RushKind::Rome)
        store.AddBattleRedBottles(BattleState::award);
    else
        store.AddBattleEqBox(BattleState::award);
    Deeds::Tell(Deed::DungeonWon);
}

void LevelCompleteForm::BookExp(int exp, bool isDecay)
{
    if (exp > 0) {
        const int earned = isDecay ? GetDecayExp(exp) : exp;
        Log::Info("battle exp: {0}, earned: {1}", exp, earned);
        CurrencyManager::Instance().AddBattleExp(earned);
    }
    // Written even if nothing was added, and from the store's total rather than from exp, so the
    // text also covers experience booked earlier.
    expText->SetContent(std::to_string(CurrencyManager::Instance().GetBattleExp()));
}

void LevelCompleteForm::ShowRows(bool isDecay)
{
    CurrencyManager& store = CurrencyManager::Instance();
    const GameManager& game = *GameManager::Instance();
    expObj->SetActive(game.IsMainLevel());
    coinObj->SetActive(game.IsDropCoinLevel());
    diamondsObj->SetActive(game.IsDropDiamondLevel());
    redBottlesObj->SetActive(game.IsDropredBottleLevel());
    bellObj->SetActive(game.IsDropredBellLevel());
    videoBtn->Object().SetActive(game.IsVideoLevel() && AdsManager::IsAvailable());
    eqObj->SetActive(game.IsBossLevel());

    const auto showIfAny = [](engine::SceneObject& row, engine::Text& text, int amount) {
        row.SetActive(amount > 0);
        text.SetContent(std::to_string(amount));
    };
    showIfAny(*dovelBottleObj, *dovelBottleText, store.GetBattleDovelBottles());
    showIfAny(*trophyObj, *trophyText, store.GetBattleTrophy());
    // Reads the switches that showIfAny has just set, so both calls must come first.
    const bool hasFinds = dovelBottleObj->IsActiveSelf() || trophyObj->IsActiveSelf();
    // At most one of the two notes is shown. A repeated stage with experience but no finds gets
    // m_Old; without experience it gets m_NoFinds; with finds neither appears.
    const bool isOldTold = isDecay && !hasFinds && store.GetBattleExp() > 0;
    m_Old->SetActive(isOldTold);
    m_NoFinds->SetActive(!hasFinds && !isOldTold);
}

void LevelCompleteForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    m_Events.Release();
}

void LevelCompleteForm::LevelCompleteBtn()
{
    AdsCardManager::Withdraw(); // another finger may have asked to double what is being claimed
    if (isFail)
        GameManager::Instance()->LevelFail(500, false);
    else
        GameManager::Instance()->LevelComplete();
}

// --- double for a video ---------------------------------------------------------------------------------------------

void LevelCompleteForm::UpdateInfo()
{
    adsOK->SetActive(isAdsLoaded);
    adsLoading->SetActive(!isAdsLoaded);
    ColorUtils::SetButtonJustColorState(*videoBtn, isAdsLoaded);
}

void LevelCompleteForm::AdsLoaded(bool isLoaded)
{
    // Loading can finish or be lost while the form is open, so the state taken in OnOpen is
    // replaced and the button redrawn.
    isAdsLoaded = isLoaded;
    UpdateInfo();
    m_Offer.Renew();
}

void LevelCompleteForm::RequestAds()
{
    m_Offer.Take();
}

void LevelCompleteForm::LevelCompleteAdsBtn(const std::string& rewardType)
{
    // The event carries the type of reward, and videos watched for something else must not double
    // these earnings.
    if (rewardType != "DoubleCoinRewarded")
        return;
    const framework::HoldSaves together;
    adsOK->SetActive(true);
    adsLoading->SetActive(false);
    // The extra has to be in the store before LevelCompleteBtn ends the battle. HoldSaves spans
    // both steps.
    DoubleEarnings();
    LevelCompleteBtn();
    Close();
}

void LevelCompleteForm::DoubleEarnings()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const double boost = PlayerAttributeManager::GetAdBoost();
    // This is the amount added, not the new total: 101 coins with a boost of 1.5 add 151, the
    // fraction being dropped. The boost counts for coins alone; the other earnings are added once
    // more as they are.
    const double coins = std::trunc(store.GetBattleCoins() * boost);
    Log::Info("realAddCoin:{0} = {1} *{2}", coins, store.GetBattleCoins(), boost);
    store.AddBattleCoins(coins);
    store.AddBattleDovelBottles(store.GetBattleDovelBottles());
    store.AddBattleExp(store.GetBattleExp());
    store.AddBattleTrophy(store.GetBattleTrophy());
    if (GameManager::Instance()->IsHolidayActivityLevel())
        store.AddBattleBell(store.GetBattleBell());
}

void LevelCompleteForm::HandleCoinUpgrade(double)
{
    // The event's own value is ignored and the total read afresh. DoubleEarnings changes the coins
    // while this handler is subscribed.
    coinText->SetContent(NumberUtility::SimplifyAndRoundNumber(CurrencyManager::Instance().GetBattleCoins()));
}

} // namespace Corvane

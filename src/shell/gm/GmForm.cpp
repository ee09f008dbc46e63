/*
 * Binds the buttons of a cheat form to direct changes of the game's state. The tables pair the
 * name of a button in the scene with a function, and OnInit goes through them once and hands each
 * pair to Bind. Gifts and collections act and play a click, while moves report whether they
 * happened, and only then is the state saved and the game restarted. The handlers that need a
 * number read it from an input field through NumberIn and leave the state alone when there is
 * none. The win and fail buttons end the running battle, or only raise a count when there is none.
 */
#include "shell/gm/GmForm.h"

#include "battle/GameManager.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "cards/CardBuyManager.h"
#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "core/start/GameExtension.h"
#include "daily/mail/MailTriggerHelper.h"
#include "daily/quests/QuestManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "daily/tasks/DailyTaskManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "engine/FrameLoop.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "events/holiday/ActivityManager.h"
#include "events/rankings/RankingManager.h"
#include "events/seasons/SeasonQuestManager.h"
#include "heroes/HeroManager.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "shell/story/StoryComponent.h"
#include "skills/SkillBuyManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/SavedEntries.h"

#include <charconv>

namespace Corvane
{

REGISTER_COMPONENT(GmForm);

using engine::Log;
using Wallet = CurrencyManager;

namespace
{

// --- what is given, with a click -------------------------------------------------------------------------------------

struct Gift
{
    // The name of the scene object that carries the button, as Bind looks it up.
    const char* button;
    // A plain function pointer, so the lambdas in the tables can't capture anything. The wallet
    // comes in at the press, and entries that work on something else ignore it.
    void (*give)(Wallet&);
};

// Enough for about half of the quests.
void AdvanceQuests(Wallet&)
{
    using enum QuestType;
    // Each pair goes to ProcessQuest on its own. A quest type that isn't listed is not passed on,
    // so a new one needs its own pair here to move with this button.
    for (const auto& [type, amount] : std::initializer_list<std::pair<QuestType, double>>{{pay, 1},
                                                                                          {ads, 1},
                                                                                          {card, 1},
                                                                                          {civUpgrade, 1},
                                                                                          {defeat, 15},
                                                                                          {hero, 1},
                                                                                          {kingexp, 500},
                                                                                          {produce, 5},
                                                                                          {produceFood, 3},
                                                                                          {collectCoin, 1000},
                                                                                          {ageUpgrade, 1},
                                                                                          {actWin, 1},
                                                                                          {wheel, 1},
                                                                                          {idleQuick, 1},
                                                                                          {shopAds, 1}})
        QuestManager::ProcessQuest(type, amount, true);
}

// Each quest by a part of its own target, and with it all others of its kind.
void AdvanceSeason(int part)
{
    // The part is a divisor: for a target of 10, part 2 passes 5 and part 1 passes the whole 10.
    // Calls go by type, not by slot, so two quests of one type with targets 10 and 20 and part 2
    // pass 5 and then 10 to that type, 15 in all.
    for (int slot = 0; slot < SeasonQuestManager::QuestCount; ++slot) {
        const SeasonQuestBO& quest = SeasonQuestManager::GetQuest(slot);
        // The type is kept as a name and has to be found in the enum first. A slot whose name
        // isn't there is skipped, and the loop goes on with the next.
        if (const auto type = engine::EnumNames::Find<SeasonQuestType>(quest.type))
            SeasonQuestManager::ProcessQuest(*type, quest.totalNum / part);
    }
}

// Reports one settled rank at each press, drawn from the list, so several presses are needed to
// see different mails.
void SendRankMail(Wallet&)
{
    // The upper bound below is worked out from the size, 10 for these eleven ranks, so ranks can
    // be added without touching the call.
    static constexpr int ranks[] = {0, 1, 2, 3, 10, 99, 100, 888, 1000, 6666, 10001};
    MailTriggerHelper::OnRankSettled(ranks[engine::Random::Range(0, static_cast<int>(std::size(ranks)) - 1)]);
}

// Sends three results at one press, one for each span, with the rank drawn inside the span: 1 to
// 3, 4 to 10 and 20 to 30.
void SendActivityRankMail(Wallet&)
{
    // The first pair is spelled out because the type of the whole list is deduced from it; the
    // bare braces after it could not tell theirs.
    for (const auto& [best, worst] : {std::pair(1, 3), {4, 10}, {20, 30}})
        MailTriggerHelper::OnActivityRankSettled(1, engine::Random::Range(best, worst), "遗迹保卫");
}

// OnInit binds every entry in the same way and adds the click sound, so an entry does nothing but
// give. A new gift needs a line here and a button of that name in the form.
const Gift Gifts[] = {
    {"AddMoney",
     [](Wallet& store) {
         store.AddDiamonds(999, true);
         store.AddCoins(1e18, true);
     }},
    {"AddFood", [](Wallet&) { BattleState::AddFood(9999); }},
    {"AddAdsCard", [](Wallet& store) { store.AddAdsCard(2); }},
    {"AddBottles", [](Wallet& store) { store.AddBottles(1000); }},
    {"AddYellowBottles", [](Wallet& store) { store.AddYellowBottles(1000, true); }},
    {"AddRedBottles", [](Wallet& store) { store.AddRedBottles(1000, true); }},
    {"AddDovelBottles", [](Wallet& store) { store.AddDovelBottles(100); }},
    {"AddBell", [](Wallet& store) { store.AddBell(1000); }},
    {"AddKingLevel", [](Wallet& store) { store.AddKingLev(1); }},
    {"AddKeys",
     [](Wallet& store) {
         store.AddZombieRushKeys(2);
         store.AddRomeRushKeys(2);
         store.AddBossRushKeys(2);
     }},
    {"AddDailyTaskNum", [](Wallet&) { DailyTaskManager::AddNum4GM(); }},
    {"questDaily18p", AdvanceQuests},
    {"seasonQuest50", [](Wallet&) { AdvanceSeason(2); }},
    {"RestActTimes", [](Wallet&) { ActivityManager::RestActTime(); }},
    {"seasonQuestAll", [](Wallet&) { AdvanceSeason(1); }},
    {"SignDaily", [](Wallet&) { DailyBonusManager::Sign4GM(); }},
    {"AddSpin", [](Wallet&) { WheelSpinManager::AddSpinCount4GM(); }},
    {"firstLoginMailButton", [](Wallet&) { MailTriggerHelper::OnFirstLogin(); }},
    {"rankMailButton", SendRankMail},
    {"m_ActivityRankMailButton", SendActivityRankMail},
};

// Copies of whatever can be collected. For cards and skills 0 leaves the choice to chance.
struct GivenCollection
{
    // Besides the button these are the names of two input fields, one for the id and one for the
    // count, which AddCopies reads at the press.
    const char *button, *id, *count;
    // Gets the id first and the count second, both already turned into numbers.
    void (*give)(int id, int count);
};

// The handlers made in OnInit keep references to these entries, so the table has to live as long
// as the form does; at namespace scope it does.
const GivenCollection GivenCollections[] = {
    {"addCardButton", "cardId", "cardNum", [](int id, int count) { CardBuyManager::BuyCard4GM(id, count); }},
    {"addSkillButton", "skillId", "skillNum", [](int id, int count) { SkillBuyManager::BuySkill4GM(id, count); }},
    {"addHeroButton", "heroId", "heroNum", HeroManager::BuyHero4GM},
    {"addEquipmentButton", "heroEquipmentId", "heroEquipmentNum", HeroEquipmentManager::BuyHeroEquipment4GM},
};

// Only the highest level moves, silently.
const Gift RushLevels[] = {
    {"AddActivityLevel1", [](Wallet& store) { store.AddRushLevel(RushKind::Zombie, 1); }},
    {"AddActivityLevel2", [](Wallet& store) { store.AddRushLevel(RushKind::Rome, 1); }},
    {"AddActivityLevel3", [](Wallet& store) { store.AddRushLevel(RushKind::Boss, 1); }},
    {"DecActivityLevel1", [](Wallet& store) { store.AddRushLevel(RushKind::Zombie, -1); }},
    {"DecActivityLevel2", [](Wallet& store) { store.AddRushLevel(RushKind::Rome, -1); }},
    {"DecActivityLevel3", [](Wallet& store) { store.AddRushLevel(RushKind::Boss, -1); }},
};

// --- where the player stands. The main scene was built from that, so the game starts anew ----------------------------

// A side without rows could not fight.
bool IsChapter(int chapter)
{
    // The row ids are built from the chapter: chapter 3 looks for 40301 and 500301, and one
    // missing row is enough for a no. Only this one row is looked up for each side, not the rest
    // of the chapter.
    const auto& tables = *GameEntry::DataTable;
    return tables.GetDataRow<DRBuilding>(40001 + chapter * 100) &&
           tables.GetDataRow<DRBuilding>(500001 + chapter * 100);
}

// Tells whether the chapter exists in which a step would end. The building is the number after the
// step and may lie outside the chapter.
bool IsThere(int chapter, int building)
{
    // Above BuildingsInChapter the step ends in the next chapter, below 1 in the one before. From
    // building 2 of chapter 3, a whole chapter back gives a number below 1, so chapter 2 is
    // checked. One chapter either way is enough, because no entry in Moves steps further than
    // that.
    return IsChapter(building > Wallet::BuildingsInChapter ? chapter + 1 : building < 1 ? chapter - 1 : chapter);
}

// Goes the given number of buildings on, or back when it is negative, and returns whether it did.
bool MovePlayer(Wallet& store, int buildings)
{
    // Checked before the store is touched, so a refused step leaves everything as it was. The
    // store gets the step and not the target; nothing here sets the chapter when the step crosses
    // its border.
    const bool isThere = IsThere(store.GetPlayerChapter(), store.GetPlayerBuild() + buildings);
    if (isThere)
        store.AddPlayerBuild(buildings);
    return isThere;
}

// The same for the enemy, measured from the enemy's own chapter and building. The two places are
// moved apart from each other, so a step of one leaves the other where it is.
bool MoveEnemy(Wallet& store, int buildings)
{
    const bool isThere = IsThere(store.GetEnemyChapter(), store.GetEnemyBuild() + buildings);
    if (isThere)
        store.AddEnemyBuild(buildings, true);
    return isThere;
}

// Differs from Gift in its result: true makes OnInit's handler save and restart the game, false
// means that nothing was changed and the press ends there.
struct Move
{
    const char* button;
    bool (*go)(Wallet&); // false when there is no such place
};

// The entries named Forward go back, by one building or one whole chapter, and those named Next go
// on. The last four always return true, as they are here for the restart that follows; ReStart
// does nothing else.
const Move Moves[] = {
    {"NextPlayerLevel", [](Wallet& store) { return MovePlayer(store, 1); }},
    {"ForwardPlayerLevel", [](Wallet& store) { return MovePlayer(store, -1); }},
    {"NextChapterLevel", [](Wallet& store) { return MovePlayer(store, Wallet::BuildingsInChapter); }},
    {"ForwardChapterLevel", [](Wallet& store) { return MovePlayer(store, -Wallet::BuildingsInChapter); }},
    {"NextEnemyLevel", [](Wallet& store) { return MoveEnemy(store, 1); }},
    {"ForwardEnemyLevel", [](Wallet& store) { return MoveEnemy(store, -1); }},
    {"NextEnemyChapterLevel", [](Wallet& store) { return MoveEnemy(store, Wallet::BuildingsInChapter); }},
    {"ForwardEnemyChapterLevel", [](Wallet& store) { return MoveEnemy(store, -Wallet::BuildingsInChapter); }},
    {"OpenSystem",
     [](Wallet& store) {
         // Lives until the return, so that the changes below are saved together and not one by
         // one.
         const framework::HoldSaves together;
         store.AddBattleIn(999);
         store.AddBattleWin(999);
         store.AddBattleFail(999);
         store.AddDailTaskTimes(999);
         store.IsBuyCoinGuide(true);
         store.IsBuyCardGuide(true);
         store.IsUpgradleGuide(true);
         store.IsEvolutionGuide(true);
         store.IsDailyTaskAwardGuide(true);
         store.IsCardGuide(true);
         store.IsCardTenGuide(true);
         return true;
     }},
    {"LastPassed",
     [](Wallet& store) {
         store.SetLastPassed(1);
         return true;
     }},
    {"CleanData",
     [](Wallet& store) {
         // The wipe goes first, then the settings and the store are set up again on what it
         // leaves. StartAnew saves the result only after this function has returned.
         store.CleanData();
         GameExtension::GameSettingInit(*GameEntry::Setting);
         store.Init(true);
         return true;
     }},
    {"ReStart", [](Wallet&) { return true; }},
};

void StartAnew()
{
    // Saved before the restart, so that the game that starts anew finds the change that was the
    // reason for it.
    GameEntry::Setting->Save();
    Wallet::Instance().ReStart();
}

// What was typed, as far as it is a number that the store can hold.
std::optional<int> NumberIn(const engine::InputField& field)
{
    // Nothing is trimmed and no range is checked. A minus is accepted, so callers that need a
    // certain range have to check it themselves.
    const std::string& text = field.Content();
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number has to reach to the end of the text. "12" gives 12 and "-3" gives -3, but "12a"
    // stops at the letter, an empty text has no digits and "3000000000" does not fit into an int,
    // so these three give nothing.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// Returns nothing, so that a handler can log and leave in one statement. The refusal shows up only
// in the log, not on the form.
void Refuse(const engine::InputField& field)
{
    Log::Error("'{0}' can not be used here.", field.Content());
}

// Reads both fields by name at the press and gives the copies only when both hold a number.
void AddCopies(const engine::SceneObject& form, const GivenCollection& collection)
{
    const auto& id = *form.FindDeep(collection.id)->Get<engine::InputField>();
    const auto& count = *form.FindDeep(collection.count)->Get<engine::InputField>();
    // Both are checked before anything is given: with id "12" and count "x" the log names "x" and
    // no card is bought. An empty field is refused as well, so leaving the choice to chance takes
    // a typed 0.
    for (const auto* field : {&id, &count})
        if (!NumberIn(*field))
            return Refuse(*field);
    // Parsed a second time, but the loop above has just found a number in both, so neither can be
    // empty here.
    collection.give(*NumberIn(id), *NumberIn(count));
    UISoundManager::PlayButtonClickSound();
}

// --- the copy in the cloud -------------------------------------------------------------------------------------------

engine::Task<> UpUserData()
{
    // The click is the only sign of success here; after a failure the button stays silent.
    if (co_await FirebaseDatabaseManager::SyncFromLocalToFirebase())
        UISoundManager::PlayButtonClickSound();
}

engine::Task<> DownUserData()
{
    // The game closes only when the copy has come down. When that fails it runs on as before.
    if (co_await FirebaseDatabaseManager::SyncFromFirebaseToLocal())
        engine::FrameLoop::Quit();
}

// How the choice between two camps looks.
void CompareUserData()
{
    using Values = FirebaseDatabaseManager::Values;
    // Made-up samples, already written as the form shows them; the player's real state is not
    // read. Each key of a saved entry has two values, one for each side of the choice.
    const std::map<std::string, Values> differences = {{Saved::Coins.key, {"1.5m", "27.3k"}},
                                                       {Saved::KingLev.key, {"11", "22"}},
                                                       {Saved::Diamonds.key, {"100", "200"}},
                                                       {Saved::EnemyChapter.key, {"1", "2"}},
                                                       {Saved::EnemyBuilding.key, {"1", "2"}}};
    UISoundManager::PlayButtonClickSound();
    UIExtension::OpenUIForm(UIFormId::AccountLoginDataSyncForm, differences);
}

bool IsBattleRunning()
{
    // There may be no GameManager at all, so the pointer is tested first. A battle that has been
    // won or lost has another type and does not count as running.
    const GameManager* game = GameManager::Instance();
    return game && game->CurBattleType == BattleType::BattleStart;
}

} // namespace

void GmForm::Describe(engine::Fields& f)
{
    // The strings are the names by which the scene fills the fields, and some differ from the
    // member, such as "Content" for m_Rows. Renaming a member must leave its string alone.
    f("Window", m_Window);
    f("Content", m_Rows);
    f("infiniteSkill", infiniteSkill);
    f("m_ExpText", m_ExpText);
    f("m_ZRLevText", m_ZRLevText);
    f("m_PlayerChapterText", m_PlayerChapterText);
    f("m_EnemyChapterText", m_EnemyChapterText);
    f("m_OpenStoryText", m_OpenStoryText);
}

// Looks the button up by name anywhere below the form and adds the action to its clicks. The name
// has to exist there and carry a Button, since the result is used at once.
void GmForm::Bind(const std::string& button, std::function<void()> action)
{
    Object().FindDeep(button)->Get<engine::Button>()->OnClick.Add(this, std::move(action));
}

void GmForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Only the function pointer is copied into the handler. The wallet is fetched at each press,
    // not kept from the time when the form was made.
    for (const Gift& gift : Gifts)
        Bind(gift.button, [give = gift.give] {
            give(Wallet::Instance());
            UISoundManager::PlayButtonClickSound();
        });
    // The entry is captured by reference, which holds because the table outlives the form.
    for (const GivenCollection& collection : GivenCollections)
        Bind(collection.button, [this, &collection] { AddCopies(Object(), collection); });
    for (const Gift& level : RushLevels)
        Bind(level.button, [give = level.give] { give(Wallet::Instance()); });
    for (const Move& move : Moves)
        Bind(move.button, [go = move.go] {
            // A step to a place that isn't there ends here, without restart, sound or log entry.
            if (go(Wallet::Instance()))
                StartAnew();
        });
    Bind("AddGoldCup", [this] {
        Wallet::Instance().AddTrophy(6);
        UISoundManager::PlayButtonClickSound();
        Close();
    });
    // The task is not waited for: the handler returns at once and the sync goes on by itself.
    Bind("upDataButton", [] { UpUserData(); });
    Bind("downDataButton", [] { DownUserData(); });
    Bind("compareDataButton", CompareUserData);
    // The field is looked up once, its text is read at each press. It is saved as it stands, also
    // when it is empty, because an id need not be a number.
    Bind("setUserIdButton", [id = Object().FindDeep("userId")->Get<engine::InputField>()] {
        Wallet::Instance().SaveFirebaseLoginUserId(id->Content());
    });
    Bind("OpenGoldCupUpForm", [this] {
        // Shows the form with two fixed figures, 500 and 470, whatever the player really has.
        UIExtension::OpenUIForm(UIFormId::RankingsGoldCupLevelUpForm, RankingGoldCupUpBO{500, 470});
        UISoundManager::PlayButtonClickSound();
        Close();
    });
    Bind("AddBattleExp", [this] { AddBattleExp(); });
    Bind("SetZRLev", [this] { SetZRLev(); });
    Bind("SetPlayerChapter", [this] { SetChapter(*m_PlayerChapterText, false); });
    Bind("SetEnemyChapter", [this] { SetChapter(*m_EnemyChapterText, true); });
    Bind("winBattleButton", [this] { OnWinBattleButtonClick(); });
    Bind("failBattleButton", [this] { OnFailBattleButtonClick(); });
    Bind("ReturnMapButton", [] { GameManager::Instance()->LevelFail(500, false); });
    Bind("DebugBattleBuffOpen", [] {
        // The result is only logged, so a press that opens nothing can be told from the false in
        // the log.
        const bool isOpen = BattleBuffRuntimeManager::DebugOpenBuffSelection();
        Log::Info("[GmForm] DebugBattleBuffOpen: {0} {1}", isOpen, BattleBuffRuntimeManager::GetDebugSummary());
    });
    Bind("DebugBattleBuffReset", [] {
        // The state is reset first; a choice that is still on the screen belongs to the state
        // before and is closed after it. When that form isn't open, GetUIForm gives null.
        BattleBuffRuntimeManager::DebugResetBattleState();
        if (UGuiForm* choice = UIExtension::GetUIForm(UIFormId::BattleBuffForm))
            choice->Close();
        Log::Info("[GmForm] DebugBattleBuffReset: {0}", BattleBuffRuntimeManager::GetDebugSummary());
    });
    Bind("OpenStoryButton", [this] { OpenStory(); });
    infiniteSkill->OnChanged.Add(this, [](bool isOn) { BattleState::unlimitedSkills = isOn; });
}

void GmForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // The setting lives in BattleState and not in the form, so the toggle is brought in line at
    // each opening.
    infiniteSkill->SetOn(BattleState::unlimitedSkills == 1);
    // The height is taken from the rows, so a longer list makes the window scroll further without
    // a number to adjust. The position is set after it, on the new height.
    m_Window->SetContentHeight(m_Rows->ContentLength());
    m_Window->SetPosition(1);
}

void GmForm::AddBattleExp()
{
    // An empty field is left alone without a message; only text that is not a number is logged as
    // an error.
    if (m_ExpText->Content().empty())
        return;
    if (const std::optional<int> exp = NumberIn(*m_ExpText))
        Wallet::Instance().AddBattleExp(*exp);
    else
        Log::Error("无效的经验值输入: {0}", m_ExpText->Content());
}

void GmForm::SetZRLev()
{
    if (m_ZRLevText->Content().empty())
        return;
    const std::optional<int> level = NumberIn(*m_ZRLevText);
    if (!level)
        return Refuse(*m_ZRLevText);
    // Both stored levels are set to the typed number itself, where the AddActivityLevel buttons
    // shift one of them by a step.
    Wallet::Instance().RestoreRushLevelCur(RushKind::Zombie, *level);
    Wallet::Instance().RestoreRushLevel(RushKind::Zombie, *level);
}

void GmForm::SetChapter(const engine::InputField& field, bool ofEnemy)
{
    if (field.Content().empty())
        return;
    const std::optional<int> chapter = NumberIn(field);
    // The order matters: the chapter may be read only once it is known that there is a number, and
    // IsChapter then keeps out those without rows for both sides.
    if (!chapter || !IsChapter(*chapter))
        return Refuse(field);
    // The store takes differences, not targets. From chapter 4 to a typed 7 it gets 3, from 9 to 7
    // it gets -2.
    Wallet& store = Wallet::Instance();
    if (ofEnemy)
        store.AddEnemyChapter(*chapter - store.GetEnemyChapter());
    else
        store.AddPlayerChapter(*chapter - store.GetPlayerChapter());
    StartAnew();
}

// --- the battle that is going on, or one that was never fought -------------------------------------------------------

void GmForm::OnWinBattleButtonClick()
{
    if (IsBattleRunning()) {
        // Set before the rest, and from here on IsBattleRunning says no. A second press would
        // therefore count a win instead of ending the same battle twice.
        GameManager::Instance()->CurBattleType = BattleType::BattleWin;
        BattleBuffRuntimeManager::EndBattle();
        // The flag tells the form whether the battle was lost: false here, true in the fail
        // handler.
        UIExtension::OpenUIForm(UIFormId::LevelCompleteForm, false);
        Log::Info("[GmForm] Open LevelCompleteForm (win).");
    } else {
        // Without a battle there is nothing to end, so the win is only counted and the map is told
        // to look at its features again.
        Wallet::Instance().AddBattleWin(1);
        MapTabs::OnFeaturesChanged.Raise();
        Log::Info("[GmForm] AddBattleWin, total: {0}", Wallet::Instance().GetBattleWin());
    }
    UISoundManager::PlayButtonClickSound();
    Close();
}

void GmForm::OnFailBattleButtonClick()
{
    Wallet& store = Wallet::Instance();
    if (!IsBattleRunning()) {
        store.AddBattleFail(1);
        MapTabs::OnFeaturesChanged.Raise();
        Log::Info("[GmForm] AddBattleFail, total: {0}", store.GetBattleFail());
    } else {
        GameManager::Instance()->CurBattleType = BattleType::BattleFail;
        BattleBuffRuntimeManager::EndBattle();
        // The form opens only when there are coins to settle and settling is open. With 0 coins,
        // or while it is not open, the level fails directly through the GameManager.
        if (store.GetBattleCoins() != 0 && store.IsLenelEndOpen()) {
            UIExtension::OpenUIForm(UIFormId::LevelCompleteForm, true);
            Log::Info("[GmForm] Open LevelCompleteForm (fail).");
        } else {
            GameManager::Instance()->LevelFail(1000, false);
            Log::Info("[GmForm] LevelFail triggered (no settlement).");
        }
    }
    UISoundManager::PlayButtonClickSound();
    Close();
}

// As often as one likes: it does not count as told.
void GmForm::OpenStory()
{
    const std::string& id = m_OpenStoryText->Content();
    // Each check below guards the step after it, and each leaves with its own warning, so the log
    // tells how far the press got.
    if (id.empty())
        return Log::Warning("[GmForm] Story ID is empty.");
    const std::optional<int> story = NumberIn(*m_OpenStoryText);
    if (!story)
        return Log::Warning("[GmForm] Invalid story ID format: {0}", id);
    if (!GameEntry::Story)
        return Log::Warning("[GmForm] GameEntry.Story is null.");
    // Null and an empty list are treated alike, as the form would have nothing to show in either
    // case.
    const auto* dialogs = GameEntry::Story->GetStoryDialogs(*story);
    if (!dialogs || dialogs->empty())
        return Log::Warning("[GmForm] Story {0} has no dialogs or dialog list is empty.", *story);
    UIExtension::OpenUIForm(UIFormId::StoryDialogForm, StoryDialogData{.StoryId = *story, .Dialogs = *dialogs});
    UISoundManager::PlayButtonClickSound();
    Log::Info("[GmForm] Opening story dialog with ID: {0} via UI.OpenUIForm", *story);
}

} // namespace Corvane

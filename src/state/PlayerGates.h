/*
 * Answers two kinds of question: is a feature open, and is a tutorial step still due. The one-line
 * gates end in IsCommonOpen, which looks up a table row by SystemOpenId and compares the player's
 * progress with it, so no gate stores an answer of its own. The guide questions end in IsGuideDue,
 * which reads a saved flag and can set it in the same call. To use one, ask with false, show the
 * step, then call again with true.
 */
#pragma once

#include "state/PlayerHistory.h"
#include "state/SystemOpenId.h"

namespace Corvane
{

// Declared only by name, as pointers suffice here; whoever reads a row's fields must include
// datatables/ProgressionTables.h.
struct DRSystemOpen;

// Which features are open, and which steps of the tutorial are still due.
class PlayerGates : public PlayerHistory
{
public:
    // An unknown type counts as 0, which meets a need of 0 or less and no other.
    int GetTypeHaveNum(int openType) const;
    // Null, and a warning in the log, if the table has no such row.
    const DRSystemOpen* GetSystemOpenDR(int id) const;
    bool IsCommonOpen(SystemOpenId id) const { return IsCommonOpen(static_cast<int>(id)); }
    // Reaching the need is enough, and for LuckSpin, Quest and Season a saved record of earlier
    // use will do instead. An id without a row is closed, record or not.
    bool IsCommonOpen(int id) const;
    // A count that jumps past the need, say from 4 to 6 with a need of 5, never gives true.
    bool IsCommonOpenExact(int id) const; // at the very moment when the need is met

    // These gates differ in the id alone. A new one needs its SystemOpenId and a row in the table,
    // or it stays closed and logs a warning at each call.
    bool IsCoinOpen() const { return IsCommonOpen(SystemOpenId::Coin); }
    bool IsUpgradleOpen() const { return IsCommonOpen(SystemOpenId::Upgradle); }
    bool IsLenelEndOpen() const { return IsCommonOpen(SystemOpenId::LenelEnd); }
    bool IsEvolutionOpen() const { return IsCommonOpen(SystemOpenId::UpgradleChapter); }
    bool IsDailyTaskOpen() const { return IsCommonOpen(SystemOpenId::DailyTask); }
    bool IsDiamondsOpen() const { return IsCommonOpen(SystemOpenId::Diamonds); }
    bool IsCardOpen() const { return IsCommonOpen(SystemOpenId::Card); }
    bool IsCardTenOpen() const { return IsCommonOpen(SystemOpenId::CardTen); }
    bool IsBattleFoodVideoOpen() const { return IsCommonOpen(SystemOpenId::BattleFoodVideo); }
    bool IsBattlePauseOpen() const { return IsCommonOpen(SystemOpenId::BattlePause); }
    bool IsActivityOpen() const { return IsCommonOpen(SystemOpenId::Activity); }
    bool IsBuyCoinOpen() const { return IsCommonOpen(SystemOpenId::BuyCoin); }
    bool IsBuyCardOpen() const { return IsCommonOpen(SystemOpenId::BuyCard); }
    bool IsShopOpen() const { return IsCommonOpen(SystemOpenId::Shop); }
    bool IsLuckSpinOpen() const { return IsCommonOpen(SystemOpenId::LuckSpin); }
    bool IsSkillOpen() const { return IsCommonOpen(SystemOpenId::Skill); }
    bool IsSkillTenOpen() const { return IsCommonOpen(SystemOpenId::SkillTen); }
    bool IsSkillSlot2Open() const { return IsCommonOpen(SystemOpenId::SkillSlot2); }
    bool IsSkillSlot3Open() const { return IsCommonOpen(SystemOpenId::SkillSlot3); }
    bool IsSignInOpen() const { return IsCommonOpen(SystemOpenId::SignIn); }
    bool IsSpeedOpen() const { return IsCommonOpen(SystemOpenId::Speed); }
    bool IsRuneOpen() const { return IsCommonOpen(SystemOpenId::Rune); }
    // Tells of the gate alone; CanEnterRush also wants a key or a film.
    bool IsRomeOpen() const { return IsCommonOpen(SystemOpenId::RomeRush); }
    bool IsFoudOpen() const { return IsCommonOpen(SystemOpenId::Foud); }
    bool IsSeasonOpen() const { return IsCommonOpen(SystemOpenId::Season); }
    bool IsDoubleCoinOpen() const { return IsCommonOpen(SystemOpenId::DoubleCoin); }
    bool IsStarterPackOpen() const { return IsCommonOpen(SystemOpenId::StarterPack); }
    bool IsBuildingPackOpen() const { return IsCommonOpen(SystemOpenId::BuildingPack); }
    bool IsSunDropOpen() const { return IsCommonOpen(SystemOpenId::SunDrop); }
    bool IsScoreFormOpen() const { return IsCommonOpen(SystemOpenId::ScoreForm); }
    bool IsHeroOpen() const { return IsCommonOpen(SystemOpenId::Hero); }
    bool IsHeroArmRightOpen() const { return IsCommonOpen(SystemOpenId::HeroArmRight); }
    bool IsHeroArmLeftOpen() const { return IsCommonOpen(SystemOpenId::HeroArmLeft); }
    bool IsHeroHelmetOpen() const { return IsCommonOpen(SystemOpenId::HeroHelmet); }
    bool IsHeroNecklaceOpen() const { return IsCommonOpen(SystemOpenId::HeroNecklace); }
    bool IsHeroRingOpen() const { return IsCommonOpen(SystemOpenId::HeroRing); }
    bool IsHeroClothOpen() const { return IsCommonOpen(SystemOpenId::HeroCloth); }
    bool IsKingHeaderOpen() const { return IsCommonOpen(SystemOpenId::KingHead); }
    bool IsBattleHeroOpen() const { return IsCommonOpen(SystemOpenId::BattleHero); }
    bool IsBossOpen() const { return IsCommonOpen(SystemOpenId::BossRush); }
    bool IsAccountPopFormOpen() const { return IsCommonOpen(SystemOpenId::AccountPopForm); }
    bool IsUpdateBaseHealthOpen() const { return IsCommonOpen(SystemOpenId::UpdateBaseHealth); }
    bool IsRankingOpen() const { return IsCommonOpen(SystemOpenId::Ranking); }
    bool IsFirstBattleOpen() const { return IsCommonOpen(SystemOpenId::FirstBattle); }
    bool IsDailyGuideOpen() const { return IsCommonOpen(SystemOpenId::DailyGuide); }
    // Also makes GetHeroSlot2Buy in PlayerCollections true without a purchase.
    bool IsHeroSlot2Open() const { return IsCommonOpen(SystemOpenId::HeroSlot2); }
    bool IsIdleOpen() const { return IsCommonOpen(SystemOpenId::Idle); }
    // A saved refresh date of the quests keeps this open: with 6 battles and a need raised from 5
    // to 8 the answer stays true.
    bool IsQuestOpen() const { return IsCommonOpen(SystemOpenId::Quest); }
    bool IsMailFirstLoginOpen() const { return IsCommonOpen(SystemOpenId::MailFirstLogin); }

    // A dungeon is open, and a key or a film leads into a battle there.
    bool CanEnterRush(RushKind kind) const;

    // True while the button's flag is 0 and its gate is open. Asking leaves the flag alone;
    // IsPlayerBtnOpened sets it, and from then on the answer is false.
    bool IsPlayerBtnOpen();
    void IsPlayerBtnOpened() { IsGuideDue(Saved::PlayerBtnGuide, true); }
    // Not a plain question: it can write to the save, and so it is not const.
    bool IsDailyTaskAwardOpen();
    // Sets the count to 1 without a flush, even if it was 0, which meets half of what
    // IsDailyTaskAwardOpen asks.
    void IsDailyTaskAwardOpened();

    // Whether a step is still due; with `guided` it is done from now on.
    bool IsUpgradleGuide(bool guided = false) { return IsGuideDue(Saved::UpgradleGuide, guided); }
    // Left out, guided is false and the call changes nothing, so it can be asked as often as
    // needed.
    bool IsUpgradleFoodGuide(bool guided = false) { return IsGuideDue(Saved::UpgradleFoodGuide, guided); }
    bool IsEvolutionGuide(bool guided = false) { return IsGuideDue(Saved::EvolutionGuide, guided); }
    bool IsDailyTaskAwardGuide(bool guided = false) { return IsGuideDue(Saved::DailyTaskAwardGuide, guided); }
    bool IsCardGuide(bool guided = false) { return IsGuideDue(Saved::CardGuide, guided); }
    bool IsCardTenGuide(bool guided = false) { return IsGuideDue(Saved::CardTenGuide, guided); }
    bool IsFundGuide(bool guided = false) { return IsGuideDue(Saved::FundGuide, guided); }
    bool IsSeasonGuide(bool guided = false) { return IsGuideDue(Saved::SeasonGuide, guided); }
    bool IsDoubleCoinGuide(bool guided = false) { return IsGuideDue(Saved::DoubleCoinGuide, guided); }
    bool IsRuneGuide(bool guided = false) { return IsGuideDue(Saved::RuneGuide, guided); }
    bool IsRuneInCardGuide(bool guided = false) { return IsGuideDue(Saved::RuneInCardGuide, guided); }
    bool IsRuneSlotGuide(bool guided = false) { return IsGuideDue(Saved::RuneSlotGuide, guided); }
    bool IsHeroGuide(bool guided = false) { return IsGuideDue(Saved::HeroGuide, guided); }
    bool IsHeroEquipmentGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentGuide, guided); }
    bool IsHeroEquipmentSlotGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentSlotGuide, guided); }
    bool IsHeroEquipmentListGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentListGuide, guided); }
    bool IsHeroEquipmentEquipGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipmentEquipGuide, guided); }
    bool IsHeroBuyOneGuide(bool guided = false) { return IsGuideDue(Saved::HeroBuyOneGuide, guided); }
    bool IsHeroOpenListGuide(bool guided = false) { return IsGuideDue(Saved::HeroOpenListGuide, guided); }
    bool IsHeroOpenEquipGuide(bool guided = false) { return IsGuideDue(Saved::HeroOpenEquipGuide, guided); }
    bool IsHeroEquipGuide(bool guided = false) { return IsGuideDue(Saved::HeroEquipGuide, guided); }
    bool IsHeroUpgradeGuide(bool guided = false) { return IsGuideDue(Saved::HeroUpgradeGuide, guided); }
    bool IsFirstBattleGuide(bool guided = false) { return IsGuideDue(Saved::FirstBattleGuide, guided); }
    bool IsSkillGuide(bool guided = false) { return IsGuideDue(Saved::SkillGuide, guided); }
    bool IsSkillTenGuide(bool guided = false) { return IsGuideDue(Saved::SkillTenGuide, guided); }
    bool IsActivityGuide(bool guided = false) { return IsGuideDue(Saved::ActivityGuide, guided); }
    bool IsBattleHeroGuide(bool guided = false) { return IsGuideDue(Saved::BattleHeroGuide, guided); }
    bool IsBuyCoinGuide(bool guided = false) { return IsGuideDue(Saved::BuyCoinGuide, guided); }
    bool IsBuyCardGuide(bool guided = false) { return IsGuideDue(Saved::BuyCardGuide, guided); }
    bool IsChristmasActGuide(bool guided = false) { return IsGuideDue(Saved::ChristmasActGuide, guided); }
    // No default argument: each call has an effect, since even false sets sunClick to 1.
    bool IsSunGuide(bool guided);
    bool IsStoryDialog1Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog1Guide, guided); }
    bool IsStoryDialog2Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog2Guide, guided); }
    bool IsStoryDialog3Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog3Guide, guided); }
    bool IsStoryDialog4Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog4Guide, guided); }
    bool IsStoryDialog5Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog5Guide, guided); }
    bool IsStoryDialog6Guide(bool guided = false) { return IsGuideDue(Saved::StoryDialog6Guide, guided); }
    bool IsBattleFoodFirstFreeGuide(bool guided = false)
    {
        // Asks SaveKey to flush, where the steps above leave the flag unflushed.
        return IsGuideDue(Saved::BattleFoodFirstFreeGuide, guided, Flushed);
    }
    bool IsSkipTimelineGuide(bool guided) { return IsGuideDue(Saved::SkipTimelineGuide, guided, Flushed); }
    // Sets the flag back to 0, so IsSkipTimelineGuide is due again; the other steps have no way
    // back here.
    void RestSkipTimeline();
    int GetSunClick() const { return sunClick; }

protected:
    static constexpr bool Flushed = true;
    // The base of the guide questions. With guided it first saves 1 under the flag's key; then it
    // reads the flag, and 0 means due. The flush argument matters just when guided is true.
    bool IsGuideDue(const SavedEntry<int>& flag, bool guided, bool flush = false);

private:
    // Looks at records, not counts. It is reached when the count falls short, and
    // IsCommonOpenExact does not use it.
    bool IsKnown(int id) const;
};

} // namespace Corvane

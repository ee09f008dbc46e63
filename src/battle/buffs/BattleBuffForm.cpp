/*
 * Shows the buffs on offer as cards and passes the player's choice, refresh or ad reward on to
 * BattleBuffRuntimeManager. Each set of options ends in RefreshUI, which destroys the old cards,
 * builds new ones and starts the routine that brings them in. Taps, routines and the claim of all
 * cards work on the same m_Cards, so a card's place is valid only until the next set. The game is
 * paused while a choice is awaited, which is why waits and tweens run on unscaled time. A choice
 * that is accepted leads through TakeCards to Close.
 */
#include "battle/buffs/BattleBuffForm.h"

#include "battle/buffs/BattleBuffQualityPower.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/food/SunUiFlyEffectPlayer.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/reports/SysEventLogger.h"
#include "core/reports/SysLogEnumNames.h"
#include "core/utils/AssetUtility.h"
#include "engine/anim/TweenAnimation.h"
#include "engine/base/Log.h"
#include "engine/base/Regex.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Touch.h"
#include "engine/ui/Tween.h"
#include "state/BattleState.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(BattleBuffForm);

using engine::Ref;
using engine::SceneObject;
using Runtime = BattleBuffRuntimeManager;

namespace
{

constexpr const char* DefaultBuffIconName = "buffsun";
constexpr size_t Places = 3;
constexpr int CardSound = 10009;

// In real time, like everything here.
constexpr double DealPause = 0.08;
// One turn takes three quarter turns, 0.3 seconds in all.
constexpr float QuarterTurn = 0.1f, TakeTime = 0.2f;
// The guide waits 1 second and then tries for at most 4 more.
constexpr double GuideDelay = 1, GuidePatience = 4;
constexpr int GuideOrder = 25100; // above this screen
constexpr int SteadyFrames = 3;

constexpr SysLogEnum::ActionType ReportOf(BattleBuffType type, BattleBuffQuality quality)
{
    // Each type owns four names in a row, one per quality, and both enums count from 1 here. Type
    // 2 with quality 3 lands 4 * 1 + 3 - 1 = 6 names after the first.
    return static_cast<SysLogEnum::ActionType>(static_cast<int>(SysLogEnum::ActionType::BattleBuffDecoyMeleeGreen) +
                                               4 * (static_cast<int>(type) - 1) + static_cast<int>(quality) - 1);
}

consteval bool AreAllReported()
{
    // Compares the computed action with the name it should carry, for each pair and at compile
    // time. A type added or moved in only one of the enums then stops the build instead of
    // reporting under another card's name. None has no actions and is skipped.
    for (const std::string_view type : engine::EnumNames::Names<BattleBuffType>())
        for (const std::string_view quality : engine::EnumNames::Names<BattleBuffQuality, 1>())
            if (type != "None" && !HasName(ReportOf(*engine::EnumNames::Find<BattleBuffType>(type),
                                                    *engine::EnumNames::FindAnyCase<BattleBuffQuality, 1>(quality)),
                                           {"BattleBuff", type, quality}))
                return false;
    return true;
}
static_assert(AreAllReported(),
              "a card needs four names in SysLogEnum::ActionType, from green to gold, in the order of "
              "BattleBuffType");

// At most two decimals, and none that say nothing.
std::string Short(double value)
{
    // Rounding also removes what float leaves behind: 0.6f * 100.0 is about 60.0000024 and becomes
    // 60, while 33.333 becomes 33.33.
    return fmt::format("{}", std::nearbyint(value * 100) / 100);
}

std::string Localized(std::string_view kind, BattleBuffType type)
{
    // The key contains the enum's own name, so renaming a type also needs its texts renamed.
    const std::string text =
        GameEntry::Localization->GetString(fmt::format("Battle_Buff_{}_{}", kind, engine::EnumNames::Of(type)));
    return LocalStringUtils::RemoveNoKeyPrefix(text);
}

int BeatenPercent()
{
    // A share of 0.347 becomes 34.7 and then 35.
    return static_cast<int>(std::nearbyint(BattleState::GetBattleKillPer() * 100));
}

void LayOut(SceneObject& card, const SceneObject& slot)
{
    // Size and position are measured against anchors and pivot, so all of them are copied
    // together. With the position alone, a design anchored differently from the slot would lie
    // somewhere else.
    engine::RectTransform& rect = *card.Rect();
    rect.SetAnchors(slot.Rect()->AnchorMin(), slot.Rect()->AnchorMax());
    rect.SetPivot(slot.Rect()->Pivot());
    rect.SetSizeDelta(slot.Rect()->SizeDelta());
    rect.SetAnchoredPosition(slot.Rect()->AnchoredPosition());
    card.SetLocalScale(slot.LocalScale());
}

} // namespace

void BattleBuffForm::Describe(engine::Fields& f)
{
    f("DebugSkipPauseGame", DebugSkipPauseGame);
    f("m_GuideRefreshBuffId1", m_GuideRefreshBuffId1);
    f("m_GuideRefreshBuffId2", m_GuideRefreshBuffId2);
    f("m_GuideRefreshBuffId3", m_GuideRefreshBuffId3);
    f("BuffChoose1", BuffChoose1);
    f("BuffChoose2", BuffChoose2);
    f("BuffChoose3", BuffChoose3);
    f("m_HideView", m_HideView);
    // The quoted name differs from the member here, so renaming one does not rename the other.
    f("Reason", m_Reason);
    f("m_BuffRoot", m_BuffRoot);
    f("m_TemplateByQuality", m_TemplateByQuality);
    f("m_BtnPanel", m_BtnPanel);
    f("m_RefreshButton", m_RefreshButton);
    f("m_RefreshFreeObj", m_RefreshFreeObj);
    f("m_RefreshName", m_RefreshName);
    f("m_RefreshAdsObj", m_RefreshAdsObj);
    f("m_RefreshCountText", m_RefreshCountText);
    f("m_AdsLoading1", m_AdsLoading1);
    f("m_AdsOkText1", m_AdsOkText1);
    f("m_AdsBtn1", m_AdsBtn1);
    f("m_ClaimAllButton", m_ClaimAllButton);
    f("m_ClaimAllCountText", m_ClaimAllCountText);
    f("m_AdsLoading2", m_AdsLoading2);
    f("m_AdsOkText2", m_AdsOkText2);
    f("m_AdsBtn2", m_AdsBtn2);
    f("m_ViewBtn", m_ViewBtn);
    f("m_ViewReturn", m_ViewReturn);
    f("OnRefreshClick", &BattleBuffForm::OnRefreshClick);
    f("OnAdClaimAllClick", &BattleBuffForm::OnAdClaimAllClick);
    f("OnViewBtnClick", &BattleBuffForm::OnViewBtnClick);
    f("OnViewReturnClick", &BattleBuffForm::OnViewReturnClick);
}

void BattleBuffForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    LocalStringUtils::UpdateLocalization(Object());
    // The game is paused below, and moves on scaled time would stand still with it.
    Object().ForEachBelow<engine::TweenAnimation>([](engine::TweenAnimation& move) { move.SetUnscaled(true); });
    m_Reason->SetContent(GameEntry::Localization->GetString("Buff.Reason", BeatenPercent()));
    ShowCards(true);
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe(this, &BattleBuffForm::HandleRewardedAdsSuccess);
    m_Events += AdsManager::ActRewardedAdsLoaded.Subscribe(this, &BattleBuffForm::OnRewardedAdsLoadedChanged);
    m_Offer.Renew();
    m_Events += Runtime::OnBuffOptionsReady.Subscribe(this, &BattleBuffForm::HandleBuffOptionsReady);
    if (!DebugSkipPauseGame)
        GameEntry::Base->PauseGame();
    // Options may have been ready before the subscription above, so the current ones are drawn by
    // hand. Later sets arrive through the event.
    HandleBuffOptionsReady(Runtime::CurrentOptions());
}

void BattleBuffForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    // Comes first, so that no ad or new set of options can reach the cards while they are cleared.
    m_Events.Release();
    m_GuideMask.Hide();
    m_PendingAdAction = PendingAdAction::None;
    ClearCards();
    // Closing with the choice still open leaves the game paused; only a finished choice lets it
    // run on.
    if (!DebugSkipPauseGame && !Runtime::IsWaitingForSelection())
        GameEntry::Base->ResumeGame();
    UGuiForm::OnClose(isShutdown, userData);
}

// Dialogs and films resume the game when they end, but the field waits for the choice.
void BattleBuffForm::OnUpdate(float, float)
{
    // Once a choice is made the manager no longer waits, so this does not pause again what OnClose
    // resumes.
    if (!DebugSkipPauseGame && Runtime::IsWaitingForSelection() && !engine::Clock::IsPaused())
        GameEntry::Base->PauseGame();
}

void BattleBuffForm::ShowCards(bool shown)
{
    m_HideView->SetActive(shown);
    m_ViewBtn->SetActive(shown);
    m_ViewReturn->SetActive(!shown);
}

// --- cards -----------------------------------------------------------------------------------------------------------

void BattleBuffForm::HandleBuffOptionsReady(const Options& options)
{
    // Rows to try out come back here as a new offer.
    if (!m_IsTryingOut) {
        // The new offer arrives while TryApplyDebugOverrides is still running, as a nested call of
        // this method. The flag sends that call straight to RefreshUI; without it each offer would
        // be overridden again, without end.
        m_IsTryingOut = true;
        const bool isReplaced = Runtime::TryApplyDebugOverrides(BuffChoose1, BuffChoose2, BuffChoose3);
        m_IsTryingOut = false;
        // The nested call has already drawn the replacement, and going on would draw the old
        // options over it.
        if (isReplaced)
            return;
    }
    RefreshUI(options);
}

// Rebuilds all cards from the options and drops those beyond the third. Moving cards to sibling
// index 0 from green up to gold leaves the best at the very back: gold, green, blue end up as
// gold, blue, green. This changes only the drawing order, while m_Cards keeps the order of the
// offer.
void BattleBuffForm::RefreshUI(const Options& options)
{
    // Must be read before ClearCards: cards already on show mean a refresh, which turns the new
    // ones over instead of dealing them.
    const bool isRefresh = !m_Cards.empty();
    ClearCards();
    for (const BattleBuffOption& option : options)
        if (m_Cards.size() < Places)
            MakeCard(option);
    // What shines around the better ones stays behind the others.
    for (int quality = 1; quality <= static_cast<int>(BattleBuffQuality::Gold); ++quality)
        for (const CardBinding& card : m_Cards)
            if (static_cast<int>(card.Option.Quality) == quality)
                card.Root->SetSiblingIndex(0);
    // An earlier routine still under way would show the new cards and unlock them too soon. The
    // new one locks them again itself.
    StopRoutine(m_Dealing);
    m_Dealing = StartRoutine(isRefresh ? TurnCards() : DealCards());
    ShowButtons();
}

void BattleBuffForm::MakeCard(const BattleBuffOption& option)
{
    // The size before the push is the index this card will get. The click handler keeps that
    // index, not a reference, because later pushes may move the entries.
    const size_t place = m_Cards.size();
    // Qualities start at 1, so green takes design 0 and gold design 3, and the list must hold all
    // four. The design sets the looks and the place sets the position: a gold card in second place
    // wears design 3 but lies where design 1 lies.
    const SceneObject& design = *m_TemplateByQuality[static_cast<size_t>(option.Quality) - 1];
    SceneObject& card = design.Copy(m_BuffRoot.Get());
    card.SetName(fmt::format("{}_Runtime_{}", design.Name(), place));
    LayOut(card, *m_TemplateByQuality[place]);

    // Every design needs children with exactly these names and a Button on itself. TurnCards also
    // looks for "Back", and TakeCards for a CanvasGroup.
    card.Find("title")->Get<engine::Text>()->SetContent(GetBuffDisplayName(option.BuffType));
    const std::string description = HighlightDescriptionNumbers(GetBuffDescription(option));
    card.Find("Text (Instructions)")->Get<engine::Text>()->SetContent(description);
    ShowIcon(card.Find("Icon")->Get<engine::Image>(), option.Icon.empty() ? DefaultBuffIconName : option.Icon);
    card.Get<engine::Button>()->OnClick.Add(this, [this, place] { SelectOption(place); });
    m_Cards.push_back({&card, option});

    // Reported for each card made, so a refresh reports its new cards as well.
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::BattleBuff,
                              .Action = GetBattleBuffActionType(option.BuffType, option.Quality),
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::BattleBuffShow});
}

void BattleBuffForm::ShowIcon(Ref<engine::Image> icon, const std::string& name)
{
    // Loading may outlast the card or the form, so both callbacks hold references and test them
    // before use. A picture that fails is replaced by the default one; the comparison of names
    // keeps a missing default from being requested over and over.
    GameEntry::Resource->LoadSprite(
        AssetUtility::GetUiUpgradeAsset(name),
        [icon](const engine::Sprite* sprite) {
            if (icon)
                icon->SetSprite(sprite);
        },
        [self = Ref<BattleBuffForm>(this), icon, name](const std::string& error) {
            engine::Log::Warning("BattleBuff: there is no picture '{0}': {1}", name, error);
            if (self && name != DefaultBuffIconName)
                self->ShowIcon(icon, DefaultBuffIconName);
        });
}

void BattleBuffForm::ClearCards()
{
    // The list is emptied before the first card is destroyed, so nothing that runs meanwhile finds
    // a half-destroyed set in m_Cards.
    for (const CardBinding& card : std::exchange(m_Cards, {}))
        card.Root->Destroy();
}

void BattleBuffForm::SelectOption(size_t place)
{
    const CardBinding& card = m_Cards[place];
    const BattleBuffOption& option = card.Option;
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::BattleBuff,
                              .Action = GetBattleBuffActionType(option.BuffType, option.Quality),
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::BattleBuffSelect});
    // Comes before the buff is applied, so the starting point is known by the time its food
    // appears.
    RegisterFood(card);
    // If the manager refuses the id, the screen stays open with its cards, and no second closing
    // routine starts.
    if (Runtime::TryApplySelection(option.UniqueSelectId))
        StartRoutine(TakeCards(card.Root));
}

// Food flies from its card, which is gone by then.
void BattleBuffForm::RegisterFood(const CardBinding& card)
{
    // Other types pass through without effect, so claiming all can call this for each card. The id
    // is the card's own, not that of its row.
    if (card.Option.BuffType == BattleBuffType::AddFood)
        SunUiFlyEffectPlayer::RegisterSpawnFromRect(card.Option.UniqueSelectId, card.Root.Get());
}

// --- how cards come and go -------------------------------------------------------------------------------------------

// They answer only when all of them lie: whoever has just been tapping at the field would take one unseen.
engine::Routine BattleBuffForm::DealCards()
{
    LockCards(true);
    // Counts by index and reads the size anew each time, since the routine is suspended inside the
    // loop. Three cards take three pauses and one more after the loop, 4 * 0.08 = 0.32 seconds,
    // before they answer.
    for (size_t i = 0; i < m_Cards.size(); ++i) {
        m_Cards[i].Root->SetActive(true);
        PlayUISound(CardSound);
        co_await engine::UnscaledSeconds(DealPause);
    }
    co_await engine::UnscaledSeconds(DealPause);
    LockCards(false);
}

// The back first, then the card itself.
engine::Routine BattleBuffForm::TurnCards()
{
    LockCards(true);
    PlayUISound(CardSound);
    for (const CardBinding& card : m_Cards) {
        SceneObject& object = *card.Root;
        // Read before the card is activated, while it still has the scale LayOut gave it. The edge
        // has no width but full height, like a card seen from the side.
        const engine::Vec2 full = object.LocalScale().XY(), edge{0, full.y};
        const Ref<SceneObject> back = object.Find("Back");
        back->SetActive(true);
        object.SetActive(true);
        engine::Tweens::Complete(object); // it is not dealt this time
        object.SetLocalScale({edge.x, edge.y, 1});
        // The back opens and closes again, is hidden while the card has no width, and then the
        // face opens. Hiding it at any other moment would show the change.
        engine::Tweens::Sequence(object)
            .Append(engine::Tweens::Scale(object, full, QuarterTurn))
            .Append(engine::Tweens::Scale(object, edge, QuarterTurn))
            .Call([back] { back->SetActive(false); })
            .Append(engine::Tweens::Scale(object, full, QuarterTurn))
            .Unscaled();
    }
    // Matches the three scale steps above. Another step needs a longer wait here, or the cards
    // would answer in the middle of the turn.
    co_await engine::UnscaledSeconds(3 * QuarterTurn);
    LockCards(false);
}

// The chosen one, or all, come forward for a moment, and the others go.
engine::Routine BattleBuffForm::TakeCards(Ref<SceneObject> chosen)
{
    // Covers the whole screen, not just the cards, so neither another card nor a refresh can be
    // tapped while this one closes.
    m_CanvasGroup->SetInteractable(false);
    for (const CardBinding& card : m_Cards) {
        SceneObject& object = *card.Root;
        // Ends any move still running, so that the scale read below is the final one and not one
        // caught halfway.
        engine::Tweens::Complete(object);
        // Null means that all cards were claimed, and then each of them grows.
        if (!chosen || card.Root == chosen)
            engine::Tweens::Scale(object, object.LocalScale().XY() * 1.12f, TakeTime)
                .Ease(engine::Easing::OutBack)
                .Unscaled();
        else
            engine::Tweens::Fade(*object.Get<engine::CanvasGroup>(), 0, TakeTime).Unscaled();
    }
    co_await engine::UnscaledSeconds(TakeTime);
    Close();
}

void BattleBuffForm::LockCards(bool locked)
{
    // One group on the common parent governs all the cards, including those made after the lock
    // was set. It is added on first use.
    m_BuffRoot->GetOrAdd<engine::CanvasGroup>().SetInteractable(!locked);
}

// --- refresh and films -----------------------------------------------------------------------------------------------

void BattleBuffForm::ShowButtons()
{
    // Free refreshes are used up before ads are offered: the text, the ad mark and the button's
    // state all depend on whether any are left. With none left and no ads to watch, the button
    // stays but does not answer.
    m_BtnPanel->SetActive(Runtime::ShouldShowRefreshButtons());
    const int free = Runtime::FreeRefreshRemainCount(), films = Runtime::AdRefreshRemainCount(),
              all = Runtime::AdClaimAllRemainCount();
    m_RefreshFreeObj->SetActive(free > 0);
    // The guided one brings two purple cards and a golden one.
    m_RefreshName->SetKey(Runtime::ShouldShowFreeRefreshGuide() ? "Buff.Better" : "Buff.Refresh");
    m_RefreshAdsObj->SetActive(free <= 0);
    m_RefreshCountText->SetContent(free > 0 ? FormatRemainCountText("Free", free, Runtime::MaxFreeRefreshCount)
                                            : FormatRemainCountText("Ad", films, Runtime::MaxAdRefreshCount));
    m_RefreshButton->SetInteractable(free > 0 || films > 0);
    m_ClaimAllCountText->SetContent(FormatRemainCountText("Ad", all, Runtime::MaxClaimAllAdCount));
    m_ClaimAllButton->SetInteractable(all > 0);
    // A device without films offers nothing that waits for one.
    m_RefreshButton->Object().SetActive(free > 0 || AdsManager::IsAvailable());
    m_ClaimAllButton->Object().SetActive(AdsManager::IsAvailable());
    ShowFilms();
    // Runs for each new set of cards, so a guide still waiting for its moment is left alone
    // instead of getting a second one beside it.
    if (!m_FreeRefreshGuide.IsRunning())
        m_FreeRefreshGuide = StartRoutine(TryShowFreeRefreshGuide());
}

void BattleBuffForm::ShowFilms()
{
    // Each ad button shows either its loading sign or its ready text, never both. With no free
    // refresh, two by ad and no ad loaded, the refresh button shows loading. Once the choice is
    // made, both go dark.
    const bool isWaiting = Runtime::IsWaitingForSelection(), isReady = AdsManager::Instance().AdLoadedStatus();
    const bool refresh = isWaiting && Runtime::FreeRefreshRemainCount() <= 0 && Runtime::AdRefreshRemainCount() > 0;
    const bool all = isWaiting && Runtime::AdClaimAllRemainCount() > 0;
    m_AdsBtn1->SetActive(refresh);
    m_AdsLoading1->SetActive(refresh && !isReady);
    m_AdsOkText1->SetActive(refresh && isReady);
    m_AdsBtn2->SetActive(all);
    m_AdsLoading2->SetActive(all && !isReady);
    m_AdsOkText2->SetActive(all && isReady);
}

void BattleBuffForm::OnRewardedAdsLoadedChanged(bool)
{
    // The value passed in is not used; ShowFilms asks AdsManager for the state itself.
    m_Offer.Renew();
    ShowFilms();
}

void BattleBuffForm::OnRefreshClick()
{
    if (Runtime::FreeRefreshRemainCount() <= 0) {
        // Only asks for the ad. The refresh itself follows in HandleRewardedAdsSuccess, once the
        // reward is reported.
        if (Runtime::AdRefreshRemainCount() > 0)
            RequestAd(PendingAdAction::Refresh);
        return;
    }
    // Hide stands on the left because || skips its right side once the left is true. The other way
    // round, a guide still due would leave the mask up.
    const bool isGuided = m_GuideMask.Hide() || Runtime::ShouldShowFreeRefreshGuide();
    if (isGuided)
        Runtime::TryFreeRefreshWithForcedIds(m_GuideRefreshBuffId1, m_GuideRefreshBuffId2, m_GuideRefreshBuffId3);
    else
        Runtime::TryRefreshOptions(false);
}

void BattleBuffForm::OnAdClaimAllClick()
{
    if (Runtime::AdClaimAllRemainCount() > 0)
        RequestAd(PendingAdAction::ClaimAll);
}

void BattleBuffForm::RequestAd(PendingAdAction action)
{
    // Stored before the ad is taken, because the reward handler reads it to know what was paid
    // for. A later request replaces an earlier one.
    m_PendingAdAction = action;
    m_Offer.Take();
}

void BattleBuffForm::HandleRewardedAdsSuccess(const std::string& rewardType)
{
    if (rewardType != "BattleBuffRewarded")
        return;
    // Taking the action also clears it, so a second report for the same ad does nothing.
    switch (std::exchange(m_PendingAdAction, PendingAdAction::None)) {
    case PendingAdAction::None:
        break;
    case PendingAdAction::Refresh:
        Runtime::TryRefreshOptions(true);
        break;
    case PendingAdAction::ClaimAll:
        // The starting points are stored before the buffs are applied, as for a single choice.
        std::ranges::for_each(m_Cards, RegisterFood);
        if (Runtime::TryApplyAllCurrentOptionsByAd())
            StartRoutine(TakeCards(nullptr));
        break;
    }
}

// A pointing hand, once the button has come to rest.
engine::Routine BattleBuffForm::TryShowFreeRefreshGuide()
{
    co_await engine::UnscaledSeconds(GuideDelay);
    const double end = engine::Clock::UnscaledTime() + GuidePatience;
    // The button must be tappable in three frames running, and one miss starts the count again:
    // yes, yes, no, yes, yes, yes succeeds in the sixth. If the mask refuses to show, the next
    // frame tries again until time is up or the guide is no longer due.
    for (int steady = 0; Runtime::ShouldShowFreeRefreshGuide() && engine::Clock::UnscaledTime() < end;) {
        steady = engine::Touch::CanTap(m_RefreshButton->Object()) ? steady + 1 : 0;
        if (steady >= SteadyFrames && m_GuideMask.Show(GuideToRefresh()))
            co_return;
        co_await engine::NextFrame();
    }
}

GuideWithMaskParams BattleBuffForm::GuideToRefresh()
{
    // The mask points at this form's button and calls back into the form, so OnClose has to hide
    // it. An invalid dismissal starts the whole wait anew, delay included.
    return {.Target = &m_RefreshButton->Object(),
            .ArrowOffsetY = -190, // what the cards do stands above it
            .ArrowScaleY = 1,
            .SortOrder = GuideOrder,
            .HighlightExpandLeft = 0.02f,
            .HighlightExpandRight = 0.02f,
            .HighlightExpandTop = 0.02f,
            .HighlightExpandBottom = 0.015f,
            .EnableFocusAnimation = false,
            .OnInvalidDismissed = [this] { m_FreeRefreshGuide = StartRoutine(TryShowFreeRefreshGuide()); }};
}

// --- texts -----------------------------------------------------------------------------------------------------------

std::string BattleBuffForm::GetBuffDisplayName(BattleBuffType type)
{
    return Localized("Name", type);
}

std::string BattleBuffForm::GetBuffDescription(const BattleBuffOption& option)
{
    using Type = BattleBuffType;
    const auto text = [](const std::string& key, const auto&... values) {
        return LocalStringUtils::RemoveNoKeyPrefix(GameEntry::Localization->GetString(key, values...));
    };
    // Decoys share one text for all types and take the unit's name as a value. Multiplier, attack
    // and health are shown times 100, so 0.6 reads 60.
    if (IsDecoyBuffType(option.BuffType)) {
        const Runtime::DecoySpawnOverride decoy = Runtime::GetDecoy(option);
        return text("Battle_Buff_Info_Decoy", option.Param1, Localized("Summon", option.BuffType),
                    Short(BattleBuffQualityPower::GetMult(option) * 100.0), Short(decoy.BaseAtk * 100),
                    Short(decoy.BaseHp * 100));
    }
    const std::string key = fmt::format("Battle_Buff_Info_{}", engine::EnumNames::Of(option.BuffType));
    // Used where the value is a factor: 0.35 reads 35, and anything negative reads 0. The default
    // case below shows the value as it stands, so there 0.35 stays 0.35.
    const std::string factor = Short(std::max(0.0, option.Value * 100.0));
    switch (option.BuffType) {
    case Type::AddFood:
    case Type::Necromancy:
        // Shown as a whole number: 49.6 reads 50.
        return text(key, static_cast<int>(std::nearbyint(option.Value)));
    case Type::Mine:
        return text(key, BattleBuffQualityPower::GetMineCount(option.Quality), factor);
    case Type::Missile:
    case Type::Split:
    case Type::Petrify:
    case Type::BlackHole:
    case Type::Merge:
        return text(key, factor);
    default: // seconds and percent
        return text(key, Short(std::max(0.0f, option.Value)));
    }
}

std::string BattleBuffForm::HighlightDescriptionNumbers(const std::string& text)
{
    // Takes a number with its percent sign or its second half as one piece: "20 %", "%30", "1.5"
    // and "2/3" each get a single pair of tags.
    static const engine::Regex numbers("%?[0-9]+(\\.[0-9]+)?(([[:space:]]|\u00A0)*(%|％))?(/[0-9]+(\\.[0-9]+)?)?");
    // Only for text not yet coloured: the tag contains digits itself, and a second pass would wrap
    // those and break it.
    return numbers.Wrap(text, "<color=#33FF57>", "</color>");
}

std::string BattleBuffForm::FormatRemainCountText(const std::string& label, int remain, int max)
{
    // The label is the end of the key: "Free" looks up Battle_Buff_Count_Free, with what remains
    // and the maximum as its values.
    return HighlightDescriptionNumbers(GameEntry::Localization->GetString("Battle_Buff_Count_" + label, remain, max));
}

SysLogEnum::ActionType BattleBuffForm::GetBattleBuffActionType(BattleBuffType type, BattleBuffQuality quality)
{
    // None has no block of four names, so ReportOf must not be asked about it.
    return type == BattleBuffType::None ? SysLogEnum::ActionType::NONE : ReportOf(type, quality);
}

} // namespace Corvane

/*
 * Carries what the rush screens share: browsing levels, paying with a key or a film, entering the
 * battle and crediting what it earned. UpdateInfo asks the derived form for the level's row and
 * fills the texts, and everything later relies on that row. A press on start either uses a key or
 * takes the film offer, whose success comes back as an event and then goes the same way as a key.
 * UseKey decides between a battle and an automatic win. Winnings wait in the store's battle counts
 * until they are moved to the player's own.
 */
#include "events/rush/RushForm.h"

#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "daily/DailyRefreshManager.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "events/rush/RushBattle.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/RewardEffectManager.h"
#include "skills/SkillEquipForm.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr double SecondsBetweenPresses = 0.5;

} // namespace

void RushForm::Describe(engine::Fields& f)
{
    f("skilltab", skilltab);
    f("skillGroupToggles", skillGroupToggles);
    f("m_LevelText", m_LevelText);
    // These two names come from the derived form, as the layouts differ in them. The film text
    // takes its name from the mode instead.
    f(m_RewardField, m_RewardText);
    f(m_KeysField, m_KeysText);
    f(fmt::format("m_{}VideoText", m_Mode.name), m_VideoText);
    f("m_LeftBtn", m_LeftBtn);
    f("m_RightBtn", m_RightBtn);
    f("m_EnterButton", m_EnterButton);
    f("m_EnterText", m_EnterText);
    // Optional, so UpdateTimes tests it before use.
    f.Optional("m_AutoText", m_AutoText);
    f("m_LoadingTxt", m_LoadingTxt);
    f("m_KeysObj", m_KeysObj);
    f("m_VideoObj", m_VideoObj);
    f("OnLeftClick", &RushForm::OnLeftClick);
    f("OnRightClick", &RushForm::OnRightClick);
    f("OnStartClick", &RushForm::OnStartClick);
}

void RushForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore(); // the button that led here lies below the one that begins the battle
    _isProcessingClick = false;
    m_Offer.Renew();
    InitSkillGroupToggles();
    // Has to come before CreditReward: the boss form rolls its pieces for the title that this puts
    // on the label.
    UpdateInfo();
    m_Events += m_Mode.onKeysChanged.Subscribe(this, &RushForm::UpdateTimes);
    m_Events += DailyRefreshManager::OnDayRefreshed.Subscribe(this, &RushForm::UpdateTimes);
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe(this, &RushForm::AdsSuccess);
    m_Events += AdsManager::ActRewardedAdsLoaded.Subscribe(this, &RushForm::AdsLoaded);

    // Lives to the end of the method, so that taking from the battle counts and adding to the
    // player's are saved together.
    const framework::HoldSaves together;
    CreditReward();
    CreditFinds();
}

void RushForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Events.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

// --- levels ---------------------------------------------------------------------------------------------------------

void RushForm::UpdateInfo()
{
    const int level = m_Mode.Selected();
    // The derived form keeps the row it finds here, and EnterLevel later takes map and build from
    // m_Level, so both follow the selection.
    m_Level = ReadLevel(level);
    std::erase(m_Level.title, '#');
    m_LevelText->SetContent(m_Level.title);
    m_RewardText->SetContent(m_Level.reward);
    m_LeftBtn->SetActive(level > 1);
    m_RightBtn->SetActive(!IsCurLevel());
    UpdateTimes();
}

void RushForm::Browse(int levels)
{
    const int wanted = m_Mode.Selected() + levels;
    // With level 5 the highest, a step right from 5 wants 6 and is dropped, as is a step left from
    // 1.
    if (wanted < 1 || wanted > m_Mode.Highest())
        return;
    m_Mode.Select(wanted);
    UpdateInfo();
}

void RushForm::UpdateTimes()
{
    const int keys = m_Mode.Keys(), films = m_Mode.Films();
    m_KeysText->SetContent(fmt::format("{}/2", keys));
    m_VideoText->SetContent(fmt::format("{}/2", films));
    m_KeysObj->SetActive(keys > 0);
    m_VideoObj->SetActive(keys <= 0);

    const bool isFilmReady = AdsManager::Instance().AdLoadedStatus();
    // Loading shows only if a film is the sole way in and is still on its way: 0 keys, 2 films and
    // none ready. With a key in hand the film does not matter.
    const bool isLoading = keys <= 0 && films > 0 && !isFilmReady && AdsManager::IsAvailable();
    // The highest level has yet to be won, so it is never completed automatically, whatever card
    // the player has.
    const bool isAuto = !IsCurLevel() && CanAutoComplete();
    m_LoadingTxt->SetActive(isLoading);
    m_EnterText->SetActive(!isLoading && !isAuto);
    if (m_AutoText)
        m_AutoText->SetActive(!isLoading && isAuto);
    ColorUtils::SetButtonColorState(*m_EnterButton, keys > 0, films > 0 && isFilmReady);
}

// --- rewards --------------------------------------------------------------------------------------------------------

int64_t RushForm::CreditRedBottles()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const int64_t bottles = store.GetBattleRedBottles();
    if (bottles > 0) {
        store.AddRedBottles(static_cast<int>(bottles), true);
        // Takes off exactly what was credited, so that a second call finds nothing and answers 0.
        store.AddBattleRedBottles(-bottles);
    }
    return bottles;
}

void RushForm::CreditFinds()
{
    CurrencyManager& store = CurrencyManager::Instance();
    // These finds are credited alike in all modes, and each kind is emptied as it is added.
    if (const int bottles = store.GetBattleDovelBottles(); bottles > 0) {
        store.AddDovelBottles(bottles);
        store.AddBattleDovelBottles(-bottles);
        Fly(bottles, FlyType::DovelBottlesUi);
    }
    if (const int trophies = store.GetBattleTrophy(); trophies > 0) {
        store.AddTrophy(trophies);
        store.AddBattleTrophy(-trophies);
        Fly(trophies, FlyType::TrophyUi);
    }
}

void RushForm::Fly(int64_t amount, FlyType kind) const
{
    RewardEffectManager::Instance()->AddCoinsEffect(&m_RewardText->Object(), amount, static_cast<int>(kind));
}

// --- entering -------------------------------------------------------------------------------------------------------

void RushForm::OnStartClick()
{
    if (_isProcessingClick)
        return;
    _isProcessingClick = true;
    // Further presses within half a second are dropped, so that a double tap does not use two keys
    // or take the offer twice.
    CallAfter(SecondsBetweenPresses, [this] { _isProcessingClick = false; });
    if (m_Mode.Keys() > 0)
        UseKey();
    else if (m_Mode.Films() > 0)
        m_Offer.Take();
}

void RushForm::AdsLoaded(bool)
{
    // The offer is renewed before the button and texts are set again for the film that has loaded.
    m_Offer.Renew();
    UpdateTimes();
}

// The key has come with the film.
void RushForm::AdsSuccess(const std::string& rewardType)
{
    // The event tells of every rewarded film, so one watched for another mode must not start a
    // battle here.
    if (rewardType == AdsManager::NameOf(m_Mode.film))
        UseKey();
}

void RushForm::UseKey()
{
    if (IsCurLevel() || !CanAutoComplete())
        return EnterLevel();
    const framework::HoldSaves together;
    // AutoComplete takes the key and puts the prize into the battle counts; CreditReward then
    // moves it on, as after a battle. The order matters, since CreditReward would otherwise find
    // nothing.
    AutoComplete();
    CreditReward();
}

// The key is paid when the battle is won.
void RushForm::EnterLevel()
{
    // The store needs the row before the level starts. The overlay opens after Enter, which has
    // reset the kills by then.
    GiveRowTo(CurrencyManager::Instance());
    RushBattle{m_Mode.levelType, m_Mode.entry, m_Level.mapId, m_Level.buildId}.Enter();
    ShowProgress();
    Close();
}

// --- skills ---------------------------------------------------------------------------------------------------------

// Each mode remembers which group goes along; until then it is the one of the campaign.
void RushForm::InitSkillGroupToggles()
{
    CurrencyManager& store = CurrencyManager::Instance();
    skilltab->SetActive(store.IsSkillOpen());
    const int ofMode = store.GetModeSkillGroup(m_Mode.entry);
    // A negative group means that the mode has none saved yet. The clamp keeps an old number
    // within the toggles: with three of them a saved 5 becomes 2. At least one toggle is needed.
    const int group = std::clamp(ofMode >= 0 ? ofMode : store.GetSelectedSkillGroup(), 0,
                                 static_cast<int>(skillGroupToggles.size()) - 1);
    // Old listeners go before the toggle is set, so that this preselection neither clicks nor
    // saves the campaign's group as the mode's own. It also keeps reopening from adding them
    // twice.
    for (const auto& toggle : skillGroupToggles)
        toggle->OnChanged.Clear();
    skillGroupToggles[group]->SetOn(true);
    for (int i = 0; i < std::ssize(skillGroupToggles); ++i)
        skillGroupToggles[i]->OnChanged.Add(this, [this, i](bool isOn) {
            // A change of group also switches a toggle off; only the one switched on is saved.
            if (!isOn)
                return;
            UISoundManager::PlayButtonClickSound();
            CurrencyManager::Instance().SetModeSkillGroup(m_Mode.entry, i);
        });
    SkillEquipForm::RefreshBelow(Object());
}

} // namespace Corvane

/*
 * Keeps a mode's entry on the tab up to date and opens its screen. While enabled, it listens for
 * changed keys, a new selection, a new day and finished films, and each of them rereads the counts
 * through RushMode. The return place in the store is used up here: the entry whose mode matches it
 * clears it and opens the screen, where the winnings are credited.
 */
#include "events/rush/RushEntry.h"

#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "daily/DailyRefreshManager.h"
#include "engine/scene/Fields.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(ZombieRush);
REGISTER_COMPONENT(RomeRush);
REGISTER_COMPONENT(BossRush);

void RushEntry::Describe(engine::Fields& f)
{
    const std::string stem = std::string("m_") + m_Mode.name;
    // A mode without a gate binds neither of these two, so OnEnabled has to make the same test
    // before touching them.
    if (m_IsOpen) {
        f(stem + "Obj", m_Content);
        f("Closed", m_Closed);
    }
    // The mode's name is part of the field name: ZombieRush gives m_ZombieRushKeysText.
    f(stem + "KeysText", m_KeysText);
    f(stem + "VideoText", m_VideoText);
    f("Prizes", m_Prizes);
    f("m_KeysObj", m_KeysObj);
    f("m_VideoObj", m_VideoObj);
    f("m_EnterButton", m_EnterButton);
    f("Open", &RushEntry::Open);
}

void RushEntry::OnEnabled()
{
    if (m_IsOpen) {
        const bool isOpen = (CurrencyManager::Instance().*m_IsOpen)();
        m_Content->SetActive(isOpen);
        m_Closed->SetActive(!isOpen);
    }
    m_Events += m_Mode.onKeysChanged.Subscribe(this, &RushEntry::UpdateTimes);
    // This event is shared by all modes, so a selection in one refreshes the entries of the others
    // too.
    m_Events += RushMode::OnSelected.Subscribe(this, &RushEntry::UpdateTimes);
    m_Events += DailyRefreshManager::OnDayRefreshed.Subscribe(this, &RushEntry::UpdateTimes);
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe([this](const std::string&) { UpdateTimes(); });
    UpdateTimes();

    EnterPos& position = CurrencyManager::Instance().CurEnterPos;
    if (position == m_Mode.entry) {
        // Cleared before the screen opens, so that the next time the tab is enabled it does not
        // open again.
        position = EnterPos::None;
        UIExtension::OpenUIForm(m_Mode.form);
    }
}

void RushEntry::OnDisabled()
{
    m_Events.Release();
}

void RushEntry::UpdateTimes()
{
    const int keys = m_Mode.Keys(), films = m_Mode.Films();
    m_Prizes->SetContent("×" + std::to_string(m_Mode.Prizes()));
    m_KeysText->SetContent(fmt::format("{}/2", keys));
    m_VideoText->SetContent(fmt::format("{}/2", films));
    // The key is shown while there is one, otherwise the film. With 0 keys and 1 film the film
    // shows and the button keeps its active colour; with none of either it loses it.
    m_KeysObj->SetActive(keys > 0);
    m_VideoObj->SetActive(keys <= 0);
    ColorUtils::SetButtonColorState(*m_EnterButton, keys > 0 || films > 0);
}

void RushEntry::Open()
{
    UISoundManager::PlayButtonClickSound();
    UIExtension::OpenUIForm(m_Mode.form);
}

} // namespace Corvane

#pragma once

#include "guides/MenuEntry.h"

namespace Corvane
{

// All that shows between battles: it goes when one starts, and comes back when the loading screen opens after it.
// Around its edges stand the entries of what waits for the player; each is a component of its own feature.
class MainMenu : public engine::Component
{
public:
    static constexpr int MapMusic = 10000;

    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }

    // Looks again at what is open, and opens what the player is to see once.
    void DataRefresh();

    void OnStarted() override;

private:
    void HandleReturnMain();
    void Welcome();
    void CountVisit();
    void RefreshEntries();
    engine::Routine FollowServer();

    std::vector<engine::Ref<MenuEntry>> m_Entries;
    engine::RoutineHandle m_Server;
    bool m_IsVisitNew = false;
};

} // namespace Corvane

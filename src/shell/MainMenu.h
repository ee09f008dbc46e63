#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// All that shows between battles: it goes when one starts, and comes back when the loading screen opens after it.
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
    static void Welcome();
};

} // namespace Corvane

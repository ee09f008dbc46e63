#pragma once

#include "engine/base/Event.h"
#include "framework/Framework.h"

#include <functional>

namespace Corvane
{

// One player in one run of the game. What features keep in statics of his saves and of the run's tables holds no longer
// than that; it is dropped at the end and built anew by whoever asks next:
//     const auto s_Forget = PlayerRun::AtEnd([] { s_Cards.clear(); });
class PlayerRun
{
public:
    static inline engine::Event<> OnOtherPlayer; // the saves were wiped or replaced while the run goes on

    static engine::Subscriptions AtEnd(const std::function<void()>& forget)
    {
        engine::Subscriptions both;
        both += framework::Framework::OnShutdown.Subscribe(forget);
        both += OnOtherPlayer.Subscribe(forget);
        return both;
    }
};

} // namespace Corvane

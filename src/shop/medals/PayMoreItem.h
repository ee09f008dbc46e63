#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "rewards/PackRewardType.h"

#include <array>

namespace Corvane
{

// A tier of the medal track with its three rewards.
class PayMoreItem : public engine::Component
{
public:
    static inline engine::Event<> OnGetRewardUpgrade;

    void Show(int medals);
    void CliamReward();

    int Threshold() const { return medalNum; }

    void Describe(engine::Fields& f) override;

private:
    struct Slot
    {
        std::string type; // a PackRewardType
        int count = 0;
    };

    int id = 0, medalNum = 0;
    std::array<Slot, 3> m_Slots;
    engine::Ref<engine::Button> cliamButton;
    engine::Ref<engine::SceneObject> cliamStatus;
};

} // namespace Corvane

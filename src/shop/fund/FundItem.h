#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "shop/fund/FundManager.h"

namespace Corvane
{

// A milestone of the fund with its two rewards, and the piece of the line that leads on to the next.
class FundItem : public engine::Component
{
public:
    static inline engine::Event<> OnFundGetInSuccess;

    void Refresh(const FundManager::Milestone& milestone, const FundManager::Milestone* next);

    void GetFreeReward();
    void GetPayForm();
    void OpenLockForm();

    void Describe(engine::Fields& f) override;

private:
    FundManager::Milestone m_Milestone;
    int freeDiamonds = 0, payDiamonds = 0;
    engine::Ref<engine::SceneObject> clock, cicle, lineObject, freeCompleted, payCompleted, lockButton;
    engine::Ref<engine::Image> line;
    engine::Ref<engine::Button> freeButton, payButton;
};

} // namespace Corvane

#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/seasons/SeasonRewardManager.h"

namespace Corvane
{

// A level of a season's track with its two gifts, and the piece of the line that leads on to the next.
class SeasonRewardItem : public engine::Component
{
public:
    static inline engine::Event<> OnSeasonRewardGetInSuccess;

    void Refresh(const SeasonRewardManager::Level& reached);

    void GetFreeReward();
    void GetPayForm();
    void OpenLockForm();

    void Describe(engine::Fields& f) override;

private:
    struct Gift
    {
        engine::Ref<engine::Button> button; // carries the cell with its picture
        engine::Ref<engine::SceneObject> isWaiting, isTaken;
    };
    void Refresh(const Gift& gift, int amount, bool isReached, bool isPay) const;

    int level = 0;
    Gift m_Free, m_Pay;
    engine::Ref<engine::SceneObject> processDefault, processOpen, lockButton, lockImage;
    engine::Ref<engine::Image> line;
};

} // namespace Corvane

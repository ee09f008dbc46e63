#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/seasons/SeasonRewardManager.h"

namespace Corvane
{

// Offers the season's second track, with all that lies on it.
class SeasonActivateForm : public UGuiForm
{
public:
    static inline engine::Event<> OnSeasonPayInSuccess;

    void Activate();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

protected:
    virtual SeasonRewardManager::Rewards GetRewards() const { return SeasonRewardManager::GetPayRewardListAll(); }

private:
    engine::Ref<engine::Text> seasonTime1, seasonTime2;
    engine::Ref<engine::SceneObject> seasonPayRewardList;
    engine::Ref<engine::Button> activateButton;
};

// The same when the player has reached a level, with what lies on the track up to there.
class SeasonUpActivateForm : public SeasonActivateForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

protected:
    SeasonRewardManager::Rewards GetRewards() const override { return SeasonRewardManager::GetPayRewardList(); }

private:
    engine::Ref<engine::Text> seasonRewardLevel;
};

} // namespace Corvane

/*
 * Fits the legion mode into RushForm and adds the switch between a level to be fought and one
 * already completed.
 */
#pragma once

#include "events/rush/RushForm.h"

namespace Corvane
{

// Red bottles from the legions. Each level is won only once.
class RomeRushForm : public RushForm
{
public:
    // The two names are those of the key and reward texts in this screen's layout; RushForm binds
    // its widgets by them.
    RomeRushForm() : RushForm(RushMode::Rome, "m_KeysText", "m_RedBottlesText") {}

    void Describe(engine::Fields& f) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    Level ReadLevel(int level) override;
    void GiveRowTo(CurrencyManager& store) const override { store.drRomeRush = drRomeRush; }
    void ShowProgress() const override;
    void CreditReward() override;
    void UpdateInfo() override;

    // Set by ReadLevel, and read when the battle gets its row and its number of kills.
    const DRRomeRush* drRomeRush = nullptr;
    engine::Ref<engine::SceneObject> m_StartBtn, m_CompleteObj;
};

} // namespace Corvane

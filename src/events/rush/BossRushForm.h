/*
 * Fits the boss mode into RushForm by overriding its hooks, and keeps the row and health of the
 * level on show between reading it and entering the battle.
 */
#pragma once

#include "engine/anim/Skeleton.h"
#include "events/rush/RushForm.h"

namespace Corvane
{

// One boss a level, and what lies in his boxes.
class BossRushForm : public RushForm
{
public:
    BossRushForm() : RushForm(RushMode::Boss, "m_KeysText", "m_DropNumText") {}

    void ShowDropOdds();

    void Describe(engine::Fields& f) override;

private:
    Level ReadLevel(int level) override;
    void GiveRowTo(CurrencyManager& store) const override { store.drBossRush = drBossRush; }
    void ShowProgress() const override;
    void CreditReward() override;
    bool CanAutoComplete() const override;
    void AutoComplete() override;

    // Null until ReadLevel has run, which UpdateInfo does on opening and after each step through
    // the levels.
    const DRBossRush* drBossRush = nullptr;
    double m_BossHealth = 1;
    engine::Ref<engine::Skeleton> m_Boss;
};

} // namespace Corvane

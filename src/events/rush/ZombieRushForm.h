/*
 * Fits the zombie mode into RushForm by overriding its hooks; the row is the only state it adds.
 */
#pragma once

#include "events/rush/RushForm.h"

namespace Corvane
{

// Diamonds for those who hold out against the dead.
class ZombieRushForm : public RushForm
{
public:
    ZombieRushForm() : RushForm(RushMode::Zombie, "m_ZombieRushKeysText", "m_DiamondsText") {}

private:
    Level ReadLevel(int level) override;
    void GiveRowTo(CurrencyManager& store) const override { store.drZombieRush = drZombieRush; }
    void ShowProgress() const override;
    void CreditReward() override;
    bool CanAutoComplete() const override;
    void AutoComplete() override;

    // Points to the row of the level on show. It is null before the first ReadLevel, so the other
    // overrides count on UpdateInfo having run.
    const DRZombieRush* drZombieRush = nullptr;
};

} // namespace Corvane

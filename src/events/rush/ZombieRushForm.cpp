/*
 * Runs the zombie mode on top of RushForm, with diamonds as its prize. ReadLevel keeps the row
 * that the kill counter, the store and the automatic win use later. A win by card goes through the
 * same battle count of diamonds as a fought one.
 */
#include "events/rush/ZombieRushForm.h"

#include "collection/PlayerAttributeManager.h"
#include "core/screens/UIExtension.h"
#include "datatables/EventTables.h"
#include "state/RushLevels.h"

namespace Corvane
{

REGISTER_COMPONENT(ZombieRushForm);

namespace
{

constexpr int Graveyard = 80001; // of all levels

} // namespace

RushForm::Level ZombieRushForm::ReadLevel(int level)
{
    drZombieRush = FindRushLevel<DRZombieRush>(level);
    // The map is the same for each level, and the row only chooses the build placed on it.
    return {drZombieRush->LevelTitle, std::to_string(drZombieRush->Award), Graveyard, drZombieRush->BuildId};
}

void ZombieRushForm::ShowProgress() const
{
    UIExtension::OpenUIForm(UIFormId::ZombieRushNumForm, drZombieRush->Num);
}

void ZombieRushForm::CreditReward()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const int64_t diamonds = store.GetBattleDiamonds();
    if (diamonds <= 0)
        return;
    store.AddDiamonds(static_cast<int>(diamonds), false);
    // Emptied by the amount just added, so that opening the screen again credits nothing.
    store.AddBattleDiamonds(-diamonds);
    Fly(diamonds, FlyType::DiamondsUi);
}

bool ZombieRushForm::CanAutoComplete() const
{
    return PlayerAttributeManager::IsAutoCompleteZombie();
}

void ZombieRushForm::AutoComplete()
{
    CurrencyManager::Instance().AddZombieRushKeys(-1);
    // Left in the battle count, from which CreditReward, called next by UseKey, pays it out and
    // lets it fly.
    CurrencyManager::Instance().AddBattleDiamonds(drZombieRush->Award);
}

} // namespace Corvane

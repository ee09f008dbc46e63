#pragma once

#include "core/screens/UIFormId.h"
#include "films/AdsManager.h"
#include "state/CurrencyManager.h"
#include "state/LevelType.h"

namespace Corvane
{

// A ladder of battles beside the campaign, and where the player stands on it. A battle that he wins costs a key; some
// come every day, and some more for films.
struct RushMode
{
    const char* name; // begins the names of its widgets
    EnterPos entry;
    LevelType levelType;
    UIFormId form;
    AdsManager::RewardType film;
    engine::Event<>& onKeysChanged;
    int PlayerState::*keys;
    int PlayerState::*films; // that are left today
    int PlayerState::*highest;
    int PlayerState::*selected;
    void (CurrencyManager::*select)(int levels); // so many further up or down
    int (*find)(int level);                      // the level that a saved one stands for
    int (*prizes)(int level);                    // how many of them it gives

    static const RushMode Zombie, Rome, Boss;
    static inline engine::Event<> OnSelected;

    int Keys() const { return CurrencyManager::Instance().*keys; }
    int Films() const { return CurrencyManager::Instance().*films; }
    int Highest() const { return find(CurrencyManager::Instance().*highest); }
    int Selected() const { return find(CurrencyManager::Instance().*selected); }
    void Select(int level) const
    {
        CurrencyManager& store = CurrencyManager::Instance();
        (store.*select)(level - store.*selected);
        OnSelected.Raise();
    }
};

} // namespace Corvane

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
    RushKind kind;
    EnterPos entry;
    LevelType levelType;
    UIFormId form;
    AdsManager::RewardType film;
    engine::Event<>& onKeysChanged;

    static const RushMode Zombie, Rome, Boss;
    static inline engine::Event<> OnSelected;

    int Keys() const { return CurrencyManager::Instance().GetRush(kind).keys; }
    int Films() const { return CurrencyManager::Instance().GetRush(kind).video; } // that are left today
    int Highest() const { return Existing(CurrencyManager::Instance().GetRush(kind).level); }
    int Selected() const { return Existing(CurrencyManager::Instance().GetRush(kind).levelCur); }
    void Select(int level) const;
    int Prizes() const; // of the selected level

private:
    int Existing(int level) const; // the one that a saved one stands for
};

} // namespace Corvane

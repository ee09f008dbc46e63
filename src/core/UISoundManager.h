/*
 * Gives callers one named call for each interface sound, so that they need no table ids. Each
 * method passes a UISoundId to SoundExtension::PlayUISound, which casts it to int and looks up the
 * row with that number. The class holds no state and drops the returned serial id, so a caller
 * cannot use it to stop the sound later.
 */
#pragma once

#include "core/SoundExtension.h"

namespace Corvane
{

// The sounds of the interface by name: rows of the table UISound.
enum class UISoundId : int
{
    // The values are the row ids themselves: ButtonClick asks for row 10001. A value without a row
    // plays nothing and logs a warning.
    ButtonClick = 10001,
    CardUpgrade = 10004,
    Civilization = 10005,
    Coin = 10006,
    CoinOne = 10007,
    MainClickButton = 10008,
    BuyCards = 10009,
    CivilizationMax = 10010,
    LuckSpine = 10011,
    Diamond = 10012,
    Sun = 10013,
    Bottle = 10014,
    Victorycheers = 10015,
    Loading = 10016,
    Dialogue = 10017,
    Defeat = 10018,
    GoldenCard = 10019,
    // The numbers have gaps, so a new name needs its value written out; left to count on, it would
    // get 10029 here.
    GoldCupLevelUp = 10028,
};

class UISoundManager
{
public:
    static void PlayButtonClickSound() { SoundExtension::PlayUISound(UISoundId::ButtonClick); }
    static void PlayMainClickButtonSound() { SoundExtension::PlayUISound(UISoundId::MainClickButton); }
    static void PlayCardUpgradeSound() { SoundExtension::PlayUISound(UISoundId::CardUpgrade); }
    static void PlayCivilizationSound() { SoundExtension::PlayUISound(UISoundId::Civilization); }
    static void PlayCoinSound() { SoundExtension::PlayUISound(UISoundId::Coin); }
    static void PlayCoinOneSound() { SoundExtension::PlayUISound(UISoundId::CoinOne); }
    static void PlayDialogueSound() { SoundExtension::PlayUISound(UISoundId::Dialogue); }
    static void PlayBuyCardsSound() { SoundExtension::PlayUISound(UISoundId::BuyCards); }
    static void PlayGoldenCardSound() { SoundExtension::PlayUISound(UISoundId::GoldenCard); }
    static void PlayCivilizationMaxSound() { SoundExtension::PlayUISound(UISoundId::CivilizationMax); }
    static void PlayLuckSpineSound() { SoundExtension::PlayUISound(UISoundId::LuckSpine); }
    static void PlayDiamondSound() { SoundExtension::PlayUISound(UISoundId::Diamond); }
    static void PlaySunSound() { SoundExtension::PlayUISound(UISoundId::Sun); }
    static void PlayBottleSound() { SoundExtension::PlayUISound(UISoundId::Bottle); }
    static void PlayVictoryCheersSound() { SoundExtension::PlayUISound(UISoundId::Victorycheers); }
    static void PlayDefeatSound() { SoundExtension::PlayUISound(UISoundId::Defeat); }
    static void PlayRankingsGoldCupLevelUpSound() { SoundExtension::PlayUISound(UISoundId::GoldCupLevelUp); }
};

} // namespace Corvane

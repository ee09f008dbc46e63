#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "king/KingSpineController.h"

#include <string>

namespace Corvane
{

// The top bar: coins, diamonds, the king's level, and the name of the battle that stands below. It stays during
// battles.
//
// It follows what the player's state announces, counts up what is added, and owns the counters that rewards fly to.
// While it is hidden it hears nothing; it shows the present state when it comes back.
class CurrencyUIForm : public engine::Component
{
public:
    void DataRefresh();

    void OpenShop();
    void OpenSetting();
    void OpenKingAttributeForm();

    // What the king's head thinks of it.
    void OnBattleVictory() { m_HeadController->PlayCelebrate(); }
    void OnBattleDefeat() { m_HeadController->PlaySleep(); }
    void OnReceiveLike() { m_HeadController->PlayLike(); }
    void OnSpecialEvent() { m_HeadController->PlaySpeak(); }

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;
    void OnStarted() override;

private:
    // A king's level, and the experience gained since he reached it.
    struct King
    {
        int level = 0, exp = 0;
    };

    void ShowCoins();
    void UpdateCoinText(double);
    engine::Routine UpdateCoinTextWait(double from);
    void ShowCoinCount(double count);

    void UpdateKingText();
    void UpdateExpText(int added);
    engine::Routine UpdateExpTextWait(King from, int added);
    void ShowKing(King king);
    static King Risen(King king);

    void UpdateDiamondText(int);
    void UpdateChapterBuildingText();
    void ChangeMainTitle(const std::string& title);
    void ShowWays(bool shown); // to the king, the shop and the settings
    void HideSetting(bool hide);
    void HandleLoadingEnd();
    void HandleBattleCoinMultiply();
    void HandleKingLevelAward();
    void ShowCoinAndDiamonds();

    engine::Ref<engine::SceneObject> m_KingHeadObj, kingLevAwardRedObj, settingObj;
    engine::Ref<KingHeadSpineController> m_HeadController;
    engine::Ref<engine::Text> kingLevText, expText;
    engine::Ref<engine::Image> expBar;
    engine::Ref<engine::Skeleton> levelUpSkeleton;

    engine::Ref<engine::SceneObject> coinObj, diamondObj, coinPlusBtn, shopBtn;
    engine::Ref<engine::SceneObject> coinBuff2Obj, coinBuff3Obj, coinBuff6Obj;
    engine::Ref<engine::Text> coinText, diamondText, chapterBuildingText;

    // What the bar shows, or is counting up to.
    double coins = 0;
    King m_King;

    int m_SeenWins = 0;     // the king has cheered them
    double m_CoinCount = 0; // on its way to `coins`
    engine::RoutineHandle m_CoinRoutine, m_ExpRoutine;
};

} // namespace Corvane

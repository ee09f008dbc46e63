#pragma once

#include "core/visual/PageTab.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "guides/GuideStep.h"

#include <array>

namespace Corvane
{

struct DRBuilding;
struct DRPlayer;

// The upgrades tab: what the coins of this building buy, and on a second page the way to the next building.
class UpgradePanel : public engine::Component
{
public:
    void DataRefresh();
    void EnabledButtonCallBack(int slot); // buys soldier 2 or 3
    void UpgradeButtonCallBack();         // on to the next building, or to the next chapter
    void CivilizationButtonClick();       // only shows the way through time
    void OpenPlayerCompareForm(int slot); // a soldier beside his enemy
    void TotalAttributeCallBack();        // what all collections give

    static void RequestEvolutionGuide(); // points at the second page
    // Of this building, whom the player does not have yet; also with coins that are on their way to him.
    static bool CanPaySoldier(double coming = 0);

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override { DataRefresh(); }
    void OnStarted() override;

private:
    struct Unit
    {
        engine::Ref<engine::Image> icon, bg1, bg2;
        engine::Ref<engine::Text> name, attack, health, price;
        engine::Ref<engine::SceneObject> openObj;
        engine::Ref<engine::Button> button, buyButton;
        engine::Ref<engine::Skeleton> levelUp;
        const DRPlayer* row = nullptr;
    };

    void ShowUnits();
    void ShowEvolution();
    void ShowWhatCoinsBuy();
    void UpdateAtkHpText();
    void MarkPageAsSeen();
    engine::Routine GuidePlayer(bool isLeftBehind);
    engine::Routine GuideToEvolution();
    void EndEvolutionGuide();
    void PointOnward();
    bool CanEvolve() const;
    engine::Routine SaveWithNextBuilding();

    std::array<Unit, 3> m_Units;
    PageTab m_Upgrades, m_Evolution;
    GuideStep m_Guide; // to the second page, or there to its button
    engine::RoutineHandle m_Guiding;
    GuideArrowLoan m_Hand;
    engine::Ref<engine::Text> _timelineText, _timeLineAdd;
    engine::Ref<engine::SceneObject> updateBaseHealthObject, _evolutionLock;

    engine::Ref<engine::Image> CivilizationCurIcon, CivilizationNextIcon;
    engine::Ref<engine::Text> _civCurText, _civNextText;
    engine::Ref<engine::SceneObject> _nextObj, bottleObj, redBottleObject;
    engine::Ref<engine::Text> bottleNum, redBottleNum;
    engine::Ref<engine::SceneObject> _upgradeObj, _upgradeChapterObj, _upgradeTextObj;
    engine::Ref<engine::Button> _upgradeButton, _upgradeChapterButton;
    engine::Ref<engine::Text> _upgradeText, orWinBattleX, travelText;
    const DRBuilding *m_Building = nullptr, *m_Next = nullptr; // the player's; none follows where the story ends
};

} // namespace Corvane

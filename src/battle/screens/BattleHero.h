#pragma once

#include "battle/entities/EntityData.h"
#include "battle/units/AttachedEffect.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "guides/GuideArrow.h"

#include <functional>

namespace Corvane
{

enum class GameConf;

// The button that sends a hero into the battle, once: after a while, and as soon as there is food enough. On the king's
// screen it is a portrait that can be tapped.
class BattleHero : public Entity
{
public:
    void Describe(engine::Fields& f) override;
    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

    static void Send(int heroId);

    void HideEffect() { m_Glow.Hide(); }

    static inline std::function<void(int)> HeroIconClickAction; // a portrait was tapped: its place among them

private:
    bool IsBattleButton() const { return m_BattleHeroData->IconType == 1; }
    int GetHeroMeat() const; // what he costs

    engine::Routine CDProgressRoutine();
    void UpdateUI(int meat);
    void SetReady(bool ready);
    void ShowState();
    void HandleHeroFallen(int heroId);
    int HeroId() const;
    void HeroBtnClick();
    void EndGuide();

    engine::Ref<engine::Button> m_HeroBtn;
    engine::Ref<engine::Image> m_Progress;
    engine::Ref<engine::Text> m_Seconds; // until he is ready
    engine::Ref<engine::SceneObject> m_Fighting, m_Fallen;
    std::shared_ptr<const BattleHeroData> m_BattleHeroData;

    bool m_HasBeenUsed = false, m_IsCoolingDown = false, m_HasFallen = false;
    int needMeat = 0, curMeat = 0;
    AttachedEffect m_Glow;
    GuideArrowLoan guideArrow;
    engine::Subscriptions m_Events; // of a battle button, for as long as it is shown
};

} // namespace Corvane

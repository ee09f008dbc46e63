#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/anim/Skeleton.h"
#include "guides/ArrowStep.h"
#include "heroes/Hero.h"

#include <array>

namespace Corvane
{

// One hero: what he can do, whether he comes along, and his next star. It is opened with his id.
class HeroEquipForm : public UGuiForm
{
public:
    void EquipHero();
    void UnequipHero();
    void UpgradeHero();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowHero();

    int m_Id = 0;
    engine::Ref<Hero> heroObject;
    engine::Ref<engine::Skeleton> levelUpSkeleton;
    engine::Ref<engine::Text> heroName, damage, health, m_Hint;
    std::array<engine::Ref<engine::Image>, 3> m_SkillIcons;
    std::array<engine::Ref<engine::Text>, 3> m_SkillDescs;
    engine::Ref<engine::Button> equipButton, unequipButton, upgradeButton;
    ArrowStep m_Arrow;
};

} // namespace Corvane

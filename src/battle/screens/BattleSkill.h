#pragma once

#include "battle/entities/EntityData.h"
#include "battle/units/AttachedEffect.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "skills/SkillType.h"

namespace Corvane
{

// The button that casts a battle skill, once in a battle. It glows while a crowd is on the field. Two of them tell how
// many the skill would reach now, and wait for somebody to come.
class BattleSkill : public Entity
{
public:
    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;

    void HideEffect() { m_Glow.Hide(); }

private:
    bool UsesCountBadge() const;
    int GetBadgeCount() const;

    void RefreshSkillButtonInteractable();
    void RefreshGlow();
    void SetCountBadgeVisible(bool visible);
    void SkillBtnClick();

    engine::Ref<engine::Button> m_SkillBtn;
    engine::Ref<engine::Text> m_CountText;
    engine::Ref<engine::SceneObject> m_CountBg, m_Used;

    SkillType m_Skill{};
    AttachedEffect m_Glow;
    float m_CountRefreshTimer = 0;
    bool m_SkillConsumed = false;
};

} // namespace Corvane

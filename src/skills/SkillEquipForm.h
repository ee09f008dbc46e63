#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A place for a skill that goes into battle. A tap shows what lies in it. On the skill page the player can take it out
// there, on any other screen he can only look.
class SkillEquipForm : public engine::Component
{
public:
    // Shows what the player has put into all groups, in the places below an object: three a group, in their order.
    static void RefreshBelow(const engine::SceneObject& object);

    bool IsOpen() const { return isOpen; }
    void SetIsOpen(bool open);
    int EquippedSkillId() const { return m_EquippedSkillId; }
    void SetEquippedSkillId(int id); // 0 for an empty place
    void ClickUpgradeButtion();

    void Describe(engine::Fields& f) override;

private:
    void UpdateLockVisuals();

    engine::Ref<engine::Button> upgradeButton;
    engine::Ref<engine::Image> lockIcon, equipIcon;
    engine::Ref<engine::Text> timeLine; // says when it opens
    bool isOpen = false;
    int m_EquippedSkillId = 0;
};

} // namespace Corvane

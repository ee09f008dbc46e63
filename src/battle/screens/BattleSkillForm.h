#pragma once

#include "core/screens/UGuiForm.h"

namespace Corvane
{

// The bar with a button for each equipped battle skill.
class BattleSkillForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void InitSkillIcon();
    void ResetSkill();
    void ClearSkillSlotEntities();

    std::vector<engine::Ref<engine::SceneObject>> m_skills; // slots; the second and third open later
    std::vector<engine::Ref<engine::SceneObject>> m_locks;  // what stands there until then
};

} // namespace Corvane

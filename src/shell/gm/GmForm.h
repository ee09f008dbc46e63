#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

#include <functional>
#include <optional>

namespace Corvane
{

// What testers need to get anywhere at once. There is none in the game that players get, see `GmPressCount` in
// BuildInfo.
class GmForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    using Field = engine::Ref<engine::InputField>;

    void Bind(const std::string& button, std::function<void()> action);

    void AddBattleExp();
    void SetZRLev();
    void SetChapter(const engine::InputField& field, bool ofEnemy);
    void OnWinBattleButtonClick();
    void OnFailBattleButtonClick();
    void OpenStory();

    engine::Ref<engine::ScrollView> m_Window;
    engine::Ref<engine::VerticalLayout> m_Rows;
    engine::Ref<engine::Toggle> infiniteSkill;
    Field m_ExpText, m_ZRLevText, m_PlayerChapterText, m_EnemyChapterText, m_OpenStoryText;
};

} // namespace Corvane

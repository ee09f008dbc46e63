#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "heroes/HeroAttriAndSkills.h"

#include <string>
#include <vector>

namespace Corvane
{

// The king's profile: how far he has come, the diamonds that his levels have earned, his name, and his heroes.
class KingAttributeForm : public UGuiForm
{
public:
    static inline engine::Event<const std::string&> ChageNameAction; // he has another name

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowLevel();
    void ShowReward();
    void TakeReward();

    void ShowName(const std::string& name);
    void EndNameEdit();

    void ShowHeroes();
    void HideHeroes();
    void OnHeroIconClick(int index);

    engine::Ref<engine::Text> m_LevText, m_ProgressText, m_AwardNumText, m_HeroesTitle, adsCard;
    engine::Ref<engine::Image> m_ProgressBar;
    engine::Ref<engine::Button> m_LevelGiftBox1;
    engine::Ref<engine::SceneObject> m_AwardRed;
    int m_GetDiamonds = 0; // of all levels that have not been paid yet

    engine::Ref<engine::Text> m_KingNameText, m_NameLengthHintText, m_NameAdvice;
    engine::Ref<engine::Button> m_KingNameBtn, m_EditNameButton;
    engine::Ref<engine::InputField> m_KingNameInput;

    std::vector<engine::Ref<engine::SceneObject>> m_HeroIcon;
    engine::Ref<HeroAttriAndSkills> heroAttriAndSkillsObject;
    engine::Ref<engine::SceneObject> m_BubbleTail;
    engine::RoutineHandle m_BubbleTimer;
};

} // namespace Corvane

/*
 * Lets the player pick a number of stars and submit it. PressStar lights the stars and notes the
 * number, and OpenRate closes the form, logs the number and, when it is high enough, opens the
 * rating page first.
 */
#include "shell/settings/ScoreForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/start/BuiltinDataComponent.h"
#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(ScoreForm);

void ScoreForm::Describe(engine::Fields& f)
{
    f("starJump", starJump);
    f("closeButton", closeButton);
    f("scoreButton", scoreButton);
    f("starObjectList", starObjectList);
}

void ScoreForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    closeButton->OnClick.Add(this, [this] { Close(); });
    scoreButton->OnClick.Add(this, &ScoreForm::OpenRate);
    for (const auto& star : starObjectList)
        star->StarButton->OnClick.Add(this, [this, starNum = star->StarNum] { PressStar(starNum); });
}

void ScoreForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Stays locked until a star is pressed, so a number left from an earlier opening can't be
    // submitted.
    scoreButton->SetInteractable(false);
    for (const auto& star : starObjectList)
        star->Star->SetActive(false);
    UISoundManager::PlayButtonClickSound();
}

void ScoreForm::PressStar(int starNum)
{
    // Lights every star up to the pressed one: with 3, the stars 1 to 3 are lit and 4 and 5, if
    // there are such, go dark.
    for (const auto& star : starObjectList)
        star->Star->SetActive(star->StarNum <= starNum);
    starNumCur = starNum;
    scoreButton->SetInteractable(true);
}

void ScoreForm::OpenRate()
{
    const std::string& address = GameEntry::BuiltinData->Build().RateUrl;
    // A build without an address opens nothing, but the number is still logged below.
    if (starNumCur >= starJump && !address.empty())
        engine::Window::OpenAddress(address);
    Close();
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::ScoreForm,
                              .Action = SysLogEnum::ActionType::Score,
                              .ActionObject = SysLogEnum::ActionObject::ScoreStar,
                              .ActionObjectId = starNumCur});
}

} // namespace Corvane

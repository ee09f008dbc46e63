#pragma once

#include "core/screens/UGuiForm.h"
#include "shell/settings/ScoreStar.h"

#include <vector>

namespace Corvane
{

// Asks for stars. Who gives many is led on to where everybody can see them.
class ScoreForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void PressStar(int starNum);
    void OpenRate();

    engine::Ref<engine::Button> closeButton, scoreButton;
    std::vector<engine::Ref<ScoreStar>> starObjectList;
    int starJump = 0; // the fewest stars that lead on
    int starNumCur = 0;
};

} // namespace Corvane

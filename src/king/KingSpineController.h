#pragma once

#include "core/visual/IdleFigure.h"

namespace Corvane
{

// The whole king, in his profile.
class KingBodySpineController : public IdleFigure
{
public:
    KingBodySpineController() : IdleFigure({"Standstandby", 5, 15, 0.3f}) {}

private:
    const char* ChooseAction() const override { return "Standrandom"; }
};

// His head, in the top bar. It can be asked for a short reaction. Left alone it falls asleep, until somebody touches
// the screen.
class KingHeadSpineController : public IdleFigure
{
public:
    KingHeadSpineController() : IdleFigure({"standby", 8, 20, 0.2f}) {}

    void PlayCelebrate() { React("celebrate", 1); }
    void PlayLike() { React("like", 1.5); }
    void PlaySleep() { React("sleep", 1); }
    void PlaySpeak() { React("speak", 1); }

    void OnEnabled() override;
    void OnStep() override;

private:
    void Stir(); // something has happened
    void React(const char* animation, double seconds);
    const char* ChooseAction() const override;

    bool m_IsAsleep = false;
    double m_LastEvent = 0;
};

} // namespace Corvane

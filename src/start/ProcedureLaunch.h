#pragma once

#include "core/start/ProcedureBase.h"

namespace Corvane
{

// The first state: language, sound settings, first-run defaults and the player's state.
class ProcedureLaunch : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    static void TakeOverSaves();
    void InitLanguageSettings();
    void InitCurrentVariant();
    void InitSoundSettings();
    void InitGameSettings();
};

} // namespace Corvane

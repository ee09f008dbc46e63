#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// The boss's health over the battlefield: one bar that follows at once, and one behind it that closes up. Opened with the
// greatest health.
class BossHealthForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void BossHpUpdateHandle(double damage);
    void CloseWin() { Close(); }
    void UpdateNum();
    engine::Routine SmoothValue(float target, float duration);

    engine::Ref<engine::Text> m_NumText;
    engine::Ref<engine::Image> m_Bar1, m_Bar2;
    double _maxHp = 0, _curHp = 0;
    engine::RoutineHandle _bar2UpdateCoroutine;
};

} // namespace Corvane

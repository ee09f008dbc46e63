/*
 * Shows the boss's health as text and two bars, fed by damage events for as long as the form is
 * open. Each event lowers the health kept here; the first bar jumps to the new share, while a
 * routine draws the second one after it.
 */
#include "battle/screens/BossHealthForm.h"

#include "core/NumberUtility.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "state/BattleState.h"

namespace Corvane
{

REGISTER_COMPONENT(BossHealthForm);

void BossHealthForm::Describe(engine::Fields& f)
{
    f("m_NumText", m_NumText);
    f("m_Bar1", m_Bar1);
    f("m_Bar2", m_Bar2);
}

void BossHealthForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Without a number both values are 0, and UpdateNum then shows an empty bar instead of
    // dividing by zero.
    _maxHp = _curHp = userData.Or(0.0);
    m_Events += BattleState::OnBossHpUpdate.Subscribe(this, &BossHealthForm::BossHpUpdateHandle);
    m_Events += BattleState::OnHideActivityMap.Subscribe(this, &BossHealthForm::CloseWin);
    UpdateNum();
}

void BossHealthForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Events.Release();
    StopRoutine(_bar2UpdateCoroutine);
    UGuiForm::OnClose(isShutdown, userData);
}

void BossHealthForm::BossHpUpdateHandle(double damage)
{
    _curHp -= damage;
    UpdateNum();
}

void BossHealthForm::UpdateNum()
{
    _curHp = std::max(_curHp, 0.0);
    m_NumText->SetContent(NumberUtility::SimplifyAndRoundNumber(_curHp) + "/" +
                          NumberUtility::SimplifyAndRoundNumber(_maxHp));
    const float share = _maxHp > 0 ? static_cast<float>(_curHp / _maxHp) : 0;
    m_Bar1->SetFillAmount(share);
    // Two routines must not write m_Bar2 at once. The new one starts from wherever the old one
    // left the bar, so quick hits don't make it jump.
    StopRoutine(_bar2UpdateCoroutine);
    _bar2UpdateCoroutine = StartRoutine(SmoothValue(share, 0.5f));
}

engine::Routine BossHealthForm::SmoothValue(float target, float duration)
{
    const float start = m_Bar2->FillAmount();
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += engine::Clock::Delta();
        m_Bar2->SetFillAmount(engine::Lerp(start, target, engine::Clamp01(elapsed / duration)));
        co_await engine::NextFrame();
    }
    m_Bar2->SetFillAmount(target);
}

} // namespace Corvane

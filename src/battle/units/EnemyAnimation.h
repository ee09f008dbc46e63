#pragma once

#include "battle/units/UnitAnimation.h"

namespace Corvane
{

// The look of an enemy: he wears the colours of his side, and purple while he is charmed.
class EnemyAnimation : public UnitAnimation
{
public:
    void SetCharmedPurple(bool enabled);
    bool IsCharmedPurple() const { return m_IsCharmedPurple; }
    void ResetColor() override;

    void OnEnabled() override;

private:
    bool m_IsCharmedPurple = false;
};

} // namespace Corvane

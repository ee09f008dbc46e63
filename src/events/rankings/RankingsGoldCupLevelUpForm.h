#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A better place this week: the old one fades, and the new one rises to where it stood.
class RankingsGoldCupLevelUpForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void RankingChange();

    engine::Ref<engine::Text> oldRankText, newRankText;
    float startWaitTime = 1, duration = 2;
    float startYOffset = -100;
    engine::Vec2 m_Place; // of the one that counts
};

} // namespace Corvane

/*
 * Fills the medal screen from PayMoreManager::Medals. OnInit gathers the rows once; after that,
 * opening the screen or claiming a tier runs UiUpdate, which hands one medal count to the number,
 * the bar and the rows, so that they agree.
 */
#include "shop/medals/PayMoreForm.h"

#include "badges/RedPointManager.h"
#include "core/SoundExtension.h"
#include "engine/scene/Fields.h"
#include "shop/medals/PayMoreManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PayMoreForm);

namespace
{

constexpr int OpeningSound = 10003;

} // namespace

void PayMoreForm::Describe(engine::Fields& f)
{
    f("rewardListObject", rewardListObject);
    f("medalNumText", medalNumText);
    f("medalProcess", medalProcess);
}

void PayMoreForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    for (const auto& row : rewardListObject->Children())
        m_Items.emplace_back(row->Get<PayMoreItem>());
    m_Events += PayMoreItem::OnGetRewardUpgrade.Subscribe(this, &PayMoreForm::UiUpdate);
}

void PayMoreForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    RedPointManager::SetRedPointVisible(RedPointId::PayMore, false);
    UiUpdate();
    PlayUISound(OpeningSound);
}

void PayMoreForm::UiUpdate()
{
    const int medals = PayMoreManager::Medals;
    medalNumText->SetContent(std::to_string(medals));
    medalProcess->SetFillAmount(CalculateProgress(medals));
    for (const auto& item : m_Items)
        item->Show(medals);
}

// Each tier takes up the same piece of the bar.
float PayMoreForm::CalculateProgress(int medals) const
{
    // The rows must stand in rising order of Threshold. With tiers at 100, 200 and 500, 150 medals
    // give (1 + 50 / 100) / 3 = 0.5. A tier met exactly counts as reached, so the divisor stays
    // above zero.
    float reached = 0, before = 0;
    for (const auto& item : m_Items) {
        const auto needed = static_cast<float>(item->Threshold()), now = static_cast<float>(medals);
        if (needed > now)
            return (reached + (now - before) / (needed - before)) / static_cast<float>(m_Items.size());
        before = needed;
        ++reached;
    }
    return 1;
}

} // namespace Corvane

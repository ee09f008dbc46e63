/*
 * Declares the sign-in screen. ShowDays redraws it from the records, while SignInSuccessBack
 * applies what a single gift changes.
 */
#pragma once

#include "core/screens/UGuiForm.h"
#include "daily/signin/DailyBonus.h"
#include "daily/signin/DailyBonusMutil.h"
#include "daily/signin/DailyBonusMutilBigBox.h"
#include "engine/ui/Image.h"
#include "rewards/FlyType.h"

#include <vector>

namespace Corvane
{

// The gifts of the week, and the boxes of the month along a bar.
class DailyBonusForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowDays();
    void ShowSignedDays(int count);
    void SignInSuccessBack(int count, int day, FlyType icon, int amount);
    engine::SceneObject* PlaceOf(int day) const;

    // Matched to their records by TheDay, not by their place in the list.
    std::vector<engine::Ref<DailyBonus>> dailyBonusList;
    // Kept apart from the list because it shows three gifts and has its own type.
    engine::Ref<DailyBonusMutil> dailyBonus7Object;
    // Numbered by the signed days they require.
    std::vector<engine::Ref<DailyBonusMutilBigBox>> dailyBonus30List;
    engine::Ref<engine::Button> closeButton;
    engine::Ref<engine::Image> process30Days;
};

} // namespace Corvane

#pragma once

#include "engine/base/Event.h"
#include "guides/DailyGuideEnum.h"
#include "guides/DailyGuideForm.h"
#include "state/SavedValue.h"

#include <optional>

namespace Corvane
{

// After some of a day's battles the player is shown something that makes sense now, each thing at most once a day.
// Those of the card tab stay pending until its pages have opened where the suggestion leads.
class DailyGuideManager
{
public:
    static inline engine::Event<> OnRankingOpen; // he wants to see the rankings
    static inline SavedValue<DailyGuideDO> Today{"dailyGuideKey"};

    static void SetBattleCountToday(); // one more battle
    static bool OpenDailyGuideForm();  // at each refresh of the main screen

    static bool CheckBattleCountNum();
    static DailyGuideEnum GetRandomGuideEnum();
    static bool CheckDailyGuideCondition(DailyGuideEnum enumValue);
    static std::optional<DailyGuideForm::DailyGuideDialogParams>
    OpenGuideForm(DailyGuideEnum enumValue); // none without row

    static DailyGuideEnum GetDailyGuideShowInCard(); // the page of the card tab that is pending
    static bool HasRankingGuide();
    static void ResetDailyGuide(); // nothing is pending any more
};

} // namespace Corvane

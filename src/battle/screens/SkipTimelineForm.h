#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Leads to the first building of the next chapter at once, with the bottles of the buildings that are skipped.
class SkipTimelineForm : public UGuiForm
{
public:
    void SkipTimelineFun();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    static int GetBottomRewards();

    engine::Ref<engine::Text> redBottlesTxt, blueBottlesTxt;
};

} // namespace Corvane

#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// How likely each quality is in the boxes of a boss. Opened with the title of his level.
class BossSummoningForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void ShowCardSummoing(int bossLevel);

    engine::Ref<engine::Text> common, rare, epic, legendary;
};

} // namespace Corvane

#pragma once

#include "boosts/RevealForm.h"
#include "heroes/equipment/DrawItemAwardInfo.h"

#include <vector>

namespace Corvane
{

// The prizes of a draw. It is opened with a list of DrawRandomItemStruct. When all are there, heroes who can rise no
// further turn into bottles; a single one stays what he is.
class DrawItemAwardForm : public RevealForm
{
public:
    void OnOpen(const framework::UserData& userData) override;

private:
    engine::Routine AfterLast() override;

    std::vector<DrawCenterManager::DrawRandomItemStruct> drawItemRewardBOs;
};

} // namespace Corvane

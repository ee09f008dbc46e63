/*
 * Gives the days of the sign-in their shared fields, their two marks and the tap that signs them
 * through DailyBonusManager.
 */
#include "daily/signin/DailyBonusBase.h"

#include "core/UISoundManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "engine/base/EnumNames.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

void DailyBonusBase::Describe(engine::Fields& f)
{
    f("theDay", theDay);
    f("awardButton", awardButton);
    f("unCompleted", unCompleted);
    f("completed", completed);
}

void DailyBonusBase::DescribeKind(engine::Fields& f, const char* field, DailyBonusRewardType& kind)
{
    // The field is text, so the kind goes in as its name and is parsed back from whatever name the
    // string then holds.
    std::string name(engine::EnumNames::Of(kind));
    f(field, name);
    kind = DailyBonusRewardTypeParser::FromString(name);
}

void DailyBonusBase::OnCreated()
{
    awardButton->OnClick.Add(this, [this] { GetAwardButton(); });
}

void DailyBonusBase::ShowState(const DailyBonusBO& record)
{
    ShowState(record.showSign, record.isSign);
}

void DailyBonusBase::ShowState(bool canBeTaken, bool isTaken)
{
    completed->SetActive(isTaken);
    // Taken wins over can be taken, so the two marks never show together.
    unCompleted->SetActive(canBeTaken && !isTaken);
}

void DailyBonusBase::GetAwardButton()
{
    // Offline nothing is signed. A refused sign leaves marks and sound alone.
    if (!engine::Reachability::IsReachable() || !DailyBonusManager::SignThe7Days(theDay))
        return;
    ShowState(false, true);
    UISoundManager::PlayButtonClickSound();
}

} // namespace Corvane

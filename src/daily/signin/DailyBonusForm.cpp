/*
 * Shows the sign-in screen: the gifts of the week and the boxes of the month. ShowDays brings the
 * saved records up to date and draws them, on opening and again when a new day is reported. A
 * successful sign comes back as an event and updates just the bar, the box that is due and the
 * flying reward.
 */
#include "daily/signin/DailyBonusForm.h"

#include "badges/RedPointManager.h"
#include "core/SoundExtension.h"
#include "daily/DailyRefreshManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "engine/scene/Fields.h"
#include "rewards/RewardEffectManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(DailyBonusForm);

namespace
{

constexpr int OpeningSound = 10003;
constexpr float DaysOfMonth = 30;

} // namespace

void DailyBonusForm::Describe(engine::Fields& f)
{
    f("dailyBonusList", dailyBonusList);
    f("dailyBonus7Object", dailyBonus7Object);
    f("dailyBonus30List", dailyBonus30List);
    f("closeButton", closeButton);
    f("process30Days", process30Days);
}

void DailyBonusForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    closeButton->OnClick.Add(this, [this] { Close(); });
    // Pressing a box closes the bubbles of the others. Its own is left as it is.
    for (const auto& pressed : dailyBonus30List)
        pressed->OnPressed.Add(this, [this, pressed] {
            for (const auto& box : dailyBonus30List)
                if (box != pressed)
                    box->HideBubble();
        });
}

void DailyBonusForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Events += DailyBonusManager::OnSignInSuccess.Subscribe(this, &DailyBonusForm::SignInSuccessBack);
    m_Events += DailyRefreshManager::OnDayRefreshed.Subscribe(this, &DailyBonusForm::ShowDays);
    ShowDays();
    PlayUISound(OpeningSound);
    RedPointManager::SetRedPointVisible(RedPointId::DailySign, false);
}

void DailyBonusForm::ShowDays()
{
    // This has to come first: it creates the records that at() looks up below, and it may start a
    // new week or month, which changes Weeks and SignedDays.
    DailyBonusManager::refreshSignData();
    CurrencyManager& store = CurrencyManager::Instance();
    const bool isFirstWeek = DailyBonusManager::Weeks == 0;
    const DailyBonusDays &days = store.GetDailyBonus7Days(), &boxes = store.GetDailyBonus30Days();
    for (const auto& day : dailyBonusList)
        day->Show(days.at(std::to_string(day->TheDay())), isFirstWeek);
    dailyBonus7Object->Show(days.at(std::to_string(dailyBonus7Object->TheDay())), isFirstWeek);
    for (const auto& box : dailyBonus30List)
        box->Show(boxes.at(std::to_string(box->TheDay())));
    ShowSignedDays(DailyBonusManager::SignedDays);
}

void DailyBonusForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Events.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

void DailyBonusForm::ShowSignedDays(int count)
{
    // 15 signed days fill half of the bar.
    process30Days->SetFillAmount(static_cast<float>(count) / DaysOfMonth);
}

// Raised once for each gift, so a day with three gifts comes here three times with the same count.
// Bar and box are merely set again, while each gift gets its own effect.
void DailyBonusForm::SignInSuccessBack(int count, int day, FlyType icon, int amount)
{
    ShowSignedDays(count);
    for (const auto& box : dailyBonus30List)
        if (box->TheDay() == count)
            box->ShowDue();
    RewardEffectManager::Instance()->AddCoinsEffect(PlaceOf(day), amount, static_cast<int>(icon));
}

// Looks through the single days, then the seventh, then the boxes, and takes the first with that
// number. Null if there is none.
engine::SceneObject* DailyBonusForm::PlaceOf(int day) const
{
    for (const auto& one : dailyBonusList)
        if (one->TheDay() == day)
            return &one->Object();
    if (day == dailyBonus7Object->TheDay())
        return &dailyBonus7Object->Object();
    for (const auto& box : dailyBonus30List)
        if (box->TheDay() == day)
            return &box->Object();
    return nullptr;
}

} // namespace Corvane

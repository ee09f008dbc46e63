/*
 * Uncovers drawn prizes one after another. OnOpen hides all places and clears two flags, and
 * Reveal then switches the places on in turn. A tap on the close button before the end sets
 * isShowTenAll, which cuts the waits short; once Reveal has set isClose, the same button closes
 * the form.
 */
#include "boosts/RevealForm.h"

#include "core/UISoundManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/SecondTap.h"

namespace Corvane
{
namespace
{

constexpr double DelaySeconds = 0.1;

} // namespace

void RevealForm::Describe(engine::Fields& f)
{
    f("Prizes", m_Prizes);
    f("Middle", m_Middle);
    f("displayInterval", displayInterval);
}

void RevealForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Kept before PlaceFirst can move the place, so that a later batch can put it back.
    m_FirstPlace = m_Prizes->Child(0).Rect()->AnchoredPosition();
    Object().Find("closeButton")->Get<engine::Button>()->OnClick.Add(this, &RevealForm::CloseFram);
}

void RevealForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore(); // or a double tap that bought one prize would close it unseen
    for (const auto& place : m_Prizes->Children())
        place->SetActive(false);
    isClose = isShowTenAll = false;
    UISoundManager::PlayButtonClickSound();
}

// Whoever taps on to hurry it has his finger where he drew: he would draw again.
void RevealForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    engine::SecondTap::Ignore();
}

void RevealForm::PlaceFirst(bool isAlone)
{
    // Needed for each batch, as the place stays where the last one left it.
    m_Prizes->Child(0).Rect()->SetAnchoredPosition(isAlone ? m_Middle->Rect()->AnchoredPosition() : m_FirstPlace);
}

engine::Routine RevealForm::Reveal(size_t count)
{
    if (count > 1)
        co_await engine::Seconds(DelaySeconds);
    for (size_t i = 0; i < count; ++i) {
        m_Golden[i] ? UISoundManager::PlayGoldenCardSound() : UISoundManager::PlayBuyCardsSound();
        m_Prizes->Child(i).SetActive(true);
        // A single prize has no successor to wait for, so it can be closed at once.
        if (count == 1)
            break;
        const double next = engine::Clock::GameTime() + SecondsAlone(i);
        // Even when hurried, prizes come at most one per frame, as this wait is not skipped.
        co_await engine::NextFrame();
        co_await engine::Until([this, next] { return isShowTenAll || engine::Clock::GameTime() >= next; });
    }
    if (count > 1)
        co_await AfterLast();
    isClose = true;
}

void RevealForm::CloseFram()
{
    if (isClose)
        Close();
    else
        isShowTenAll = true;
}

} // namespace Corvane

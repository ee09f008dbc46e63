/*
 * Gives a screen its canvas and canvas group, fades it through the group's alpha and moves its
 * sorting orders. OnInit has to run first, since the other steps use the two members that it
 * fills. Opening, resuming and closing each stop the running routines before they start a fade, so
 * that two fades don't write the alpha in turn.
 */
#include "core/screens/UGuiForm.h"

#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/screens/UIExtension.h"
#include "engine/ui/Text.h"

namespace Corvane
{

REGISTER_COMPONENT(UGuiForm);

void UGuiForm::OnInit(const framework::UserData&)
{
    engine::SceneObject& object = Object();
    m_CachedCanvas = &object.GetOrAdd<engine::Canvas>();
    m_CachedCanvas->SetOverridesSorting(true);
    // Read before OnDepthChanged moves the canvas. Every later depth adds it, so the offset from
    // the template is kept.
    m_OriginalDepth = m_CachedCanvas->Order();
    m_CanvasGroup = &object.GetOrAdd<engine::CanvasGroup>();
    object.AddRect().Stretch();

    if (EnableTextLocalization())
        object.ForEachBelow<engine::Text>([](engine::Text& text) { text.Localize(); });
}

void UGuiForm::OnOpen(const framework::UserData&)
{
    StopAllRoutines();
    // Close switches this off, so a screen that is opened again needs it back.
    m_CanvasGroup->SetInteractable(true);
    if (EnableFade())
        StartRoutine(FadeIn(false));
    else
        m_CanvasGroup->SetAlpha(1);
}

void UGuiForm::OnResume()
{
    StopAllRoutines();
    if (EnableFade())
        StartRoutine(FadeIn(true));
    else
        m_CanvasGroup->SetAlpha(1);
}

engine::Routine UGuiForm::FadeIn(bool afterFrame)
{
    // Set before the wait, so a resumed screen stays invisible for that frame.
    m_CanvasGroup->SetAlpha(0);
    if (afterFrame)
        co_await engine::NextFrame();
    co_await UIExtension::FadeToAlpha(m_CanvasGroup, 1, FadeTime);
}

void UGuiForm::Close(bool ignoreFade)
{
    StopAllRoutines();
    m_CanvasGroup->SetInteractable(false);
    if (ignoreFade || !EnableFade())
        UIExtension::CloseUIForm(*this);
    else
        StartRoutine(FadeOutAndClose());
}

engine::Routine UGuiForm::FadeOutAndClose()
{
    co_await UIExtension::FadeToAlpha(m_CanvasGroup, 0, FadeTime);
    UIExtension::CloseUIForm(*this);
}

void UGuiForm::PlayUISound(int uiSoundId)
{
    SoundExtension::PlayUISound(uiSoundId);
}

// Moves all canvases of the screen together, so that inner ones keep their distance from it.
void UGuiForm::OnDepthChanged(int uiGroupDepth, int depthInUIGroup)
{
    // Group 2, place 3 and an original order of 5 give 20000 + 300 + 5 = 20305. If the order was
    // 20105, delta is 200, and an inner canvas at 20110 moves to 20310. The 10000 equals
    // UGuiGroupHelper::DepthFactor; the two must change together.
    const int depth = 10000 * uiGroupDepth + DepthFactor * depthInUIGroup + m_OriginalDepth;
    const int delta = depth - m_CachedCanvas->Order();
    Object().ForEachBelow<engine::Canvas>([delta](engine::Canvas& canvas) { canvas.SetOrder(canvas.Order() + delta); });
}

} // namespace Corvane

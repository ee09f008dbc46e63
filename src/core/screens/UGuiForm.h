#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/screens/UIFormLogic.h"

namespace Corvane
{

// The base of every screen: it draws above the screens below it, fades in and out, and shows its texts in the player's
// language. Derived steps call these first. Opening stops all routines of the screen, so start yours afterwards.
class UGuiForm : public framework::UIFormLogic
{
public:
    static constexpr int DepthFactor = 100;
    static constexpr float FadeTime = 0.3f;

    virtual bool EnableTextLocalization() const { return true; }
    virtual bool EnableFade() const { return true; }

    // The sorting order that the template gave it, and the present one.
    int OriginalDepth() const { return m_OriginalDepth; }
    int Depth() const { return m_CachedCanvas->Order(); }

    // From the first call on the screen takes no more taps: a second one could pay twice.
    void Close() { Close(false); }
    void Close(bool ignoreFade);

    void PlayUISound(int uiSoundId);

    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnResume() override;
    void OnDepthChanged(int uiGroupDepth, int depthInUIGroup) override;

protected:
    engine::Ref<engine::Canvas> m_CachedCanvas;
    engine::Ref<engine::CanvasGroup> m_CanvasGroup;

private:
    engine::Routine FadeIn(bool afterFrame);
    engine::Routine FadeOutAndClose();

    int m_OriginalDepth = 0;
};

} // namespace Corvane

#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "framework/run/UserData.h"

namespace framework
{

class UIComponent;

// The behaviour of a screen. An instance is set up once and may be opened many times; it keeps every field in between,
// so write all that it shows when it opens.
class UIFormLogic : public engine::Component
{
public:
    virtual void OnInit(const UserData&) {}
    virtual void OnRecycle() {}
    virtual void OnOpen(const UserData&) {}
    virtual void OnClose(bool /*isShutdown*/, const UserData&) {}

    // Only for screens below one whose row pauses what it covers.
    virtual void OnPause() {}
    virtual void OnResume() {}
    virtual void OnCover() {}
    virtual void OnReveal() {}

    virtual void OnRefocus(const UserData&) {}
    virtual void OnUpdate(float /*elapsed*/, float /*realElapsed*/) {}
    virtual void OnDepthChanged(int /*groupDepth*/, int /*depthInGroup*/) {}

    int SerialId() const { return m_SerialId; }
    const std::string& AssetName() const { return m_Asset; }
    bool IsAvailable() const { return m_Open; } // between open and close, also while covered

private:
    friend class UIComponent;

    std::string m_Asset;
    int m_SerialId = 0;
    int m_Depth = 0;
    bool m_PausesCovered = false;
    bool m_Open = false, m_Paused = false, m_Covered = false;
};

} // namespace framework

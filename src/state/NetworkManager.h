#pragma once

#include "core/utils/Singleton.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <functional>

namespace Corvane
{

// Watches whether the device is online: at the start and every ten minutes. Offline, the main screen shows a warning,
// and from the second check on a notice opens. The warning also shows while the daily entries are shut for want of the
// time.
class NetworkManager : public Singleton<NetworkManager>
{
public:
    static inline engine::Event<bool> OnNetworkStatusChange; // the result of each check

    void SetImage(bool show); // the warning
    void ShowImage();         // when there is something to warn of
    void OpenNoticeForm();

    void CheckNetworkOnce(const std::function<void(bool connected)>& callback, bool showNotice);
    void CheckNetworkValid() { CheckNetworkConnectionIE(false); }
    void CheckTimeValid(); // asks time servers in the internet
    bool isTimeVaild = true;

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    engine::Routine Check();
    bool CheckNetworkConnectionIE(bool showNotice);

    engine::Ref<engine::SceneObject> warningButton; // of the main screen; seen only offline
};

// Server failures among the texts of errors.
class NetworkErrorParser
{
public:
    static bool Is5xxError(const std::string& error);
};

} // namespace Corvane

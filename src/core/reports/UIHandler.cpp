/*
 * At its start it runs a task that waits for the account service's check, then raises the ready
 * flag and passes the installation id to analytics as the user id. A status other than Available
 * is logged and ends the task, with the flag still false and no id set.
 */
#include "core/reports/UIHandler.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "services/AccountService.h"
#include "services/AnalyticsService.h"

using engine::Log;

namespace Corvane
{

REGISTER_COMPONENT(UIHandler);

void UIHandler::OnStarted()
{
    Begin(engine::Ref<UIHandler>(this));
}

engine::Task<> UIHandler::Begin(engine::Ref<UIHandler> self)
{
    const std::string status = co_await services::AccountService::Current->CheckDependencies();
    if (status != services::AccountService::Available) {
        Log::Error("无法解析所有Firebase依赖项: {0}", status);
        co_return;
    }
    Log::Info("启用 Firebase Analytics。");
    // The component may be gone after the wait, so the reference is tested before the write. The
    // id is sent either way, since that task touches no member.
    if (self)
        self->m_FirebaseInitialized = true;
    TellUserId();
}

engine::Task<> UIHandler::TellUserId()
{
    try {
        const std::string id = co_await services::AnalyticsService::Current->InstallationId();
        services::AnalyticsService::Current->SetUserId(id);
        Log::Info("设置Firebase用户ID: {0}", id.substr(0, 6)); // the rest is nobody's business
    }
    catch (const std::exception& error) {
        Log::Info("设置用户ID失败: {0}", error.what());
    }
}

} // namespace Corvane

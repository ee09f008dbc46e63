#pragma once

#include "services/AnalyticsService.h"

namespace services
{

// Events for our own server. They wait in a file beside the saved state, the newest five megabytes of them, and leave in
// batches; the server counts one that comes twice once.
class ServerAnalytics : public AnalyticsService
{
public:
    static void Open(const std::string& file);
    static void Close();

    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override;
    void SetUserId(const std::string&) override {} // batches carry the installation's id anyway
    engine::Task<std::string> InstallationId() override;
};

} // namespace services

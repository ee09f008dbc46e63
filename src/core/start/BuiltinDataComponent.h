#pragma once

#include <optional>
#include <string>

#include "core/start/BuildInfo.h"
#include "framework/run/Service.h"

namespace Corvane
{

// What must be known before any asset can be loaded: the build information and the texts of the first procedures.
class BuiltinDataComponent : public framework::Service
{
public:
    // Empty until InitBuildInfo succeeds.
    const std::optional<BuildInfo>& GetBuildInfo() const { return m_BuildInfo; }
    // The same for whoever goes on without it: then every address is empty.
    const BuildInfo& Build() const;
    const std::string& UpdateResourceFormTemplate() const { return m_UpdateResourceFormTemplate; }

    void InitBuildInfo();
    void InitDefaultDictionary();

    void Describe(engine::Fields& f) override;

private:
    std::string m_BuildInfoTextAsset, m_DefaultDictionaryTextAsset, m_UpdateResourceFormTemplate;
    std::optional<BuildInfo> m_BuildInfo;
};

} // namespace Corvane

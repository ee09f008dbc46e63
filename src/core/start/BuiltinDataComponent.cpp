/*
 * Fills the build information and the first texts from two text assets whose names arrive through
 * Describe, so the Init methods have to run after the fields are set. Both read through
 * ReadIfThere, which makes a missing asset and an empty one the same case: a log line and an early
 * return. InitDefaultDictionary also needs GameEntry::Localization to exist.
 */
#include "core/start/BuiltinDataComponent.h"

#include "core/GameEntry.h"
#include "core/utils/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(BuiltinDataComponent);

// A key missing from the JSON keeps the member's default. A new member of BuildInfo is read only
// once it is listed here.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(BuildInfo, GameVersion, InternalGameVersion, CheckVersionUrl,
                                                WindowsAppUrl, MacOSAppUrl, IOSAppUrl, AndroidAppUrl, PrivacyUrl,
                                                TermsOfServiceUrl, SupportEmail, RateUrl, GmPressCount)

using engine::Assets;
using engine::Log;

namespace
{

std::string ReadIfThere(const std::string& asset)
{
    return Assets::Exists(asset) ? Assets::Read(asset) : std::string();
}

} // namespace

void BuiltinDataComponent::Describe(engine::Fields& f)
{
    f("m_BuildInfoTextAsset", m_BuildInfoTextAsset);
    f("m_DefaultDictionaryTextAsset", m_DefaultDictionaryTextAsset);
    f("m_UpdateResourceFormTemplate", m_UpdateResourceFormTemplate);
}

const BuildInfo& BuiltinDataComponent::Build() const
{
    // Static because a reference is returned; a local would be gone by the time the caller reads
    // it.
    static const BuildInfo none;
    return m_BuildInfo ? *m_BuildInfo : none;
}

void BuiltinDataComponent::InitBuildInfo()
{
    const std::string text = ReadIfThere(m_BuildInfoTextAsset);
    if (text.empty()) {
        Log::Info("Build info can not be found or empty.");
        return;
    }
    // A failed parse stores an empty optional, so Build() then answers with the blank record.
    m_BuildInfo = ReadRecord<BuildInfo>(text);
    if (!m_BuildInfo)
        Log::Warning("Parse build info failure.");
}

void BuiltinDataComponent::InitDefaultDictionary()
{
    const std::string text = ReadIfThere(m_DefaultDictionaryTextAsset);
    if (text.empty()) {
        Log::Info("Default dictionary can not be found or empty.");
        return;
    }
    if (!GameEntry::Localization->ParseData(text))
        Log::Warning("Parse default dictionary failure.");
}

} // namespace Corvane

/*
 * Brings the assets up to date through five procedures that hand over to one another. Each OnEnter
 * resets its fields and gives ResourceServer callbacks; these set a completion flag, and OnUpdate
 * changes the state once it sees the flag. Numbers the next step needs travel as named data of the
 * machine, written before the change and taken out in the next OnEnter. Where a callback only logs
 * an error, the flag stays down and the procedure remains current.
 */
#include "start/UpdateProcedures.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "core/start/BuiltinDataComponent.h"
#include "core/utils/JsonRecord.h"
#include "engine/FrameLoop.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "services/ResourceServer.h"
#include "start/ProcedurePreload.h"
#include "start/UpdateResourceForm.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{

// The JSON keys are the member names themselves, so renaming a member changes what is read from
// the server. A key that is absent gives the default of VersionInfo: an answer without
// ForceUpdateGame counts as false.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(VersionInfo, ForceUpdateGame, LatestGameVersion, InternalGameVersion,
                                                InternalResourceVersion, UpdatePrefixUri, VersionListLength,
                                                VersionListHashCode, VersionListCompressedLength,
                                                VersionListCompressedHashCode)

REGISTER_PROCEDURE(ProcedureCheckVersion);
REGISTER_PROCEDURE(ProcedureUpdateVersion);
REGISTER_PROCEDURE(ProcedureVerifyResources);
REGISTER_PROCEDURE(ProcedureCheckResources);
REGISTER_PROCEDURE(ProcedureUpdateResources);
REGISTER_COMPONENT(UpdateResourceForm);

using engine::Log;
using services::ResourceServer;

// --- version --------------------------------------------------------------------------------------------------------

void ProcedureCheckVersion::OnEnter()
{
    // The answer of an earlier stay must not count, or OnUpdate would go on before the new one is
    // there.
    m_CheckVersionComplete = m_NeedUpdateVersion = false;
    m_VersionInfo = {};
    // Only logs. m_CheckVersionComplete stays false, so OnUpdate keeps returning early.
    const auto fail = [](const std::string& error) {
        Log::Warning("Check version failure, error message is '{0}'.", error);
    };
    const auto& info = GameEntry::BuiltinData->GetBuildInfo();
    // The later procedures of the chain use ResourceServer::Current without asking, and OnAnswer
    // does the same with the build information; this check stands before all of them.
    if (!info || !ResourceServer::Current) {
        fail("there is no build information or no server");
        return;
    }
    // The pattern comes from the build information and is known only at run time, hence
    // fmt::runtime; a malformed one throws. The platform fills its placeholder: on "Mac OS X",
    // "{}/version" would become "MacOS/version".
    ResourceServer::Current->Get(
        fmt::format(fmt::runtime(info->CheckVersionUrl), GetPlatformPath()),
        [this](const std::string& body) { OnAnswer(body); }, fail);
}

// Turns the server's answer into the two flags OnUpdate reads. An unreadable answer and a forced
// update both return before m_CheckVersionComplete is set, so neither leads on to the next
// procedure.
void ProcedureCheckVersion::OnAnswer(const std::string& body)
{
    const auto answer = ReadRecord<VersionInfo>(body);
    if (!answer) {
        Log::Error("Parse VersionInfo failure.");
        return;
    }
    m_VersionInfo = *answer;
    const BuildInfo& local = *GameEntry::BuiltinData->GetBuildInfo();
    Log::Info("Latest game version is '{0} ({1})', local game version is '{2} ({3})'.", m_VersionInfo.LatestGameVersion,
              m_VersionInfo.InternalGameVersion, local.GameVersion, local.InternalGameVersion);

    // The player has to choose between the update and quitting; the chain does not go on behind
    // the dialog.
    if (m_VersionInfo.ForceUpdateGame) {
        const auto& texts = *GameEntry::Localization;
        DialogParams params;
        params.Mode = 2;
        params.Title = texts.GetString("ForceUpdate.Title");
        params.Message = texts.GetString("ForceUpdate.Message");
        params.ConfirmText = texts.GetString("ForceUpdate.UpdateButton");
        params.OnClickConfirm = [](const framework::UserData&) { GotoUpdateApp(); };
        params.CancelText = texts.GetString("ForceUpdate.QuitButton");
        params.OnClickCancel = [](const framework::UserData&) { engine::FrameLoop::Quit(); };
        UIExtension::OpenDialog(std::move(params));
        return;
    }
    std::string prefix = m_VersionInfo.UpdatePrefixUri;
    // Backslashes in the prefix become slashes: "a\b" is handed on as "a/b".
    std::ranges::replace(prefix, '\\', '/');
    ResourceServer::Current->SetUpdatePrefix(prefix);
    m_NeedUpdateVersion = ResourceServer::Current->NeedsVersionList(m_VersionInfo.InternalResourceVersion);
    // Raised last, because m_NeedUpdateVersion means something only once this is true.
    m_CheckVersionComplete = true;
}

void ProcedureCheckVersion::OnUpdate(float, float)
{
    if (!m_CheckVersionComplete)
        return;
    // With a current list the download is left out, and no list data is written to the machine.
    if (!m_NeedUpdateVersion) {
        ChangeState<ProcedureVerifyResources>();
        return;
    }
    // ProcedureUpdateVersion takes these four out under the same names when it is entered, so they
    // are written before the change, and a name must be changed in both places.
    Machine().SetData("VersionListLength", m_VersionInfo.VersionListLength);
    Machine().SetData("VersionListHashCode", m_VersionInfo.VersionListHashCode);
    Machine().SetData("VersionListCompressedLength", m_VersionInfo.VersionListCompressedLength);
    Machine().SetData("VersionListCompressedHashCode", m_VersionInfo.VersionListCompressedHashCode);
    ChangeState<ProcedureUpdateVersion>();
}

// Translates the system name into the folder name used in the address; the two can differ, as
// "iOS" and "IOS" do. The comparison is exact, and a system that is not in the list ends in an
// exception.
std::string ProcedureCheckVersion::GetPlatformPath()
{
    const std::string platform = engine::Window::SystemName();
    for (const auto& [name, path] : {std::pair("Windows", "Windows"),
                                     {"Mac OS X", "MacOS"},
                                     {"iOS", "IOS"},
                                     {"Android", "Android"},
                                     {"Linux", "Linux"}})
        if (platform == name)
            return path;
    throw std::runtime_error(fmt::format("Platform '{}' is not supported.", platform));
}

// Static, so the dialog's handler needs no procedure to call it. Without build information or with
// an empty address nothing happens.
void ProcedureCheckVersion::GotoUpdateApp()
{
    const auto& info = GameEntry::BuiltinData->GetBuildInfo();
    if (info && !info->AndroidAppUrl.empty())
        engine::Window::OpenAddress(info->AndroidAppUrl);
}

// --- version list ---------------------------------------------------------------------------------------------------

void ProcedureUpdateVersion::OnEnter()
{
    m_UpdateVersionComplete = false;
    // Braced initializers are evaluated from left to right, so the four values are taken in the
    // order written here.
    const auto take = [this](const char* name) { return static_cast<int>(Machine().TakeData(name)); };
    const ResourceServer::VersionList list{take("VersionListLength"), take("VersionListHashCode"),
                                           take("VersionListCompressedLength"), take("VersionListCompressedHashCode")};
    ResourceServer::Current->UpdateVersionList(
        list,
        [this](const std::string& address) {
            // Set on success only; after a failure the procedure stays current with the warning in
            // the log.
            m_UpdateVersionComplete = true;
            Log::Info("Update version list from '{0}' success.", address);
        },
        [](const std::string& address, const std::string& error) {
            Log::Warning("Update version list from '{0}' failure, error message is '{1}'.", address, error);
        });
}

void ProcedureUpdateVersion::OnUpdate(float, float)
{
    if (m_UpdateVersionComplete)
        ChangeState<ProcedureVerifyResources>();
}

// --- what is on the device ------------------------------------------------------------------------------------------

void ProcedureVerifyResources::OnEnter()
{
    m_VerifyResourcesComplete = false;
    ResourceServer::Current->VerifyResources(
        [](int count, int64_t length) {
            Log::Info("Start verify resources, verify resource count '{0}', verify resource total length '{1}'.", count,
                      length);
        },
        [](const std::string& name, bool sound) {
            if (sound)
                Log::Info("Verify resource '{0}' success.", name);
            else
                Log::Warning("Verify resource '{0}' failure.", name);
        },
        [this](bool result) {
            // Set whatever the result is: a false one goes to the log and the chain still moves on
            // to ProcedureCheckResources.
            m_VerifyResourcesComplete = true;
            Log::Info("Verify resources complete, result is '{0}'.", result);
        });
}

void ProcedureVerifyResources::OnUpdate(float, float)
{
    if (m_VerifyResourcesComplete)
        ChangeState<ProcedureCheckResources>();
}

void ProcedureCheckResources::OnEnter()
{
    m_CheckResourcesComplete = false;
    m_UpdateResourceCount = 0;
    m_UpdateResourceTotalCompressedLength = 0;
    // The count and the compressed length are kept in members, because the change of state happens
    // later, in OnUpdate.
    ResourceServer::Current->CheckResources([this](const ResourceServer::CheckResult& result) {
        m_CheckResourcesComplete = true;
        m_UpdateResourceCount = result.updateCount;
        m_UpdateResourceTotalCompressedLength = result.totalCompressedLength;
        Log::Info("Check resources complete, '{0}' resources need to update, compressed length is '{1}', uncompressed "
                  "length is '{2}'.",
                  result.updateCount, result.totalCompressedLength, result.totalLength);
    });
}

void ProcedureCheckResources::OnUpdate(float, float)
{
    if (!m_CheckResourcesComplete)
        return;
    // Nothing to fetch: the download procedure is skipped, so it is not entered with a count of
    // zero.
    if (m_UpdateResourceCount == 0) {
        ChangeState<ProcedurePreload>();
        return;
    }
    Machine().SetData("UpdateResourceCount", m_UpdateResourceCount);
    Machine().SetData("UpdateResourceTotalCompressedLength", m_UpdateResourceTotalCompressedLength);
    ChangeState<ProcedureUpdateResources>();
}

// --- download -------------------------------------------------------------------------------------------------------

void ProcedureUpdateResources::OnEnter()
{
    m_UpdateResourcesComplete = false;
    m_UpdateCount = static_cast<int>(Machine().TakeData("UpdateResourceCount"));
    m_UpdateTotalCompressedLength = Machine().TakeData("UpdateResourceTotalCompressedLength");
    m_UpdateSuccessCount = 0;
    m_UpdateLengthData.clear();
    // OnLeave destroyed the form of an earlier stay; an empty reference makes StartUpdateResources
    // build a new one.
    m_UpdateResourceForm = nullptr;

    // On a carrier network the download waits for the player's consent. Until he confirms there is
    // no form and no request, and OnUpdate finds nothing to do.
    if (!ResourceServer::Current->IsOnCarrierNetwork()) {
        StartUpdateResources();
        return;
    }
    const auto& texts = *GameEntry::Localization;
    DialogParams params;
    params.Mode = 2;
    params.Title = texts.GetString("UpdateResourceViaCarrierDataNetwork.Title");
    params.Message = texts.GetString("UpdateResourceViaCarrierDataNetwork.Message");
    params.ConfirmText = texts.GetString("UpdateResourceViaCarrierDataNetwork.UpdateButton");
    params.OnClickConfirm = [this](const framework::UserData&) { StartUpdateResources(); };
    params.CancelText = texts.GetString("UpdateResourceViaCarrierDataNetwork.QuitButton");
    params.OnClickCancel = [](const framework::UserData&) { engine::FrameLoop::Quit(); };
    UIExtension::OpenDialog(std::move(params));
}

// Builds the form if there is none, then starts the download. The form has to come first, since
// RefreshProgress uses it without a check as soon as a callback reports something.
void ProcedureUpdateResources::StartUpdateResources()
{
    if (!m_UpdateResourceForm) {
        const std::string& asset = GameEntry::BuiltinData->UpdateResourceFormTemplate();
        const engine::Template form = engine::ParseTemplate(engine::Assets::Read(asset), asset);
        m_UpdateResourceForm = engine::Instantiate(form).Get<UpdateResourceForm>();
    }
    Log::Info("Start update resources...");

    const auto unknown = [](const std::string& name) { Log::Warning("Update resource '{0}' is invalid.", name); };
    // Stores how much of a resource has arrived. False means that the name was never announced by
    // the started callback; the callers then leave count and display alone.
    const auto setLength = [this, unknown](const std::string& name, int length) {
        UpdateLengthData* data = FindLength(name);
        if (!data) {
            unknown(name);
            return false;
        }
        data->Length = length;
        return true;
    };

    ResourceServer::Progress progress;
    progress.started = [this, unknown](const std::string& name) {
        // A name that is already listed is logged and starts again at 0 instead of getting a
        // second entry, which would count its bytes twice. A new one adds 0 to the sum, so the
        // display need not be refreshed.
        if (UpdateLengthData* data = FindLength(name)) {
            unknown(name);
            data->Length = 0;
            RefreshProgress();
        } else
            m_UpdateLengthData.push_back({name, 0});
    };
    progress.changed = [this, setLength](const std::string& name, int length) {
        if (setLength(name, length))
            RefreshProgress();
    };
    // The entry ends at the compressed length, because the total it is measured against is
    // compressed as well.
    progress.succeeded = [this, setLength](const std::string& name, int, int compressedLength) {
        Log::Info("Update resource '{0}' success.", name);
        if (!setLength(name, compressedLength))
            return;
        ++m_UpdateSuccessCount;
        RefreshProgress();
    };
    progress.failed = [this, unknown](const std::string& name, const std::string& address, int retry, int retries,
                                      const std::string& error) {
        constexpr auto text = "Update resource '{0}' failure from '{1}' with error message '{2}', retry count '{3}'.";
        // The last attempt is over: the entry stays as it is. Before that, the entry is removed,
        // so its bytes leave the sum and the next started callback can list it afresh.
        if (retry >= retries) {
            Log::Error(text, name, address, error, retry);
            return;
        }
        Log::Info(text, name, address, error, retry);
        // erase_if returns how many entries it removed; 0 means the name was not listed.
        if (!std::erase_if(m_UpdateLengthData, [&](const UpdateLengthData& data) { return data.Name == name; }))
            unknown(name);
        else
            RefreshProgress();
    };
    ResourceServer::Current->UpdateResources(progress, [this](bool result) {
        // True only if everything succeeded. Otherwise OnUpdate does not move on to preloading.
        m_UpdateResourcesComplete = result;
        if (result)
            Log::Info("Update resources complete with no errors.");
        else
            Log::Error("Update resources complete with errors.");
    });
}

// Searches from the front and gives null for an unknown name. The pointer leads into the vector,
// so it must not be kept beyond the next push_back or erase.
ProcedureUpdateResources::UpdateLengthData* ProcedureUpdateResources::FindLength(const std::string& name)
{
    const auto found = std::ranges::find(m_UpdateLengthData, name, &UpdateLengthData::Name);
    return found == m_UpdateLengthData.end() ? nullptr : &*found;
}

// Adds up the entries anew each time, so a reset or removed entry needs no correction elsewhere.
// With 512 of 2048 bytes the slider gets 0.25, and the text gets "512 Bytes", "2.00 KB" and
// "0.25".
void ProcedureUpdateResources::RefreshProgress()
{
    int64_t done = 0;
    for (const UpdateLengthData& data : m_UpdateLengthData)
        done += data.Length;
    const float progress =
        static_cast<float>(done) / static_cast<float>(std::max<int64_t>(m_UpdateTotalCompressedLength, 1));
    const auto speed = static_cast<int64_t>(ResourceServer::Current->CurrentSpeed());
    m_UpdateResourceForm->SetProgress(
        progress, GameEntry::Localization->GetString("UpdateResource.Tips", m_UpdateSuccessCount, m_UpdateCount,
                                                     GetByteLengthString(done),
                                                     GetByteLengthString(m_UpdateTotalCompressedLength),
                                                     fmt::format("{:.2f}", progress), GetByteLengthString(speed)));
}

// Divides by 1024 until the number is below that: 1536 gives "1.50 KB", 1048576 gives "1.00 MB".
// The unit is chosen before rounding, so 1048575 is written as "1024.00 KB". Below 1024, negative
// numbers included, the bytes are written as they are.
std::string ProcedureUpdateResources::GetByteLengthString(int64_t length)
{
    if (length < 1024)
        return fmt::format("{} Bytes", length);
    auto size = static_cast<double>(length) / 1024;
    const char* const units[] = {"KB", "MB", "GB", "TB", "PB", "EB"};
    size_t unit = 0;
    for (; size >= 1024 && unit + 1 < std::size(units); ++unit)
        size /= 1024;
    return fmt::format("{:.2f} {}", size, units[unit]);
}

void ProcedureUpdateResources::OnUpdate(float, float)
{
    if (m_UpdateResourcesComplete)
        ChangeState<ProcedurePreload>();
}

void ProcedureUpdateResources::OnLeave(bool)
{
    // There is no form if the procedure is left before the player has agreed to the download.
    if (m_UpdateResourceForm)
        m_UpdateResourceForm->Object().Destroy();
}

// SetProgress follows both references without a check, so both must be filled before the first
// progress is shown.
void UpdateResourceForm::Describe(engine::Fields& f)
{
    f("m_DescriptionText", m_DescriptionText);
    f("m_ProgressSlider", m_ProgressSlider);
}

} // namespace Corvane

/*
 * Declares the five procedures of the update and the state each keeps between its callbacks and
 * its OnUpdate. They have one pattern: OnEnter starts the work, a callback sets the completion
 * flag, and OnUpdate polls it. The fields belong to one stay and are reset on entry.
 */
#pragma once

#include "core/start/ProcedureBase.h"
#include "engine/scene/SceneObject.h"
#include "start/VersionInfo.h"

#include <string>
#include <vector>

// How a build that fetches its assets makes them ready, one step after the other:
// check the version → update the version list → verify → check → update → preload.
// A failure is logged, and the chain waits where it happened.
namespace Corvane
{

class UpdateResourceForm;

class ProcedureCheckVersion : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;

    static std::string GetPlatformPath();
    static void GotoUpdateApp();

private:
    void OnAnswer(const std::string& body);

    // The second flag is valid only while the first is true.
    bool m_CheckVersionComplete = false, m_NeedUpdateVersion = false;
    VersionInfo m_VersionInfo;
};

class ProcedureUpdateVersion : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    bool m_UpdateVersionComplete = false;
};

class ProcedureVerifyResources : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    bool m_VerifyResourcesComplete = false;
};

class ProcedureCheckResources : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    bool m_CheckResourcesComplete = false;
    int m_UpdateResourceCount = 0;
    // In bytes, and 64 bits wide, as the sum over many resources can exceed an int.
    int64_t m_UpdateResourceTotalCompressedLength = 0;
};

class ProcedureUpdateResources : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;
    void OnLeave(bool isShutdown) override;

    static std::string GetByteLengthString(int64_t length); // "1.50 KB"

private:
    // One resource in download, with the compressed bytes that count towards the total.
    struct UpdateLengthData
    {
        std::string Name;
        int Length = 0;
    };

    void StartUpdateResources();
    // Null if the name is not listed.
    UpdateLengthData* FindLength(const std::string& name);
    void RefreshProgress();

    bool m_UpdateResourcesComplete = false;
    // Successes go up only for listed resources; the display shows them against the count.
    int m_UpdateCount = 0, m_UpdateSuccessCount = 0;
    int64_t m_UpdateTotalCompressedLength = 0;
    std::vector<UpdateLengthData> m_UpdateLengthData;
    // Empty until the download begins.
    engine::Ref<UpdateResourceForm> m_UpdateResourceForm;
};

} // namespace Corvane

/*
 * Clears away sounds, entities and loaded scenes, then loads the scene chosen by the state before.
 * Loading reports back through events, which OnEnter subscribes to before it starts the load and
 * OnLeave releases. The handler of a loaded scene only sets a flag; OnUpdate sees it and moves on
 * to the menu or the main procedure. If the row is missing or loading fails, StartTrouble is shown
 * and the flag stays false, so the state does not change.
 */
#include "start/ProcedureChangeScene.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"
#include "engine/base/Log.h"
#include "framework/events/Events.h"
#include "shell/StartForm.h"
#include "start/ProcedureMain.h"
#include "start/ProcedureMenu.h"
#include "start/StartTrouble.h"

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureChangeScene);

using engine::Log;

void ProcedureChangeScene::OnEnter()
{
    // The flag may still be true from an earlier change of scene, which would end this one at the
    // first update.
    m_IsChangeSceneComplete = false;
    Subscribe();

    GameEntry::Sound->StopAllLoadingSounds();
    GameEntry::Sound->StopAllLoadedSounds();
    GameEntry::Entity->HideAllLoadingEntities();
    GameEntry::Entity->HideAllLoadedEntities();
    for (const std::string& scene : GameEntry::Scene->LoadedSceneNames())
        GameEntry::Scene->UnloadScene(scene);
    GameEntry::Base->ResetNormalGameSpeed();

    const int sceneId = static_cast<int>(Machine().GetData("NextSceneId"));
    // Scene 1 leads to ProcedureMenu, any other id to ProcedureMain.
    m_ChangeToMenu = sceneId == MenuSceneId;
    const DRScene* row = GameEntry::DataTable->GetDataRow<DRScene>(sceneId);
    if (!row) {
        Log::Warning("Can not load scene '{0}' from data table.", sceneId);
        StartTrouble::Show("Scene " + std::to_string(sceneId), "The table of scenes has no such row.");
        return;
    }
    // The last argument comes back in the events as userData, by which the handlers tell this load
    // from others.
    GameEntry::Scene->LoadScene(AssetUtility::GetSceneAsset(row->AssetName), 0, this);
    m_BackgroundMusicId = row->BackgroundMusicId;
}

void ProcedureChangeScene::Subscribe()
{
    using namespace framework;
    EventComponent& events = *GameEntry::Event;
    const std::string mainScene = AssetUtility::GetSceneAsset("Main");

    m_Events += events.On<SceneProgress>().Subscribe([this](const SceneProgress& news) {
        if (news.userData.Is(this))
            Log::Info("Load scene '{0}' update, progress '{1:.2f}%'.", news.asset, news.progress * 100);
    });
    // mainScene is captured by value, as the local is gone when the event comes. Only the main
    // scene moves the progress bar: 3 of 12 dependencies give 0.25. Without the casts,
    // whole-number division would give 0 until the end.
    m_Events += events.On<SceneDependencyLoaded>().Subscribe([this, mainScene](const SceneDependencyLoaded& news) {
        if (!news.userData.Is(this))
            return;
        Log::Info("Load scene '{0}' dependency asset '{1}', count '{2}/{3}'.", news.asset, news.dependency, news.loaded,
                  news.total);
        if (StartForm* form = news.asset == mainScene ? FindStartForm() : nullptr)
            form->SetProcess(static_cast<float>(news.loaded) / static_cast<float>(news.total));
    });
    m_Events += events.On<SceneLoaded>().Subscribe([this](const SceneLoaded& news) {
        if (news.userData.Is(this))
            OnSceneLoaded(news.asset);
    });
    m_Events += events.On<SceneFailed>().Subscribe([this](const SceneFailed& news) {
        if (!news.userData.Is(this))
            return;
        Log::Error("Load scene '{0}' failure, error message '{1}'.", news.asset, news.error);
        StartTrouble::Show(news.asset, news.error);
    });
}

void ProcedureChangeScene::OnSceneLoaded(const std::string& asset)
{
    Log::Info("Load scene '{0}' OK.", asset);
    m_IsChangeSceneComplete = true;
    // The start form is opened with the splash scene and stops waiting once the main scene is
    // there. Other scenes leave it alone.
    if (asset == AssetUtility::GetSceneAsset("Splash"))
        UIExtension::OpenUIForm(UIFormId::StartForm, this);
    else if (asset == AssetUtility::GetSceneAsset("Main"))
        if (StartForm* form = FindStartForm())
            form->CloseWait();
}

StartForm* ProcedureChangeScene::FindStartForm()
{
    // Searched for again as long as the reference is empty, so the result may be null and callers
    // have to check it.
    if (!startForm)
        startForm = dynamic_cast<StartForm*>(UIExtension::GetUIForm(UIFormId::StartForm));
    return startForm.Get();
}

void ProcedureChangeScene::OnUpdate(float, float)
{
    if (!m_IsChangeSceneComplete)
        return;
    if (m_ChangeToMenu)
        ChangeState<ProcedureMenu>();
    else
        ChangeState<ProcedureMain>();
}

void ProcedureChangeScene::OnLeave(bool)
{
    // Each entry subscribes anew, so handlers left over would run twice at the next change of
    // scene.
    m_Events.Release();
}

} // namespace Corvane

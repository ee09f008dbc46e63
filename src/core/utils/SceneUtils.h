#pragma once

#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"

namespace Corvane
{

// Loads scenes beside the procedures, by their number in the table Scene.
class SceneUtils
{
public:
    enum class Mode
    {
        Single, // in place of what is loaded
        Additive,
    };

    static void LoadSpecificScene(int sceneId, Mode mode = Mode::Single)
    {
        const DRScene* row = GameEntry::DataTable->GetDataRow<DRScene>(sceneId);
        if (!row)
            return;
        if (mode == Mode::Single)
            UnloadAll();
        GameEntry::Scene->LoadScene(AssetUtility::GetSceneAsset(row->AssetName));
    }

    static void ReloadScene()
    {
        const std::vector<std::string> scenes = GameEntry::Scene->LoadedSceneNames();
        UnloadAll();
        if (!scenes.empty())
            GameEntry::Scene->LoadScene(scenes.back());
    }

private:
    static void UnloadAll()
    {
        for (const std::string& scene : GameEntry::Scene->LoadedSceneNames())
            GameEntry::Scene->UnloadScene(scene);
    }
};

} // namespace Corvane

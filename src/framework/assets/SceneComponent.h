#pragma once

#include "framework/run/Service.h"
#include "framework/run/UserData.h"

#include <map>
#include <string>
#include <vector>

namespace framework
{

// Loads scenes: trees of objects that live until the scene is unloaded. Screens, entities and sounds live beside them.
class SceneComponent : public Service
{
public:
    // Announces progress, each picture that the scene needs, and success or failure.
    void LoadScene(const std::string& asset, int priority = 0, UserData userData = {});
    void UnloadScene(const std::string& asset);
    std::vector<std::string> LoadedSceneNames() const;

    void Shutdown() override;

private:
    void Open(const std::string& asset, const engine::Template& scene);

    std::map<std::string, engine::Ref<engine::SceneObject>> m_Scenes;
};

} // namespace framework

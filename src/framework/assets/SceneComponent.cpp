/*
 * Loads a scene as a chain of queued steps: parse the template, list its textures, report each
 * one, then build the objects and announce the scene. Progress and failure go out through
 * EventComponent, so listeners hear of them when that delivers its queue, after the step itself.
 * Opened scenes are kept by asset name until UnloadScene or Shutdown destroys them.
 */
#include "framework/assets/SceneComponent.h"

#include "engine/platform/Assets.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "framework/assets/PicturesOf.h"
#include "framework/events/EventComponent.h"
#include "framework/events/Events.h"

#include <algorithm>

namespace framework
{

REGISTER_COMPONENT(SceneComponent);

using engine::Assets;

// The pictures are asked for one after the other, each with its own news, so that a loading bar has something to tell.
void SceneComponent::LoadScene(const std::string& asset, int, UserData userData)
{
    EventComponent& news = *Find<EventComponent>();
    const auto fail = [&news, asset, userData](const std::string& error) {
        news.Fire(SceneFailed{asset, error, userData});
    };
    const auto scene = std::make_shared<engine::Template>();
    const auto parse = [scene, asset] { *scene = engine::ParseTemplate(Assets::Read(asset), asset); };
    const auto askForPictures = [this, &news, scene, asset, userData, fail] {
        std::vector<engine::SpriteRef> pictures = PicturesOf(**scene);
        // Several sprites can lie on one texture. Sorting by texture brings them together, which
        // unique needs, as it only drops neighbours; each texture is then reported once.
        std::ranges::sort(pictures, {}, [](const engine::SpriteRef& sprite) { return sprite->texture; });
        const auto repeated = std::ranges::unique(pictures, {}, [](const auto& sprite) { return sprite->texture; });
        pictures.erase(repeated.begin(), repeated.end());

        // The scene itself is the last step. With 4 textures total is 5: progress runs 0.2, 0.4,
        // 0.6, 0.8 and reaches 1 when the scene opens. Without pictures the only step is 1 of 1.
        const int total = static_cast<int>(pictures.size()) + 1;
        const auto loaded = [&news, asset, userData, total](const std::string& dependency, int count) {
            news.Fire(SceneDependencyLoaded{asset, dependency, count, total, userData});
            news.Fire(SceneProgress{asset, static_cast<float>(count) / static_cast<float>(total), userData});
        };
        for (int i = 0; i < total - 1; ++i)
            Assets::Load([] {}, [loaded, i, sprite = pictures[i]] { loaded(sprite->texture->file, i + 1); }, fail);
        // Queued after the pictures, so the scene opens after their steps. SceneLoaded is fired
        // behind the last progress and arrives behind it.
        Assets::Load([] {},
                     [this, loaded, scene, asset, userData, total] {
                         Open(asset, *scene);
                         loaded(asset, total);
                         Find<EventComponent>()->Fire(SceneLoaded{asset, userData});
                     },
                     fail);
    };
    Assets::Load(parse, askForPictures, fail);
}

void SceneComponent::Open(const std::string& asset, const engine::Template& scene)
{
    engine::SceneObject& object = engine::Instantiate(scene, &engine::World::Root());
    m_Scenes[asset] = &object;
    engine::World::SetTop(&object);
}

void SceneComponent::UnloadScene(const std::string& asset)
{
    const auto found = m_Scenes.find(asset);
    if (found == m_Scenes.end())
        return;
    // The object may have been destroyed by other means; its entry goes all the same.
    if (found->second)
        found->second->Destroy();
    m_Scenes.erase(found);
}

std::vector<std::string> SceneComponent::LoadedSceneNames() const
{
    std::vector<std::string> names;
    for (const auto& [name, scene] : m_Scenes)
        names.push_back(name);
    return names;
}

void SceneComponent::Shutdown()
{
    // Walks a copy of the names, because UnloadScene erases from the map.
    for (const std::string& name : LoadedSceneNames())
        UnloadScene(name);
}

} // namespace framework

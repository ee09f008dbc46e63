#pragma once

#include "engine/platform/Sprite.h"
#include "framework/run/Service.h"

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

namespace framework
{

// Reads assets beside the game. Results and failures come on the main thread in a later frame, in the order of the
// requests; priorities are accepted and change nothing.
class ResourceComponent : public Service
{
public:
    enum class Mode
    {
        Editor,    // straight from a work tree; nothing to make ready
        Package,   // everything came with the game
        Updatable, // what is missing is fetched first
    };

    using Failure = std::function<void(const std::string& error)>;

    Mode GetMode() const { return m_Mode; }
    void SetMode(Mode mode) { m_Mode = mode; }
    void SetCurrentVariant(std::string variant);
    const std::string& CurrentVariant() const { return m_Variant; }
    void InitResources(std::function<void()> complete);

    void LoadText(const std::string& asset, std::function<void(std::string text)> success, Failure failure);
    // With the pictures that it shows, so that nothing appears bit by bit.
    engine::Template LoadedTemplate(const std::string& asset) const; // none: something has to be read first
    void LoadTemplate(const std::string& asset, std::function<void(engine::Template)> success, Failure failure);
    void LoadSprite(const std::string& asset, std::function<void(const engine::Sprite*)> success, Failure failure);

    // Forgets the templates that show pictures of an age.
    void LeaveAge();

    // Where pictures lie: their assets are "…/Sprites/" + the path below the art folder + ".png".
    static constexpr std::string_view SpriteFolder = "Assets/GameMain/UI/UISprites/Sprites/";

    void Describe(engine::Fields& f) override;

private:
    Mode m_Mode = Mode::Package;
    std::string m_Variant;

    struct Known
    {
        engine::Template node;
        std::vector<engine::SpriteRef> shared;    // on textures that many use; they stay for the run
        std::vector<const engine::Sprite*> alone; // big ones, read again when they are shown again
    };
    std::unordered_map<std::string, Known> m_Templates;
};

} // namespace framework

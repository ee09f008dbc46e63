/*
 * Reads texts, templates and sprites through the queue of engine::Assets and remembers parsed
 * templates by asset path. A template is kept with references to its shared pictures, while its
 * big ones are noted by plain pointer only, so their memory can go between shows. That split
 * decides the path: LoadedTemplate answers at once for templates without big pictures, and the
 * others go through LoadTemplate each time. LeaveAge drops templates again.
 */
#include "framework/assets/ResourceComponent.h"

#include "engine/platform/Assets.h"
#include "engine/platform/Sprite.h"
#include "engine/scene/Template.h"
#include "framework/assets/PicturesOf.h"

#include <algorithm>

namespace framework
{

REGISTER_COMPONENT(ResourceComponent);

using engine::Assets;

namespace
{

// Answers in a later frame, after everything that was asked for before.
void Later(std::function<void()> answer)
{
    Assets::Load([] {}, std::move(answer), [](const std::string&) {});
}

} // namespace

void ResourceComponent::Describe(engine::Fields& f)
{
    f("mode", m_Mode);
}

void ResourceComponent::SetCurrentVariant(std::string variant)
{
    m_Variant = std::move(variant);
}

void ResourceComponent::InitResources(std::function<void()> complete)
{
    // There is nothing to fetch in any mode; the caller still gets its answer in a later frame,
    // never inside this call.
    Later(std::move(complete));
}

void ResourceComponent::LoadText(const std::string& asset, std::function<void(std::string text)> success,
                                 Failure failure)
{
    // The reading step fills this string and the answering step moves it out; both share its
    // ownership because this function has returned by then.
    const auto text = std::make_shared<std::string>();
    Assets::Load([text, asset] { *text = Assets::Read(asset); }, [text, success = std::move(success)] {
        success(std::move(*text));
    }, std::move(failure));
}

engine::Template ResourceComponent::LoadedTemplate(const std::string& asset) const
{
    const auto known = m_Templates.find(asset);
    // A known template with big pictures also gives null, which sends the caller to LoadTemplate,
    // where those pictures are held until the answer.
    return known != m_Templates.end() && known->second.alone.empty() ? known->second.node : nullptr;
}

void ResourceComponent::LoadTemplate(const std::string& asset, std::function<void(engine::Template)> success,
                                     Failure failure)
{
    // The pictures are held until the answer, which comes after them, has made something that shows them.
    const auto answer = [success = std::move(success)](const Known& known) {
        Later([pictures = std::vector<engine::SpriteRef>(known.alone.begin(), known.alone.end()), node = known.node,
               success] { success(node); });
    };
    if (const auto known = m_Templates.find(asset); known != m_Templates.end()) {
        // Already parsed, so the file is not read again, but the answer still waits its turn
        // behind earlier requests.
        answer(known->second);
        return;
    }
    const auto node = std::make_shared<engine::Template>();
    Assets::Load([node, asset] { *node = engine::ParseTemplate(Assets::Read(asset), asset); },
                 [this, node, asset, answer] {
                     Known& known = m_Templates[asset];
                     known.node = *node;
                     for (engine::SpriteRef& sprite : PicturesOf(**node)) {
                         if (sprite->texture->alone)
                             known.alone.push_back(sprite.Get());
                         else
                             known.shared.push_back(std::move(sprite));
                     }
                     answer(known);
                 },
                 std::move(failure));
}

void ResourceComponent::LoadSprite(const std::string& asset, std::function<void(const engine::Sprite*)> success,
                                   Failure failure)
{
    std::string_view name = asset;
    const bool inFolder = name.starts_with(SpriteFolder) && name.ends_with(".png");
    // Cuts the folder and the four characters of ".png". The folder has 37 characters, so a path
    // of 51 that ends in "Icons/Gold.png" gives the 10 characters "Icons/Gold".
    if (inFolder)
        name = name.substr(SpriteFolder.size(), name.size() - SpriteFolder.size() - 4);
    const engine::Sprite* sprite = inFolder ? engine::Sprites::Find(name) : nullptr;
    if (!sprite) {
        Later([failure = std::move(failure)] { failure("there is no such picture"); });
        return;
    }
    // The captured reference holds the sprite until success has been called.
    Later([held = engine::SpriteRef(sprite), success = std::move(success)] { success(held.Get()); });
}

void ResourceComponent::LeaveAge()
{
    // One shared picture of an age is enough to forget the template. This releases its references
    // before Sprites::LeaveAge runs.
    std::erase_if(m_Templates, [](const auto& known) {
        return std::ranges::any_of(known.second.shared, [](const auto& sprite) { return sprite->texture->ofAge; });
    });
    engine::Sprites::LeaveAge();
}

} // namespace framework

/*
 * Builds full asset names from short ones by adding a folder under Assets/GameMain/ and an ending,
 * and loads sprites by such names. The name builders only join strings and do not check that the
 * asset exists. The picture helpers all pass through GetUISpritesSpritesAsset, which supplies the
 * common prefix and ".png". Loading goes through GameEntry::Resource and reports its result in
 * callbacks.
 */
#include "core/utils/AssetUtility.h"

#include "core/GameEntry.h"
#include "engine/base/Log.h"

namespace Corvane
{
namespace
{

// Must stay above assetPathPrefix, which is built from it; constants in one source file are
// initialised in the order they are written.
const std::string Root = "Assets/GameMain/";
const std::string assetPathPrefix = Root + "UI/UISprites/Sprites/";

// Scenes, screens and entities are trees of one form.
const std::string TemplateEnding = ".json";

} // namespace

std::string AssetUtility::GetConfigAsset(const std::string& name, bool fromBytes)
{
    return Root + "Configs/" + name + (fromBytes ? ".bytes" : ".txt");
}

std::string AssetUtility::GetDataTableAsset(const std::string& name, bool fromBytes)
{
    return Root + "DataTables/" + name + (fromBytes ? ".bytes" : ".txt");
}

// The language is read at each call, so a name made before a language change still points to the
// old folder. Localization must exist by then.
std::string AssetUtility::GetDictionaryAsset(const std::string& name, bool fromBytes)
{
    const std::string language(framework::LocalizationComponent::NameOf(GameEntry::Localization->GetLanguage()));
    return Root + "Localization/" + language + "/Dictionaries/" + name + (fromBytes ? ".bytes" : ".xml");
}

std::string AssetUtility::GetFontAsset(const std::string& name)
{
    return Root + "Fonts/" + name + ".ttf";
}

std::string AssetUtility::GetSceneAsset(const std::string& name)
{
    return Root + "Scenes/" + name + TemplateEnding;
}

std::string AssetUtility::GetMusicAsset(const std::string& name)
{
    return Root + "Music/" + name + ".mp3";
}

std::string AssetUtility::GetSoundAsset(const std::string& name)
{
    return Root + "Sounds/" + name + ".wav";
}

std::string AssetUtility::GetUISoundAsset(const std::string& name)
{
    return Root + "UI/UISounds/" + name + ".wav";
}

std::string AssetUtility::GetEntityAsset(const std::string& name)
{
    return Root + "Entities/" + name + TemplateEnding;
}

std::string AssetUtility::GetUIFormAsset(const std::string& name)
{
    return Root + "UI/UIForms/" + name + TemplateEnding;
}

// The file name has a fixed start as well: "7" becomes
// "Assets/GameMain/UI/UISprites/Sprites/PlayerCard/Player_7.png".
std::string AssetUtility::GetPlayerCardAsset(const std::string& name)
{
    return GetUISpritesSpritesAsset("PlayerCard/Player_" + name);
}

std::string AssetUtility::GetCivilizationAsset(const std::string& name)
{
    return GetUISpritesSpritesAsset("Civilization/" + name);
}

// This "UI/" is a folder below Sprites, not the one already in the prefix: "a" gives
// "Assets/GameMain/UI/UISprites/Sprites/UI/Upgrade/a.png".
std::string AssetUtility::GetUiUpgradeAsset(const std::string& name)
{
    return GetUISpritesSpritesAsset("UI/Upgrade/" + name);
}

std::string AssetUtility::GetSkillAttributeAsset(const std::string& name)
{
    return GetUISpritesSpritesAsset("skill/" + name);
}

std::string AssetUtility::GetHeroAttributeAsset(const std::string& name)
{
    return GetUISpritesSpritesAsset("equipment/" + name);
}

std::string AssetUtility::GetCardAttributeAsset(const std::string& name)
{
    return GetUISpritesSpritesAsset("UI/UI4/" + name);
}

std::string AssetUtility::GetUISpritesSpritesAsset(const std::string& relativePath)
{
    return assetPathPrefix + relativePath + ".png";
}

// The test is case-sensitive and needs the slash. "GameMain/a.png" becomes
// "Assets/GameMain/a.png", and a second call leaves that unchanged.
std::string AssetUtility::GetFullAssetPath(const std::string& relativePath)
{
    return relativePath.starts_with("Assets/") ? relativePath : "Assets/" + relativePath;
}

// The sprite itself is ignored, since only the loading is wanted. The error callback holds its own
// copy of the name because it may run after the caller's string is gone.
void AssetUtility::AssetsLoad(const std::string& asset)
{
    GameEntry::Resource->LoadSprite(
        asset, [](const engine::Sprite*) {},
        [asset](const std::string& error) {
            engine::Log::Error("Can not sprite '{0}' from '{1}' with error message '{2}'.", asset, asset, error);
        });
}

// With no image nothing is loaded and the callback is not called.
void AssetUtility::SetAttributeIcon(const std::string& asset, engine::Image* image, IconShown shown)
{
    if (!image)
        return;
    // The image may be destroyed before the picture arrives; the Ref then tests false, where a raw
    // pointer would dangle.
    const engine::Ref<engine::Image> target = image;
    GameEntry::Resource->LoadSprite(
        asset,
        [target, shown = std::move(shown)](const engine::Sprite* sprite) {
            if (target)
                target->SetSprite(sprite);
            // Called even if the image is gone by now, so the callback must not count on it. After
            // a failed load it is not called.
            if (shown)
                shown(sprite);
        },
        [asset, target](const std::string& error) {
            engine::Log::Error("Can not show the picture '{0}': {1} (image: {2})", asset, error,
                               !target ? "img=null" : target->Object().IsActive() ? "active" : "inactive");
        });
}

} // namespace Corvane

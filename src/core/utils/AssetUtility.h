#pragma once

#include <functional>
#include <string>

#include "engine/ui/Image.h"

namespace Corvane
{

// The one place that makes full asset names of the short ones in tables and code.
class AssetUtility
{
public:
    static std::string GetConfigAsset(const std::string& name, bool fromBytes);
    static std::string GetDataTableAsset(const std::string& name, bool fromBytes);
    static std::string GetDictionaryAsset(const std::string& name, bool fromBytes); // of the current language
    static std::string GetFontAsset(const std::string& name);
    static std::string GetSceneAsset(const std::string& name);
    static std::string GetMusicAsset(const std::string& name);
    static std::string GetSoundAsset(const std::string& name);
    static std::string GetUISoundAsset(const std::string& name);
    static std::string GetEntityAsset(const std::string& name);
    static std::string GetUIFormAsset(const std::string& name);

    static std::string GetPlayerCardAsset(const std::string& name);
    static std::string GetCivilizationAsset(const std::string& name);
    static std::string GetUiUpgradeAsset(const std::string& name);
    static std::string GetSkillAttributeAsset(const std::string& name);
    static std::string GetHeroAttributeAsset(const std::string& name);
    static std::string GetCardAttributeAsset(const std::string& name);
    static std::string GetUISpritesSpritesAsset(const std::string& relativePath);

    // Below "Assets/", unless it is there already.
    static std::string GetFullAssetPath(const std::string& relativePath);

    // Starts reading a picture that will soon be wanted.
    static void AssetsLoad(const std::string& asset);

    // Shows a picture once it is there, and then calls back with it. Of two pictures for one image the later wins.
    using IconShown = std::function<void(const engine::Sprite*)>;
    static void SetAttributeIcon(const std::string& asset, engine::Image* image, IconShown shown = {});
};

} // namespace Corvane

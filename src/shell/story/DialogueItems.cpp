/*
 * Turns one row of the dialog table into a visible line of a story. Initialize sets what the row
 * itself holds, an expression or a picture; a portrait's words come afterwards through SetText,
 * because the row carries only a translation key. Animation names and picture paths are completed
 * here, so the table may write both in more than one way.
 */
#include "shell/story/DialogueItems.h"

#include "core/utils/AssetUtility.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <cctype>

namespace Corvane
{

REGISTER_COMPONENT(DialogueLeftItem);
REGISTER_COMPONENT(DialogueRightItem);
REGISTER_COMPONENT(DialoguePicItem);

using engine::Log;

namespace
{

// The lambda takes unsigned char because tolower and toupper are undefined for negative values,
// which a plain char can hold.
std::string InCase(std::string text, int (*change)(int))
{
    std::ranges::transform(text, text.begin(), [change](unsigned char c) { return static_cast<char>(change(c)); });
    return text;
}

} // namespace

void DialoguePortraitItem::Describe(engine::Fields& f)
{
    f("m_AvatarSpine", m_AvatarSpine);
    f("m_DialogText", m_DialogText);
}

void DialoguePortraitItem::Initialize(const DRDialogLine& line)
{
    SetSpineExpression(line.Expression);
    SetText("");
}

// "Plot_angry"; whoever drew a portrait may have spelled it otherwise.
void DialoguePortraitItem::SetSpineExpression(const std::string& expression)
{
    if (expression.empty())
        return;
    const std::string lower = InCase(expression, std::tolower), primary = "Plot_" + lower;
    std::string capital = expression;
    capital[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(capital[0])));
    // For "veryAngry" the tries are Plot_veryangry, Plot_veryAngry, Plot_VERYANGRY,
    // Plot_VeryAngry, veryangry and veryAngry; the first that Play accepts wins.
    for (const std::string& name : {primary, "Plot_" + expression, "Plot_" + InCase(expression, std::toupper),
                                    "Plot_" + capital, lower, expression})
    {
        if (!m_AvatarSpine->Play(name, true))
            continue;
        m_AvatarSpine->Apply();
        return;
    }
    Log::Error("No portrait animation for expression '{0}' ('{1}').", expression, primary);
}

void DialoguePortraitItem::SetText(std::string_view text)
{
    m_DialogText->SetContent(text);
    engine::RectTransform& line = *Object().Rect();
    const float margins = line.Size().y - m_DialogText->Object().Rect()->Size().y;
    line.SetSize({line.Size().x, std::max(line.Size().y, m_DialogText->TextSize().y + margins)});
}

void DialoguePicItem::Describe(engine::Fields& f)
{
    f("m_PicImage", m_PicImage);
}

void DialoguePicItem::Initialize(const DRDialogLine& line)
{
    if (line.PicPath.empty())
        Log::Warning("DialoguePicItem has no PicPath: DialogId={0}", line.Id);
    else
        AssetUtility::SetAttributeIcon(AssetOf(line.PicPath), m_PicImage.Get());
}

std::string DialoguePicItem::AssetOf(std::string path)
{
    // "House" becomes Assets/GameMain/UI/UISprites/Sprites/Insert/House.png, and
    // "UI/Upgrade/coin.jpg" becomes Assets/GameMain/UI/Upgrade/coin.jpg.
    if (!path.starts_with("Assets/"))
        path = (path.starts_with("UI/") ? "Assets/GameMain/" : "Assets/GameMain/UI/UISprites/Sprites/Insert/") + path;
    const bool hasEnding = path.ends_with(".png") || path.ends_with(".jpg") || path.ends_with(".jpeg");
    return hasEnding ? path : path + ".png";
}

} // namespace Corvane

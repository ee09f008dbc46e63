#pragma once

#include "datatables/DailyTables.h"
#include "engine/anim/Skeleton.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>
#include <string_view>

namespace Corvane
{

// A line of a story, as it stands in the column.
class IDialogueItem : public engine::Component
{
public:
    virtual void Initialize(const DRDialogLine& line) = 0;
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
};

// Somebody says something. The two sides differ in their templates.
class DialoguePortraitItem : public IDialogueItem
{
public:
    void Initialize(const DRDialogLine& line) override;

    // The line takes its final height at once, and the letters appear in it, each with the marks that belong to it.
    void SetText(std::string_view text);
    int LetterCount() { return m_DialogText->LetterCount(); }
    void ShowLetters(int count) { m_DialogText->ShowLetters(count); }

    void Describe(engine::Fields& f) override;

private:
    void SetSpineExpression(const std::string& expression);

    engine::Ref<engine::Skeleton> m_AvatarSpine;
    engine::Ref<engine::Text> m_DialogText;
};

class DialogueLeftItem : public DialoguePortraitItem
{
};

class DialogueRightItem : public DialoguePortraitItem
{
};

// A picture between the lines.
class DialoguePicItem : public IDialogueItem
{
public:
    void Initialize(const DRDialogLine& line) override;
    void Describe(engine::Fields& f) override;

    static std::string AssetOf(std::string path); // of "House", "UI/Upgrade/coin.jpg" or a whole asset name

private:
    engine::Ref<engine::Image> m_PicImage;
};

} // namespace Corvane

/*
 * Keeps the dialog rows grouped by story and opens the dialog screen on them. DelayedInit fills
 * the map once loading is complete; until then OpenStoryDialog finds no story and returns false.
 * The screen reports back in two ways: through the completion callback, which stores the story as
 * completed, and through NotifyStoryDialogClosed, which tells the listeners and, after one
 * particular story, brings up the hero choice.
 */
#include "shell/story/StoryComponent.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/base/Log.h"
#include "heroes/HeroChoiceForm.h"
#include "shell/StartForm.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(StoryComponent);

using engine::Log;

namespace
{

constexpr int LastBuilding = 6; // of a chapter
constexpr int HeroesOfferThemselves = 2;

std::string CompletedKey(int storyId)
{
    return "Story_Completed_" + std::to_string(storyId);
}

} // namespace

void StoryComponent::OnCreated()
{
    Service::OnCreated();
    GameEntry::Story = this;
}

void StoryComponent::OnStarted()
{
    StartRoutine(DelayedInit());
}

engine::Routine StoryComponent::DelayedInit()
{
    co_await engine::Until([] { return StartForm::IsProgressComplete; });
    const auto* lines = GameEntry::DataTable->GetDataTable<DRDialogLine>();
    if (!lines) {
        Log::Warning("Dialog line data table is not loaded after retries.");
        co_return;
    }
    // The map holds pointers into the table's rows, so the table must stay loaded and its rows in
    // place as long as stories are told.
    for (const DRDialogLine& line : lines->Rows())
        m_StoryDialogs[line.StoryId].push_back(&line);
    // Stable, so rows with the same DialogIndex keep the order of the table.
    for (auto& [story, dialogs] : m_StoryDialogs)
        std::ranges::stable_sort(dialogs, {}, &DRDialogLine::DialogIndex);
}

bool StoryComponent::OpenStoryDialog(int storyId, int typeNeed, std::function<void()> onOpen)
{
    const auto* dialogs = GetStoryDialogs(storyId);
    if (!dialogs) {
        Log::Warning("Story {0} has no dialogs.", storyId);
        return false;
    }
    // The last building of a chapter counts as reached only once the chapter is won.
    if (typeNeed % 100 == LastBuilding && !CurrencyManager::Instance().IsLastPassed()) {
        // A typeNeed of 106 can end up here, since 106 % 100 is 6; with 105 the last level is not
        // asked about.
        Log::Info("Story {0} requires passing level 1-6, skipping.", storyId);
        return false;
    }
    UIExtension::OpenUIForm(
        UIFormId::StoryDialogForm,
        StoryDialogData{storyId, *dialogs, [this, storyId] { MarkStoryCompleted(storyId); }, std::move(onOpen)});
    // The form may still be loading at this point, which IsStoryDialogOpen counts as open.
    return IsStoryDialogOpen();
}

bool StoryComponent::IsStoryDialogOpen() const
{
    return UIExtension::HasUIForm(UIFormId::StoryDialogForm) ||
           GameEntry::UI->IsLoadingUIForm(AssetUtility::GetUIFormAsset("StoryDialogForm"));
}

const std::vector<const DRDialogLine*>* StoryComponent::GetStoryDialogs(int storyId) const
{
    const auto found = m_StoryDialogs.find(storyId);
    return found == m_StoryDialogs.end() ? nullptr : &found->second;
}

bool StoryComponent::IsStoryCompleted(int storyId) const
{
    return GameEntry::Setting->GetBool(CompletedKey(storyId));
}

void StoryComponent::MarkStoryCompleted(int storyId)
{
    GameEntry::Setting->SetBool(CompletedKey(storyId), true);
    GameEntry::Setting->Save();
}

void StoryComponent::NotifyStoryDialogClosed(int storyId)
{
    OnStoryDialogFinished.Raise();
    if (storyId == HeroesOfferThemselves)
        StartRoutine(OpenHeroChoiceAfterStory2NextFrame());
}

engine::Routine StoryComponent::OpenHeroChoiceAfterStory2NextFrame()
{
    // The form calls NotifyStoryDialogClosed from within its OnClose; waiting a frame lets that
    // return before another form opens.
    co_await engine::NextFrame();
    HeroChoiceForm::TryOpenAfterStory2();
}

} // namespace Corvane

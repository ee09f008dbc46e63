#pragma once

#include "datatables/DailyTables.h"
#include "engine/base/Event.h"
#include "framework/run/Service.h"

#include <functional>
#include <map>
#include <vector>

namespace Corvane
{

// What the dialog screen is opened with.
struct StoryDialogData
{
    int StoryId = 0;
    std::vector<const DRDialogLine*> Dialogs; // in the order of the story
    std::function<void()> OnComplete;         // read to its end, or skipped
    std::function<void()> OnOpen;             // the first line is about to show
};

// Tells the stories between battles. Whoever asks for one decides whether it is due.
class StoryComponent : public framework::Service
{
public:
    // Answers whether a dialog opens or is open already. `typeNeed` is the value of the gate that the story belongs to.
    virtual bool OpenStoryDialog(int storyId, int typeNeed, std::function<void()> onOpen);
    virtual bool IsStoryDialogOpen() const; // or about to open

    const std::vector<const DRDialogLine*>* GetStoryDialogs(int storyId) const; // none before the game has loaded

    bool IsStoryCompleted(int storyId) const;
    void MarkStoryCompleted(int storyId);

    void NotifyStoryDialogClosed(int storyId);
    engine::Event<> OnStoryDialogFinished; // its screen has closed, however that came

    void OnCreated() override;
    void OnStarted() override;

private:
    engine::Routine DelayedInit();
    static engine::Routine OpenHeroChoiceAfterStory2NextFrame();

    std::map<int, std::vector<const DRDialogLine*>> m_StoryDialogs;
};

} // namespace Corvane

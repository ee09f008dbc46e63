#pragma once

#include "framework/run/Service.h"

#include <functional>

namespace Corvane
{

// Tells the stories between battles. There is nobody yet who does: `GameEntry::Story` is empty.
class StoryComponent : public framework::Service
{
public:
    // False when there is nothing to tell. `onOpen` is called once the first line is about to show.
    virtual bool OpenStoryDialog(int storyId, int typeNeed, std::function<void()> onOpen) = 0;
    virtual bool IsStoryDialogOpen() const = 0; // or about to open
};

} // namespace Corvane

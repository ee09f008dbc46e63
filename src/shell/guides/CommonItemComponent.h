#pragma once

#include "framework/run/Service.h"
#include "shell/guides/GuideWithMaskParams.h"

namespace Corvane
{

// A step of the tutorial, for as long as it is shown.
class GuideMaskController : public engine::Component
{
};

// Shows the tutorial's steps, one at a time. There is nobody yet who does: `GameEntry::CommonItem` is empty, and
// screens go on without.
class CommonItemComponent : public framework::Service
{
public:
    // Takes the place of the step before. None while the target can't be seen.
    virtual GuideMaskController* ShowGuideWithMask(const GuideWithMaskParams& params) = 0;
    virtual void HideGuideWithMask(GuideMaskController& guide) = 0; // calls none of its callbacks
};

} // namespace Corvane

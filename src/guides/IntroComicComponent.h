#pragma once

#include "engine/base/Event.h"
#include "framework/run/Service.h"

#include <functional>

namespace Corvane
{

// How the comic screen is opened.
struct IntroComicData
{
    std::function<void()> OnComplete; // played to its end, or skipped
};

// The comic that a new player sees before anything else, once on each device. Whoever leaves in the middle sees it
// again.
class IntroComicComponent : public framework::Service
{
public:
    static constexpr const char* c_SettingKeyHasPlayedIntroComic = "HasPlayedIntroComic";

    bool ShouldPlayIntroComic() const;
    bool IsIntroComicOpen() const;

    // The tutorial begins after the comic.
    bool ShouldBlockGuide() const { return IsIntroComicOpen() || ShouldPlayIntroComic(); }

    void PlayIntroComic();
    void ReplayIntroComic(); // counts for nothing
    void MarkIntroComicPlayed();

    // The screen has closed, however that came.
    engine::Event<> OnIntroComicFinished;

    void OnCreated() override;
};

} // namespace Corvane

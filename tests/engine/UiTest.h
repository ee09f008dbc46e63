/*
 * Gives a UI test a canvas over a 1080 by 1920 window, objects built from template JSON below it,
 * and time that moves only when Frame is called. Touches are sent in window pixels, and Frame then
 * runs the systems in a fixed order. Log lines from Warning up gather in one string, and TearDown
 * fails the test if some are left, so a test that expects a warning must take it out first.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Touch.h"
#include "engine/ui/Tween.h"

#include <gtest/gtest.h>
#include <string>

namespace engine
{

// A phone's window of the reference size without a picture, and a canvas over it.
class UiTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Clock::Reset();
        Window::Resize(1080, 1920);
        canvas.Add<Canvas>().SetScreen(true);
        Log::SetListener([this](Log::Level level, std::string_view line) {
            if (level >= Log::Level::Warning)
                warnings += std::string(line) + "\n";
        });
    }
    void TearDown() override
    {
        Touch::ReleaseAll();
        Tweens::KillAll();
        World::Clear();
        // The listener holds this and must not outlive the fixture. It goes after the cleanup, so
        // warnings from there count too.
        Log::SetListener(nullptr);
        EXPECT_EQ(warnings, "");
    }

    // The order of the frame loop.
    static void Frame(double seconds = 0.02)
    {
        Clock::Advance(seconds);
        Touch::Step();
        World::Step();
        Routines::Step();
        Tweens::Step();
        World::Animate();
        World::LateStep();
        Canvas::UpdateAll();
        World::EndFrame();
    }
    static void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Frame();
    }

    // Objects as the content compiler writes them, on the canvas.
    SceneObject& Make(std::string_view json) { return Instantiate(ParseTemplate(json, "test"), &canvas); }

    static void Tap(Vec2 pixels)
    {
        Touch::Press(1, pixels);
        Touch::Release(1);
    }
    static void Tap(const SceneObject& object) { Tap(Touch::MiddleOf(object)); }

    static std::string NameAt(Vec2 pixels)
    {
        const SceneObject* met = Touch::ObjectAt(pixels);
        // The dash means that nothing was met.
        return met ? met->Name() : "-";
    }

    SceneObject& canvas = SceneObject::Create("Canvas");
    std::string warnings;
};

} // namespace engine

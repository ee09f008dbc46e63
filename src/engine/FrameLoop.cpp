/*
 * Drives the program frame by frame: RunWindow collects the window's events, measures the real
 * time that has passed and runs one frame, seen or unseen. Each frame goes either to the game or
 * to the cover that lies over it, and then both paths share the same ending, where destroyed
 * objects and the client's end of frame have their turn. Quitting is only a flag until that
 * ending, where a failed save can still put it off.
 */
#include "engine/FrameLoop.h"

#include "engine/Screen.h"
#include "engine/base/Clock.h"
#include "engine/base/Delay.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Assets.h"
#include "engine/platform/HttpRequest.h"
#include "engine/platform/Store.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Touch.h"
#include "engine/ui/Tween.h"

#include <SDL.h>
#include <algorithm>
#include <ctime>
#include <utility>

namespace engine
{
namespace
{

// In seconds. It goes on while the machine sleeps, as SDL's counter does not.
double TimeOfMachine()
{
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Other alphabets have their own letter on that key.
bool IsV(const SDL_Keysym& key)
{
    // The symbol decides on Latin layouts, wherever their V lies; the key's place counts only for
    // symbols beyond ASCII.
    return key.sym == SDLK_v || (key.sym > 0x7f && key.scancode == SDL_SCANCODE_V);
}

} // namespace

void FrameLoop::Run(double seconds, bool draw, bool stepped)
{
    {
        // A frame is saved as a whole, once, however many kills and taps fall into it.
        const Store::Hold frame;
        s_Cover ? RunCover(seconds, stepped) : RunGame(seconds, stepped);
        if (draw)
            Screen::Draw();
        World::EndFrame();
        Sprites::Update();
        if (s_Client)
            s_Client->EndFrame();
    }
    // Asked after the block, when the hold on the store has been released. While saving fails, the
    // first Quit() is turned back into s_IsQuitPutOff; a second one finds that flag set and
    // stands. Once saving works again, the flag that was put off becomes a real quit.
    if (!Store::HasFailed())
        s_Quitting |= std::exchange(s_IsQuitPutOff, false);
    else if (s_Quitting && !std::exchange(s_IsQuitPutOff, true))
        s_Quitting = false;
}

void FrameLoop::RunGame(double seconds, bool stepped)
{
    Clock::Advance(seconds);
    Touch::Step();
    Delay::Step();
    HttpRequest::Deliver(stepped);
    Assets::Deliver(stepped);
    if (s_Client)
        s_Client->Serve();
    Physics::Step(Clock::Delta());
    if (s_Client)
        s_Client->Step();
    World::Step();
    Routines::Step();
    Tweens::Step();
    World::Animate();
    World::LateStep();
}

void FrameLoop::RunUnseen(double seconds, bool stepped)
{
    // The clock learns of the real seconds first, then the frame runs with 0, so the steps take
    // place without adding game time. A cover gets 0 as well and stands still.
    Clock::StandStill(seconds);
    Run(0, false, stepped);
}

void FrameLoop::RunCover(double seconds, bool stepped)
{
    Clock::StandStill(seconds);
    Touch::Step();
    // Unlike RunGame this does not call Deliver, and it steps neither client nor world, as the
    // game must notice nothing while it is covered.
    HttpRequest::Transfer();
    Assets::Deliver(stepped);
    // The clamp keeps a long stall from carrying the cover through in one step.
    if (s_Cover) // a touch may have ended it
        s_Cover->Step(static_cast<float>(std::clamp(seconds, 0.0, Clock::LongestFrame)));
}

void FrameLoop::RunWindow()
{
    double last = TimeOfMachine();
    while (!s_Quitting) {
        // A quit that arrives here still gets its whole frame, because Run decides at the end
        // whether it stands.
        HandleWindow();
        const double now = TimeOfMachine();
        const bool visible = !(SDL_GetWindowFlags(Window::s_Window) & SDL_WINDOW_MINIMIZED);
        const double seconds = now - last;
        last = now;
        Mixer::SetSilent(!visible);
        if (visible) {
            Run(seconds, true);
            SDL_RenderPresent(Window::Renderer());
        } else {
            RunUnseen(seconds);
            // Nothing is presented here, so no display sets the pace; the pause keeps the loop
            // from using a whole core, at about 33 frames a second at most.
            SDL_Delay(30);
        }
    }
}

void FrameLoop::HandleWindow()
{
    const auto ofMouse = [](int x, int y) {
        int width = 1, height = 1; // in the display's own units, which may be larger than pixels
        SDL_GetWindowSize(Window::s_Window, &width, &height);
        return Window::PixelsAt({static_cast<float>(x) / static_cast<float>(width),
                                 static_cast<float>(y) / static_cast<float>(height)});
    };
    // SDL reports fingers as fractions of the window already, while the mouse has to be divided
    // first: x = 400 in a width of 800 is 0.5.
    const auto ofFinger = [](const SDL_TouchFingerEvent& finger) { return Window::PixelsAt({finger.x, finger.y}); };

    SDL_Event event;
    bool isCommand = false; // the last key came with Ctrl: what it writes in some alphabets is no text
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT:
            Quit();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                int width = 0, height = 0;
                // The picture is fitted to the renderer's pixels, but the size to remember comes
                // from the event in window units; on a dense display the two differ.
                SDL_GetRendererOutputSize(Window::Renderer(), &width, &height);
                Window::Fit(width, height);
                Window::RememberSize(event.window.data1, event.window.data2);
            }
            else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
                Touch::ReleaseAll();
            else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
                Store::Save(); // from the background a game may never come back to end in order
            break;
        case SDL_APP_WILLENTERBACKGROUND:
        case SDL_APP_TERMINATING:
            Store::Save();
            break;
        case SDL_MOUSEMOTION:
            Touch::Move(Touch::Mouse, ofMouse(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                Touch::Press(Touch::Mouse, ofMouse(event.button.x, event.button.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                Touch::Release(Touch::Mouse);
            break;
        case SDL_MOUSEWHEEL:
            Touch::Wheel(ofMouse(event.wheel.mouseX, event.wheel.mouseY), event.wheel.y);
            break;
        case SDL_TEXTINPUT:
            if (!isCommand)
                InputField::Type(event.text.text);
            break;
        case SDL_KEYDOWN:
            isCommand = event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI);
            if (event.key.keysym.sym == SDLK_BACKSPACE)
                InputField::Erase();
            else if (event.key.keysym.sym == SDLK_TAB)
                InputField::GoOn();
            else if (isCommand && IsV(event.key.keysym))
                InputField::Paste();
            else if (event.key.keysym.sym == SDLK_RETURN || event.key.keysym.sym == SDLK_KP_ENTER)
                if (InputField* field = InputField::Focused())
                    field->Submit();
            break;
        case SDL_FINGERDOWN:
            // Press, move and release must shift the id alike to mean the same touch: finger 0 is
            // touch 1 in all three.
            Touch::Press(static_cast<int>(event.tfinger.fingerId) + 1, ofFinger(event.tfinger));
            break;
        case SDL_FINGERMOTION:
            Touch::Move(static_cast<int>(event.tfinger.fingerId) + 1, ofFinger(event.tfinger));
            break;
        case SDL_FINGERUP:
            Touch::Release(static_cast<int>(event.tfinger.fingerId) + 1);
            break;
        }
    }
}

} // namespace engine

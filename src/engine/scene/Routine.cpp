/*
 * Drives coroutines by way of pooled runs. Start takes a free run, links it to its owner and
 * resumes it up to its first wait; the awaiter notes in the run what it waits for, and Step
 * resumes what is due, in the order of starting. Stopping has two halves: Leave marks the run and
 * unlinks it from its owner, and End destroys the coroutine, which is put off while the run is on
 * the call stack. Ended runs return to the free list at the end of a Step.
 */
#include "engine/scene/Routine.h"

#include <algorithm>
#include <deque>
#include <new>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
namespace
{

// A deque leaves its elements in place when it grows at the end; handles, promises and lists hold
// plain pointers to the runs.
std::deque<RoutineRun> s_Pool;
std::vector<RoutineRun*> s_Free;
std::vector<RoutineRun*> s_Started; // they are resumed in this order
bool s_Untidy = false;

struct FreeFrame
{
    FreeFrame* next;
};

#ifdef __SANITIZE_ADDRESS__
constexpr bool ReusesFrames = false; // or a routine that reads a dead frame would go unseen
#else
constexpr bool ReusesFrames = true;
#endif
constexpr size_t FrameStep = 64;

// The list of free frames of a size, or none for a size that is rare.
FreeFrame** FreeFrames(size_t size)
{
    static FreeFrame* lists[32];
    // Rounds up to steps of 64 bytes: sizes 65 to 128 share index 2. The last index is 31, so
    // frames above 1984 bytes are not kept.
    const size_t index = (size + FrameStep - 1) / FrameStep;
    return ReusesFrames && index < std::size(lists) ? &lists[index] : nullptr;
}

void LogFailure(const std::exception_ptr& failure, const std::string& owner)
{
    try {
        std::rethrow_exception(failure);
    }
    catch (const std::exception& error) {
        Log::Error("A routine of '{0}' failed: {1}", owner, error.what());
    }
    catch (...) {
        Log::Error("A routine of '{0}' failed.", owner);
    }
}

void WaitFor(Routine::Handle routine, RoutineRun::Wait wait, double due)
{
    RoutineRun& run = *routine.promise().run;
    run.wait = wait;
    run.due = due;
}

bool IsDue(const RoutineRun& run)
{
    switch (run.wait) {
    case RoutineRun::Wait::Frame:
        return true;
    case RoutineRun::Wait::GameTime:
        return run.due <= Clock::GameTime();
    case RoutineRun::Wait::UnscaledTime:
        return run.due <= Clock::UnscaledTime();
    case RoutineRun::Wait::Test:
        return run.test(run.context);
    }
    return false;
}

} // namespace

void* Routine::promise_type::operator new(size_t size)
{
    FreeFrame** free = FreeFrames(size);
    // A new frame gets the rounded size, because any frame of the same index may reuse it later.
    if (!free || !*free)
        return ::operator new(free ? (size + FrameStep - 1) / FrameStep * FrameStep : size);
    return std::exchange(*free, (*free)->next);
}

void Routine::promise_type::operator delete(void* frame, size_t size)
{
    // The link lies in the dead frame's own memory, so keeping it needs no allocation.
    if (FreeFrame** free = FreeFrames(size))
        *free = new (frame) FreeFrame{*free};
    else
        ::operator delete(frame);
}

std::coroutine_handle<> Routine::promise_type::ToOuter::await_suspend(Handle ended) noexcept
{
    const Handle outer = ended.promise().outer;
    if (!outer)
        return std::noop_coroutine();
    // Must change before the outer routine goes on, since its next wait is resumed through
    // current.
    ended.promise().run->current = outer;
    return outer;
}

std::coroutine_handle<> Routine::Inner::await_suspend(Handle outer)
{
    // The inner routine joins the outer one's run, so its waits are noted there and Step resumes
    // the innermost frame. Returning its handle starts it at once.
    promise_type& inner = routine.m_Handle.promise();
    inner.run = outer.promise().run;
    inner.outer = outer;
    inner.run->current = routine.m_Handle;
    return routine.m_Handle;
}

void NextFrame::await_suspend(Routine::Handle routine) const
{
    WaitFor(routine, RoutineRun::Wait::Frame, 0);
}

void Seconds::await_suspend(Routine::Handle routine) const
{
    WaitFor(routine, RoutineRun::Wait::GameTime, Clock::GameTime() + seconds);
}

void UnscaledSeconds::await_suspend(Routine::Handle routine) const
{
    WaitFor(routine, RoutineRun::Wait::UnscaledTime, Clock::UnscaledTime() + seconds);
}

bool RoutineHandle::IsRunning() const
{
    // Runs are reused, and End raises life: a handle made at life 3 no longer matches once the run
    // is at 4.
    return m_Run && m_Run->life == m_Life && !m_Run->ended && !m_Run->stopped;
}

RoutineHandle Routines::Start(Component& owner, Routine routine)
{
    if (!owner.IsActiveAndEnabled()) {
        Log::Debug("'{0}' is not active and starts no routine.", owner.Object().Name());
        return {};
    }

    if (s_Free.empty())
        s_Free.push_back(&s_Pool.emplace_back());
    RoutineRun& run = *s_Free.back();
    s_Free.pop_back();

    // The run takes over the frame here; the emptied Routine destroys nothing, and End does it
    // instead.
    run.root = run.current = std::exchange(routine.m_Handle, nullptr);
    run.root.promise().run = &run;
    run.stopped = run.ended = false;
    run.owner = &owner;
    run.previous = nullptr;
    run.next = std::exchange(owner.m_Routines, &run);
    if (run.next)
        run.next->previous = &run;
    s_Started.push_back(&run);

    RoutineHandle handle;
    handle.m_Run = &run;
    // Copied before Resume, which may finish the run and raise its life. The handle then rightly
    // reports that nothing is running.
    handle.m_Life = run.life;
    Resume(run);
    return handle;
}

void Routines::Stop(const RoutineHandle& handle)
{
    if (handle.IsRunning())
        Stop(*handle.m_Run);
}

void Routines::StopAll(Component& owner)
{
    // Leave unlinks a run even if its destruction has to wait, so the head moves on and the loop
    // ends.
    while (owner.m_Routines)
        Stop(*owner.m_Routines);
}

void Routines::Step()
{
    // A routine that starts meanwhile has had its first stretch and waits for the next frame.
    for (size_t i = 0, count = s_Started.size(); i < count; ++i) {
        RoutineRun& run = *s_Started[i];
        // A run that was already resumed in this frame, such as one just started, waits for the
        // next.
        if (run.ended || run.running || run.frame == Clock::Frame())
            continue;
        bool due = false;
        run.running = true; // a test may stop its own routine
        try {
            due = IsDue(run);
        }
        catch (...) {
            LogFailure(std::current_exception(), run.owner->Object().Name());
            Stop(run);
        }
        run.running = false;
        // A stop during the test only unlinked the run, because running was set; its frame, which
        // holds the test, can go now.
        if (run.stopped)
            End(run);
        else if (due)
            Resume(run);
    }

    if (!std::exchange(s_Untidy, false))
        return;
    // Ended runs become free only here, after the loop. Reused earlier, a run would stand in
    // s_Started twice.
    std::erase_if(s_Started, [](RoutineRun* run) {
        if (run->ended)
            s_Free.push_back(run);
        return run->ended;
    });
}

size_t Routines::Count()
{
    return std::ranges::count_if(s_Started, [](const RoutineRun* run) { return !run->ended; });
}

void Routines::Resume(RoutineRun& run)
{
    run.frame = Clock::Frame();
    run.running = true;
    run.current.resume();
    run.running = false;
    // Only the outermost routine counts. A failure of an inner one is rethrown in its outer one
    // and arrives here unless caught on the way.
    if (run.root.done()) {
        if (run.root.promise().failure)
            LogFailure(run.root.promise().failure, run.owner->Object().Name());
        Leave(run);
    }
    if (run.stopped)
        End(run);
}

void Routines::Stop(RoutineRun& run)
{
    Leave(run);
    if (!run.running)
        End(run);
}

void Routines::Leave(RoutineRun& run)
{
    if (std::exchange(run.stopped, true))
        return;
    (run.previous ? run.previous->next : run.owner->m_Routines) = run.next;
    if (run.next)
        run.next->previous = run.previous;
}

void Routines::End(RoutineRun& run)
{
    if (std::exchange(run.ended, true))
        return;
    // Ended and life change before the frame is destroyed, as destructors of its locals may ask
    // for or stop this run.
    ++run.life;
    s_Untidy = true;
    // Inner routines go too, since each is held by an awaiter inside its outer frame.
    run.root.destroy();
}

} // namespace engine

#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <type_traits>
#include <utility>

namespace engine
{

class Component;
struct RoutineRun;

// Work that spreads over frames: a coroutine that a component owns (Component::StartRoutine).
//
// It runs up to its first wait inside the start, and from then on once a frame at most. Hiding or destroying the
// owner's object ends it for good: it runs no further line and its locals are destroyed. Take parameters by value; the
// caller is long gone when the second stretch runs.
class [[nodiscard]] Routine
{
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle) : m_Handle(handle) {}
    Routine(Routine&& other) noexcept : m_Handle(std::exchange(other.m_Handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine()
    {
        if (m_Handle)
            m_Handle.destroy();
    }

    // Another routine waits for this one, which then ends with it.
    struct Inner;
    Inner operator co_await() &&;

private:
    friend class Routines;
    Handle m_Handle;
};

// Refers to a started routine. Stopping one that has ended, or none, is harmless.
class RoutineHandle
{
public:
    RoutineHandle() = default;
    bool IsRunning() const;

private:
    friend class Routines;
    RoutineRun* m_Run = nullptr;
    uint32_t m_Life = 0;
};

// One started routine, waiting for something.
struct RoutineRun
{
    enum class Wait : uint8_t
    {
        Frame,
        GameTime,
        UnscaledTime,
        Test,
    };

    Wait wait = Wait::Frame;
    bool running = false; // is on the call stack, so it can only be destroyed at its next wait
    bool stopped = false;
    bool ended = true;
    uint32_t frame = 0; // in which the wait began
    double due = 0;
    bool (*test)(void*) = nullptr;
    void* context = nullptr;

    Routine::Handle root, current; // the innermost routine is the one to resume
    Component* owner = nullptr;
    RoutineRun *previous = nullptr, *next = nullptr; // among its owner's
    uint32_t life = 0;
};

struct Routine::promise_type
{
    RoutineRun* run = nullptr;
    Handle outer;
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    struct ToOuter
    {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) noexcept;
        void await_resume() noexcept {}
    };
    ToOuter final_suspend() noexcept { return {}; }

    // Frames come and go all the time; they are reused.
    static void* operator new(size_t size);
    static void operator delete(void* frame, size_t size);
};

struct Routine::Inner
{
    Routine routine;

    bool await_ready() const { return false; }
    std::coroutine_handle<> await_suspend(Handle outer);
    void await_resume()
    {
        if (routine.m_Handle.promise().failure)
            std::rethrow_exception(routine.m_Handle.promise().failure);
    }
};

inline Routine::Inner Routine::operator co_await() &&
{
    return {std::move(*this)};
}

// Waits until the next frame.
struct NextFrame
{
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const {}
};

// Waits in game time. It ends in the first frame at or past its time; a wait of 0 gives up the frame.
struct Seconds
{
    double seconds;

    explicit Seconds(double seconds) : seconds(seconds) {}
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const {}
};

// Waits while the game may be paused or fast.
struct UnscaledSeconds
{
    double seconds;

    explicit UnscaledSeconds(double seconds) : seconds(seconds) {}
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const {}
};

// Waits until a test holds: asked at once and then each frame.
template <class Test>
struct Until
{
    // GCC 12 copies only the bits of a lambda that is made inside a co_await, so a smart pointer or a text in it would
    // be freed twice. The routine's own variables outlive the wait: take them by reference.
    static_assert(std::is_trivially_copyable_v<Test>, "capture by reference");

    Test test;

    explicit Until(Test test) : test(std::move(test)) {}
    bool await_ready() { return test(); }
    void await_suspend(Routine::Handle routine)
    {
        RoutineRun& run = *routine.promise().run;
        run.wait = RoutineRun::Wait::Test;
        run.context = this;
        run.test = [](void* self) -> bool { return static_cast<Until*>(self)->test(); };
    }
    void await_resume() const {}
};

// Runs the routines of all components, in the order in which they were started.
class Routines
{
public:
    static RoutineHandle Start(Component& owner, Routine routine);
    static void Stop(const RoutineHandle& handle);
    static void StopAll(Component& owner);

    // Resumes what is due.
    static void Step();

    static size_t Count();

private:
    static void Resume(RoutineRun& run);
    static void Stop(RoutineRun& run);
    static void Leave(RoutineRun& run); // its owner
    static void End(RoutineRun& run);
};

} // namespace engine

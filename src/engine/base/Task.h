#pragma once

#include "engine/base/Delay.h"
#include "engine/base/Log.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine
{

template <class T>
class Answer;

// Work that outlives the screen that began it: calls to accounts, cloud and backend.
//
//   Task<bool> Upload(std::string copy)
//   {
//       Task<> written = CloudDatabase::Current->Replace("users/7", copy);
//       co_return (co_await Within(12, written)).has_value();
//   }
//
// It runs up to its first wait inside the call and goes on where its answer arrives, always on the main thread. Nobody
// needs to wait for it, and several may. What it throws reaches those who wait; when nobody does, the log. Take
// parameters by value: the caller is long gone when the second stretch runs.
//
// A component's routine waits with Until([&] { return task.IsDone(); }).
template <class T = void>
class Task
{
public:
    struct Nothing
    {
    };
    using Value = std::conditional_t<std::is_void_v<T>, Nothing, T>;
    struct promise_type;

    bool IsDone() const { return m_State->isDone; }
    const Value& Result() const; // throws what the task has thrown; only once it is done

    auto operator co_await() const
    {
        struct Wait
        {
            std::shared_ptr<State> state;

            bool await_ready() const { return state->isDone; }
            void await_suspend(std::coroutine_handle<> waiting) { state->waiting.push_back(waiting); }
            T await_resume()
            {
                if constexpr (std::is_void_v<T>)
                    Task(state).Result();
                else
                    return Task(state).Result();
            }
        };
        return Wait{m_State};
    }

private:
    friend class Answer<T>;

    struct State
    {
        std::optional<Value> value;
        std::exception_ptr failure;
        bool isDone = false, isFailureSeen = false;
        std::vector<std::coroutine_handle<>> waiting;

        ~State()
        {
            if (!failure || isFailureSeen)
                return;
            try {
                std::rethrow_exception(failure);
            }
            catch (const std::exception& error) {
                Log::Error("A task failed: {0}", error.what());
            }
        }
        void Finish()
        {
            isDone = true;
            for (const std::coroutine_handle<> one : std::exchange(waiting, {}))
                one.resume();
        }
    };
    explicit Task(std::shared_ptr<State> state) : m_State(std::move(state)) {}

    std::shared_ptr<State> m_State;
};

// The other end of a task, for whoever gives the answer. Copies are one; the first answer counts.
//
// Once the last copy is gone no answer can come, and whoever still waits for one ends there: he runs no further line and
// his locals are destroyed. So don't keep a copy in the task that waits.
template <class T>
class Answer
{
public:
    using Value = typename Task<T>::Value;

    Task<T> Wait() const { return Task<T>(m_End->state); }

    void Give(Value value = {}) const
    {
        const auto state = m_End->state;
        if (state->isDone)
            return;
        state->value = std::move(value);
        state->Finish();
    }
    void Fail(std::exception_ptr failure) const
    {
        const auto state = m_End->state;
        if (state->isDone)
            return;
        state->failure = std::move(failure);
        state->Finish();
    }

private:
    struct End
    {
        std::shared_ptr<typename Task<T>::State> state = std::make_shared<typename Task<T>::State>();

        ~End()
        {
            for (const std::coroutine_handle<> one : std::exchange(state->waiting, {}))
                one.destroy();
        }
    };
    std::shared_ptr<End> m_End = std::make_shared<End>();
};

template <class T>
const typename Task<T>::Value& Task<T>::Result() const
{
    if (m_State->failure) {
        m_State->isFailureSeen = true;
        std::rethrow_exception(m_State->failure);
    }
    return *m_State->value;
}

namespace detail
{

template <class T>
struct TaskPromise
{
    Answer<T> answer;
    std::optional<typename Task<T>::Value> value;
    std::exception_ptr failure;

    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { failure = std::current_exception(); }

    // The answer goes out once the task's locals are gone: a held save among them ends before anybody goes on.
    struct Last
    {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> ended) noexcept
        {
            const Answer<T> answer = std::move(ended.promise().answer);
            std::optional<typename Task<T>::Value> value = std::move(ended.promise().value);
            const std::exception_ptr failure = ended.promise().failure;
            ended.destroy();
            if (failure)
                answer.Fail(failure);
            else
                answer.Give(std::move(*value));
        }
        void await_resume() noexcept {}
    };
    Last final_suspend() noexcept { return {}; }
};

} // namespace detail

template <class T>
struct Task<T>::promise_type : detail::TaskPromise<T>
{
    Task get_return_object() { return this->answer.Wait(); }
    void return_value(T result) { this->value = std::move(result); }
};

template <>
struct Task<void>::promise_type : detail::TaskPromise<void>
{
    Task get_return_object() { return answer.Wait(); }
    void return_void() { value.emplace(); }
};

// Waits for a task, but no longer than some real time: then it answers nothing, and the task goes on alone.
template <class T>
Task<std::optional<typename Task<T>::Value>> Within(double seconds, Task<T> task)
{
    struct Race
    {
        static Task<> Follow(Task<T> task, Answer<void> first)
        {
            try {
                co_await task;
            }
            catch (...) { // whoever waits for the race gets it
            }
            first.Give();
        }
        static Task<> Begin(double seconds, Task<T> task)
        {
            const Answer<void> first;
            Delay::Call(seconds, [first] { first.Give(); });
            Follow(task, first);
            return first.Wait();
        }
    };
    const Task<> first = Race::Begin(seconds, task);
    co_await first;
    if (!task.IsDone())
        co_return std::nullopt;
    co_return task.Result();
}

// Ends after some real time.
inline Task<> After(double seconds)
{
    const Answer<void> answer;
    Delay::Call(seconds, [answer] { answer.Give(); });
    return answer.Wait();
}

} // namespace engine

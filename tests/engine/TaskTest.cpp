/*
 * Tests coroutines whose answer arrives, fails, never comes or comes too late. The coroutines
 * write into one shared story and the tests compare its text, which checks the order of events
 * along with the values. A task runs at once up to its first wait, and Give or Fail carries it on
 * within the call.
 */
#include "engine/base/Clock.h"
#include "engine/base/Task.h"

#include <gtest/gtest.h>
#include <stdexcept>
#include <string>

using engine::Answer;
using engine::Task;

namespace
{

std::string s_Story;

struct Noted
{
    std::string name;
    // Runs when the coroutine's locals die, whether it returns, throws or is dropped while it
    // waits.
    ~Noted() { s_Story += name + " ends. "; }
};

Task<int> Double(Task<int> number)
{
    const Noted note{"Double"};
    s_Story += "Double waits. ";
    const int value = co_await number;
    co_return value * 2;
}

Task<> Tell(Task<int> number)
{
    const Noted note{"Tell"};
    try {
        s_Story += std::to_string(co_await number) + ". ";
    }
    catch (const std::exception& error) {
        s_Story += std::string(error.what()) + ". ";
    }
}

Task<> TellWithin(double seconds, Task<int> number)
{
    const Task<std::optional<int>> race = engine::Within(seconds, number);
    const std::optional<int> value = co_await race;
    s_Story += value ? std::to_string(*value) + ". " : "too late. ";
}

void Pass(double seconds)
{
    engine::Clock::Advance(seconds);
    engine::Delay::Step();
}

} // namespace

class TaskTest : public testing::Test
{
protected:
    TaskTest() { s_Story.clear(); }
};

TEST_F(TaskTest, GoesOnWhereItsAnswerArrives)
{
    const Answer<int> answer;
    const Task<int> doubled = Double(answer.Wait());
    // Both returned tasks are discarded and still go on waiting, and one task serves two waiters.
    Tell(doubled);
    Tell(doubled);
    EXPECT_EQ(s_Story, "Double waits. ");
    answer.Give(21);
    answer.Give(1); // the first counts
    EXPECT_EQ(s_Story, "Double waits. Double ends. 42. Tell ends. 42. Tell ends. ");
    EXPECT_EQ(doubled.Result(), 42);
}

TEST_F(TaskTest, HandsFailuresToWhoeverWaits)
{
    const Answer<int> answer;
    Tell(Double(answer.Wait()));
    answer.Fail(std::make_exception_ptr(std::runtime_error("lost")));
    EXPECT_EQ(s_Story, "Double waits. Double ends. lost. Tell ends. ");
}

TEST_F(TaskTest, EndsWhenNoAnswerCanCome)
{
    {
        const Answer<int> answer;
        Tell(Double(answer.Wait()));
    }
    // The locals are destroyed without the coroutines going on, so neither a number nor an error
    // stands between the two ends.
    EXPECT_EQ(s_Story, "Double waits. Double ends. Tell ends. ");
}

TEST_F(TaskTest, WaitsNoLongerThanItsLimit)
{
    const Answer<int> early, late;
    TellWithin(12, early.Wait());
    TellWithin(12, late.Wait());
    Pass(11);
    early.Give(1);
    EXPECT_EQ(s_Story, "1. ");
    // This makes 12.5 seconds, past the limit of 12.
    Pass(1.5);
    EXPECT_EQ(s_Story, "1. too late. ");
    late.Give(2); // still comes, and disturbs nobody
    EXPECT_EQ(s_Story, "1. too late. ");
}

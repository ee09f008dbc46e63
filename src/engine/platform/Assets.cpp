/*
 * Reads content files, and runs loading work on three threads whose results are handed over in the
 * order of the requests. A job waits in one queue until a thread takes it and in a second one
 * until Deliver calls its callback. One mutex guards both queues and the outcome of each job, and
 * it is released while work or callbacks run. The first Load starts the threads, and StopThreads
 * ends them.
 */
#include "engine/platform/Assets.h"

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/platform/Window.h"

namespace engine
{
namespace
{

struct Job
{
    std::function<void()> work, done;
    std::function<void(std::string)> failed;
    bool survivesRun = false;
    // Empty means success. Read it only once the job is finished, since the thread writes it just
    // before.
    std::string failure;
    bool finished = false;
};

std::string s_Folder = ".";
std::mutex s_Mutex;
std::condition_variable s_Work, s_Finished;
std::deque<std::shared_ptr<Job>> s_Unbegun, s_Ordered; // not yet begun; not yet handed over
std::vector<std::thread> s_Threads;
bool s_Stopping = false;

void RunJobs()
{
    std::unique_lock lock(s_Mutex);
    while (true) {
        s_Work.wait(lock, [] { return s_Stopping || !s_Unbegun.empty(); });
        if (s_Stopping)
            return;
        // Shared ownership keeps the job alive while it runs, even if EndRun drops it from the
        // other queue meanwhile.
        const std::shared_ptr<Job> job = std::move(s_Unbegun.front());
        s_Unbegun.pop_front();

        lock.unlock();
        std::string failure;
        try {
            job->work();
        }
        catch (const std::exception& error) {
            // Deliver takes an empty text for success, so an error without words needs some.
            failure = error.what();
            if (failure.empty())
                failure = "unknown error";
        }
        lock.lock();

        job->failure = std::move(failure);
        job->finished = true;
        s_Finished.notify_all();
    }
}

} // namespace

void Assets::SetRoot(std::string folder)
{
    s_Folder = std::move(folder);
}

std::string Assets::Path(std::string_view asset)
{
    return s_Folder + "/" + std::string(asset);
}

bool Assets::Exists(std::string_view asset)
{
    return std::filesystem::is_regular_file(Path(asset));
}

std::string Assets::Read(std::string_view asset)
{
    // Opened at its end, so that the position tells the size.
    std::ifstream file(Path(asset), std::ios::binary | std::ios::ate);
    if (!file)
        throw std::runtime_error("the file is missing");
    std::string bytes(static_cast<size_t>(file.tellg()), '\0');
    file.seekg(0);
    if (!file.read(bytes.data(), static_cast<std::streamsize>(bytes.size())))
        throw std::runtime_error("the file can not be read");
    return bytes;
}

void Assets::Report(std::string_view asset, std::string_view reason)
{
    Log::Error("Can not load '{0}': {1}", asset, reason);
    static bool s_Told = false;
    if (!std::exchange(s_Told, true))
        Window::Tell(fmt::format("A part of the game is missing or damaged:\n{}\n{}\n\n"
                                 "Start it again with ./run; it makes its content anew.",
                                 asset, reason));
}

void Assets::Load(std::function<void()> work, std::function<void()> done, std::function<void(std::string)> failed,
                  bool survivesRun)
{
    const std::lock_guard lock(s_Mutex);
    // Also true after StopThreads. The flag has to be cleared first, or the new threads would
    // leave at once.
    if (s_Threads.empty()) {
        s_Stopping = false;
        for (int i = 0; i < 3; ++i)
            s_Threads.emplace_back(RunJobs);
    }
    auto job = std::make_shared<Job>(Job{std::move(work), std::move(done), std::move(failed), survivesRun});
    s_Unbegun.push_back(job);
    s_Ordered.push_back(std::move(job));
    s_Work.notify_one();
}

void Assets::Deliver(bool waitForAll)
{
    std::unique_lock lock(s_Mutex);
    // What a callback asks for is handed over in a later frame.
    for (size_t count = s_Ordered.size(); count > 0; --count) {
        const std::shared_ptr<Job> job = s_Ordered.front();
        if (waitForAll)
            s_Finished.wait(lock, [&] { return job->finished; });
        // An unfinished job holds back those behind it: if the second is ready before the first,
        // both wait for a later call.
        if (!job->finished)
            return;
        // Taken out before its callback runs, so a callback that throws is not called again. The
        // lock is open by then, because the callback may call Load, which takes it too.
        s_Ordered.pop_front();

        lock.unlock();
        try {
            if (job->failure.empty())
                job->done();
            else
                job->failed(job->failure);
        }
        catch (const std::exception& error) {
            Log::Error("A finished load was not taken: {0}", error.what());
        }
        lock.lock();
    }
}

bool Assets::IsLoading()
{
    const std::lock_guard lock(s_Mutex);
    return !s_Ordered.empty();
}

void Assets::EndRun()
{
    // Declared before the guard, so it is destroyed after the guard has let go of the mutex.
    std::deque<std::shared_ptr<Job>> dropped; // released without the lock: their callbacks may hold anything
    const std::lock_guard lock(s_Mutex);
    // Only the handing over is cancelled. Work that waits or runs is still done, and its result
    // goes nowhere.
    std::erase_if(s_Ordered, [&](const std::shared_ptr<Job>& job) {
        if (!job->survivesRun)
            dropped.push_back(job);
        return !job->survivesRun;
    });
}

void Assets::StopThreads()
{
    {
        // Set under the lock, so that no thread can miss the wake-up between looking at the flag
        // and falling asleep.
        const std::lock_guard lock(s_Mutex);
        s_Stopping = true;
        s_Unbegun.clear();
        s_Ordered.clear();
        s_Work.notify_all();
    }
    // Joined without the lock, since a thread needs it to finish its job and to see the flag. Work
    // already begun is waited for.
    for (std::thread& thread : s_Threads)
        thread.join();
    s_Threads.clear();
}

} // namespace engine

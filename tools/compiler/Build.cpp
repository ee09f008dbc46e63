/*
 * Runs the steps of the content build whose inputs have changed and keeps the output folder in
 * line with their results. Under a lock on that folder, the sources are listed and stamped, and
 * each step's digest is compared with the record of its last run. Steps that differ run side by
 * side, each in a thread and a run object of its own, which gathers assets, notes and complaints.
 * Once all threads have ended, the results go into the records one after another, files that
 * nobody claims any more are deleted, and the complaints are printed in order.
 */
#include "compiler/Build.h"

#include "compiler/Digest.h"
#include "compiler/Files.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <exception>
#include <fcntl.h>
#include <fmt/format.h>
#include <fmt/ostream.h>
#include <fnmatch.h>
#include <fstream>
#include <malloc.h>
#include <map>
#include <mutex>
#include <ostream>
#include <set>
#include <sstream>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace content
{
namespace
{

// Counted from the last use, since a hit in the cache renews the time of its file.
constexpr auto CacheLife = std::chrono::hours(24 * 30);

struct SourceFile
{
    fs::path path;
    std::string name;  // below content/
    std::string stamp; // changes when the file does
};

// Size and time of change stand for the content, which is not read. A file that is merely touched
// therefore counts as changed.
std::string Stamp(const fs::path& file)
{
    return fmt::format("{} {}", fs::file_size(file), fs::last_write_time(file).time_since_epoch().count());
}

// Leaves out hidden files and the backups of editors, which end in '~'. The order in which a
// folder is walked is not defined, so the list is sorted: the digest of a step depends on the
// order.
std::vector<SourceFile> ListSources(const fs::path& content)
{
    std::vector<SourceFile> files;
    for (const auto& entry : fs::recursive_directory_iterator(content)) {
        const std::string file = entry.path().filename();
        if (entry.is_regular_file() && file.front() != '.' && file.back() != '~')
            files.push_back({entry.path(), entry.path().lexically_relative(content).string(), Stamp(entry.path())});
    }
    std::ranges::sort(files, {}, &SourceFile::name);
    return files;
}

bool Matches(const std::string& name, const std::vector<std::string>& patterns)
{
    return std::ranges::any_of(patterns, [&](const std::string& pattern) {
        if (pattern.ends_with("**"))
            return name.starts_with(std::string_view(pattern).substr(0, pattern.size() - 2));
        return fnmatch(pattern.c_str(), name.c_str(), FNM_PATHNAME) == 0;
    });
}

// What a step did when it last ran: on which sources, and which assets it wrote with which sizes. The game looks there for
// the picture indexes that it should find.
struct Record
{
    std::string stamp;
    std::map<std::string, uintmax_t> assets;
};

// The memory between builds, kept as text in the output folder: a "step" line, its "stamp" line,
// then a line with size and name for each asset. Names stand last on their lines, so they may hold
// spaces.
class Records
{
public:
    explicit Records(fs::path output) : m_Output(std::move(output))
    {
        std::ifstream file(File());
        std::string kind, rest;
        // Lines belong to the step named last; what comes before the first step is ignored.
        for (Record* record = nullptr; file >> kind && std::getline(file >> std::ws, rest);) {
            if (kind == "step")
                record = &m_Steps[rest];
            else if (kind == "stamp" && record)
                record->stamp = rest;
            else if (record)
                record->assets[rest] = std::strtoull(kind.c_str(), nullptr, 10);
        }
    }

    // The stamp covers the inputs, the sizes cover the outputs: an asset that was deleted or cut
    // short makes its step run again. A change that keeps the size goes unnoticed.
    bool IsUpToDate(const std::string& step, const std::string& stamp) const
    {
        const auto found = m_Steps.find(step);
        return found != m_Steps.end() && found->second.stamp == stamp &&
               std::ranges::all_of(found->second.assets, [&](const auto& asset) {
                   // With an error code, a missing file is an answer and not an exception.
                   std::error_code missing;
                   return fs::file_size(m_Output / asset.first, missing) == asset.second && !missing;
               });
    }

    // A step that failed keeps its claim on what it wrote earlier.
    void Update(const std::string& step, Record record)
    {
        // An empty stamp marks a failure. The older entries join those of this run, so Save() does
        // not delete their files; where both have an asset, the new size stays.
        if (record.stamp.empty())
            record.assets.merge(m_Steps[step].assets);
        // After the swap `record` holds the old state, whose assets become candidates for
        // deletion.
        std::swap(m_Steps[step], record);
        m_Earlier.merge(record.assets);
    }

    // Claims are collected from all steps before anything is deleted, so an asset that moved from
    // one step to another survives. A failed step gets no stamp line; it reads back as empty,
    // equals no digest, and the step runs again.
    void Save() const
    {
        std::ostringstream text;
        std::set<std::string> current;
        for (const auto& [name, record] : m_Steps) {
            fmt::print(text, "step {}\n", name);
            if (!record.stamp.empty())
                fmt::print(text, "stamp {}\n", record.stamp);
            for (const auto& [asset, size] : record.assets) {
                fmt::print(text, "{} {}\n", size, asset);
                current.insert(asset);
            }
        }
        for (const auto& [asset, size] : m_Earlier)
            if (!current.contains(asset))
                fs::remove(m_Output / asset);
        WriteFile(File(), text.str());
    }

private:
    fs::path File() const { return m_Output / "compiled.txt"; }

    fs::path m_Output;
    std::map<std::string, Record> m_Steps;
    std::map<std::string, uintmax_t> m_Earlier;
};

// Two terminals may start the game at once.
class Lock
{
public:
    // Waits until the other process is done. The descriptor is not passed on to child processes,
    // as one that outlives this process would go on holding the lock.
    explicit Lock(const fs::path& folder) : m_File(open((folder / ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0666))
    {
        flock(m_File, LOCK_EX);
    }
    // Closing the descriptor gives the lock back; the file itself stays.
    ~Lock() { close(m_File); }
    Lock(const Lock&) = delete;
    Lock& operator=(const Lock&) = delete;

private:
    int m_File;
};

// The order of the members is the order of the output: by file, then line, then text. In a set,
// the same complaint made twice appears once.
struct Complaint
{
    std::string file;
    int line;
    std::string text;

    auto operator<=>(const Complaint&) const = default;
};

// One run of one step, and the Job that the step sees. A step may report and write from several
// threads within Parallel(), so the mutex guards what they gather. The plain getters take no lock
// and are meant for the time after Run() has ended.
class StepRun final : public Job
{
public:
    StepRun(const Step& step, const fs::path& content, const fs::path& output, const fs::path& cache)
        : m_Step(step), m_Content(content), m_Output(output), m_Cache(cache)
    {
    }

    void Read(const std::vector<SourceFile>& files)
    {
        // The compiler itself is part of every stamp, so all steps run again after it was rebuilt.
        std::string stamps = Stamp("/proc/self/exe");
        for (const SourceFile& file : files) {
            const bool own = Matches(file.name, m_Step.sources);
            if (own)
                m_Sources.push_back(file.path);
            // Lookups make the step run again when they change, but they are not among its
            // Sources().
            if (own || Matches(file.name, m_Step.lookups))
                stamps += "\n" + file.name + " " + file.stamp;
        }
        m_Stamp = Digest(stamps);
    }

    void Run()
    {
        // An exception that left the thread would end the whole program. Here it becomes a
        // complaint and fails this step only.
        try {
            m_Step.run(*this);
        } catch (const std::exception& error) {
            Error(m_Content, 0, fmt::format("{}: {}", m_Step.name, error.what()));
        }
    }

    const Step& GetStep() const { return m_Step; }
    const std::string& Stamped() const { return m_Stamp; }
    const std::set<Complaint>& Complaints() const { return m_Complaints; }
    const std::vector<std::string>& Notes() const { return m_Notes; }
    bool Failed() const { return m_Failed; }
    Record Result() const { return {m_Failed ? "" : m_Stamp, m_Assets}; }

    // --- Job --------------------------------------------------------------------------------------------------------

    const std::vector<fs::path>& Sources() const override { return m_Sources; }
    fs::path Source(std::string_view path) const override { return m_Content / path; }

    void Write(std::string_view asset, std::string_view bytes) override
    {
        // Written before the lock is taken, so that threads do not wait for each other's files.
        WriteFile(m_Output / asset, bytes);
        const std::lock_guard lock(m_Mutex);
        m_Assets[std::string(asset)] = bytes.size();
    }

    void Error(const fs::path& file, int line, std::string_view text) override
    {
        const std::lock_guard lock(m_Mutex);
        m_Complaints.insert({file.string(), line, std::string(text)});
        m_Failed = true;
    }

    void Warning(const fs::path& file, int line, std::string_view text) override
    {
        const std::lock_guard lock(m_Mutex);
        m_Complaints.insert({file.string(), line, fmt::format("warning: {}", text)});
    }

    void Note(std::string_view text) override
    {
        const std::lock_guard lock(m_Mutex);
        m_Notes.emplace_back(text);
    }

    // The threads draw the next index from a shared counter, so a slow item holds up nobody else.
    // An exception does not stop the remaining items; the one caught last is thrown again at the
    // end.
    void Parallel(size_t count, const std::function<void(size_t)>& work) override
    {
        std::atomic<size_t> next = 0;
        std::exception_ptr failure;
        const auto loop = [&] {
            for (size_t i = next++; i < count; i = next++) {
                try {
                    work(i);
                } catch (...) {
                    const std::lock_guard lock(m_Mutex);
                    failure = std::current_exception();
                }
            }
        };
        {
            std::vector<std::jthread> threads;
            // Starts at 1 because the calling thread works too: 10 items on 4 cores make 3 more
            // threads. If the number of cores is unknown it is 0, and the caller does everything
            // alone.
            for (size_t i = 1; i < std::min<size_t>(count, std::thread::hardware_concurrency()); ++i)
                threads.emplace_back(loop);
            loop();
        }
        if (failure)
            std::rethrow_exception(failure);
    }

    // The result is found by the digest of `dependsOn` alone, so that text has to name everything
    // that `make` depends on. When `make` throws, nothing is stored.
    std::string Cached(std::string_view dependsOn, const std::function<std::string()>& make) override
    {
        const std::string name = Digest(dependsOn);
        const fs::path file = m_Cache / name.substr(0, 2) / name.substr(2);
        if (fs::exists(file)) {
            fs::last_write_time(file, fs::file_time_type::clock::now()); // so that it is kept
            return ReadFile(file);
        }
        const std::string result = make();
        WriteFile(file, result);
        return result;
    }

private:
    // These refer to objects of the caller, which have to outlive the run.
    const Step& m_Step;
    const fs::path &m_Content, &m_Output, &m_Cache;
    std::vector<fs::path> m_Sources;
    std::string m_Stamp;

    std::mutex m_Mutex;
    std::set<Complaint> m_Complaints;
    std::vector<std::string> m_Notes;
    std::map<std::string, uintmax_t> m_Assets;
    bool m_Failed = false;
};

void DropUnused(const fs::path& cache)
{
    const auto oldest = fs::file_time_type::clock::now() - CacheLife;
    if (!fs::exists(cache))
        return;
    for (const auto& entry : fs::recursive_directory_iterator(cache))
        if (entry.is_regular_file() && entry.last_write_time() < oldest)
            fs::remove(entry.path());
}

} // namespace

bool Build(const fs::path& content, const fs::path& output, const std::vector<Step>& steps, std::ostream& notes,
           std::ostream& errors)
{
    if (!fs::is_directory(content)) {
        fmt::print(errors, "{}: there is no such folder\n", content.string());
        return false;
    }
    // The folder has to be there before the lock file can be opened in it.
    fs::create_directories(output);
    // Taken before sources and records are read: whoever had to wait then sees what the other
    // process has finished, and need not do it again.
    const Lock lock(output);
    // The empty part makes "out" and "out/" alike, so that both give "out-cache", beside the
    // output and not in it.
    const fs::path cache = (output / "").parent_path().string() + "-cache";
    const std::vector<SourceFile> files = ListSources(content);
    Records records(output);

    std::vector<std::unique_ptr<StepRun>> runs;
    for (const Step& step : steps) {
        auto run = std::make_unique<StepRun>(step, content, output, cache);
        run->Read(files);
        if (!records.IsUpToDate(step.name, run->Stamped()))
            runs.push_back(std::move(run));
    }
    // A step that failed last time has no stamp and is never up to date, so an old failure does
    // not pass for success here.
    if (runs.empty())
        return true;

    // Sounds and pictures are large, and soon gone. Memory that goes back to the system each time comes page by page
    // again.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);

    const auto begin = std::chrono::steady_clock::now();
    notes << "Compiling";
    for (const auto& run : runs)
        notes << (run == runs.front() ? " " : ", ") << run->GetStep().name;
    notes << std::endl;
    {
        // The threads are joined at the end of this block; only then are the results complete.
        std::vector<std::jthread> threads;
        for (const auto& run : runs)
            threads.emplace_back([&run] { run->Run(); });
    }

    std::set<Complaint> complaints;
    bool succeeded = true;
    // Goes by the order of the steps, not by which one finished first, so the notes come in the
    // same order each time.
    for (const auto& run : runs) {
        records.Update(run->GetStep().name, run->Result());
        for (const std::string& note : run->Notes())
            notes << note << "\n";
        complaints.insert(run->Complaints().begin(), run->Complaints().end());
        succeeded &= !run->Failed();
    }
    records.Save();
    DropUnused(cache);
    const auto seconds = std::chrono::round<std::chrono::seconds>(std::chrono::steady_clock::now() - begin).count();
    if (seconds > 0)
        notes << "Content compiled in " << seconds << " s\n";
    for (const Complaint& complaint : complaints) {
        if (complaint.line > 0)
            fmt::print(errors, "{}:{}: {}\n", complaint.file, complaint.line, complaint.text);
        else
            fmt::print(errors, "{}: {}\n", complaint.file, complaint.text);
    }
    return succeeded;
}

} // namespace content

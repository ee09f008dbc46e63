#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace content
{

// What a step of the content compiler works with: where it reads, where it writes, and how it complains.
// All functions may be called from several threads.
class Job
{
public:
    virtual ~Job() = default;

    // The authored files of this step below content/, sorted by path.
    virtual const std::vector<std::filesystem::path>& Sources() const = 0;

    // Path of an authored file or folder, from its path below content/.
    virtual std::filesystem::path Source(std::string_view path) const = 0;

    // Writes an asset by its full name, "Assets/GameMain/…". Assets that a step no longer writes are removed.
    virtual void Write(std::string_view asset, std::string_view bytes) = 0;

    // Complaints name the file and the line (from 1; 0 when no line is to blame). An error fails the build, after the
    // other files have been read too, so that an author sees all of them at once.
    virtual void Error(const std::filesystem::path& file, int line, std::string_view text) = 0;
    virtual void Warning(const std::filesystem::path& file, int line, std::string_view text) = 0;

    // Says something about the result that an author wants to know.
    virtual void Note(std::string_view text) = 0;

    // Runs `work(0)` to `work(count - 1)` on all cores.
    virtual void Parallel(size_t count, const std::function<void(size_t)>& work) = 0;

    // The result of an expensive piece of work, kept between builds under everything that it depends on: its input, its
    // options, and a number that grows when the work itself changes.
    virtual std::string Cached(std::string_view dependsOn, const std::function<std::string()>& make) = 0;
};

// One step of the compiler. It runs again when one of the files that it reads has changed.
struct Step
{
    std::string name;
    std::vector<std::string> sources; // patterns below content/, such as "texts/*.txt" or "art/**"
    void (*run)(Job& job);
    std::vector<std::string> lookups = {}; // the same for what it only looks things up in, see Inventory.h
};

void CompileTexts(Job& job);     // texts/       → dictionaries of the 18 languages
void CompileFonts(Job& job);     // Debian's fonts → Fonts/
void CompileTables(Job& job);    // tables/      → DataTables/*.bytes
void CompilePictures(Job& job);  // art/         → atlases and their index
void CompileFigures(Job& job);   // figures/     → rigs, looks and their atlases
void CompileTemplates(Job& job); // screens/, entities/, scenes/, parts/ → resolved trees
void CompileSounds(Job& job);    // sounds/      → WAV
void CompileMusic(Job& job);     // music/       → MP3
void CompileConfig(Job& job);    // config/
void CheckReferences(Job& job);  // what spans several of them: ids, keys, pictures, templates that nothing provides

} // namespace content

/*
 * Runs the content build several times over one small folder, to show which work is repeated and
 * which comes from the cache. The fixture pairs a step that copies short notes with the picture
 * step. What a run leaves in m_Notes reveals what was worked on, and the string that Compile
 * returns holds the complaints. Order matters within a test, as each run builds on what the run
 * before it left.
 */
#include "Project.h"

namespace content
{
namespace
{

constexpr std::string_view Disc =
    R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20"><circle cx="10" cy="10" r="10" fill="#ff0000"/></svg>)";

// The note is written inside the cached callback, so it tells of texts that were really worked on;
// a cached text yields its result silently.
void CopyNotes(Job& job)
{
    for (const auto& file : job.Sources()) {
        const std::string text = ReadFile(file);
        if (text.starts_with("bad"))
            job.Error(file, 1, "this is bad");
        else
            job.Write("Assets/GameMain/" + file.stem().string(), job.Cached(text, [&] {
                job.Note("thinking about " + text);
                return text + "!";
            }));
    }
}

class BuildTest : public Project
{
protected:
    std::string Compile()
    {
        return Project::Compile({{"notes", {"notes/*.txt"}, CopyNotes}, {"pictures", {"art/**"}, CompilePictures}});
    }
};

TEST_F(BuildTest, RunsOnlyWhatHasChanged)
{
    Write("notes/a.txt", "one");
    Write("notes/b.txt", "two");
    Write("art/disc.svg", Disc);
    EXPECT_EQ(Compile(), "");
    EXPECT_EQ(m_Notes, "Compiling notes, pictures\nthinking about one\nthinking about two\n");
    EXPECT_EQ(Read("a"), "one!");

    EXPECT_EQ(Compile(), "");
    EXPECT_EQ(m_Notes, "") << "nothing has changed";

    Remove("notes/a.txt");
    Write("notes/c.txt", "three");
    EXPECT_EQ(Compile(), "");
    EXPECT_EQ(m_Notes, "Compiling notes\nthinking about three\n") << "the rest comes from the cache";
    EXPECT_FALSE(std::filesystem::exists(Asset("a"))) << "its source is gone";

    std::filesystem::remove(Asset("b"));
    EXPECT_EQ(Compile(), "");
    EXPECT_EQ(Read("b"), "two!") << "a lost asset is made again";
}

TEST_F(BuildTest, AFailureIsRepeatedUntilItIsMended)
{
    Write("notes/a.txt", "one");
    Write("notes/b.txt", "bad two");
    Write("notes/c.txt", "bad three");
    // The second run finds no changed file, yet must fail with the same words: a failure may not
    // pass for finished work.
    for (int run = 0; run < 2; ++run) {
        EXPECT_EQ(Compile(), "notes/b.txt:1: this is bad\nnotes/c.txt:1: this is bad\n");
        EXPECT_FALSE(m_Succeeded);
    }
    Write("notes/b.txt", "two");
    Remove("notes/c.txt");
    EXPECT_EQ(Compile(), "");
    EXPECT_TRUE(m_Succeeded);
}

} // namespace
} // namespace content

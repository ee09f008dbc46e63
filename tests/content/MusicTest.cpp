/*
 * Checks that a tune becomes an mp3 only when a Music table or a film names it, while mistakes are
 * reported for tunes that nobody names. Each test writes short tunes for the one instrument from
 * SetUp and asks for the assets after compiling.
 */
#include "Project.h"

namespace content
{
namespace
{

class MusicTest : public Project
{
protected:
    void SetUp() override
    {
        Project::SetUp();
        Write("sounds/instruments.yaml", "click:\n  - { struck: [[1, 1, 0.05]] }\n");
    }
    void WriteTune(const std::string& name, const std::string& words)
    {
        Write("music/" + name + ".yaml", "tempo: 240\nparts:\n  tune: { play: click }\nsections:\n  All:\n"
                                         "    chords: C\n    tune: " +
                                             words + "\nform: All\n");
    }
    std::string Compile()
    {
        // The step comes from the full build rather than being written out here, so the sources it
        // declares are tested too.
        const Step& music = *std::ranges::find(AllSteps(), "music", &Step::name);
        return Project::Compile({music});
    }
    bool IsPlayed(const std::string& name) const { return std::filesystem::exists(Asset("Music/" + name + ".mp3")); }
};

TEST_F(MusicTest, OnlyWhatTheGameNamesIsPlayed)
{
    for (const std::string name : {"Battle", "Film", "Waiting"})
        WriteTune(name, "C4 E G E");
    Write("tables/Music.txt", "#\tId\tComment\tAssetName\n\t1\t\tBattle\n");
    Write("films/Joke.yaml", "Joke: { components: { Film: { seconds: 9, tune: Film } } }\n");
    EXPECT_EQ(Compile(), "");
    EXPECT_TRUE(IsPlayed("Battle"));
    EXPECT_TRUE(IsPlayed("Film"));
    EXPECT_FALSE(IsPlayed("Waiting"));

    // A second sheet of the same table is enough to have the tune played.
    Write("tables/Music.castle.txt", "#\tId\tComment\tAssetName\n\t13\t\tWaiting\n");
    EXPECT_EQ(Compile(), "");
    EXPECT_TRUE(IsPlayed("Waiting")) << "its battle has come";

    WriteTune("Wrong", "C4 H");
    EXPECT_EQ(Compile(), "music/Wrong.yaml:7: 'H' is no note\n") << "mistakes are told before anybody plays them";
}

} // namespace
} // namespace content

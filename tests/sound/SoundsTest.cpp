#include "engine/sound/Sounds.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/sound/PackedSource.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace
{

constexpr float Pitch = 441; // a hundred samples a turn
constexpr float Size = 0.4f;

// A WAV of even tones, one a take.
std::string Tones(const std::vector<double>& seconds)
{
    std::string samples, cues;
    uint32_t place = 0;
    const auto u32 = [](uint32_t value) { return std::string(reinterpret_cast<const char*>(&value), 4); };
    for (const double length : seconds) {
        cues += u32(1) + u32(place) + "data" + u32(0) + u32(0) + u32(place);
        for (int i = 0; i < std::lround(length * 44100); ++i, ++place) {
            const auto sample = static_cast<int16_t>(32767 * Size * std::sin(2 * M_PI * Pitch * i / 44100));
            samples.append(reinterpret_cast<const char*>(&sample), 2);
        }
    }
    const std::string form = u32(0x10001) + u32(44100) + u32(88200) + u32(0x100002);
    const std::string body = "WAVEfmt " + u32(16) + form + "cue " + u32(4 + uint32_t(cues.size())) +
                             u32(uint32_t(seconds.size())) + cues + "data" + u32(uint32_t(samples.size())) + samples;
    return "RIFF" + u32(uint32_t(body.size())) + body;
}

class SoundsTest : public testing::Test
{
protected:
    SoundsTest() : m_Folder(std::filesystem::temp_directory_path() / ("sounds-" + std::to_string(getpid())))
    {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        std::filesystem::create_directories(m_Folder);
        Assets::SetRoot(m_Folder);
        Clock::Reset();
        Log::SetListener([this](Log::Level level, std::string_view line) {
            if (level >= Log::Level::Warning)
                m_Warnings += std::string(line) + "\n";
        });
        Sounds::AddGroup("Music");
        Sounds::AddGroup("Sound");
        for (const char* name : {"blow", "bell", "tune"})
            Write(name, Tones({name == std::string("tune") ? 5.0 : 0.5}));
    }
    ~SoundsTest() override
    {
        Sounds::Close();
        Assets::StopThreads();
        Log::SetListener(nullptr);
        std::filesystem::remove_all(m_Folder);
    }

    void Write(const std::string& name, const std::string& bytes)
    {
        std::ofstream(m_Folder / name, std::ios::binary) << bytes;
    }

    static void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds - 1e-9; passed += 0.05) {
            Clock::Advance(0.05);
            Assets::Deliver(true);
            Sounds::Step();
        }
    }

    // How loud a sound is now; −1 when it does not play.
    static float Heard(int id)
    {
        for (const Sounds::Playing& playing : Sounds::NowPlaying())
            if (playing.id == id)
                return playing.volume;
        return -1;
    }

    const std::filesystem::path m_Folder;
    std::string m_Warnings;
};

TEST_F(SoundsTest, PlaysOnceItsFileIsReadAndEndsByTheFrameClock)
{
    const int blow = Sounds::Play({.asset = "blow", .group = "Sound"});
    EXPECT_TRUE(Sounds::IsLoading(blow));
    EXPECT_EQ(Heard(blow), -1);

    Clock::Pause(); // sounds go on while the game is paused
    Pass(0.05);
    EXPECT_EQ(Heard(blow), 1);
    Pass(0.4);
    EXPECT_EQ(Heard(blow), 1);
    Pass(0.15);
    EXPECT_EQ(Heard(blow), -1);

    // The second time it is there at once, and can be stopped before it is heard all the same.
    EXPECT_FALSE(Sounds::IsLoading(Sounds::Play({.asset = "blow", .group = "Sound"})));
    const int cancelled = Sounds::Play({.asset = "bell", .group = "Sound"});
    Sounds::Stop(cancelled, 1);
    Pass(0.05);
    EXPECT_EQ(Heard(cancelled), -1);
    Sounds::Stop(cancelled);
    EXPECT_EQ(m_Warnings, "");
}

TEST_F(SoundsTest, PlaysAnyTakeButTheLastOne)
{
    Write("takes", Tones({0.13, 0.23, 0.33}));
    Sounds::Play({.asset = "takes", .group = "Sound"});
    Pass(1); // from now on it is in memory
    std::set<std::pair<int, int>> steps;
    for (int i = 0, last = 0; i < 60; ++i) {
        const int id = Sounds::Play({.asset = "takes", .group = "Sound"});
        int length = 0;
        for (; Heard(id) > 0; ++length)
            Pass(0.05);
        if (i > 0)
            steps.insert({last, length});
        last = length;
    }
    EXPECT_EQ(steps.size(), 6u);
    EXPECT_TRUE(std::ranges::none_of(steps, [](const auto& step) { return step.first == step.second; }));
}

TEST_F(SoundsTest, TunesFadeIntoEachOther)
{
    const int first = Sounds::Play({.asset = "tune", .group = "Music", .loop = true, .fadeIn = 1});
    Pass(0.05);
    EXPECT_FLOAT_EQ(Heard(first), 0);
    Pass(0.25);
    EXPECT_NEAR(Heard(first), 0.25f, 1e-4f);

    // Stopped half-way up, it goes down from there.
    Sounds::Stop(first, 1);
    const int second = Sounds::Play({.asset = "tune", .group = "Music", .loop = true, .fadeIn = 1});
    Pass(0.5);
    EXPECT_NEAR(Heard(first), 0.125f, 1e-4f);
    EXPECT_NEAR(Heard(second), 0.5f, 1e-4f);
    Pass(0.5);
    EXPECT_EQ(Heard(first), -1);
    Pass(20);
    EXPECT_EQ(Heard(second), 1);

    EXPECT_NEAR(Sounds::Place(second), 21, 0.01);
    const int later = Sounds::Play({.asset = "tune", .group = "Music", .loop = true, .from = 21});
    Pass(0.5);
    EXPECT_NEAR(Sounds::Place(later), 21.5, 0.06);

    const int bell = Sounds::Play({.asset = "bell", .group = "Sound"});
    Pass(0.05);
    Sounds::StopPlaying("Music", 0.1f);
    Pass(0.15);
    EXPECT_EQ(Sounds::NowPlaying().size(), 1u);
    EXPECT_EQ(Heard(bell), 1);
    Sounds::StopPlaying();
    EXPECT_TRUE(Sounds::NowPlaying().empty());
}

TEST_F(SoundsTest, GroupsHaveAVolumeAndCanBeMuted)
{
    const int tune = Sounds::Play({.asset = "tune", .group = "Music", .loop = true, .volume = 0.5f});
    Pass(0.05);
    Sounds::SetVolume("Music", 0.5f);
    EXPECT_FLOAT_EQ(Heard(tune), 0.25f);
    Sounds::SetMuted("Music", true);
    EXPECT_EQ(Heard(tune), 0);
    Sounds::SetMuted("Music", false);
    EXPECT_FLOAT_EQ(Heard(tune), 0.25f);

    Sounds::SetMuted("Sound", true);
    const int unheard = Sounds::Play({.asset = "blow", .group = "Sound"});
    Sounds::SetMuted("Sound", false);
    Pass(0.05);
    EXPECT_EQ(Heard(unheard), -1);
}

TEST_F(SoundsTest, ACrowdStaysWithinItsVoices)
{
    // Twenty blows in one frame are one; later ones replace the oldest of their kind.
    for (int i = 0; i < 20; ++i)
        Sounds::Play({.asset = "blow", .group = "Sound"});
    Pass(0.05);
    EXPECT_EQ(Sounds::NowPlaying().size(), 1u);
    for (int i = 0; i < 8; ++i) {
        Sounds::Play({.asset = "blow", .group = "Sound"});
        Pass(0.05);
    }
    EXPECT_EQ(Sounds::NowPlaying().size(), 4u);

    // Sixteen at once; then the least important gives way, or the newcomer if it is less important still.
    Sounds::StopPlaying();
    std::vector<int> ids;
    for (int i = 0; i < 16; ++i) {
        Write("other" + std::to_string(i), Tones({3}));
        ids.push_back(
            Sounds::Play({.asset = "other" + std::to_string(i), .group = "Sound", .priority = i == 7 ? 1 : 5}));
    }
    Pass(0.05);
    const int weak = Sounds::Play({.asset = "bell", .group = "Sound", .priority = 0});
    const int strong = Sounds::Play({.asset = "tune", .group = "Sound", .priority = 9});
    Pass(0.05);
    EXPECT_EQ(Sounds::NowPlaying().size(), 16u);
    EXPECT_EQ(Heard(weak), -1);
    EXPECT_EQ(Heard(strong), 1);
    EXPECT_EQ(Heard(ids[7]), -1);
}

TEST_F(SoundsTest, NamesWhatCanNotBePlayed)
{
    Write("broken", Tones({1}).substr(0, 2000));
    for (const char* asset : {"missing", "broken"}) {
        const int id = Sounds::Play({.asset = asset, .group = "Sound"});
        Pass(0.05);
        EXPECT_EQ(Heard(id), -1);
        EXPECT_FALSE(Sounds::IsLoading(id));
        EXPECT_NE(m_Warnings.find("'" + std::string(asset) + "'"), std::string::npos) << m_Warnings;
    }
    Sounds::Play({.asset = "blow", .group = "Nobody"});
    EXPECT_NE(m_Warnings.find("Sound group 'Nobody' is invalid."), std::string::npos);
}

// What really reaches the device, written to a file by SDL.
TEST_F(SoundsTest, SoundsWithoutClicks)
{
    const std::filesystem::path heard = m_Folder / "heard";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);

    const auto listen = [&](double seconds) {
        std::error_code missing;
        const auto size = [&] {
            return std::filesystem::exists(heard) ? std::filesystem::file_size(heard, missing) : 0;
        };
        for (const auto wanted = size() + uintmax_t(seconds * 44100 * 8); size() < wanted;)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    };
    Sounds::Play({.asset = "tune", .group = "Music", .loop = true, .volume = 0.5f});
    Pass(0.05);
    listen(12); // past two seams
    Sounds::SetVolume("Music", 0.5f);
    Pass(0.05);
    listen(0.5);
    Sounds::StopPlaying();
    listen(0.5);
    Sounds::Close();

    std::vector<float> samples(std::filesystem::file_size(heard) / sizeof(float));
    std::ifstream(heard, std::ios::binary)
        .read(reinterpret_cast<char*>(samples.data()), samples.size() * sizeof(float));
    float loudest = 0, steepest = 0;
    for (size_t i = 2; i < samples.size(); ++i) {
        loudest = std::max(loudest, std::abs(samples[i]));
        steepest = std::max(steepest, std::abs(samples[i] - samples[i - 2]));
    }
    constexpr float Lifted = Size / 2 * 1.585f;
    EXPECT_NEAR(loudest, Lifted, 0.01f);
    EXPECT_LT(steepest, 1.1f * Lifted * 2 * M_PI * Pitch / 44100);
    EXPECT_EQ(samples.back(), 0);
}

TEST_F(SoundsTest, ATuneLoopsWithoutAGap)
{
    Write("loop.wav", Tones({2}));
    const std::string loop = m_Folder / "loop";
    ASSERT_EQ(std::system(("lame --quiet -b 192 " + loop + ".wav " + loop + ".mp3").c_str()), 0);

    const std::string bytes = Assets::Read("loop.mp3");
    PackedSource source(nullptr, bytes, true);
    EXPECT_EQ(source.Length(), 88200u);
    std::vector<float> samples(5 * 88200);
    ASSERT_TRUE(source.Read(samples.data(), 5 * 44100));
    float worst = 0;
    for (int i = 0; i < 5 * 44100; ++i)
        worst = std::max(worst, std::abs(samples[i * 2] - Size * std::sin(2 * float(M_PI) * (i % 100) / 100)));
    EXPECT_LT(worst, 0.05f);

    // It may also go on in the middle.
    PackedSource later(nullptr, bytes, true);
    later.Begin(44125);
    ASSERT_TRUE(later.Read(samples.data(), 44100));
    worst = 0;
    for (int i = 0; i < 44100; ++i)
        worst = std::max(worst, std::abs(samples[i * 2] - Size * std::sin(2 * float(M_PI) * ((i + 25) % 100) / 100)));
    EXPECT_LT(worst, 0.05f);
    EXPECT_THROW(PackedSource(nullptr, "no tune at all", false), std::runtime_error);
}

} // namespace

// The turn of days and weeks, and which clocks are trusted.

#include "daily/DailyRefreshManager.h"
#include "datatables/ProgressionTables.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Store.h"
#include "state/NetworkManager.h"
#include "state/NetworkTimeValidator.h"
#include "state/StateTest.h"
#include "state/ValidateManager.h"

#include <chrono>
#include <thread>

namespace Corvane
{
namespace
{

using engine::Dates;

class ClockTest : public StateTest
{
protected:
    ClockTest() { SetRankings(false); }

    void SetRankings(bool open) { SetTable<DRSystemOpen>({std::string("48\t\t0\t") + (open ? "0" : "1") + "\t0"}); }
};

TEST(WeekTest, WeeksBeginOnSundaysAndOutliveTheYear)
{
    for (const auto& [day, week] : {std::pair("2026-01-03", "202553"),
                                    {"2026-01-04", "202602"},
                                    {"2000-12-31", "200054"},
                                    {"2026-12-26", "202652"},
                                    {"2026-12-27", "202653"},
                                    {"2027-01-02", "202653"},
                                    {"2027-01-03", "202702"},
                                    {"2023-01-01", "202301"}}) // a Sunday
        EXPECT_EQ(Dates::Week(*Dates::Parse(day, Dates::Day)), week) << day;
}

TEST_F(ClockTest, ADevicesClockIsRightWithinTwoHours)
{
    const struct
    {
        const char *server, *device;
        bool isValid, isValidWithRankings;
    } cases[] = {
        {"2026-03-01T10:00:00Z", "2026-03-01T12:00:00Z", true, true},
        {"2026-03-01T10:00:00Z", "2026-03-01T12:00:01Z", false, false},
        {"2026-03-01T10:00:00Z", "2026-03-01T08:00:00Z", true, true},
        {"2026-03-01T10:00:00Z", "2026-03-01T07:59:59Z", false, false},
        {"2020-01-01T00:00:00Z", "2020-01-01T00:05:00Z", false, false}, // an empty battery, on the server's machine
        {"", "2020-01-01T00:05:00Z", false, false},
        {"2026-03-01T10:00:00.1234567", "2026-03-01T12:00:00Z", true, true}, // UTC where no zone is told
        {"2026-03-01T18:00:00+08:00", "2026-03-01T10:00:00Z", true, true},
        {"2026-03-01T05:30:00-0430", "2026-03-01T10:00:00Z", true, true},
        {"2026-03-01T18:00:00+08:00", "2026-03-01T18:00:00Z", false, false},
        {"", "2026-03-01T10:00:00Z", true, false}, // without an answer only rankings need one
        {"soon", "2026-03-01T10:00:00Z", true, false},
        {"2026-03-01T10:00:00Zulu", "2026-03-01T10:00:00Z", true, false},
    };
    for (const bool rankings : {false, true}) {
        SetRankings(rankings);
        for (const auto& [server, device, isValid, isValidWithRankings] : cases) {
            SetTime(device);
            ValidateManager::SetServerTime(server);
            EXPECT_EQ(ValidateManager::IsTimeValidated(), rankings ? isValidWithRankings : isValid)
                << "'" << server << "' at " << device << (rankings ? " with rankings" : "");
        }
    }
}

// Once it is told, nobody has to ask again.
TEST_F(ClockTest, TheServersTimeGoesOn)
{
    SetRankings(true);
    SetTime("2026-01-04T00:00:00Z");
    EXPECT_EQ(ValidateManager::GetCurrentWeekString(), "202602")
        << "by the device's clock, as long as there is no other";
    int told = 0;
    const auto listening = ValidateManager::OnTimeTold.Subscribe([&] { ++told; });
    ValidateManager::SetServerTime("2026-01-03T23:59:00Z");
    EXPECT_EQ(told, 1);
    EXPECT_EQ(ValidateManager::GetCurrentWeekString(), "202553");
    engine::Clock::Advance(60);
    EXPECT_EQ(ValidateManager::GetCurrentWeekString(), "202602");
    engine::Clock::Advance(5 * 86400); // the machine slept
    EXPECT_TRUE(ValidateManager::IsTimeValidated());
    SetTime("2026-01-04T00:00:00Z");
    EXPECT_FALSE(ValidateManager::IsTimeValidated());
}

TEST_F(ClockTest, ANewDayBeginsAtItsHour)
{
    const struct
    {
        int hour;
        const char *lastPoint, *now, *pointAfter;
        bool isNewDay;
    } cases[] = {
        {0, "", "2027-03-10T04:30:00Z", "03/10/2027 00:00:00", true},
        {0, "10.03.2027 00:00", "2027-03-10T04:30:00Z", "03/10/2027 00:00:00", true}, // unreadable
        {0, "03/10/2027 00:00:00", "2027-03-10T23:59:00Z", "03/10/2027 00:00:00", false},
        {0, "03/10/2027 00:00:00", "2027-03-10T23:59:45Z", "03/11/2027 00:00:00", true}, // 15 s later
        {5, "03/09/2027 05:00:00", "2027-03-10T04:30:00Z", "03/09/2027 05:00:00", false},
        {5, "03/09/2027 05:00:00", "2027-03-10T04:59:45Z", "03/10/2027 05:00:00", true},
        {0, "03/11/2027 00:00:00", "2027-03-10T04:30:00Z", "03/11/2027 00:00:00", false}, // a journey west
        {0, "04/14/2028 00:00:00", "2027-03-10T04:30:00Z", "03/10/2027 00:00:00", false}, // a clock that was wrong
    };
    for (const auto& [hour, lastPoint, now, pointAfter, isNewDay] : cases) {
        SCOPED_TRACE(now);
        DailyRefreshManager::LastRefreshPoint = lastPoint;
        DailyRefreshManager::RushKeysDay = "";
        SetTime(now);
        int refreshed = 0;
        const auto listening = DailyRefreshManager::OnDayRefreshed.Subscribe([&] { ++refreshed; });
        engine::SceneObject& days = engine::SceneObject::Create("Days");
        days.Add<DailyRefreshManager>().refreshHour = hour;
        Wait(16);
        EXPECT_EQ(DailyRefreshManager::LastRefreshPoint.Get(), pointAfter);
        EXPECT_EQ(refreshed, isNewDay);
        days.Destroy();
    }
}

TEST_F(ClockTest, KeysNeedATrustedClockAndVideosDoNot)
{
    const std::string today = Dates::Format(engine::Clock::LocalNow(), Dates::Day);
    const struct
    {
        bool online, rightClock;
        std::string keysDay;
        int keys, keysAfter;
    } cases[] = {
        {true, true, "", 1, 2},           {true, true, "", 5, 5},    {false, true, "", 1, 1},
        {true, false, "", 1, 1},          {true, true, today, 1, 1}, // on another device
        {true, true, "2028-04-14", 1, 1},
    };
    for (const auto& [online, rightClock, keysDay, keys, keysAfter] : cases) {
        SCOPED_TRACE(testing::Message() << keys << " keys, online " << online << ", right clock " << rightClock
                                        << ", given " << keysDay);
        DailyRefreshManager::LastRefreshPoint = "";
        DailyRefreshManager::RushKeysDay = keysDay;
        engine::Reachability::Set(online);
        ValidateManager::SetServerTime(rightClock ? Dates::FormatIso(engine::Clock::UtcNow()) : "2020-01-01T00:00:00Z");
        Store().RestoreZombieRushKeys(keys);
        Store().RestoreRomeRushKeys(keys);
        Store().RestoreBossRushKeys(keys);
        Store().RestoreRushVideo(RushKind::Zombie, 0);
        Store().SaveShopVideoTimes(0);
        Store().AddFoodVideoTimes(3);

        engine::SceneObject& days = engine::SceneObject::Create("Days");
        days.Add<DailyRefreshManager>();
        Wait(16);
        EXPECT_EQ(Store().GetZombieRushKeys(), keysAfter);
        EXPECT_EQ(Store().GetRomeRushKeys(), keysAfter);
        EXPECT_EQ(Store().GetBossRushKeys(), keysAfter);
        EXPECT_EQ(Store().GetRush(RushKind::Zombie).video, 2);
        EXPECT_EQ(Store().GetShopVideoTimes(), 3);
        EXPECT_EQ(Store().GetFoodVideoTimes(), 0);

        // A day that began without a trusted clock is made up for.
        engine::Reachability::Set(true);
        ValidateManager::SetServerTime(Dates::FormatIso(engine::Clock::UtcNow()));
        const int keysInTheEnd = keysDay.empty() ? std::max(keys, 2) : keys;
        EXPECT_EQ(Store().GetZombieRushKeys(), keysInTheEnd);
        Store().RestoreZombieRushKeys(0);
        Wait(60);
        EXPECT_EQ(Store().GetZombieRushKeys(), 0) << "once";
        EXPECT_EQ(DailyRefreshManager::RushKeysDay.Get(), today);
        days.Destroy();
    }
}

TEST_F(ClockTest, ADayThatAnOlderGameBeganGivesNothingAgain)
{
    engine::Store::Preferences().Set("LastRefreshPoint", std::string("01/04/2027 00:00:00"));
    Store().RestoreZombieRushKeys(0);
    Store().RestoreRushVideo(RushKind::Zombie, 0);
    engine::SceneObject::Create("Days").Add<DailyRefreshManager>();
    Wait(16);
    EXPECT_EQ(Store().GetZombieRushKeys() + Store().GetRush(RushKind::Zombie).video, 0);
    SetTime("2027-01-05T00:00:00Z");
    Wait(60);
    EXPECT_EQ(Store().GetZombieRushKeys() + Store().GetRush(RushKind::Zombie).video, 4);
}

TEST_F(ClockTest, TimeServersSpeakInSecondsSince1900)
{
    using Ntp = NetworkTimeValidator;
    constexpr double From1900 = -2208988800;
    EXPECT_EQ(Ntp::GetNtpTimestamp(From1900 + 0.5), 0x80000000u);
    EXPECT_EQ(Ntp::GetNtpTimestamp(From1900 + 2), 0x200000000u);

    std::vector<uint8_t> answer(48);
    answer[40] = 0x83, answer[41] = 0xaa, answer[42] = 0x7e, answer[43] = 0x80; // 1970
    answer[44] = 0x40;
    EXPECT_EQ(Ntp::ReadAnswer(answer), 0.25);
    answer.pop_back();
    EXPECT_FALSE(Ntp::ReadAnswer(answer));

    const struct
    {
        int minutes;
        bool isValid, isValidInANewZone;
    } cases[] = {{90, true, true}, {-90, true, true}, {91, false, true}, {210, false, true}, {-211, false, false}};
    for (const auto& [minutes, isValid, isValidInANewZone] : cases) {
        EXPECT_EQ(Ntp::ValidateWithNetworkTime(minutes * 60, 0, false), isValid) << minutes;
        EXPECT_EQ(Ntp::ValidateWithNetworkTime(minutes * 60, 0, true), isValidInANewZone) << minutes;
    }
}

TEST_F(ClockTest, AClockIsRightUnlessATimeServerSaysOtherwise)
{
    std::string told;
    const auto tell = [&](bool isValid, const std::string& error) { told = (isValid ? "right " : "wrong ") + error; };
    NetworkTimeValidator::ValidateTime(tell);
    EXPECT_EQ(told, "right 系统未初始化");

    told.clear();
    NetworkTimeValidator::ntpServers = {"no.such.host.invalid"};
    NetworkTimeValidator::Initialize();
    NetworkTimeValidator::ValidateTime(tell);
    for (int i = 0; i < 500 && told.empty(); ++i) {
        Wait(0.1);
        std::this_thread::sleep_for(std::chrono::milliseconds(10)); // names are looked up in real time
    }
    EXPECT_EQ(told, "right ");
}

TEST(NetworkErrorTest, ServerFailuresAreRecognised)
{
    for (const auto& [text, isServers] : {std::pair("HTTP/1.1 503", true),
                                          {"the service unavailable just now", true},
                                          {"404 Not Found", false},
                                          {"error 5000", false},
                                          {"", false}})
        EXPECT_EQ(NetworkErrorParser::Is5xxError(text), isServers) << text;
}

} // namespace
} // namespace Corvane

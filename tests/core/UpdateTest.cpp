// A build without its content fetches it before the first scene.

#include "core/GameEntry.h"
#include "driver/Driver.h"
#include "engine/ui/Slider.h"
#include "framework/Framework.h"
#include "services/ResourceServer.h"
#include "start/UpdateProcedures.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Answers each request in the next frame and notes what was asked.
struct Server : services::ResourceServer
{
    std::string version = "{}";
    bool listIsOld = false;
    CheckResult missing;
    std::string asked;
    Progress download;
    std::function<void(bool)> downloaded;

    // The game reaches the server through Current, so there can be one at a time, and the
    // destructor clears the pointer before it dangles.
    Server() { Current = this; }
    ~Server() override { Current = nullptr; }

    // Borrows a call of the resource component that answers later, so that callers never get their
    // answer inside their own request.
    static void Later(std::function<void()> answer) { GameEntry::Resource->InitResources(std::move(answer)); }
    void Get(const std::string&, std::function<void(std::string)> success, std::function<void(std::string)>) override
    {
        // The version is read when the answer is given, not when it is asked for.
        Later([this, success] { success(version); });
    }
    bool IsOnCarrierNetwork() const override { return false; }
    // The steps are strung together in the order of the calls, so one comparison checks both which
    // were made and in what order.
    void SetUpdatePrefix(const std::string& address) override { asked += "from " + address; }
    bool NeedsVersionList(int) override { return listIsOld; }
    void UpdateVersionList(const VersionList& list, std::function<void(std::string)> success,
                           std::function<void(std::string, std::string)>) override
    {
        asked += ", list of " + std::to_string(list.length);
        Later([success] { success("there"); });
    }
    void VerifyResources(std::function<void(int, int64_t)>, std::function<void(const std::string&, bool)>,
                         std::function<void(bool)> complete) override
    {
        asked += ", verify";
        Later([complete] { complete(true); });
    }
    void CheckResources(std::function<void(const CheckResult&)> complete) override
    {
        asked += ", check";
        Later([this, complete] { complete(missing); });
    }
    // Unlike the others this gives no answer. It keeps the callbacks, and the test plays the
    // download step by step through them.
    void UpdateResources(const Progress& progress, std::function<void(bool)> complete) override
    {
        asked += ", update";
        download = progress;
        downloaded = complete;
    }
    double CurrentSpeed() const override { return 2048; }
};

class Updates : public testing::Test
{
protected:
    void Start()
    {
        // The first frame has to come before the mode is set, because it binds
        // GameEntry::Resource. The half second then lets the chain of answers run through.
        driver.Frames(1);
        GameEntry::Resource->SetMode(framework::ResourceComponent::Mode::Updatable);
        driver.Wait(0.5);
    }

    // Members are destroyed in reverse, so the server goes, and clears Current, before the driver
    // does.
    Driver driver;
    Server server;
};

TEST_F(Updates, ACurrentBuildGoesStraightOn)
{
    // The raw string keeps the backslashes for JSON, which turns four into two and two into one.
    // The game then has to make slashes of them.
    server.version = R"({"UpdatePrefixUri": "http:\\\\content\\1"})";
    Start();
    // Neither a list nor an update is asked for, as the list is not old and nothing is missing.
    EXPECT_EQ(server.asked, "from http://content/1, verify, check");
    driver.Until("StartBtn", 5);
}

TEST_F(Updates, MissingContentIsFetchedWithItsProgress)
{
    server.version = R"({"VersionListLength": 12})";
    server.listIsOld = true;
    server.missing.updateCount = 2;
    server.missing.totalCompressedLength = 3072;
    Start();
    // The answer names no address, hence the empty one after "from"; its length of 12 is handed on
    // to the list.
    EXPECT_EQ(server.asked, "from , list of 12, verify, check, update");

    const auto shows = [&](float progress, const char* text) {
        EXPECT_FLOAT_EQ(driver.Find("m_ProgressSlider")->Get<engine::Slider>()->Value(), progress);
        driver.Expect("m_DescriptionText", text);
    };
    server.download.started("maps");
    // 768 of 3072 bytes make 0.25. The speed is the 2048 bytes that CurrentSpeed answers.
    server.download.changed("maps", 768);
    shows(0.25f, "0 of 2 files, 768 Bytes of 3.00 KB, 2.00 KB per second");
    // A failed try gives back the bytes it had counted, so the slider returns to 0 until the file
    // starts anew.
    server.download.failed("maps", "there", 1, 3, "the line broke");
    shows(0, "0 of 2 files, 0 Bytes of 3.00 KB, 2.00 KB per second");
    server.download.started("maps");
    // Progress counts the compressed size: 1536 of 3072 makes 0.5, and the 4000 do not enter it.
    server.download.succeeded("maps", 4000, 1536);
    shows(0.5f, "1 of 2 files, 1.50 KB of 3.00 KB, 2.00 KB per second");
    // Only this callback lets the start go on, although one of the two files was never reported;
    // the progress screen has to vanish with it.
    server.downloaded(true);
    driver.Until("StartBtn", 5);
    EXPECT_EQ(driver.Find("m_DescriptionText"), nullptr);
}

TEST_F(Updates, AnOutdatedBuildOrANonsensicalAnswerGoesNoFurther)
{
    driver.Allow("Parse VersionInfo failure.");
    // A forced update, a number that is a word, and an answer that is no JSON: each must stop the
    // start at the version check, before the server is told even an address.
    for (const char* version : {R"({"ForceUpdateGame": true})", R"({"InternalGameVersion": "many"})", "no answer"}) {
        server.version = version;
        // The notes only grow, so each round has to begin with empty ones.
        server.asked.clear();
        Start();
        EXPECT_TRUE(GameEntry::Procedure->Is<ProcedureCheckVersion>()) << version;
        EXPECT_EQ(server.asked, "") << version;
        framework::Framework::Restart();
        driver.Frames(1);
    }
}

} // namespace
} // namespace Corvane

/*
 * Tries the copy of its data that an account keeps on the server: a set of members, replaced as a
 * whole by PUT, changed one by one by PATCH and read whole or singly. Two rules work together
 * here. Write numbers, counted for each session, keep a late write from undoing a newer one, and
 * ownership keeps a device from overwriting what it has not seen. A late write is still answered
 * with 200, while a missing right to write gives 412, so the tests look at both the status and the
 * copy afterwards.
 */
#include "server/ServerTest.h"

namespace
{

class CloudCopy : public ServerTest
{
protected:
    // ServerTest is constructed before the members here, and GoogleTest calls SetUp only after
    // this constructor, so m_Server has to exist by the time ServerTest's own constructor is done.
    CloudCopy() { m_Client.CreateAccount("a@example.org"); }

    Client m_Client{m_Server->Address()};
};

TEST_F(CloudCopy, MembersKeepTheirText)
{
    // Values that change if they are parsed and written again: 1000.0 could lose its fraction, and
    // 9007199254740993 is 2^53 + 1, which a double would turn into ...992. The brackets and quotes
    // inside the string must not end the member early.
    const std::string copy = R"({"SettingCoins":1000.0,"SettingDiamonds":9007199254740993,"a":{"x":[1,{"y":"}\"]"}]},)"
                             R"("b":"\u0000 战 \\","c":true,"d":7,"e":1e3,"f":{},"g":[]})";
    EXPECT_EQ(m_Client.Write("PUT", copy, 1).status, 200);
    EXPECT_EQ(m_Client.Read().body, copy);
    EXPECT_EQ(m_Client.Read("SettingCoins").body, "1000.0");
    EXPECT_EQ(m_Client.Read("SettingTrophy").status, 404);

    // A null removes the member, while an empty string is a value and stays. The spaces around
    // members are not part of their text.
    EXPECT_EQ(m_Client.Write("PATCH", R"( { "c" : false , "d" : null, "h":"" } )", 2).status, 200);
    EXPECT_EQ(m_Client.Read("c").body, "false");
    EXPECT_EQ(m_Client.Read("d").status, 404);
    EXPECT_EQ(m_Client.Read("h").body, R"("")");

    Restart();
    // A new client that takes over the session and goes on with its numbers, which shows that
    // sessions outlive a restart as well.
    Client again(m_Server->Address());
    again.userId = m_Client.userId;
    again.session = m_Client.session;
    EXPECT_EQ(again.Read("SettingDiamonds").body, "9007199254740993");
    EXPECT_EQ(again.Write("PUT", "{ }", 3).status, 200);
    EXPECT_EQ(again.Read().status, 404) << "an empty copy is none";
}

TEST_F(CloudCopy, LateWritesChangeNothingNewer)
{
    Client other(m_Server->Address());
    other.OpenSession(other.SignIn("a@example.org", "a good password"));

    // Device, method, what it writes, its number, and the copy afterwards.
    const struct
    {
        Client& device;
        const char *method, *write;
        long long number;
        const char* copy;
    } writes[] = {
        {m_Client, "PUT", R"({"a":1,"b":1,"c":1})", 10, R"({"a":1,"b":1,"c":1})"},
        {m_Client, "PATCH", R"({"a":12})", 12, R"({"a":12,"b":1,"c":1})"},
        {m_Client, "PATCH", R"({"a":11,"b":11})", 11, R"({"a":12,"b":11,"c":1})"}, // a was late
        {m_Client, "PATCH", R"({"c":9})", 9, R"({"a":12,"b":11,"c":1})"},          // sent before the whole copy
        {other, "PATCH", R"({"a":1001,"c":1001})", 1,
         R"({"a":1001,"b":11,"c":1001})"}, // each session counts for itself
        {m_Client, "PATCH", R"({"a":11})", 11, R"({"a":1001,"b":11,"c":1001})"},
        {m_Client, "PATCH", R"({"d":20})", 20, R"({"a":1001,"b":11,"c":1001,"d":20})"},
        {m_Client, "PATCH", R"({"b":null})", 21, R"({"a":1001,"c":1001,"d":20})"},
        {m_Client, "PUT", R"({"b":15,"d":15,"e":15})", 15, R"({"d":20,"e":15})"}, // b and d are newer, gone or not
        {m_Client, "PATCH", R"({"a":14})", 14, R"({"d":20,"e":15})"},             // removed since
        {m_Client, "PUT", R"({"f":1})", 10, R"({"d":20,"e":15})"},
        {m_Client, "PUT", R"({"f":30})", 30, R"({"f":30})"},
        {m_Client, "PATCH", R"({"d":22})", 22, R"({"f":30})"},
    };
    for (const auto& write : writes) {
        // Reading the whole copy makes this device its owner; without that, a change of device
        // would be answered with 412 before the numbers mattered.
        write.device.Read(); // and the copy is his
        EXPECT_EQ(write.device.Write(write.method, write.write, write.number).status, 200);
        EXPECT_EQ(write.device.Read().body, write.copy) << write.method << " " << write.write << " " << write.number;
    }
}

// PATCH needs the ownership, which comes with writing a whole copy or reading one. PUT is also
// allowed to a session that has looked at the copy, even at one member, since its last change.
TEST_F(CloudCopy, NobodyOverwritesWhatHeHasNotSeen)
{
    constexpr int Yes = 200, No = 412;
    Client tablet(m_Server->Address());
    tablet.OpenSession(tablet.SignIn("a@example.org", "a good password"));
    // Shared by both devices and raised with each write, so no write here is ever late.
    long long number = 0;
    const auto replaces = [&](Client& device) { return device.Write("PUT", R"({"a":1,"b":1})", ++number).status; };
    const auto updates = [&](Client& device) { return device.Write("PATCH", R"({"a":2})", ++number).status; };

    EXPECT_EQ(tablet.Read("a").status, 404);
    EXPECT_EQ(replaces(m_Client), Yes) << "there was none";
    EXPECT_EQ(replaces(tablet), No) << "there was none when he looked";
    EXPECT_EQ(updates(tablet), No);
    EXPECT_EQ(updates(m_Client), Yes);

    EXPECT_EQ(tablet.Read("a").body, "2");
    EXPECT_EQ(updates(tablet), No) << "he hasn't taken it";
    // Writes the value that is already there, and still counts as a change, unlike the empty PATCH
    // below.
    EXPECT_EQ(updates(m_Client), Yes);
    EXPECT_EQ(replaces(tablet), No) << "it has changed since he looked";
    tablet.Read("b");
    EXPECT_EQ(m_Client.Write("PATCH", "{}", ++number).status, Yes) << "that is no change";
    EXPECT_EQ(replaces(tablet), Yes);
    EXPECT_EQ(updates(tablet), Yes);
    EXPECT_EQ(updates(m_Client), No);
    EXPECT_EQ(m_Client.Read().body, R"({"a":2,"b":1})");
    EXPECT_EQ(updates(tablet), No) << "fetched whole by another";
    EXPECT_EQ(updates(m_Client), Yes);

    // Who signs out leaves a copy that is still his.
    m_Client.Send("DELETE", "/session", "", {{"Authorization", "Bearer " + m_Client.session}});
    // Signing out does not hand the copy to the tablet, which has to fetch it whole before it may
    // write again.
    EXPECT_EQ(updates(tablet), No);
    EXPECT_EQ(replaces(tablet), No);
    EXPECT_EQ(tablet.Read().status, 200);
    EXPECT_EQ(updates(tablet), Yes);
}

TEST_F(CloudCopy, AnOlderDatabaseTakesNoChanges)
{
    // Sets the headers itself, so that the test can choose the number of the last write whose
    // answer the device claims to have received.
    const auto write = [this](const char* method, const char* copy, long long number, const char* confirmed) {
        return m_Client
            .Send(method, "/users/" + m_Client.userId, copy,
                  {{"Authorization", "Bearer " + m_Client.session},
                   {"X-Write-Number", std::to_string(number)},
                   {"X-Confirmed-Write", confirmed}})
            .status;
    };
    m_Client.Write("PUT", R"({"a":1})", 5);
    m_Client.Write("PATCH", R"({"a":2})", 6);
    EXPECT_EQ(write("PATCH", R"({"a":3})", 8, "6"), 200);
    EXPECT_EQ(write("PATCH", R"({"a":1})", 7, "6"), 200) << "which was late";
    EXPECT_EQ(write("PATCH", "{}", 11, "8"), 200);
    // The last write that changed anything was 8, so a device that has had an answer to 10 knows
    // more than this database, and its single changes could land on an old copy.
    EXPECT_EQ(write("PATCH", "{}", 11, "10"), 410) << "10 was answered before the backup came";
    EXPECT_EQ(write("PATCH", R"({"a":4})", 12, "10"), 410);
    EXPECT_EQ(m_Client.Read("a").body, "3");
    // A PUT is accepted in the same situation, because it brings the whole copy and needs nothing
    // of what is lost. From then on 13 is known and changes are possible again.
    EXPECT_EQ(write("PUT", R"({"a":5})", 13, "10"), 200);
    EXPECT_EQ(write("PATCH", R"({"a":6})", 14, "13"), 200);
    EXPECT_EQ(write("PATCH", "{}", 15, "x"), 400);
}

TEST_F(CloudCopy, CopiesFromBeforeBelongToNobody)
{
    // Makes the database look as if it came from a time without owners. The server is stopped
    // first, so that it does not use the tables while they are dropped.
    const auto forgetOwners = [this] {
        m_Server.reset();
        Rows("DROP TABLE copy_owners; DROP TABLE copy_reads");
        Restart();
    };
    // Makes a new client each time, because the server's address is asked for again after a
    // restart. The count belongs to the lambda, which is why it is mutable, and goes on for both
    // devices.
    auto write = [this, number = 0](Client& device, const char* method) mutable {
        Client now(m_Server->Address());
        now.userId = device.userId;
        now.session = device.session;
        return now.Write(method, R"({"a":1})", ++number).status;
    };
    write(m_Client, "PUT");
    forgetOwners();
    EXPECT_EQ(write(m_Client, "PATCH"), 200);
    EXPECT_EQ(write(m_Client, "PUT"), 200) << "the account's only session";

    forgetOwners();
    Client tablet(m_Server->Address());
    tablet.OpenSession(tablet.SignIn("a@example.org", "a good password"));
    // Without an owner both sessions may change members, and neither becomes the owner by it.
    // Replacing the copy is stricter once there are two sessions: it needs a look first, and then
    // makes the tablet the owner.
    EXPECT_EQ(write(m_Client, "PATCH"), 200);
    EXPECT_EQ(write(tablet, "PATCH"), 200);
    EXPECT_EQ(write(m_Client, "PUT"), 412);
    tablet.Read("a");
    EXPECT_EQ(write(tablet, "PUT"), 200);
    EXPECT_EQ(write(m_Client, "PATCH"), 412);
}

TEST_F(CloudCopy, OnlyItsOwnerReadsAndWrites)
{
    m_Client.Write("PUT", R"({"a":1})", 1);
    Client stranger(m_Server->Address());
    stranger.CreateAccount("b@example.org");
    const std::string own = "/users/" + m_Client.userId;

    // The session and the path are checked whatever the method is, so even methods that have no
    // use here give 401 or 403 and tell a stranger nothing more.
    for (const char* method : {"GET", "PUT", "PATCH", "DELETE", "POST"}) {
        const auto tryAs = [&](const std::string& session, const std::string& path) {
            return m_Client.Send(method, path, R"({"a":2})", {{"Authorization", session}, {"X-Write-Number", "5"}})
                .status;
        };
        EXPECT_EQ(tryAs("", own), 401);
        EXPECT_EQ(tryAs(m_Client.session, own), 401) << "no scheme";
        EXPECT_EQ(tryAs("Bearer ' OR 1=1 --", own), 401);
        EXPECT_EQ(tryAs("Bearer " + stranger.session, own), 403);
        const std::string session = "Bearer " + m_Client.session;
        // The id has to match exactly as it is written; dots and percent signs in the path are not
        // resolved.
        for (const std::string& path :
             {"/users/" + stranger.userId + "/../" + m_Client.userId, std::string("/users/"), std::string("/users//"),
              "/users/%" + m_Client.userId, "/users/" + m_Client.userId + "%00"})
            EXPECT_EQ(tryAs(session, path), 403) << path;
        // Had /%61 been decoded, GET would find the member a and answer 200. The status depends on
        // the method, so only its lower bound is tested.
        for (const char* member : {"/", "/a/b", "/%61", "/..", "/a%00"})
            EXPECT_GE(tryAs(session, own + member), 404) << member;
    }
    // Names with a slash, a dot, a zero or a letter beyond ASCII, and an empty name, are refused,
    // as is anything that is not a valid object. Number 6 is above the 1 used before, so these
    // writes are not just ignored as late.
    for (const char* copy : {R"({"a/b":1})", R"({"":1})", R"({"a.b":1})", R"({"\u0000":1})", R"({"ä":1})", "[1]", "7",
                             "", "{\"a\":}", "{\"a\":\"\xFF\"}"})
        for (const char* method : {"PUT", "PATCH"})
            EXPECT_EQ(m_Client.Write(method, copy, 6).status, 400) << copy;
    EXPECT_EQ(m_Client.Write("PUT", "{}", 0).status, 400) << "each write has a number";
    // Correct JSON, but nested 100,000 deep, which could exhaust the stack of a recursive reader.
    EXPECT_EQ(m_Client.Write("PUT", "{\"a\":" + std::string(100'000, '[') + std::string(100'000, ']') + "}", 7).status,
              400);
    EXPECT_EQ(m_Client.Read().body, R"({"a":1})");
    EXPECT_EQ(stranger.Read().status, 404);
}

} // namespace

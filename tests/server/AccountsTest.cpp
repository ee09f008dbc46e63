/*
 * Tries the server's accounts from outside: signing in, sessions, the limits on wrong passwords,
 * the replacement of a lost password, and what is left in files and log. Signing in takes two
 * steps: an address and a password give an ID token, and the token gives a session, which then
 * reads and writes the account's copy. Time is moved on with Wait rather than slept through, so
 * minutes and years are tried alike. Sessions and failures stay on the server between calls, so
 * the order of steps within a test matters.
 */
#include "server/ServerTest.h"

#include <fstream>
#include <iterator>

namespace
{

constexpr long long Minute = 60;

class Accounts : public ServerTest
{
protected:
    // Gives the whole answer with its status, where Client::SignIn gives only the token, or an
    // empty string if it was refused.
    Client::Answer SignIn(const std::string& email, const std::string& password, bool create = false)
    {
        return m_Client.Send("POST", "/signin",
                             Json{{"email", email}, {"password", password}, {"create", create}}.dump());
    }

    Client m_Client{m_Server->Address()};
};

TEST_F(Accounts, ASessionLeadsToTheSameUserOnEachDevice)
{
    m_Client.CreateAccount("Anna.B@example.org");
    ASSERT_EQ(m_Client.session.size(), 64u);
    EXPECT_EQ(m_Client.email, "anna.b@example.org");

    Client other(m_Server->Address());
    const std::string token = other.SignIn("anna.b@EXAMPLE.org", "a good password");
    const Json opened = other.Send("POST", "/session", Json{{"idToken", token}}.dump()).Record();
    EXPECT_EQ(opened["userId"], m_Client.userId);
    EXPECT_EQ(opened["displayName"], "anna.b");
    EXPECT_NE(opened["session"], m_Client.session);
    EXPECT_EQ(other.Send("POST", "/session", Json{{"idToken", token}}.dump()).status, 401) << "an ID token works once";

    const std::string late = other.SignIn("anna.b@example.org", "a good password");
    // The token is refused as soon as 300 seconds have passed, and this one was never used, so
    // only its age can be the reason.
    Wait(5 * Minute);
    EXPECT_EQ(other.Send("POST", "/session", Json{{"idToken", late}}.dump()).status, 401);
}

TEST_F(Accounts, ASessionEndsWithItsSignOutOrAYearWithoutUse)
{
    m_Client.CreateAccount("a@example.org");
    // Three waits of 200 days make 600, more than a year, so this passes only if each read starts
    // the year again. The 366 days afterwards are too long in one piece.
    for (int i = 0; i < 3; ++i) {
        Wait(200 * server::Day);
        EXPECT_EQ(m_Client.Read().status, 404) << "known, and has no copy";
    }
    Wait(366 * server::Day);
    EXPECT_EQ(m_Client.Read().status, 401);

    m_Client.OpenSession(m_Client.SignIn("a@example.org", "a good password"));
    EXPECT_EQ(m_Client.Read().status, 404);
    // Kept aside so that the same session can be sent twice: the first sign-out ends it, and the
    // second is refused like any unknown session.
    const Client::Headers session{{"Authorization", "Bearer " + m_Client.session}};
    EXPECT_EQ(m_Client.Send("DELETE", "/session", "", session).status, 200);
    EXPECT_EQ(m_Client.Read().status, 401);
    EXPECT_EQ(m_Client.Send("DELETE", "/session", "", session).status, 401);
}

TEST_F(Accounts, NobodyTriesManyPasswords)
{
    m_Client.CreateAccount("a@example.org");
    EXPECT_EQ(SignIn("a@example.org", "another one", true).status, 409);

    const Client::Answer unknown = SignIn("b@example.org", "a good password");
    EXPECT_EQ(unknown.status, 401);
    for (int i = 0; i < 4; ++i) {
        const Client::Answer wrong = SignIn("a@example.org", "a good guess");
        EXPECT_EQ(wrong.status, 401);
        EXPECT_EQ(wrong.body, unknown.body) << "nobody learns who has an account";
    }
    EXPECT_EQ(SignIn("a@example.org", "a good guess").status, 401);
    EXPECT_EQ(SignIn("a@example.org", "a good password").status, 429) << "five failures of this account from here";
    // The failures are in the database, so a restart gives nobody new tries.
    Restart();
    Client here(m_Server->Address()), elsewhere(m_Server->Address(), "", "127.0.0.2");
    EXPECT_EQ(here.SignIn("a@example.org", "a good password"), "");
    EXPECT_NE(elsewhere.SignIn("a@example.org", "a good password"), "");
    here.CreateAccount("c@example.org");
    const auto isOpen = [](Client& client, const char* email) { return client.SignIn(email, "a good password") != ""; };
    EXPECT_TRUE(isOpen(here, "c@example.org")) << "his neighbour's failures";

    for (int i = 0; i < 4; ++i)
        Rows("INSERT INTO failed_sign_ins SELECT who, at FROM failed_sign_ins");
    EXPECT_TRUE(isOpen(here, "c@example.org")) << "96 from here";
    EXPECT_TRUE(isOpen(elsewhere, "a@example.org")) << "80 of this account";
    Rows("INSERT INTO failed_sign_ins SELECT who, at FROM failed_sign_ins");
    EXPECT_FALSE(isOpen(here, "c@example.org"));
    EXPECT_FALSE(isOpen(elsewhere, "a@example.org"));
    EXPECT_TRUE(isOpen(elsewhere, "c@example.org"));
    Wait(15 * Minute);
    EXPECT_TRUE(isOpen(here, "a@example.org"));
}

TEST_F(Accounts, ALostPasswordIsReplaced)
{
    m_Client.CreateAccount("a@example.org");
    Client stranger(m_Server->Address());
    stranger.CreateAccount("b@example.org");
    // A token from before the change, which must not open a session after it.
    const std::string unused = m_Client.SignIn("a@example.org", "a good password");
    for (int i = 0; i < 5; ++i)
        SignIn("a@example.org", "a good guess");

    const std::string password = server::NewPassword(m_Options, "A@example.org");
    EXPECT_EQ(m_Client.Read().status, 401);
    m_Client.OpenSession(unused);
    EXPECT_EQ(m_Client.session, "");
    // Being told 401 and not 429 shows that the five failures are gone, and that the old password
    // is simply wrong now.
    EXPECT_EQ(SignIn("a@example.org", "a good password").status, 401);
    EXPECT_EQ(SignIn("a@example.org", password).status, 200) << "his failures are forgiven";
    EXPECT_EQ(stranger.Read().status, 404) << "still signed in";
    EXPECT_THROW(server::NewPassword(m_Options, "c@example.org"), std::runtime_error);
}

TEST_F(Accounts, MalformedAddressesAndPasswordsAreRefused)
{
    for (const char* email : {"", "a", "@x", "a@", "a@b@c", "a b@c", "a|b@c", "ä@c", "a\n@c"})
        EXPECT_EQ(SignIn(email, "a good password", true).status, 400) << email;
    // Seven characters are too few.
    EXPECT_EQ(SignIn("a@example.org", "short12", true).status, 400);
    EXPECT_EQ(SignIn("a@example.org", "пароль", true).status, 400) << "six letters, though twelve bytes";
    for (const char* body : {"", "[]", "{", R"({"email":7})", "\xFF", "null"})
        EXPECT_EQ(m_Client.Send("POST", "/signin", body).status, 400) << body;
}

TEST_F(Accounts, NoSecretIsKeptOrLogged)
{
    const std::string token = m_Client.SignIn("a@example.org", "a good password", true);
    m_Client.OpenSession(token);
    m_Client.Write("PUT", R"({"a":1})", 1);
    const std::string access = m_Client.TokenOf("install-id");
    m_Client.Submit("install-id", 5);
    // The server ends first, so that the files are read in their final state.
    m_Server.reset();

    std::string kept = Logged();
    for (const auto& file : std::filesystem::directory_iterator(m_Folder)) {
        std::ifstream stream(file.path(), std::ios::binary);
        kept.append(std::istreambuf_iterator<char>(stream), {});
    }
    // Makes sure that the search looks at real content; with nothing collected, the checks below
    // would pass for no reason.
    ASSERT_NE(kept.find("a@example.org"), std::string::npos);
    for (const std::string& secret : {std::string("a good password"), token, m_Client.session, access})
        EXPECT_EQ(kept.find(secret), std::string::npos) << secret;
}

} // namespace

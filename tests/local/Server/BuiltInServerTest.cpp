/*
 * Puts requests written as one line of text to the built-in server and compares status and body
 * with patterns. Expect runs a list of them in order against the same server, so an earlier
 * exchange sets the stage for later ones; Ask takes a line apart and SignIn supplies the tokens.
 * The clock is driven by the tests, which lets tokens grow old and makes times in answers
 * predictable. The last two tests turn to the database file itself, once damaged and once
 * impossible to open.
 */
#include "local/Server/BuiltInServer.h"

#include "engine/Core/Log.h"
#include "engine/Journeys/Sight.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/Time/Clock.h"
#include "local/Server/Accounts.h"
#include "local/Server/BuiltInServerSettings.h"
#include "local/Server/Database.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace Local;

namespace {

// A request, "METHOD ADDRESS BODY", and its answer, "STATUS BODY", as a real server has them. A star in an answer
// stands for anything, and ADA in a request for her id.
struct Exchange {
    // The authorization is sent as the whole header value; an empty one sends no header.
    std::string authorization, request, answer;
};

class BuiltInServerTest : public testing::Test {
protected:
    // Goes with the serverKey set below and is what the sign-in and refresh calls send in place of
    // a token.
    const std::string key = "Basic a2V5Og==";

    BuiltInServerTest() {
        // The storage test finds this very time again as update_time, so changing it here means
        // changing it there.
        Clock::DriveBySteps(DateTime(2024, 3, 5, 17, 4, 9));
        builtInServerSettings->serverKey = "key";
        builtInServerSettings->httpKey = "http";
    }

    static HttpResponse Ask(const std::string& authorization, const std::string& line) {
        // The line is cut at its first two spaces, so a body may hold spaces but an address may
        // not. "POST /x {}" gives url 5 and body 7, hence "POST", "/x" and "{}". Without a second
        // space, find gives npos, min turns that into the length of the line, and no body is set.
        const size_t url = line.find(' ') + 1, body = std::min(line.find(' ', url), line.size());
        HttpRequest request{line.substr(0, url - 1), line.substr(url, body - url)};
        if (body < line.size()) request.body = line.substr(body + 1);
        if (!authorization.empty()) request.headers.emplace_back("Authorization", authorization);
        return BuiltInServer::Running().Answer(request);
    }
    // Name and device id both follow from the name given, so a second call with the same name
    // reaches the same account. The prefix alone has ten bytes, the least that the server takes
    // for a device id. The second argument picks the field of the answer to return, "token" or
    // "refresh_token".
    std::string SignIn(const std::string& name, const char* token = "token") {
        const std::string request = "POST /v2/account/authenticate/device?username=" + name +
                                    R"( {"id":"device-of-)" + name + R"("})";
        return Json::Parse(Ask(key, request).body)[token].AsText();
    }
    void Expect(const std::vector<Exchange>& exchanges) {
        // This signs ada in even where a test has not, so her account exists before the first
        // exchange.
        const std::string ada =
            Json::Parse(Ask("Bearer " + SignIn("ada"), "GET /v2/account").body)["user"]["id"].AsText();
        // Each exchange is copied, since the id is written into its request. Only the first ADA of
        // a request is replaced.
        for (auto [authorization, request, answer] : exchanges) {
            if (const size_t at = request.find("ADA"); at != request.npos) request.replace(at, 3, ada);
            const HttpResponse response = Ask(authorization, request);
            // The message is cut to 200 characters because one storage request carries more than
            // 262,144.
            EXPECT_PRED2(Sight::Matches, std::to_string(response.status) + " " + response.body, answer)
                << request.substr(0, 200);
        }
    }
};

}

TEST_F(BuiltInServerTest, ChecksEveryKeyAndToken) {
    const std::string old = SignIn("ada"), refresh = SignIn("ada", "refresh_token");
    // After 61 seconds the first access token must be refused, while the refresh token of the same
    // age still works.
    Clock::SetUtcNow(Clock::UtcNow().AddSeconds(61));
    const std::string ada = SignIn("ada"), bob = SignIn("bob");
    // Ada's token with its last part, after the final dot, taken from bob's. Both halves are
    // genuine, but they don't belong together.
    const std::string forged = ada.substr(0, ada.rfind('.')) + bob.substr(bob.rfind('.'));
    const std::string invalid = R"(401 {"code":16,"message":"Auth token invalid"})";
    // The order matters. The call with create=false must come before the one that creates an
    // account for the same device, or it would find one. Bob is deleted after the exchanges that
    // need him, and his token, valid until then, is refused right afterwards. Access and refresh
    // tokens must not serve in each other's place. The RPC calls use the httpKey of the fixture,
    // and their body has to be a JSON string: {} is refused where "" is accepted.
    Expect({
        {"", "GET /healthcheck", "200 {}"},
        {"", "GET /v2/nothing", R"(404 {"code":5,"message":"Not Found"})"},
        {"", "POST /v2/account/authenticate/device {}", R"(401 {"code":16,"message":"Server key required"})"},
        {"Basic a2V6Og==", "POST /v2/account/authenticate/device {}",
         R"(401 {"code":16,"message":"Server key invalid"})"},
        {key, R"(POST /v2/account/authenticate/device {"id":"short"})",
         R"(400 {"code":3,"message":"Device ID invalid, must be 10-128 bytes."})"},
        {key, R"(POST /v2/account/authenticate/device?create=false {"id":"0123456789"})",
         R"(404 {"code":5,"message":"User account not found."})"},
        {key, R"(POST /v2/account/authenticate/device?username=a%07 {"id":"0123456789"})",
         R"(400 {"code":3,"message":"Username invalid, no spaces or control characters allowed."})"},
        {key, R"(POST /v2/account/authenticate/device {"id":"0123456789"})",
         R"(200 {"created":true,"token":"*","refresh_token":"*"})"},
        {key, R"(POST /v2/account/authenticate/apple {"token":"x"})",
         R"(401 {"code":16,"message":"Could not authenticate Apple profile."})"},
        {key, R"(POST /v2/account/session/refresh {"token":")" + refresh + "\"}",
         R"(200 {"token":"*","refresh_token":"*"})"},
        {key, R"(POST /v2/account/session/refresh {"token":")" + ada + "\"}",
         R"(401 {"code":16,"message":"Refresh token invalid or expired."})"},
        {"", "GET /v2/account", R"(401 {"code":16,"message":"Auth token required"})"},
        {"Bearer " + old, "GET /v2/account", invalid},
        {"Bearer " + refresh, "GET /v2/account", invalid},
        {"Bearer " + forged, "GET /v2/account", invalid},
        {"Bearer " + bob, R"(PUT /v2/account {"username":"ada"})",
         R"(400 {"code":3,"message":"Username is already in use."})"},
        {"Bearer " + bob, "PUT /v2/account {", R"(400 {"code":3,*)"},
        {"Bearer " + bob, R"(POST /v2/account/link/device {"id":"device-of-ada"})", R"(409 {"code":6,*)"},
        {"Bearer " + bob, R"(POST /v2/account/unlink/device {"id":"device-of-bob"})", R"(403 {"code":7,*)"},
        {"Bearer " + bob, "DELETE /v2/account", "200 {}"},
        {"Bearer " + bob, "DELETE /v2/account", invalid},
        {"", "GET /v2/rpc/healthcheck", R"(401 {"code":16,"message":"Auth token or HTTP key required"})"},
        {"", "GET /v2/rpc/healthcheck?http_key=key", R"(401 {"code":16,"message":"HTTP key invalid"})"},
        {"", "GET /v2/rpc/nothing?http_key=http", R"(404 {"code":5,"message":"RPC function not found"})"},
        {"", "POST /v2/rpc/under_age_incr?http_key=http {}",
         R"(400 {"code":3,"message":"json: cannot unmarshal*)"},
        {"", R"(POST /v2/rpc/under_age_incr?http_key=http "")", R"(200 {"payload":""})"},
    });
}

TEST_F(BuiltInServerTest, ShowsAnIdentityToItsOwnerAlone) {
    const auto signIn = [this] {
        return "Bearer " +
               Json::Parse(Ask(key, R"(POST /v2/account/authenticate/facebook {"token":")" +
                                        Accounts::PracticeToken(AuthTypes::FACEBOOK, "eve-1") + "\"}")
                               .body)["token"]
                   .AsText();
    };
    const Json own = Json::Parse(Ask(signIn(), "GET /v2/account").body)["user"];
    const std::string identity = own["facebook_id"].AsText();
    // An empty identity would be found in any text and make the last expectation fail for the
    // wrong reason.
    EXPECT_NE(identity, "");
    const HttpResponse seen = Ask("Bearer " + SignIn("bob"), "GET /v2/user?ids=" + own["id"].AsText());
    // Shows that bob's answer does contain this user; otherwise an empty answer would pass the
    // next line as well.
    EXPECT_NE(seen.body.find(own["username"].AsText()), seen.body.npos);
    EXPECT_EQ(seen.body.find(identity), seen.body.npos);
}

TEST_F(BuiltInServerTest, KeepsObjectsByVersionAndPermission) {
    const std::string ada = "Bearer " + SignIn("ada"), bob = "Bearer " + SignIn("bob");
    // Closes the object and the list itself, so the text passed in may end one object and open
    // another, as the write of two objects below does.
    const auto write = [](const std::string& rest) {
        return R"(PUT /v2/storage {"objects":[{"collection":"c",)" + rest + "}]}";
    };
    // The owner has to be named: the same read without a user_id finds nothing, even for ada
    // herself.
    const std::string read =
        R"(POST /v2/storage {"object_ids":[{"collection":"c","key":"k","user_id":"ADA"}]})";
    const std::string conflict =
        R"(400 {"code":3,"message":"Storage write rejected - version check failed."})";
    // Version "v" fails because nothing is stored yet; "*" writes only where there is no object,
    // so it works once and then fails; an empty version writes over what is there. The value comes
    // back with its keys sorted and spaces added, but the comma inside "x,y" stays as it was. A
    // batch succeeds or fails whole: the bad version of k keeps "new" from being written, so the
    // delete naming both fails and k is still listed. At last permission_read 2 opens the object
    // to bob, and permission_write 0 closes it even to ada.
    Expect({
        {ada, write(R"("key":"k","value":"{}","version":"v")"), conflict},
        {ada, write(R"("key":"k","value":"{}","version":"*")"),
         R"(200 {"acks":[{"collection":"c","key":"k","user_id":"*","version":"99914b932bd37a50b983c5e7c90ae93b",*}]})"},
        {ada, write(R"("key":"k","value":"{}","version":"*")"), conflict},
        {ada, write(R"("key":"k","value":"{\"bb\":\"x,y\",\"a\":[2,1]}","version":"")"), "200 *"},
        {ada, read,
         R"(200 {"objects":[{*"value":"{\"a\": [2, 1], \"bb\": \"x,y\"}",*"update_time":"2024-03-05T17:04:09Z"}]})"},
        {bob, read, "200 {}"},
        {ada, R"(POST /v2/storage {"object_ids":[{"collection":"c","key":"k"}]})", "200 {}"},
        {ada, write(R"("key":"k","value":"[]")"),
         R"(400 {"code":3,"message":"Value must be a JSON object."})"},
        {ada, write(R"("key":"k","value":")" + std::string(262'144, ' ') + "{}\""),
         R"(400 {"code":3,"message":"http: request body too large"})"},
        {ada, write(R"("key":"new","value":"{}"},{"collection":"c","key":"k","value":"{}","version":"v")"),
         conflict},
        {ada,
         R"(PUT /v2/storage/delete {"object_ids":[{"collection":"c","key":"k"},{"collection":"c","key":"new"}]})",
         R"(400 {"code":3,"message":"Storage delete rejected - not found, version check failed, or permission denied."})"},
        {ada, "GET /v2/storage/c/ADA?limit=10", R"(200 {"objects":[{"collection":"c","key":"k",*Z"}]})"},
        {ada, "GET /v2/storage/c/ADA?limit=101",
         R"(400 {"code":3,"message":"Invalid limit - limit must be between 1 and 100."})"},
        {ada, write(R"("key":"k","value":"{}","permission_read":2,"permission_write":0)"), "200 *"},
        {bob, read, R"(200 {"objects":[{*"permission_read":2,"create_time"*)"},
        {ada, write(R"("key":"k","value":"{}")"),
         R"(400 {"code":3,"message":"Storage write rejected - permission denied."})"},
    });
}

TEST_F(BuiltInServerTest, ScoresByEachOperator) {
    const std::string ada = "Bearer " + SignIn("ada"), write = "POST /v2/leaderboard/squad_points ";
    // Each score builds on the one before: 5000000000, too large for 32 bits, is set down to 7,
    // and operator 3 with 3 makes it 10. After operator 4 with 11 the answer has no score between
    // username and num_score. Scores are accepted as text or number, and operators by name or
    // number. Once ada has a display name, her record shows it as the username.
    Expect({
        {ada, "GET /v2/leaderboard/squad_points/owner/ADA?limit=1", "200 {}"},
        {ada, write + R"({"score":"5000000000"})",
         R"(200 {*"username":"ada","score":"5000000000",*"rank":"1",*})"},
        {ada, write + R"({"score":7,"operator":"SET"})", R"(200 {*"score":"7",*})"},
        {ada, write + R"({"score":"3","operator":3})", R"(200 {*"score":"10",*})"},
        {ada, write + R"({"score":"11","operator":4})", R"(200 {*"username":"ada","num_score":*})"},
        {ada, write + R"({"score":"-1"})",
         R"(500 {"code":13,"message":"Error writing score to leaderboard."})"},
        {ada, "GET /v2/leaderboard/squad_points?limit=1&owner_ids=ADA",
         R"(200 {"records":[{*"rank":"1",*}],"owner_records":[{*"ada"*}],"rank_count":"*"})"},
        {ada, R"(PUT /v2/account {"display_name":"The Countess"})", "200 {}"},
        {ada, "GET /v2/leaderboard/squad_points/owner/ADA?limit=1",
         R"(200 {"records":[{*"username":"The Countess",*)"},
    });
}

// Who looks at a few posts a day is always shown the oldest ones, whose time is nearly over.
TEST_F(BuiltInServerTest, APostCanBeLikedThatStoodOnTheScreenOverTheWeekend) {
    // An RPC takes its JSON wrapped in a JSON string, so the body is turned to text twice:
    // {"limit":9} is sent as "{\"limit\":9}". The payload comes back wrapped likewise, hence the
    // two calls of Parse below. Signing in at every call is needed because the clock moves on by
    // days, and a token is refused after little more than a minute.
    const auto call = [this](const std::string& name, const std::string& function, const Json& body) {
        return Ask("Bearer " + SignIn(name), "POST /v2/rpc/" + function + " " + Json(body.ToText()).ToText());
    };
    Json page, cursor;
    // Each day goes on from the cursor of the day before; the first one is still an empty Json.
    // Page keeps the posts of the last day.
    for (int day = 0; day < 14; day++) {
        Clock::SetUtcNow(Clock::UtcNow().AddDays(1));
        page = Json::Parse(
            Json::Parse(call("ada", "player_feed_list", Wire::ObjectOf({{"limit", 9}, {"cursor", cursor}}))
                            .body)["payload"]
                .AsText());
        cursor = page["cursor"];
    }
    Clock::SetUtcNow(Clock::UtcNow().AddDays(3));
    // Another player's look at the feed, three days later, must not take away the posts that ada
    // still has before her.
    call("bob", "player_feed_list", Wire::ObjectOf({{"limit", 9}}));
    // An empty page would let the loop below pass without one like.
    ASSERT_EQ(page["posts"].Items().size(), 9u);
    for (const Json& post : page["posts"].Items())
        EXPECT_EQ(call("ada", "player_feed_like", Wire::ObjectOf({{"id", post["id"]}})).status, 200);
}

TEST_F(BuiltInServerTest, BeginsAnewBesideADamagedFile) {
    const ScratchProfile profile;
    const std::string file = profile.Folder() + "/server.db";
    const char* const schema = "CREATE TABLE IF NOT EXISTS names (name TEXT)";
    // The first round spoils bytes 0 to 4095, the second 4096 to 8191. Both use the same file, so
    // the second also shows that the one begun anew can be written to and opened again.
    for (const size_t damagedPage : {0, 1}) {
        // The database is a temporary that ends with this statement, before its file is
        // overwritten.
        Database(file, schema).Run("INSERT INTO names VALUES ('ada')");
        PrivateFile::Write(file, PrivateFile::Read(file)->replace(damagedPage * 4096, 4096, 4096, 'x'));
        // Begins after the damage is done, so the single line expected comes from opening the
        // file.
        const LogCapture log;
        EXPECT_TRUE(Database(file, schema).All("SELECT name FROM names").empty());
        ASSERT_EQ(log.Lines().size(), 1u);
        EXPECT_TRUE(log.Lines()[0].text.starts_with("The built-in server's file is damaged"));
    }
}

TEST_F(BuiltInServerTest, IsAwayWhileItsFileCannotBeOpened) {
    const ScratchProfile profile;
    const LogCapture log;
    // Sets the server's setting and the local name in one go; it has to come before the first
    // request, which makes the server open the file.
    const std::string file = builtInServerSettings->file = profile.Folder() + "/server.db";
    std::filesystem::create_directory(file + "-wal"); // in its way, as a full disk would be
    // Even the health check, which needs no key, must answer 503. Three failures may leave only
    // one line in the log.
    for (int i = 0; i < 3; i++) EXPECT_EQ(Ask("", "GET /healthcheck").status, 503);
    EXPECT_EQ(log.Lines().size(), 1u);
    std::filesystem::remove(file + "-wal");
    // With the obstacle gone the next request must succeed, without anything being restarted.
    EXPECT_FALSE(SignIn("ada").empty());
}

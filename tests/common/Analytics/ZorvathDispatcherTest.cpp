/*
 * Runs a dispatcher against a local recording server and checks how events are signed, batched,
 * cached and sent again. Logged events wait in a pending list, go out alone to one address or
 * together to another, and leave the list when the answer accepts them or refuses them for good.
 * The fixture steps the world until an answer is counted. A simulated kill replaces server and
 * dispatcher, so pending events carry over by the cache file alone.
 */
#include "common/Analytics/Zorvath/ZorvathDispatcher.h"

#include "common/Analytics/Zorvath/ZorvathEvents.h"
#include "common/Analytics/Zorvath/ZorvathRequest.h"
#include "engine/Net/Url.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/UserFiles.h"
#include "engine/Text/Digest.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/ZorvathGlobalDispatcherConfig.h"
#include "tests/engine/Net/Network.h"
#include "tests/engine/Store/ProfileFixture.h"

using namespace Common;

namespace {

constexpr const char* CacheFile = "Cache/cachedZorvathEvents.json";
// Status 200 is not enough: the body must report success too, as the cases further down show.
const HttpResponse Accepted{200, R"({"success": 1, "serverTime": "5"})"};

class ZorvathDispatcherTest : public ProfileFixture {
protected:
    ZorvathDispatcherTest() { Start(); }
    // The world goes first, while the server and the counter that the response handler writes to
    // still exist.
    ~ZorvathDispatcherTest() override { World::Shutdown(); }

    void Start() {
        // This is 1700000000 seconds after 1970 in UTC; the 999 milliseconds show that the
        // timestamp is cut, not rounded.
        Clock::DriveBySteps(DateTime(2023, 11, 14, 22, 13, 20, 999));
        server.emplace().answer = Accepted;
        const auto user = std::make_shared<ZorvathUserDataBase>();
        user->id = "me";
        dispatcher = SceneObject::Create("Analytics")->AddComponent<ZorvathDispatcher>();
        dispatcher->Initialize({server->listener.Address() + "/one", server->listener.Address() + "/many",
                                "app1", "secret", 2, 1e6f, "Cache"},
                               user);
        dispatcher->ResponseReceived.Add([this](const ZorvathResponse&) { answers++; });
    }
    // Nobody is told that the run ends.
    void Kill() {
        dispatcher->Owner().Destroy();
        World::Shutdown();
        StartRun();
        Start();
    }
    void Report(std::string_view name) {
        const auto event = std::make_shared<ActionEvent>();
        event->Initialize(name, "", "", "");
        dispatcher->LogEvent(event);
    }
    // Waits for one answer more than there was at the call, then reads the fields of the newest
    // request, which need not hold the events that were logged last.
    ZorvathTable Answered() {
        const int before = answers;
        EXPECT_TRUE(StepUntilReceived([&] { return answers > before; }));
        const Url::Pairs fields = Url::ParseQuery(server->requests.back().body);
        return {fields.begin(), fields.end()};
    }
    ZorvathTable Push() {
        dispatcher->SendPendingEvents(false);
        return Answered();
    }

    LogCapture log;
    std::optional<RecordingServer> server;
    Ref<ZorvathDispatcher> dispatcher;
    int answers = 0;
};

}

TEST_F(ZorvathDispatcherTest, OneEventIsPostedAsASignedForm) {
    const auto event = std::make_shared<TutorialEvent>();
    // Form encodings differ on these characters: here a space becomes +, ~ becomes %7E and é its
    // two UTF-8 bytes.
    event->Initialize("a b~(é)", "", 2, QuestProgressionState::Beginning);
    dispatcher->LogEvent(event);
    ZorvathTable form = Push();

    EXPECT_EQ(server->requests[0].url, "/one");
    EXPECT_EQ(server->requests[0].Header("Content-Type"), "application/x-www-form-urlencoded");
    EXPECT_EQ(form["name"], "a b~(é)");
    // The fields go in by name order and encoded, empty ones too. The uuid and version are taken
    // from the form as they are not fixed. The secret serves twice, as key and as the end of the
    // text.
    const std::string signedText =
        "app=app1&assetVersion=&balanceVersion=0&detailedName=&direction=1&event=tutorial&level=0&"
        "levelVersion=0"
        "&name=a+b%7E%28%C3%A9%29&platform=Linux&step=2&timestamp=1700000000&userId=me&uuid=" +
        form["uuid"] + "&version=" + form["version"];
    EXPECT_EQ(form["signature"], HmacSha1Base64("secret", signedText + "secret"));
    EXPECT_TRUE(dispatcher->GetPendingEvents().empty());
}

TEST_F(ZorvathDispatcherTest, ThePushSendsAllAndTheRoutineABatchAtMost) {
    for (const char* name : {"a", "b\"\\", "c"}) Report(name);
    // A push ignores the limit of 2 and takes all three. While it is under way the second push
    // starts nothing, so "late" stays behind and the answer is the first one's.
    dispatcher->SendPendingEvents(false);
    Report("late");
    ZorvathTable form = Push(); // which must wait its turn

    ASSERT_EQ(server->requests.size(), 1u);
    EXPECT_EQ(server->requests[0].url, "/many");
    EXPECT_EQ(form.size(), 5u);
    const Json events = Json::Parse(form["events"]);
    ASSERT_EQ(events.Size(), 3u);
    EXPECT_EQ(events.Items()[1]["name"], Json("b\"\\"));
    EXPECT_NE(events.Items()[0]["signature"], events.Items()[2]["signature"]);
    EXPECT_EQ(form["events"].find(DeviceId::Get()), std::string::npos);
    EXPECT_EQ(dispatcher->GetPendingEvents().size(), 1u);

    for (const char* name : {"d", "e"}) Report(name);
    // "late", "d" and "e" are waiting now; the routine takes two and leaves one.
    dispatcher->Initialize({"", server->listener.Address(), "", "", 2, 1e6f, "Cache"},
                           nullptr); // begins a cycle
    EXPECT_EQ(Json::Parse(Answered()["events"]).Size(), 2u);
    EXPECT_EQ(dispatcher->GetPendingEvents().size(), 1u);
}

TEST_F(ZorvathDispatcherTest, HundredsThatHaveGatheredGoInSeveralRequests) {
    for (int number = 0; number < 250; number++) Report(std::to_string(number));
    // Even a push holds at most 200 events; the remaining 50 follow in order, from "200" on.
    EXPECT_EQ(Json::Parse(Push()["events"]).Size(), 200u);
    const Json rest = Json::Parse(Push()["events"]);
    ASSERT_EQ(rest.Size(), 50u);
    EXPECT_EQ(rest.Items()[0]["name"], Json("200"));
}

TEST_F(ZorvathDispatcherTest, EventsStayUntilTheyAreTakenOrRefusedForGood) {
    // True means that the event stays for another try. A 500, a default response and a 200 without
    // a readable success keep it; 400 and 401 drop it. The 500 with "400" in its text shows that
    // the status decides, not the body.
    const std::pair<HttpResponse, bool> cases[] = {{{500, "error 400"}, true},
                                                   {{200, ""}, true},
                                                   {{200, "{401"}, true},
                                                   {{200, R"({"success": "0"})"}, true},
                                                   {{}, true},
                                                   {{400}, false},
                                                   {{401}, false},
                                                   {Accepted, false}};
    for (const auto& [answer, stays] : cases) {
        // Otherwise an event kept by the case before would make this a batch of two.
        dispatcher->DebugClearPendingEvents();
        Report("a");
        server->answer = answer;
        const ZorvathTable first = Push();
        ASSERT_EQ(dispatcher->GetPendingEvents().size(), stays ? 1u : 0u) << answer.status << answer.body;
        // The retry repeats every field, uuid, timestamp and signature included.
        if (stays) EXPECT_EQ(Push(), first);
    }
}

TEST_F(ZorvathDispatcherTest, WhatCouldNotBeSentOutlivesAKill) {
    server->answer = {503};
    Report("a");
    Report("b");
    const ZorvathTable first = Push();
    // Start gives a server that accepts, so this push empties the list and the next kill finds
    // nothing left in the cache.
    Kill();
    EXPECT_EQ(Push(), first);
    Kill();
    EXPECT_TRUE(dispatcher->GetPendingEvents().empty());
}

TEST_F(ZorvathDispatcherTest, ADamagedCacheCostsOnlyWhatIsDamaged) {
    Report("a");
    // Pausing makes the dispatcher write its cache file.
    World::SetPaused(true);
    const std::string good = UserFiles::ReadText(CacheFile).value();
    // Three bad entries, a type that is no event, broken data and a bare number, go before the
    // good one; substr(1) drops its opening bracket so that all form one array.
    UserFiles::WriteText(
        CacheFile, R"([{"Type": "SceneObject", "Data": "{}"}, {"Type": "ActionEvent", "Data": "{"}, 3,)" +
                       good.substr(1));
    Kill();
    EXPECT_EQ(Push()["name"], "a");

    UserFiles::WriteText(CacheFile, "[{");
    Kill();
    EXPECT_TRUE(dispatcher->GetPendingEvents().empty());
    EXPECT_FALSE(UserFiles::Exists(CacheFile));

    const auto heard = std::make_shared<int>();
    ZorvathExternalLogger::AddListener([heard](const std::exception&) { ++*heard; });
    // Valid JSON but no array: the error comes back as text and reaches the listener once.
    UserFiles::WriteText(CacheFile, "7");
    EXPECT_TRUE(dispatcher->DebugPrintCacheFileContents().starts_with("Could not load pending events"));
    EXPECT_EQ(*heard, 1);
}

TEST_F(ZorvathDispatcherTest, ADeveloperCanHoldEventsBackAndListThem) {
    SceneObject* object = SceneObject::Create("Debug");
    // Inactive while the flags are set, so that they are in place when the component wakes.
    object->SetActive(false);
    ZorvathDebugManager* debug = object->AddComponent<ZorvathDebugManager>();
    debug->EnableDebugManager = debug->DisableAllEvents = true;
    object->SetActive(true);

    Report("a");
    dispatcher->SendPendingEvents(false);
    EXPECT_TRUE(
        dispatcher->DebugCacheProcess().starts_with("CACHED FILE CONTENTS:\n[\nType: ActionEvent, Data: {"));
    dispatcher->DebugSerializeProcessOnly();
    dispatcher->DebugSendPendingEvents();
    // Two go out though one was reported, as the debug calls add another. One request in all shows
    // that the ordinary send was held back.
    EXPECT_EQ(Json::Parse(Answered()["events"]).Size(), 2u);
    EXPECT_EQ(server->requests.size(), 1u);
}

TEST_F(ZorvathDispatcherTest, LongTextsAreCutBetweenCharactersAndMissingValuesAreEmpty) {
    const std::string longest(8192, 'x');
    PlayerOutfitsEvent event;
    // 8191 bytes and an emoji of four make 8195, over the limit of 8192. A cut there would split
    // the emoji, so it goes whole and 8191 remain.
    event.Initialize(longest, longest.substr(1) + "😀", "", "", "", "", std::nullopt, 4, "");
    const Json& data = event.GetEventData();
    // Compared inside EXPECT_TRUE, so a failure does not print thousands of characters.
    EXPECT_TRUE(data["summaryId"] == Json(longest));
    EXPECT_TRUE(data["source"] == Json(longest.substr(1)));
    EXPECT_EQ(data["itemLevel"], Json(""));
    EXPECT_THROW(ZorvathBatchEvent().Initialize({}, 0, Json()), ZorvathInvalidEventException);
}

// Returns the base type so that different kinds fit in one table; the values must match that
// kind's Initialize.
template <class Kind, class... Values>
static std::shared_ptr<ZorvathEventBase> Filled(const Values&... values) {
    const auto event = std::make_shared<Kind>();
    event->Initialize(values...);
    return event;
}

TEST_F(ZorvathDispatcherTest, TheRarerKindsOfEventComeThroughTheCache) {
    const std::vector<GachaRewardEntry> rewards = {{"hat", 1}, {"coins", 20}};
    const struct {
        std::shared_ptr<ZorvathEventBase> event;
        const char *name, *key, *value;
    } cases[] = {
        {Filled<AchievementEvent>("first", 5), "achievement", "points", "5"},
        {Filled<CurrencyEvent>(1.5, 3, "coins", CurrencyFlow::Spent, "a", "b", "c", CurrencyCategory::Event,
                               2.5, 4, "d", "e", 1, "f", "g", "h"),
         "currency", "currencyBalanceBase", "2.5"},
        {Filled<DialogSequenceEvent>("intro", 1, 2, 3, 4), "dialogSequence", "totalDialog", "3"},
        {Filled<DownloadPromptEvent>("art", "9 MB"), "downloadPrompt", "size", "9 MB"},
        {Filled<ErrorEvent>("a", "b", "c", "d", "e"), "error", "subtype", "b"},
        {Filled<GachaOpenedEvent>("a", "b", "c", rewards, "d"), "gachaOpened", "reward", "hat,1|coins,20"},
        {Filled<PowerupEvent>("use", "level", "hammer", 2), "action", "subsource", "hammer,2"},
        {Filled<PushNotificationEvent>("a", "b", "c", 7), "pushNotification", "count", "7"},
    };
    // Each push is accepted, so the list is empty again and the next event goes out alone, as a
    // form with its own fields.
    for (const auto& each : cases) {
        dispatcher->LogEvent(each.event);
        dispatcher->DebugCacheProcess();
        auto fields = Push();
        EXPECT_EQ(fields["event"], each.name);
        EXPECT_EQ(fields[each.key], each.value) << each.name;
    }
}

TEST_F(ZorvathDispatcherTest, ATestEventIsOnlyItsTextAndItsUser) {
    dispatcher->LogEvent(Filled<TestEvent>("hello"));
    dispatcher->DebugCacheProcess();
    const Json data = dispatcher->GetPendingEvents().at(0)->GetEventData();
    EXPECT_EQ(data.Members().size(), 2u);
    EXPECT_EQ(data["user"]["userId"], Json("me"));
    EXPECT_EQ(Push()["dummyEventData"], "hello");
}

TEST_F(ZorvathDispatcherTest, AnEventThatThrowsIsReportedAndBlocksNoRequest) {
    // The fault can be switched while the event is pending, so one event fails twice and then goes
    // out.
    struct Faulty : ActionEvent {
        std::exception_ptr fault;
        Json BuildEventData() const override {
            if (fault) std::rethrow_exception(fault);
            return ActionEvent::BuildEventData();
        }
    };
    const auto event = std::make_shared<Faulty>();
    dispatcher->LogEvent(event);
    for (const auto& [fault, line] :
         {std::pair{std::make_exception_ptr(ZorvathEventsMissingException("none")),
                    "ZorvathRequest.ZorvathEventsMissingException: none"},
          {std::make_exception_ptr(ZorvathNotImplementedException("later")),
           "ZorvathRequest.Exception: later"}}) {
        event->fault = fault;
        // Building fails before anything is posted, so there is no answer to wait for. The attempt
        // must not count as under way, or the last push would be held up.
        dispatcher->SendPendingEvents(false);
        EXPECT_EQ(log.Lines().back().text, line);
    }
    event->fault = nullptr;
    EXPECT_EQ(Push()["event"], "action");
}

TEST_F(ZorvathDispatcherTest, AGlobalConfigSendsBatchesToItsOneEndpoint) {
    for (const char* name : {"a", "b", "c"}) Report(name);
    using Config = Snorb::ZorvathGlobalDispatcherConfig;
    dispatcher->Initialize(Config(server->listener.Address() + "/all", 2, 1e6f, Config::DispatcherType()),
                           nullptr);
    EXPECT_EQ(Json::Parse(Answered()["events"]).Size(), 2u);
    EXPECT_EQ(server->requests.back().url, "/all");
}

namespace {

class NotingDispatcher : public ZorvathImmediateDispatcherBase {
    DESCRIBED(NotingDispatcher, ZorvathImmediateDispatcherBase)
public:
    std::vector<size_t> sent; // how many each time

protected:
    void SendEvent(ZorvathEventBase&) override { sent.push_back(1); }
    void SendEventBatch(Batch events) override { sent.push_back(events.size()); }
};
DESCRIBE(NotingDispatcher) {}

}

TEST(ZorvathImmediateDispatcher, SendsWithEachEventThatIsLogged) {
    NotingDispatcher& dispatcher = *SceneObject::Create()->AddComponent<NotingDispatcher>();
    dispatcher.Initialize({.MaxBatchSize = 2}, std::make_shared<ZorvathUserDataBase>());
    // Fills the list without LogEvent, which would send at once. The logged third then sets off a
    // batch of 2, and the explicit send takes the last 1.
    dispatcher.UpdatePendingEvents(
        [](ZorvathEvents& pending) { pending.assign(2, std::make_shared<ActionEvent>()); });
    dispatcher.LogEvent(std::make_shared<ActionEvent>());
    dispatcher.SendPendingEvents(false);
    EXPECT_EQ(dispatcher.sent, (std::vector<size_t>{2, 1}));
}

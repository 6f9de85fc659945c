/*
 * Builds event definitions as JSON and starts an event manager on them. A definition passes
 * through Event, which fills in what the kinds share, and then gets its own members from
 * Collection, Pass or With. Make writes the definitions into the assets, wraps their paths in a
 * template and instantiates it; Running first marks the events as started, and InLevel goes on to
 * enter a level. A minimal kind of pass is defined here too, for tests that need only its extra
 * lives.
 */
#include "tests/common/Events/TestEvents.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Common {

// The least that a kind of event must be.
class TestPassDataAsset : public BaseEventDataAsset {
    DESCRIBED(TestPassDataAsset, BaseEventDataAsset)

public:
    struct Organizer : EventOrganizerOf<TestPassDataAsset, EventWith<PaidStepsEventSaveData>> {
        bool IsStepCompleted(int) const override { return false; }
        bool UpdateEventProgress_Manual() override { return false; }
        bool IsSeasonPass() const override { return true; }
        // Read from the asset, so a test sets the number through the definition.
        int ExtraMaxLives() const override { return EventData().lives; }
    };

    Steps BaseEventSteps() const override { return {}; }
    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override {
        return std::make_shared<Organizer>();
    }
    std::string ValidateChildItems() override { return {}; }

    int lives = 0;
};

DESCRIBE(TestPassDataAsset) {
    // Ties the member to the name "lives", under which Pass writes it.
    Field<&Self::lives>();
}

Json TestEvents::Event(std::string type, std::string id) {
    // Relative to the current event time, so the event is under way whenever the test runs: it
    // ends 71 hours from now.
    const DateTime start = EventTime::Now().AddHours(-1);
    Json event =
        Json::Parse(R"({ "_eventIconKey": "Plain", "_eventDialogKey": "Plain", "_requiredLevel": 0 })");
    event.Set("asset", type);
    event.Set("_eventID", id);
    event.Set("_startTimeUTC", ToText(start, EventTime::DATETIME_FORMAT));
    event.Set("_endTimeUTC", ToText(start.AddDays(3), EventTime::DATETIME_FORMAT));
    return event;
}

Json TestEvents::Steps(std::vector<int> stepGoals) {
    Json steps = Json::Array();
    for (const int goal : stepGoals) {
        // The size is taken before the step is added, so the first step pays 100 and the second
        // 200. Doubled braces come out of Format as single ones.
        Json step = Json::Parse(
            Format(R"({{ "_stepRewards": [{{ "RewardQuantity": {0} }}] }})", (steps.Size() + 1) * 100));
        step.Set("_stepGoal", goal);
        steps.Add(step);
    }
    return steps;
}

Json TestEvents::Collection(std::string goal, std::vector<int> stepGoals) {
    Json event = Event("CollectionEventDataAsset", goal);
    event.Set("_eventGoal", goal);
    event.Set("_gameMode", "Match3");
    event.Set("_eventSteps", Steps(std::move(stepGoals)));
    return event;
}

Json TestEvents::Pass(int extraMaxLives) {
    return With(Event("TestPassDataAsset", "Pass"), Format(R"({{ "lives": {0} }})", extraMaxLives));
}

// Works on its own copy of the definition. Members are replaced whole, not merged: a new
// _eventSteps takes the place of the entire list. Names that are not there yet are added, as Pass
// does with lives.
Json TestEvents::With(Json definition, std::string_view members) {
    // Kept in a variable because the loop runs over its members; a temporary could be gone before
    // the first turn.
    const Json changes = Json::Parse(members);
    for (const auto& [name, value] : changes.Members()) definition.Set(name, value);
    return definition;
}

EventManager& TestEvents::Make(const std::vector<Json>& definitions) {
    // Counts on through all tests of the process, so no path is used twice.
    static int files = 0; // what Assets has loaded once it keeps
    // The old manager has to go first, so that the new one can become the instance.
    if (EventManager::Exists()) EventManager::Instance()->Owner().Destroy();
    Json paths = Json::Array();
    for (const Json& definition : definitions) {
        const std::string path = Format("Test/Event{0}", files++);
        Assets::AddFile("tables/" + path + ".json", definition.ToText());
        paths.Add(path);
    }
    const std::string path = Format("Test/Events{0}", files++);
    Assets::AddFile(
        "templates/" + path + ".json",
        R"({ "name": "Events", "template": "Events/Framework", "components": { "EventManager": { "_localEvents": )" +
            paths.ToText() + "} } }");
    Instantiate(Assets::RequireTemplate(path));
    EventManager::Instance()->Initialize(false);
    return *EventManager::Instance();
}

EventManager& TestEvents::Running(const std::vector<Json>& definitions) {
    // Stored under the event's id before the manager is made, so that it finds the events already
    // begun.
    for (const Json& definition : definitions)
        DeviceStore::SetText(definition["_eventID"].AsText(), R"({"Started":true})");
    return Make(definitions);
}

EventManager& TestEvents::InLevel(const std::vector<Json>& definitions) {
    EventManager& events = Running(definitions);
    // Needs a ProgressionHandler to exist, as the instance is used unchecked. The level is entered
    // before the events prepare for it, in the same game mode that Collection sets.
    ProgressionHandler::Instance()->PrepareToEnterLevel("Match3", "test");
    events.PrepareForInGameEvents();
    return events;
}

}

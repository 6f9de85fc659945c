/*
 * Gathers the texts that define events and leaderboards, first from the calendar and then from the
 * remote configuration, and turns an event's text into an asset. MarkForRefresh only raises a
 * flag; the next UpdateTest lowers it, collects the texts and has the event manager initialize
 * itself. Collect rebuilds its two lists only when the combined hash has changed. ReadEvent makes
 * the asset, while MistakeInScreens compares its icon and dialogs with those of packaged events of
 * the same kind.
 */
#include "common/Events/RemoteEventRemoteConfig.h"

#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Events/Collection/StepGoalEvent.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/LeaderboardModeRecords.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventIconDictionaryDataAsset.h"
#include "common/Events/SeasonPass/SeasonPassEventDataAsset.h"
#include "common/Popups/PopupDialogDictionaryDataAsset.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"

namespace Common {

namespace {

// Which of the game's own events has that id, or is of that kind.
std::vector<const BaseEventDataAsset*>
PackagedEvents(const std::function<bool(const BaseEventDataAsset&)>& isMeant) {
    constexpr std::string_view Folder = "tables/", Ending = ".json";
    std::vector<const BaseEventDataAsset*> found;
    for (const std::string& file : Assets::Names("tables/Events/Definitions/")) {
        // Load wants the name without folder and ending: "tables/Events/Definitions/Foo.json" has
        // 34 characters, so 34 - 7 - 5 = 22 are kept from the 7th on, "Events/Definitions/Foo".
        const std::string path = file.substr(Folder.size(), file.size() - Folder.size() - Ending.size());
        const auto* event = Assets::Load<BaseEventDataAsset>(path);
        if (event != nullptr && isMeant(*event)) found.push_back(event);
    }
    return found;
}

// An icon or a dialog shows one kind of event: those of the game's own events of that kind will do.
std::string MistakeInScreens(const BaseEventDataAsset& event) {
    const auto* icons = EventManager::Instance()->EventIconDictionary();
    const auto* dialogs = EventManager::Instance()->EventDialogDictionary();
    // Types are compared by address, so only events of exactly this kind count, not those of a
    // derived one.
    const auto relatives = PackagedEvents(
        [&](const BaseEventDataAsset& packaged) { return &packaged.GetType() == &event.GetType(); });
    for (const Field& field : event.GetType().Fields()) {
        // The members to check are found by how their names end. A described member ending in
        // IconKey or DialogKey must therefore be a std::string, since keyIn casts it to one.
        const bool isIcon = field.name.ends_with("IconKey");
        if (!isIcon && !field.name.ends_with("DialogKey")) continue;
        const auto keyIn = [&](const BaseEventDataAsset& definition) {
            return *static_cast<const std::string*>(field.In(static_cast<const Object*>(&definition)));
        };
        const auto classOf = [&](const std::string& key) {
            const Component* screen =
                isIcon ? static_cast<Component*>(icons->GetIcon(key)) : dialogs->GetDialog(key);
            return screen != nullptr ? &screen->GetType() : nullptr;
        };
        const std::string key = keyIn(event);
        std::string known;
        // A key may be left empty, and a SimpleEventIcon will do for an event of any kind. Every
        // other key has to match a relative's in the loop below.
        bool fits = key.empty() || (isIcon && classOf(key) == &SimpleEventIcon::StaticType);
        for (const BaseEventDataAsset* relative : relatives) {
            const std::string other = keyIn(*relative);
            if (other.empty()) continue;
            // Screens match by class, so a new key is fine if its screen has the class of a known
            // one. Without the null test two keys that both lead to no screen would count as a
            // match.
            fits = fits || (classOf(key) != nullptr && classOf(key) == classOf(other));
            known += " " + other;
        }
        if (!fits) return Format("{0}: expected one such as{1}, found \"{2}\"", field.name, known, key);
    }
    return event.RemoteConfigIsValid(*icons, *dialogs) ? "" : "it lacks its icon or one of its dialogs";
}

std::shared_ptr<BaseEventDataAsset> ReadEvent(const Json& json, const RemoteRecordBase::Unknown& unknown) {
    const auto packaged = PackagedEvents(
        [&](const BaseEventDataAsset& event) { return json["_eventID"] == Json(event.EventID()); });
    const std::string kind = json["_eventDataType"].IsNull() ? "" : json["_eventDataType"].AsText();
    std::shared_ptr<BaseEventDataAsset> event;
    if (!packaged.empty()) {
        // Members are read into a copy, so that the packaged event itself keeps its own values.
        event = Assets::Copy(*packaged.front());
        // The kind may be left out for a packaged event, as its id settles it. If it is given it
        // has to agree.
        if (!kind.empty() && kind != event->GetType().Name())
            throw JsonError(
                Format("_eventDataType: expected {0}, found \"{1}\"", event->GetType().Name(), kind));
    } else {
        // An id that no packaged event has means a new event, which needs a kind: a known one,
        // derived from BaseEventDataAsset, that allows being made remotely.
        const Type* type = Type::Find(kind);
        if (type != nullptr && type->IsA(BaseEventDataAsset::StaticType))
            event.reset(static_cast<BaseEventDataAsset*>(type->Create()));
        if (event == nullptr || !event->CanBeMadeRemotely())
            throw JsonError(Format("_eventDataType: there is no kind of event \"{0}\"", kind));
        // Comes before Read, so that what the text says is written over what was set up, and not
        // the other way round.
        event->SetUp();
    }
    RemoteRecordBase::Read(event->GetType(), static_cast<Object*>(event.get()), json, unknown);
    return event;
}

const RemoteCheck<BaseEventDataAsset> definition{[](const BaseEventDataAsset& event) {
    // The event's own complaint comes first; its screens are looked at only when it has none.
    const std::string mistake = event.WhyUnusable();
    return mistake.empty() ? MistakeInScreens(event) : mistake;
}};
const RemoteCheck<CollectionEventStepData> step{[](const CollectionEventStepData& step) -> std::string {
    if (step.StepGoal < 1) return "_stepGoal: expected 1 or more";
    return step.StepRewards.empty() ? "_stepRewards: expected one or more" : "";
}};
const RemoteCheck<SeasonPassEventDataAsset> pass{[](const SeasonPassEventDataAsset& pass) -> std::string {
    // One step without VIP rewards is enough to turn the whole pass down: with rewards in steps 1
    // and 3 but none in step 2, the check fails.
    const bool paysAll = std::ranges::none_of(pass.SeasonPassEventSteps(),
                                              [](const auto& step) { return step.VipStepRewards.empty(); });
    return paysAll ? "" : "_vipStepRewards: expected one or more";
}};
// Add compares the addresses of these two records to tell which list a text belongs to.
const RemoteRecord<std::shared_ptr<BaseEventDataAsset>> events{"*Event*", &ReadEvent};
const RemoteRecord<LeaderboardModeCollectionEventData> boards{"*LeaderboardMode*"};

}

void RemoteEventRemoteConfig::MarkForRefresh() {
    if (Instance() != nullptr) Instance()->_refreshConfigData = true;
}

std::string RemoteEventRemoteConfig::CurrentHash() {
    IEventCalendar* calendar = IEventCalendar::Instance();
    // Holds both sources, so a change in either gives another hash. Without a calendar it is just
    // the assignment's hash and a slash.
    return RemoteConfigStrings::AssignmentHash() + "/" + (calendar != nullptr ? calendar->Hash() : "");
}

bool RemoteEventRemoteConfig::IsOfUse(const std::string& text) {
    try {
        // The callback drops the errors it is handed, so they don't count against the text. Only a
        // JsonError that is thrown makes it useless.
        events.Check(Json::Parse(text), [](const JsonError&) {});
        return true;
    } catch (const JsonError&) {
        return false;
    }
}

std::shared_ptr<BaseEventDataAsset> RemoteEventRemoteConfig::Read(const std::string& text) {
    // Unlike IsOfUse this lets a JsonError through to the caller.
    return ReadEvent(Json::Parse(text), {});
}

void RemoteEventRemoteConfig::UpdateTest() {
    if (!_refreshConfigData) return;
    // Lowered before the work, so that a mark set during the refresh is kept for the next update.
    _refreshConfigData = false;
    RefreshConfig();
}

void RemoteEventRemoteConfig::RefreshConfig() {
    Collect();
    // Runs even if Collect found the same hash and kept its lists.
    EventManager::Instance()->Initialize(false);
}

void RemoteEventRemoteConfig::Collect() {
    const std::string hash = CurrentHash();
    // The last hash is an optional that starts out empty, so the first call always collects.
    if (hash == _lastConfigHash) return;
    _lastConfigHash = hash;
    _eventConfigs.clear();
    _leaderboardConfigs.clear();
    if (IEventCalendar* calendar = IEventCalendar::Instance()) {
        // The calendar's texts go in first, which puts those of the configuration behind them in
        // both lists.
        for (auto& [key, text] : calendar->TextsByKey()) Add(key, std::move(text));
    }
    for (const std::string& key : RemoteConfiguration::Keys())
        Add(key, RemoteConfigStrings::GetString(key, "{}"));
}

void RemoteEventRemoteConfig::Add(std::string_view key, std::string text) {
    // A text whose key belongs to neither record is dropped. A record can't be both, so the text
    // is moved once at most.
    const RemoteRecordBase* record = RemoteRecordBase::Of(key);
    if (record == &boards) _leaderboardConfigs.push_back(std::move(text));
    if (record == &events) _eventConfigs.push_back(std::move(text));
}

DESCRIBE(RemoteEventRemoteConfig) {}

}

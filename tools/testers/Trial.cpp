/*
 * Plays the game on spoilt copies of stored profiles and reports what stops it. A profile is made
 * once for each stage, then surveyed by tours with nothing named for damage, which note the keys
 * that are read and the answers that are heard. The case list joins that survey with the stored
 * keys and the remote and cloud records, and keeps one case for each harm that makes a difference.
 * A trial copies the profile, starts the app on it, does the damage and then tours. Survey and
 * trial share the same tour, so a length noted by one holds for the other. Device store and server
 * are reached through globals, so both need a running game.
 */
#include "tools/testers/Trial.h"

#include "common/Cloud/WireText.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Values/TextUtility.h"
#include "engine/App/Session.h"
#include "engine/Core/Describe.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Journey.h"
#include "engine/Journeys/Sight.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/KeyWatch.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/Text/Format.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/Storage.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Events/EventCalendar.h"
#include "player/Seasons/SeasonPassService.h"
#include "server_client/Handler/NakamaHandler.h"
#include "tools/testers/Tour.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace Snorb {

namespace {

namespace fs = std::filesystem;
using Place = Damage::Place;
using Length = Damage::Length;
using Value = StoreFile::Value;

// Beside the store of a profile: the keys that tours read and an answer of each kind, with the length that it takes.
constexpr const char* SurveyFile = "/survey.json";
// Run reads this count from the untouched profile as an int, and Play compares it with the count
// after the start.
constexpr const char* LevelsKey = "Match3LevelsCompleted";

// For the keys that hold nothing.
constexpr Harm HarmsOfNumbers[] = {Harm::Negative, Harm::Zero, Harm::Huge};
// Garbage is in neither list, because AddKeys adds it for both kinds of key.
constexpr Harm HarmsOfTexts[] = {Harm::WrongKind,  Harm::Empty,  Harm::Cut,
                                 Harm::OtherShape, Harm::Hollow, Harm::NullValues};

std::string ProfileOf(const std::string& folder, Stage stage) {
    return Format("{0}/{1}", folder, NameOf(stage));
}

// The app on a copy of the profile.
struct Game {
    // Copy already runs while the session is being initialised, so the app starts on a filled
    // folder. The clock stands at the day on which the stage's plan ends its past, not at the real
    // date.
    Game(const std::string& folder, Stage stage, bool withStore = true)
        : session({.profile = Copy(ProfileOf(folder, stage), withStore),
                   .headless = true,
                   .seed = 2,
                   .now = StagePlan::Of(stage).today},
                  "Boot") {}

    // Without the store, everything whose name begins with "store." stays behind, so a file like
    // store.db-wal would not come along either. The rest of the profile is copied, folders with
    // their contents.
    std::string Copy(const std::string& profile, bool withStore) {
        for (const auto& entry : fs::directory_iterator(profile)) {
            if (withStore || !entry.path().filename().string().starts_with("store."))
                fs::copy(entry, fs::path(copy.Folder()) / entry.path().filename(),
                         fs::copy_options::recursive);
        }
        return copy.Folder();
    }

    // The order of these three matters: the folder must exist before the session is built in it,
    // and the driver refers to the session. They are destroyed the other way round, so the folder
    // outlives the app.
    ScratchProfile copy;
    Session session;
    Driver driver{session};
};

std::map<std::string, Value> StoredKeys(const std::string& folder, Stage stage) {
    // Even reading makes files beside a store for a while, and other processes are copying the profile.
    const ScratchProfile copy;
    // The target is an existing folder, so the file keeps its name, store.db, inside it.
    fs::copy(ProfileOf(folder, stage) + "/store.db", copy.Folder());
    StoreFile::Contents contents;
    StoreFile(copy.Folder() + "/store.db").Read(contents);
    return {contents.values.begin(), contents.values.end()};
}

// Gives the value after the harm, or nothing where the key is to be deleted. A harm that has no
// meaning for a number, such as Cut, gives the number back unchanged, and CaseList::Add then drops
// it as no change.
std::optional<Value> Spoilt(const Value& value, Harm harm, uint64_t seed) {
    if (harm == Harm::Missing) return std::nullopt;
    if (const auto* text = std::get_if<std::string>(&value))
        return harm == Harm::WrongKind ? Value(7) : Spoil(*text, harm, seed);
    if (harm == Harm::WrongKind) return "seven";
    if (harm != Harm::Negative && harm != Harm::Zero && harm != Harm::Huge) return value;
    // The harmed number is made from the text "1", whatever the value was, and goes through
    // std::stoi, which throws if Spoil answers something that is no int. A float gets the same
    // number, so that the key keeps its kind.
    const int number = std::stoi(Spoil("1", harm, seed));
    return std::holds_alternative<int>(value) ? Value(number) : Value(float(number));
}

// The value is stored by the kind it has now, not the one the key had before: "seven" in place of
// a number goes in as text.
void Put(const std::string& key, const std::optional<Value>& value) {
    if (!value) return DeviceStore::Delete(key);
    if (const int* number = std::get_if<int>(&*value)) return DeviceStore::SetInt(key, *number);
    if (const float* number = std::get_if<float>(&*value)) return DeviceStore::SetFloat(key, *number);
    DeviceStore::SetText(key, std::get<std::string>(*value));
}

void DamageKeys(const std::map<std::string, Value>& stored, const Damage& damage) {
    const Value standIn = std::ranges::count(HarmsOfNumbers, damage.harm) > 0 ? Value(1) : Value("{\"\": 0}");
    for (const std::string& key : damage.names)
        Put(key, Spoilt(stored.contains(key) ? stored.at(key) : standIn, damage.harm, damage.seed));
}

Local::Database& Cloud() {
    return Local::BuiltInServer::Running().GetRealm().db;
}

// Takes only the objects of users with a device identity. The name has the form "collection/key",
// which Damage::names uses for both cloud places, and the rowid lets DamageCloud write to exactly
// this row.
std::vector<Json> CloudRecords() {
    return Cloud().All("SELECT rowid, collection || '/' || key AS name, value FROM objects WHERE user_id IN "
                       "(SELECT user_id FROM identities WHERE provider = 'device')");
}

void LeaveGift() {
    const Json player = Cloud().One("SELECT user_id FROM identities WHERE provider = 'device'");
    Local::Storage::Put(Cloud(), {player["user_id"].AsText(), "pending_rewards", "gift",
                                  R"({"Header": "Hello", "Rewards": [{"Type": "Coins", "Amount": 5}]})"});
}

// As if another device had written them since.
void DamageCloud(const Damage& damage) {
    for (const Json& record : CloudRecords()) {
        // The whole "collection/key" has to match.
        if (std::ranges::count(damage.names, record["name"].AsText()) == 0) continue;
        if (damage.harm == Harm::Missing)
            Cloud().Run("DELETE FROM objects WHERE rowid = ?", {record["rowid"]});
        Cloud().Run("UPDATE objects SET value = ?, version = 'other', updated = ? WHERE rowid = ?",
                    {Spoil(record["value"].AsText(), damage.harm, damage.seed), Local::Realm::Now(),
                     record["rowid"]});
    }
}

using Texts = std::map<std::string, std::string>;

// Those that are packaged, and an example of each that only a server would send.
Texts RemoteRecords(const std::string& folder, Stage stage) {
    // This starts an app of its own, which ends before the records are returned. Callers therefore
    // gather them before they start the game that they want to keep.
    Game game(folder, stage);
    game.driver.Until("the calendar is there", [] { return EventCalendar::Current() != nullptr; });
    Texts records = {
        {SnorbEventsRemoteConfig::RemoteConfigKey, ToJson(EventConfigs::GetRemoteConfigs())},
        {SeasonPassService::RemoteConfigProductKey, SeasonPassService::SeasonPassProductIdDefault},
        {SeasonPassService::RemoteConfigABTestKey,
         R"({"ProductId": "season_pass", "IsActive": true, "TestName": "Price", "VariantGroup": "B",
             "StartTime": "01.01.2026 00:00:00", "EndTime": "01.01.2027 00:00:00"})"},
    };
    for (auto& [key, text] : IEventCalendar::Instance()->TextsByKey()) records[key] = std::move(text);
    // These come last on purpose: where the configuration has a text under a key that is filled
    // above, it replaces the example.
    for (const std::string& key : RemoteConfiguration::Keys())
        records[key] = RemoteConfigStrings::GetString(key);
    return records;
}

// A missing record is written as a JSON null under its key. Every name must be a key of the
// records, or at() throws.
void DamageRemote(Game& game, const Texts& records, const Damage& damage) {
    Json members = Json::Object();
    for (const std::string& key : damage.names) {
        members.Set(key,
                    damage.harm == Harm::Missing ? Json() : Spoil(records.at(key), damage.harm, damage.seed));
    }
    const std::string file = game.copy.Folder() + "/remote.json";
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // before the settings name it.
    std::ofstream(file) << members.ToText();
    game.driver.AddSettings(Wire::ObjectOf({{"remoteConfiguration", file}}).ToText());
}

// Where their count itself is hit, or another one that makes sense comes from the cloud.
bool MayCostLevels(const Damage& damage) {
    // Play skips its check of the level count where this is true.
    return damage.place == Place::CloudAlone || damage.harm == Harm::Zero || damage.harm == Harm::Scattered ||
           std::ranges::count(damage.names, LevelsKey) > 0;
}

// Arrives, tours as far as the length asks, and throws when the driver fails. The answers belong
// to the caller, since the meddler is replaced halfway through a long tour.
void Play(Game& game, const Damage& damage, int levelsWon, Meddler::Answers& heard) {
    const bool isOfAnswers = damage.place == Place::Answer;
    std::optional<Meddler> meddler;
    Tour tour(game.driver, damage.seed);
    const auto arrive = [&] {
        // The meddler is in place before the way home begins, so that it also meets the answers
        // given there.
        if (isOfAnswers) meddler.emplace(damage.names, damage.harm, damage.seed, heard);
        tour.GoHome();
        Journey(StagePlan::Of(damage.stage).afterStart, "after the start").Play(game.driver);
        tour.Linger();
    };
    arrive();
    tour.VisitPages();
    // The survey passes 0 for the levels won, as it has no count to compare with.
    if (!MayCostLevels(damage) && DeviceStore::GetInt(LevelsKey) < levelsWon)
        game.driver.Fail("The levels are lost.");
    // The lengths are compared by their order in the enum, so a new one must be put where its tour
    // belongs.
    if (damage.length >= Length::Social) {
        tour.ShareAPost();
        tour.TendAccount();
    }
    tour.StartLevel();
    // Being online is not asked for when the server's answers are damaged themselves, or when data
    // collection is disabled.
    if (!isOfAnswers && !DataCollectionManager::IsDataCollectionDisabled()) {
        game.driver.Until("the player is online",
                          [] { return QuorNakama::NakamaHandler::Instance()->IsConnectedToAccount(); });
    }
    // Short and social tours end with the level begun. The long one goes on to lose that same
    // level.
    if (damage.length < Length::Long) return;

    tour.MakeLastMove();
    tour.Spend();
    game.driver.Pass(TimeSpan::FromDays(3));
    tour.Linger();
    // Ended before the app is killed; arrive makes a new one for the next start.
    meddler.reset();
    game.driver.Kill(TimeSpan::FromDays(32)); // to the next season and other events
    arrive();
    tour.StartLevel();
    tour.Win();
    // This has to stay last, as the steps before it play with the account.
    if (isOfAnswers) tour.DeleteAccount();
}

// Tours once for each length and notes with which one a key is first met. This relies on the
// lengths coming from short to long: a key read by the short tour stays Short although the longer
// tours read it too.
Json MakeSurvey(const std::string& folder, Stage stage) {
    Json keys = Json::Object(), answers = Json::Object();
    for (const Length length : ValuesOf<Length>()) {
        // Made before the game, so that it also sees the keys read while the app starts.
        const KeyWatch watch;
        Meddler::Answers heard;
        Game game(folder, stage);
        Play(game, {.stage = stage, .place = Place::Answer, .length = length}, 0, heard);
        for (const auto& [key, value] :
             std::map<std::string, Value>(watch.Keys().begin(), watch.Keys().end())) {
            if (keys.Find(key) != nullptr) continue;
            const bool isText = std::holds_alternative<std::string>(value);
            keys.Set(key, Wire::ObjectOf({{"length", int(length)}, {"isText", isText}}));
        }
        for (const auto& [kind, answer] : heard) {
            // Most of what the server says is shown on the pages of posts and players.
            const int needed = int(std::max(length, Length::Social));
            // An answer first heard on the short tour is noted as Social. The social tour, which
            // needs the same length, then replaces its text, while the long tour leaves it alone.
            if (answers.Find(kind) == nullptr || answers[kind]["length"] == Json(needed))
                answers.Set(kind, Wire::ObjectOf({{"length", needed}, {"text", answer}}));
        }
    }
    return Wire::ObjectOf({{"keys", keys}, {"answers", answers}});
}

// A survey that exists is taken as it is. When the tours come to read other keys, the file must be
// deleted to be made anew.
Json SurveyOf(const std::string& folder, Stage stage) {
    const std::string file = ProfileOf(folder, stage) + SurveyFile;
    if (!fs::exists(file)) {
        // The text is finished before the file is opened, so a tour that fails leaves no empty
        // survey behind.
        const std::string text = MakeSurvey(folder, stage).ToText(true);
        std::ofstream(file) << text;
    }
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return Json::Parse(text.str());
}

// Gathers the cases, stage by stage.
class CaseList {
public:
    void AddStage(const std::string& folder, Stage stage) {
        // Set first, because IsNew and Add take the stage from here.
        _stage = stage;
        const Json survey = SurveyOf(folder, stage);
        AddKeys(StoredKeys(folder, stage), survey["keys"]);
        for (const auto& [key, text] : RemoteRecords(folder, stage)) AddText(Place::Remote, key, text);
        // Its session keeps the server running while CloudRecords asks it.
        const Game game(folder, stage);
        for (const Json& record : CloudRecords()) {
            for (const Place place : {Place::Cloud, Place::CloudAlone})
                AddText(place, record["name"].AsText(), record["value"].AsText());
        }
        for (const auto& [kind, heard] : survey["answers"].Members()) {
            const std::string answer = heard["text"].AsText();
            Add(Place::Answer, kind, LengthOf(heard), answer,
                [&](Harm harm) { return Meddler::Spoilt(answer, harm, 1).body; });
        }
    }

    std::vector<Damage> all;

private:
    // A stored key that no survey tour has read has no entry and gets the short tour. The number
    // in the survey is that of the enum, so after reordering Length the old surveys would mean
    // something else.
    static Length LengthOf(const Json& met) {
        return met.IsNull() ? Length::Short : Length(met["length"].AsInteger());
    }

    // Of things that differ in their numbers alone, one stands for all.
    bool IsNew(std::string_view kind, std::string name) {
        const auto fits = [&](std::string_view pattern) { return Sight::Matches(name, pattern); };
        // Matched before the name is shortened below, as the patterns are meant for the full name.
        const bool isWantedAgain = std::ranges::any_of(StagePlan::Of(_stage).again, fits);
        for (const char* key : {"IAP_PAID_", "IAP_TOLD_"}) {
            if (name.starts_with(key)) name = key; // an id follows
        }
        std::erase_if(name, [](unsigned char letter) { return std::isdigit(letter); });
        // The family is noted first, even where the name is wanted again anyway.
        return _families.emplace(kind, name).second || isWantedAgain;
    }

    void AddKeys(const std::map<std::string, Value>& stored, const Json& read) {
        for (const auto& [key, value] : stored) {
            if (key.starts_with("MadeUpPlayer")) continue;
            Add(Place::Key, key, LengthOf(read[key]), std::optional(value),
                [&](Harm harm) { return Spoilt(value, harm, 1); });
            // Called only to note the family. With "Gift3" stored, an unset "Gift4" is then passed
            // by in the loop below, unless the stage wants it again.
            IsNew("unset", key);
        }
        for (const auto& [key, met] : read.Members()) {
            if (stored.contains(key) || !IsNew("unset", key)) continue;
            all.push_back({_stage, Place::Key, Harm::Garbage, {key}, LengthOf(met)});
            // An unset key that is read as text gives seven cases with Garbage, one that is read
            // as a number four. The span is needed because the two arrays differ in size.
            for (const Harm harm :
                 met["isText"].AsBool() ? std::span<const Harm>(HarmsOfTexts) : HarmsOfNumbers)
                all.push_back({_stage, Place::Key, harm, {key}, LengthOf(met)});
        }
    }

    // The optional keeps a record that is gone apart from one that is empty, so both are tried.
    void AddText(Place place, const std::string& name, const std::string& text) {
        Add(place, name, Length::Short, std::optional(text), [&](Harm harm) {
            return harm == Harm::Missing ? std::nullopt : std::optional(Spoil(text, harm, 1));
        });
    }

    // Harms that come to the same are tried once.
    template <class T>
    void Add(Place place, const std::string& name, Length length, const T& whole, const auto& spoil) {
        if (!IsNew(NameOf(place), name)) return;
        // The whole value counts as a result already seen, so a harm that changes nothing makes no
        // case. The callers spoil with seed 1, which is also the default of Damage::seed, so the
        // trial does the same damage that was compared here.
        std::set<T> results{whole};
        for (const Harm harm : ValuesOf<Harm>()) {
            if (results.insert(spoil(harm)).second) all.push_back({_stage, place, harm, {name}, length});
        }
    }

    Stage _stage = Stage::Settled;
    std::set<std::pair<std::string, std::string>> _families;
};

}

std::string Damage::Title() const {
    return Format("{0} {1} {2} {3}", NameOf(stage), NameOf(place), NameOf(harm),
                  TextUtility::Join(names, ", "));
}

// The profile is built under another name and renamed at the end, so an interrupted run leaves
// nothing that looks finished. What such a run left is removed first.
void Trial::MakeProfile(const std::string& folder, Stage stage) {
    const std::string profile = ProfileOf(folder, stage), unfinished = profile + ".new";
    if (fs::exists(profile)) return;
    fs::remove_all(unfinished);
    {
        const StagePlan& plan = StagePlan::Of(stage);
        Session session({.profile = unfinished, .headless = true, .seed = 1, .now = plan.begin}, "Boot");
        Driver driver(session);
        Journey(plan.past, "the past").Play(driver);
        if (stage == Stage::Settled) {
            Tour tour(driver, 1);
            tour.GoHome();
            tour.StartLevel();
            tour.Win();
            tour.ShareAPost();
            // Needs the session of this block, whose server takes the gift.
            LeaveGift();
        }
    }
    // The block above has ended the session by now, so the app no longer runs in the folder that
    // is moved.
    fs::rename(unfinished, profile);
}

std::vector<Damage> Trial::AllDamage(const std::string& folder) {
    // One list serves all stages, so that IsNew can leave out what an earlier stage has covered.
    CaseList cases;
    for (const Stage stage : ValuesOf<Stage>()) {
        MakeProfile(folder, stage);
        cases.AddStage(folder, stage);
    }
    return cases.all;
}

// An empty answer means that the trial went well. The profile must have been made before.
std::vector<std::string> Trial::Run(const std::string& folder, const Damage& damage) {
    std::vector<std::string> faults;
    const LogCapture log(true);
    // Read outside the try, so a profile that cannot be read throws to the caller and does not
    // count as a fault of the game.
    const std::map<std::string, Value> stored = StoredKeys(folder, damage.stage);
    try {
        const Texts remote = damage.place == Place::Remote ? RemoteRecords(folder, damage.stage) : Texts();
        Meddler::Answers heard;
        Game game(folder, damage.stage, damage.place != Place::CloudAlone);
        game.driver.Allow("");
        // Damage is done after the app has started on the copy and before the tour begins, as the
        // store and the server belong to the running session.
        if (damage.place == Place::Key) DamageKeys(stored, damage);
        if (damage.place == Place::Remote) DamageRemote(game, remote, damage);
        if (damage.place == Place::Cloud || damage.place == Place::CloudAlone) DamageCloud(damage);
        // Every stage's profile must hold the level count as an int. Otherwise at() or get()
        // throws, and that is reported as a fault.
        Play(game, damage, std::get<int>(stored.at(LevelsKey)), heard);
    } catch (const std::exception& error) {
        faults.push_back(error.what());
    }
    // The game has ended with the try block, so exceptions logged while it closed are found too. A
    // text that is already listed, thrown or logged, is not added twice.
    for (const LogCapture::Line& line : log.Lines()) {
        if (line.level == LogLevel::Exception && std::ranges::count(faults, line.text) == 0)
            faults.push_back(line.text);
    }
    return faults;
}

}

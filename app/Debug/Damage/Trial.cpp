#include "app/Debug/Damage/Trial.h"

#include "app/Debug/Damage/Tour.h"
#include "app/Debug/MadeUpPlayer.h"
#include "common/Cloud/WireText.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Values/TextUtility.h"
#include "engine/App/Session.h"
#include "engine/Core/Describe.h"
#include "engine/Journeys/Journey.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/KeyWatch.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/Text/Format.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/Storage.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace Snorb {

namespace {

namespace fs = std::filesystem;
using Place = Damage::Place;
using Value = StoreFile::Value;

// A Friday, when most events run. The profile is played on the day before and on its morning.
const DateTime Today(2026, 1, 9, 15, 0, 0);
// Beside the store of the profile: the keys that were read but hold nothing, and an answer of each kind.
constexpr const char* SurveyFile = "/survey.json";

constexpr const char* LevelsKey = "Match3LevelsCompleted";

constexpr const char* Past = R"(
    player 52
    season
    tap DealsIcon
    tap Step0/Buy
    tap EndlessDeals/Close
    tap Tabs/Shop
    tap Offer1/Buy
    tap NewCharacter/Continue
    scroll Body/Store coins_1/Buy
    tap coins_1/Buy
    tap PurchaseSheet/Confirm
    tap PurchaseComplete/OK
    menu
    tap Score/Claim
    tap Step#1/Claim
    wait Step#1/Done
    key Back
    points 3
    tokens 30
    tickets 2
    tap SeasonPassButton
    tap Step#1/Free/Claim
    wait Step#1/Free/Done
    tap SeasonPassModal/Tabs/Claw
    tap SeasonCollectionModal/Pull
    tap NewCharacter/Continue
    tap SeasonCollectionModal/Close
    tap LastChanceButton
    tap LastChanceModal/Pull
    tap NewCharacter/Continue
    tap LastChanceModal/Close
    collect 9000
    menu
    popups
    restart 22h)";

// The app on a copy of the profile.
struct Game {
    explicit Game(const std::string& profile, bool withStore = true)
        : session({.profile = Copy(profile, withStore), .headless = true, .seed = 2, .now = Today}, "Boot") {}

    std::string Copy(const std::string& profile, bool withStore) {
        for (const auto& entry : fs::directory_iterator(profile)) {
            if (withStore || !entry.path().filename().string().starts_with("store."))
                fs::copy(entry, fs::path(copy.Folder()) / entry.path().filename(),
                         fs::copy_options::recursive);
        }
        return copy.Folder();
    }

    ScratchProfile copy;
    Session session;
    Driver driver{session};
};

Json ReadSurvey(const std::string& profile) {
    std::stringstream text;
    text << std::ifstream(profile + SurveyFile).rdbuf();
    return Json::Parse(text.str());
}

// A key that holds nothing stands here with a value of its kind.
std::map<std::string, Value> KeysOf(const std::string& profile) {
    StoreFile::Contents contents;
    StoreFile(profile + "/store.db").Read(contents);
    std::map<std::string, Value> keys(contents.values.begin(), contents.values.end());
    const Json survey = ReadSurvey(profile);
    for (const auto& [key, isText] : survey["keys"].Members())
        keys.try_emplace(key, isText.AsBool() ? Value("{\"\": 0}") : Value(1));
    return keys;
}

std::optional<Value> Spoilt(const Value& value, Harm harm, uint64_t seed) {
    if (harm == Harm::Missing) return std::nullopt;
    if (const auto* text = std::get_if<std::string>(&value))
        return harm == Harm::WrongKind ? Value(7) : Spoil(*text, harm, seed);
    if (harm == Harm::WrongKind) return "seven";
    if (harm != Harm::Negative && harm != Harm::Zero && harm != Harm::Huge) return value;
    const int number = std::stoi(Spoil("1", harm, seed));
    return std::holds_alternative<int>(value) ? Value(number) : Value(float(number));
}

void Put(const std::string& key, const std::optional<Value>& value) {
    if (!value) return DeviceStore::Delete(key);
    if (const int* number = std::get_if<int>(&*value)) return DeviceStore::SetInt(key, *number);
    if (const float* number = std::get_if<float>(&*value)) return DeviceStore::SetFloat(key, *number);
    DeviceStore::SetText(key, std::get<std::string>(*value));
}

Local::Database& Cloud() {
    return Local::BuiltInServer::Running().GetRealm().db;
}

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
        if (std::ranges::count(damage.names, record["name"].AsText()) == 0) continue;
        if (damage.harm == Harm::Missing)
            Cloud().Run("DELETE FROM objects WHERE rowid = ?", {record["rowid"]});
        Cloud().Run("UPDATE objects SET value = ?, version = 'other', updated = ? WHERE rowid = ?",
                    {Spoil(record["value"].AsText(), damage.harm, damage.seed), Local::Realm::Now(),
                     record["rowid"]});
    }
}

void DamageRemote(Game& game, const Damage& damage) {
    Json members = Json::Object();
    for (const std::string& key : damage.names) {
        members.Set(key, damage.harm == Harm::Missing
                             ? Json()
                             : Spoil(RemoteConfigStrings::GetString(key), damage.harm, damage.seed));
    }
    const std::string file = game.copy.Folder() + "/remote.json";
    std::ofstream(file) << members.ToText();
    game.driver.AddSettings(Wire::ObjectOf({{"remoteConfiguration", file}}).ToText());
}

// Where their count itself is hit, or another one that makes sense comes from the cloud.
bool MayCostLevels(const Damage& damage) {
    return damage.place == Place::CloudAlone || damage.harm == Harm::Zero || damage.harm == Harm::Scattered ||
           std::ranges::count(damage.names, LevelsKey) > 0;
}

void Play(Game& game, const Damage& damage, Trial::Length length, Meddler::Answers& heard) {
    const bool isOfAnswers = damage.place == Place::Answer;
    std::optional<Meddler> meddler;
    const auto meddle = [&] {
        if (isOfAnswers) meddler.emplace(damage.names, damage.harm, damage.seed, heard);
    };
    meddle();
    Tour tour(game.driver, damage.seed);
    tour.GoHome();
    tour.Linger();
    tour.VisitPages();
    if (!MayCostLevels(damage) && DeviceStore::GetInt(LevelsKey) < SomeWayIn)
        game.driver.Fail("The levels are lost.");
    if (isOfAnswers) {
        tour.ShareAPost();
        tour.TendAccount();
    }
    tour.StartLevel();
    if (length == Trial::Length::Short) return;

    tour.MakeLastMove();
    tour.Spend();
    game.driver.Pass(TimeSpan::FromDays(3));
    tour.Linger();
    meddler.reset();
    game.driver.Kill(TimeSpan::FromDays(32)); // to the next season, and a Friday with the streak cup
    meddle();
    tour.GoHome();
    tour.Linger();
    tour.StartLevel();
    tour.Win();
    if (isOfAnswers) tour.DeleteAccount();
}

void Survey(const std::string& profile) {
    const KeyWatch watch;
    Meddler::Answers heard;
    Game game(profile);
    Play(game, {.place = Place::Answer}, Trial::Length::Long, heard);

    // Of those that differ in their numbers alone, one stands for all.
    std::map<std::string, Value> read(watch.Keys().begin(), watch.Keys().end());
    std::set<std::string> families;
    Json keys = Json::Object(), answers = Json::Object();
    for (const auto& [key, value] : read) {
        std::string family = key;
        std::erase_if(family, [](unsigned char letter) { return std::isdigit(letter); });
        if (families.insert(family).second) keys.Set(key, std::holds_alternative<std::string>(value));
    }
    for (const auto& [kind, answer] : heard) answers.Set(kind, answer);
    std::ofstream(profile + SurveyFile)
        << Wire::ObjectOf({{"keys", keys}, {"answers", answers}}).ToText(true);
}

}

std::string Damage::Title() const {
    return Format("{0} {1} {2}", NameOf(place), NameOf(harm), TextUtility::Join(names, ", "));
}

void Trial::MakeProfile(const std::string& folder) {
    {
        Session session(
            {.profile = folder, .headless = true, .seed = 1, .now = Today - TimeSpan::FromHours(27)}, "Boot");
        Driver driver(session);
        Journey(Past, "the past").Play(driver);
        Tour tour(driver, 1);
        tour.GoHome();
        tour.StartLevel();
        tour.Win();
        tour.ShareAPost();
        LeaveGift();
    }
    Survey(folder);
}

std::vector<Damage> Trial::AllDamage(const std::string& profile) {
    std::vector<Damage> all;
    // Harms that come to the same are tried once.
    const auto add = [&all](Place place, const std::string& name, auto whole, const auto& spoil) {
        std::set<decltype(whole)> results{whole};
        for (const Harm harm : ValuesOf<Harm>()) {
            if (results.insert(spoil(harm)).second) all.push_back({place, harm, {name}});
        }
    };
    const auto addText = [&](Place place, const std::string& name, const std::string& text) {
        add(place, name, std::optional(text), [&](Harm harm) {
            return harm == Harm::Missing ? std::nullopt : std::optional(Spoil(text, harm, 1));
        });
    };
    for (const auto& [key, value] : KeysOf(profile))
        add(Place::Key, key, std::optional(value), [&](Harm harm) { return Spoilt(value, harm, 1); });

    const Game game(profile);
    for (const std::string& key : RemoteConfiguration::Keys())
        addText(Place::Remote, key, RemoteConfigStrings::GetString(key));
    for (const Json& record : CloudRecords()) {
        for (const Place place : {Place::Cloud, Place::CloudAlone})
            addText(place, record["name"].AsText(), record["value"].AsText());
    }
    const Json survey = ReadSurvey(profile);
    for (const auto& [kind, answer] : survey["answers"].Members()) {
        add(Place::Answer, kind, answer.AsText(),
            [&](Harm harm) { return Meddler::Spoilt(answer.AsText(), harm, 1).body; });
    }
    return all;
}

std::vector<std::string> Trial::Run(const std::string& profile, const Damage& damage, Length length) {
    std::vector<std::string> faults;
    const LogCapture log(true);
    const std::map<std::string, Value> keys = KeysOf(profile);
    try {
        Meddler::Answers heard;
        Game game(profile, damage.place != Place::CloudAlone);
        game.driver.Allow("");
        if (damage.place == Place::Key) {
            for (const std::string& key : damage.names)
                Put(key, Spoilt(keys.at(key), damage.harm, damage.seed));
        }
        if (damage.place == Place::Remote) DamageRemote(game, damage);
        if (damage.place == Place::Cloud || damage.place == Place::CloudAlone) DamageCloud(damage);
        Play(game, damage, length, heard);
    } catch (const std::exception& error) {
        faults.push_back(error.what());
    }
    for (const LogCapture::Line& line : log.Lines()) {
        if (line.level == LogLevel::Exception && std::ranges::count(faults, line.text) == 0)
            faults.push_back(line.text);
    }
    return faults;
}

}

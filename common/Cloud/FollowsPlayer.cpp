/*
 * Collects the device store's travelling values into one JSON object and writes such an object
 * back. FollowsPlayer objects register their keys in one shared table, which Gather expands into
 * the keys present and Restore consults for each arriving value.
 */
#include "common/Cloud/FollowsPlayer.h"

#include "common/Values/Kept.h"

namespace Common {

// Made on first use, because static FollowsPlayer objects elsewhere may register before this
// file's own statics exist.
static std::map<std::string, MergeRule, std::less<>>& Rules() {
    static std::map<std::string, MergeRule, std::less<>> rules;
    return rules;
}

FollowsPlayer::FollowsPlayer(MergeRule rule, std::initializer_list<std::string_view> keys) {
    // A key registered twice keeps its first rule.
    for (const std::string_view key : keys) Rules().emplace(key, rule);
}

std::optional<MergeRule> FollowsPlayer::RuleOf(std::string_view key) {
    for (const auto& [name, rule] : Rules()) {
        // "INFINITE_BOOST_END_TIME*" also covers the bare "INFINITE_BOOST_END_TIME", as the star
        // may stand for nothing.
        if (name == key || (name.ends_with('*') && key.starts_with(name.substr(0, name.size() - 1))))
            return rule;
    }
    return std::nullopt;
}

// The keys that only a later game has a rule for. Their values go along.
static const Kept<std::set<std::string>> OfLaterGames{"KEYS_OF_LATER_GAMES"};

static Json Read(std::string_view key) {
    if (const std::optional<int> number = DeviceStore::FindInt(key)) return *number;
    return DeviceStore::GetText(key);
}

// Values that are neither integer nor text are dropped.
static void Write(std::string_view key, const Json& value) {
    if (value.GetKind() == Json::Kind::Integer)
        DeviceStore::SetInt(key, int(value.AsInteger()));
    else if (value.IsText())
        DeviceStore::SetText(key, value.AsText());
}

Json FollowsPlayer::Gather() {
    Json values = Json::Object();
    std::set<std::string> names = OfLaterGames.Get();
    for (const auto& [name, rule] : Rules()) names.insert(name);
    for (const std::string& name : names) {
        for (const std::string& key : DeviceStore::KeysLike(name)) values.Set(key, Read(key));
    }
    return values;
}

void FollowsPlayer::Restore(const Json& values) {
    if (!values.IsObject() || values.Size() == 0) return;
    std::set<std::string> ofLaterGames = OfLaterGames.Get();
    for (const auto& [key, value] : values.Members()) {
        if (!RuleOf(key)) {
            if (DeviceStore::Has(key) && !ofLaterGames.contains(key)) continue; // this computer's own
            ofLaterGames.insert(key);
        }
        Write(key, value);
    }
    // Remembered so that the next Gather sends them on, although no rule names them.
    if (!ofLaterGames.empty()) OfLaterGames.Set(ofLaterGames);
    // Comes last, so that listeners read the new values.
    Arrived()();
}

}

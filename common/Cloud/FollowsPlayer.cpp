#include "common/Cloud/FollowsPlayer.h"

#include "engine/Store/DeviceStore.h"

namespace Common {

// Before the keys of a later game, which the player also has. They are kept for it, and this one does not read them.
static constexpr std::string_view OfLaterGame = "OfLaterGame_";

static std::map<std::string, MergeRule, std::less<>>& Rules() {
    static std::map<std::string, MergeRule, std::less<>> rules;
    return rules;
}

FollowsPlayer::FollowsPlayer(MergeRule rule, std::initializer_list<std::string_view> keys) {
    for (const std::string_view key : keys) Rules().emplace(key, rule);
}

std::optional<MergeRule> FollowsPlayer::RuleOf(std::string_view key) {
    for (const auto& [name, rule] : Rules()) {
        if (name == key || (name.ends_with('*') && key.starts_with(name.substr(0, name.size() - 1))))
            return rule;
    }
    return std::nullopt;
}

static Json Read(std::string_view key) {
    if (const std::optional<int> number = DeviceStore::FindInt(key)) return *number;
    return DeviceStore::GetText(key);
}

static void Write(std::string_view key, const Json& value) {
    if (value.GetKind() == Json::Kind::Integer)
        DeviceStore::SetInt(key, int(value.AsInteger()));
    else if (value.IsText())
        DeviceStore::SetText(key, value.AsText());
}

// This game has become the later one. It may have kept the same by itself before, or been the later one before: then
// nobody knows what of it is in both, and nothing is taken away.
static void TakeOver(const Json& brought) {
    Json own = Json::Object();
    for (const auto& [key, value] : brought.Members()) {
        if (DeviceStore::Has(key)) own.Set(key, Read(key));
    }
    const Json both = Merge({}, own, brought, {.others = &FollowsPlayer::RuleOf});
    for (const auto& [key, value] : both.Members()) Write(key, value);
}

Json FollowsPlayer::Gather() {
    Json values = Json::Object(), brought = Json::Object();
    for (const std::string& kept : DeviceStore::KeysLike(std::string(OfLaterGame) + "*")) {
        const std::string key = kept.substr(OfLaterGame.size());
        if (!RuleOf(key)) {
            values.Set(key, Read(kept));
            continue;
        }
        brought.Set(key, Read(kept));
        DeviceStore::Delete(kept);
    }
    TakeOver(brought);
    for (const auto& [name, rule] : Rules()) {
        for (const std::string& key : DeviceStore::KeysLike(name)) values.Set(key, Read(key));
    }
    return values;
}

void FollowsPlayer::Restore(const Json& values) {
    if (!values.IsObject() || values.Size() == 0) return;
    for (const auto& [key, value] : values.Members()) {
        Write(RuleOf(key) ? key : std::string(OfLaterGame) + key, value);
    }
    Arrived()();
}

}

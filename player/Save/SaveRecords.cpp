/*
 * Turns save records into JSON and back, checks what has been loaded and states how the fields of
 * two records are merged. The DESCRIBE blocks at the end name the fields that are written and
 * read. Loaded text enters through TryRead, where FromJson keeps what ReadablePart can rescue and
 * IsPossible then judges the counts. One table of keyed types decides what ProgressionFactory may
 * create and in which order SaveContainer hands records out.
 */
#include "player/Save/SaveRecords.h"

#include "common/Cloud/FollowsPlayer.h"
#include "common/Cloud/WireText.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"

namespace Engine {

template <>
struct CustomValue<Json> {
    // In one order, since a server keeps none.
    static Json ToJson(const Json& value) { return Common::Wire::Sorted(value); }
    static void FromJson(Json& value, const Json& json) { value = json; }
};

}

namespace Snorb {

namespace {

// Types are found here by address. One that is not listed, such as ProgressionSaveData, gets an
// empty name from GetProgressionType and is refused by ProgressionFactory, so a new keyed record
// has to be added here.
const Type* const KeyedRecords[] = {
    &InventoryProgression::StaticType,      &OwnedBackgroundsProgression::StaticType,
    &OwnedStickersProgression::StaticType,  &PullsProgression::StaticType,
    &PurchasedSnorbProgression::StaticType, &SeasonCurrenciesProgression::StaticType,
    &TopPostsProgression::StaticType,       &ListProgression::StaticType,
};

}

std::string BaseProgressionSaveData::GetProgressionType(const Type& type) {
    return std::ranges::count(KeyedRecords, &type) > 0 ? type.Name() : std::string();
}

std::string BaseProgressionSaveData::ToJson() const {
    return WriteRecord(GetType(), static_cast<const Object*>(this), {.general = true}).ToText();
}

// In a list, what can't be read costs only itself: the rest of a collection is still the player's. Anything else that
// can't be read spoils the record. Null where that is so.
static Json ReadablePart(const Json& json, const std::function<bool(const Json&)>& fits) {
    if (fits(json)) return json;
    if (json.IsArray()) {
        Json left = Json::Array();
        for (const Json& item : json.Items()) {
            // Each item is tried alone in a list, and the `fits` of the levels above wraps that
            // list into its place in the record. If "x" can't be read in {"Boosts":[1,"x",2]}, the
            // trial with {"Boosts":["x"]} fails and [1,2] is left.
            if (fits(Json::Array().Add(item))) left.Add(item);
        }
        return left;
    }
    if (!json.IsObject()) return {};
    Json left = Json::Object();
    for (const auto& [name, member] : json.Members()) {
        const Json part =
            ReadablePart(member, [&](const Json& value) { return fits(Json::Object().Set(name, value)); });
        // Null is the sign for a part that can't be read, and it is passed up to spoil the whole.
        // A member that was null from the start is not taken for that sign.
        if (part.IsNull() && !member.IsNull()) return {};
        left.Set(name, part);
    }
    return left;
}

bool BaseProgressionSaveData::FromJson(std::string_view text) {
    const Json whole = Json::Parse(text);
    const Json json = ReadablePart(whole, [this](const Json& part) {
        try {
            // Each trial reads into a new object, so a failed one leaves no half-read fields in
            // this record.
            const std::unique_ptr<Object> trial(GetType().Create());
            ReadRecord(GetType(), trial.get(), part, {.general = true});
            return true;
        } catch (const JsonError&) {
            return false;
        }
    });
    // When nothing could be rescued the whole is read once more, so that its JsonError reaches the
    // caller.
    ReadRecord(GetType(), static_cast<Object*>(this), json.IsNull() ? whole : json, {.general = true});
    // False tells the caller that something was left out, not that the reading failed.
    return json == whole;
}

// There are three outcomes. A whole record gives true and stores nothing. A record read in part
// gives true, and one that is refused gives false; for both, the loaded text is put on the device
// under the key with ".damaged" added.
bool BaseProgressionSaveData::TryRead(const ProgressionLoadArgs& loaded) {
    bool isRead = false;
    try {
        // An empty record replaces nothing.
        if (Json::Parse(loaded.Value).Size() == 0) throw JsonError("It is empty");
        const bool isWhole = FromJson(loaded.Value);
        // The fields are already filled when the counts are judged, so after a false result this
        // record may hold the refused values and must not be used.
        if (!IsPossible()) throw JsonError("It holds a count that nobody can have");
        if (isWhole) return true;
        isRead = true;
        Log::Warning("Left out what can't be read of the remote progression data for key " + loaded.Key);
    } catch (const JsonError& error) {
        Log::Error("Failed to load remote progression data for key " + loaded.Key + ": " + error.what());
    }
    // What the device has will take its place on the server.
    DeviceStore::SetText(loaded.Key + ".damaged", loaded.Value);
    return isRead;
}

bool ProgressionSaveData::IsPossible() const {
    // One negative count is enough to refuse the record, while 0 and MostLevels itself still pass.
    return std::min({NumOfStars, Match3LevelsCompleted, NumOfCoins, NumOfGreenCash, NumOfMagnets}) >= 0 &&
           std::max(NumOfStars, Match3LevelsCompleted) <= MostLevels;
}

bool InventoryProgression::IsPossible() const {
    return std::min({ClawMachineSpentStars, ClawMachineAreaIndex, ClawMachineAreaPulls, ClawMachineAreaPrizes,
                     SeasonPassCurrency, SeasonPassBonusIndex, KeyCurrency, LastChanceCurrency}) >= 0;
}

const Common::MergeRules& SaveMergeRules() {
    using enum Common::MergeRule;
    // Built at the first call and shared by later ones, so the returned reference stays valid.
    // Fields are named by text here, so renaming one that is described below, such as LevelsWon,
    // means changing its rule too.
    static const Common::MergeRules rules{
        .members = {{"Match3LevelsCompleted", Higher},
                    {"NumOfStars", Higher}, // one for each level
                    {"RewardRoadClaimedRewards", Joined},
                    {"SeasonPassClaimedRewards", Joined},
                    {"NumOfMagnets", Latest}, // they come back by themselves
                    {"BonusWinStreak", Streak},
                    {"FirstTryWins", Higher},
                    {"LevelsWon", Higher},
                    {"BestWinStreak", Higher},
                    {"DecorCollected", Higher},
                    {"EventsCompleted", Higher},
                    {"ClawMachineSpentStars", Higher},
                    {"ClawMachineAreaPulls", Higher},
                    {"ClawMachineAreaPrizes", Higher},
                    {"PrizesInMachine", Latest},
                    {"SeasonPassVipActive", Higher},
                    {"SeasonPassBonusIndex", Higher}},
        .groups = {{"ClawMachineAreaIndex", "ClawMachineAreaPulls", "ClawMachineAreaPrizes",
                    "ClawMachineSpentStars", "PrizesInMachine"},
                   {"SeasonStart", "SeasonPassCurrency", "SeasonPassVipActive", "SeasonPassBonusIndex",
                    "SeasonCurrencies"},
                   {"SeasonClawMachineSpentPullsSeason", "SeasonClawMachineSpentPullsKey"},
                   {"MAGNET_REGEN_START_TIME", "MAGNETIZED_SNORB_NAME", "MAGNETIZED_SNORB_SOURCE"},
                   {"LikeCount", "Id"}}, // the best post: both computers have counted the same likes
        .others = &Common::FollowsPlayer::RuleOf};
    return rules;
}

std::shared_ptr<BaseProgressionSaveData> ProgressionFactory::Create(const Type& type) {
    // This check also guards the cast below, which is valid only for types that derive from
    // BaseProgressionSaveData.
    if (BaseProgressionSaveData::GetProgressionType(type).empty())
        throw std::invalid_argument("Progression type " + type.Name() + " is not supported.");
    return std::shared_ptr<BaseProgressionSaveData>(static_cast<BaseProgressionSaveData*>(type.Create()));
}

SaveContainer::Records SaveContainer::GetAllProgressions() const {
    Records records;
    // Goes by the table and not by the slots, so the order doesn't depend on how the slots are
    // stored. A type without a slot is left out.
    for (const Type* type : KeyedRecords) {
        if (const auto slot = _slots.find(type); slot != _slots.end()) records.push_back(slot->second);
    }
    return records;
}

// Makes new records at each call, one for each keyed type, whether or not a slot exists for it.
SaveContainer::Records SaveContainer::GetAllEmptyProgressions() {
    Records records;
    for (const Type* type : KeyedRecords) records.push_back(ProgressionFactory::Create(*type));
    return records;
}

DESCRIBE(BaseProgressionSaveData) {
    Field<&Self::ProgressionDataID>();
}

DESCRIBE(ProfileStatData) {
    Field<&Self::AvatarName>();
    Field<&Self::NameSet>();
    Field<&Self::FirstTryWins>();
    Field<&Self::LevelsWon>();
    Field<&Self::BestWinStreak>();
    Field<&Self::DecorCollected>();
    Field<&Self::CashSpent>();
    Field<&Self::EventsCompleted>();
}

// Receipt.cpp reaches into the JSON of this record by the names NumOfCoins, NumOfGreenCash,
// Powerups, Boosts and FollowingValues, so a new name for one of them has to be carried over
// there.
DESCRIBE(ProgressionSaveData) {
    Field<&Self::NumOfStars>();
    Field<&Self::Match3LevelsCompleted>();
    Field<&Self::NumOfCoins>();
    Field<&Self::NumOfGreenCash>();
    Field<&Self::RewardRoadClaimedRewards>();
    Field<&Self::SeasonPassClaimedRewards>();
    Field<&Self::Powerups>();
    Field<&Self::Boosts>();
    Field<&Self::NumOfMagnets>().alias = "Magnets";
    Field<&Self::InterstitialDisabledBecauseIAP>();
    Field<&Self::BonusWinStreak>();
    Field<&Self::ProfileStatData>();
    Field<&Self::FollowingValues>();
}

// The first five fields form one group in SaveMergeRules, since counts of pulls and prizes mean
// something only together with the area they belong to.
DESCRIBE(InventoryProgression) {
    Field<&Self::ClawMachineSpentStars>();
    Field<&Self::ClawMachineAreaIndex>();
    Field<&Self::ClawMachineAreaPulls>();
    Field<&Self::ClawMachineAreaPrizes>();
    Field<&Self::PrizesInMachine>();
    Field<&Self::SeasonPassCurrency>();
    Field<&Self::SeasonPassVipActive>();
    Field<&Self::SeasonPassBonusIndex>();
    Field<&Self::SeasonStart>();
    Field<&Self::KeyCurrency>();
    Field<&Self::EventBonus>();
    Field<&Self::LastChanceCurrency>();
}

DESCRIBE(OwnedBackgroundsProgression) {
    Field<&Self::OwnedBackgrounds>();
}

DESCRIBE(OwnedStickersProgression) {
    Field<&Self::OwnedStickers>();
}

DESCRIBE(PullsProgression) {
    Field<&Self::AreaPulls>();
    Field<&Self::SeasonPulls>();
    Field<&Self::LastChancePulls>();
}

DESCRIBE(PurchasedSnorbProgression) {
    Field<&Self::PurchasedLTS>();
    Field<&Self::PurchasedPermanentStore>();
}

// SeasonStart is also a field of InventoryProgression. The season group in SaveMergeRules names it
// together with SeasonCurrencies, which of the records here only this one has.
DESCRIBE(SeasonCurrenciesProgression) {
    Field<&Self::SeasonCurrencies>();
    Field<&Self::SeasonStart>();
}

// CloudProgressionService copies this field to the device when the record is loaded.
DESCRIBE(TopPostsProgression) {
    Field<&Self::TopPosts>();
}

DESCRIBE(ListProgression) {
    Field<&Self::WishlistedCharacters>();
    Field<&Self::FavoritedCharacters>();
}

}

#include "player/Save/SaveRecords.h"

#include "common/Cloud/FollowsPlayer.h"
#include "common/Cloud/Receipt.h"
#include "common/Cloud/WireText.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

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
    Json json = WriteRecord(GetType(), static_cast<const Object*>(this), {.general = true});
    if (!Receipts.IsNull()) json.Set(Receipt::Member, Common::Wire::Sorted(Receipts));
    return json.ToText();
}

void BaseProgressionSaveData::FromJson(std::string_view text) {
    const Json json = Json::Parse(text);
    ReadRecord(GetType(), static_cast<Object*>(this), json, {.general = true});
    Receipts = json[Receipt::Member];
}

bool BaseProgressionSaveData::TryRead(const ProgressionLoadArgs& loaded) {
    try {
        // It would be taken for a player who has nothing, and wipe out what the device has.
        if (Json::Parse(loaded.Value).Size() == 0) throw JsonError("It is empty");
        FromJson(loaded.Value);
        if (!IsPossible()) throw JsonError("It holds a count that nobody can have");
        return true;
    } catch (const JsonError& error) {
        Log::Error("Failed to load remote progression data for key " + loaded.Key + ": " + error.what());
        return false;
    }
}

bool ProgressionSaveData::IsPossible() const {
    return std::min({NumOfStars, Match3LevelsCompleted, NumOfCoins, NumOfGreenCash, NumOfMagnets}) >= 0 &&
           std::max(NumOfStars, Match3LevelsCompleted) <= MostLevels;
}

bool InventoryProgression::IsPossible() const {
    return std::min({ClawMachineSpentStars, ClawMachineAreaIndex, ClawMachineAreaPulls, ClawMachineAreaPrizes,
                     SeasonPassCurrency, SeasonPassBonusIndex, KeyCurrency, LastChanceCurrency}) >= 0;
}

const Common::MergeRules& SaveMergeRules() {
    using enum Common::MergeRule;
    static const Common::MergeRules rules{
        .members = {{"Match3LevelsCompleted", Higher},
                    {"NumOfStars", Higher}, // one for each level
                    {"RewardRoadClaimedRewards", Joined},
                    {"SeasonPassClaimedRewards", Joined},
                    {"Magnets", Latest}, // they come back by themselves
                    {"BonusWinStreak", Latest},
                    {"FirstTryWins", Higher},
                    {"LevelsWon", Higher},
                    {"BestWinStreak", Higher},
                    {"DecorCollected", Higher},
                    {"EventsCompleted", Higher},
                    {"ClawMachineSpentStars", Higher},
                    {"ClawMachineAreaPulls", Higher},
                    {"ClawMachineAreaPrizes", Higher},
                    {"SeasonPassVipActive", Higher},
                    {"SeasonPassBonusIndex", Higher},
                    {Receipt::Paid, Latest}},
        .groups = {{"ClawMachineAreaIndex", "ClawMachineAreaPulls", "ClawMachineAreaPrizes",
                    "ClawMachineSpentStars"},
                   {"SeasonStart", "SeasonPassCurrency", "SeasonPassVipActive", "SeasonPassBonusIndex"}},
        .others = &Common::FollowsPlayer::RuleOf};
    return rules;
}

std::shared_ptr<BaseProgressionSaveData> ProgressionFactory::Create(const Type& type) {
    if (BaseProgressionSaveData::GetProgressionType(type).empty())
        throw std::invalid_argument("Progression type " + type.Name() + " is not supported.");
    return std::shared_ptr<BaseProgressionSaveData>(static_cast<BaseProgressionSaveData*>(type.Create()));
}

SaveContainer::Records SaveContainer::GetAllProgressions() const {
    Records records;
    for (const Type* type : KeyedRecords) {
        if (const auto slot = _slots.find(type); slot != _slots.end()) records.push_back(slot->second);
    }
    return records;
}

SaveContainer::Records SaveContainer::GetAllEmptyProgressions() {
    Records records;
    for (const Type* type : KeyedRecords) records.push_back(ProgressionFactory::Create(*type));
    return records;
}

DESCRIBE(BaseProgressionSaveData) {
    Field("ProgressionDataID", &Self::ProgressionDataID);
}

DESCRIBE(ProfileStatData) {
    Field("AvatarName", &Self::AvatarName);
    Field("NameSet", &Self::NameSet);
    Field("FirstTryWins", &Self::FirstTryWins);
    Field("LevelsWon", &Self::LevelsWon);
    Field("BestWinStreak", &Self::BestWinStreak);
    Field("DecorCollected", &Self::DecorCollected);
    Field("CashSpent", &Self::CashSpent);
    Field("EventsCompleted", &Self::EventsCompleted);
}

DESCRIBE(ProgressionSaveData) {
    Field("NumOfStars", &Self::NumOfStars);
    Field("Match3LevelsCompleted", &Self::Match3LevelsCompleted);
    Field("NumOfCoins", &Self::NumOfCoins);
    Field("NumOfGreenCash", &Self::NumOfGreenCash);
    Field("RewardRoadClaimedRewards", &Self::RewardRoadClaimedRewards);
    Field("SeasonPassClaimedRewards", &Self::SeasonPassClaimedRewards);
    Field("Powerups", &Self::Powerups);
    Field("Boosts", &Self::Boosts);
    Field("NumOfMagnets", &Self::NumOfMagnets, "Magnets");
    Field("InterstitialDisabledBecauseIAP", &Self::InterstitialDisabledBecauseIAP);
    Field("BonusWinStreak", &Self::BonusWinStreak);
    Field("ProfileStatData", &Self::ProfileStatData);
    Field("FollowingValues", &Self::FollowingValues);
}

DESCRIBE(InventoryProgression) {
    Field("ClawMachineSpentStars", &Self::ClawMachineSpentStars);
    Field("ClawMachineAreaIndex", &Self::ClawMachineAreaIndex);
    Field("ClawMachineAreaPulls", &Self::ClawMachineAreaPulls);
    Field("ClawMachineAreaPrizes", &Self::ClawMachineAreaPrizes);
    Field("SeasonPassCurrency", &Self::SeasonPassCurrency);
    Field("SeasonPassVipActive", &Self::SeasonPassVipActive);
    Field("SeasonPassBonusIndex", &Self::SeasonPassBonusIndex);
    Field("SeasonStart", &Self::SeasonStart);
    Field("KeyCurrency", &Self::KeyCurrency);
    Field("EventBonus", &Self::EventBonus);
    Field("LastChanceCurrency", &Self::LastChanceCurrency);
}

DESCRIBE(OwnedBackgroundsProgression) {
    Field("OwnedBackgrounds", &Self::OwnedBackgrounds);
}

DESCRIBE(OwnedStickersProgression) {
    Field("OwnedStickers", &Self::OwnedStickers);
}

DESCRIBE(PullsProgression) {
    Field("AreaPulls", &Self::AreaPulls);
    Field("SeasonPulls", &Self::SeasonPulls);
    Field("LastChancePulls", &Self::LastChancePulls);
}

DESCRIBE(PurchasedSnorbProgression) {
    Field("PurchasedLTS", &Self::PurchasedLTS);
    Field("PurchasedPermanentStore", &Self::PurchasedPermanentStore);
}

DESCRIBE(SeasonCurrenciesProgression) {
    Field("SeasonCurrencies", &Self::SeasonCurrencies);
}

DESCRIBE(TopPostsProgression) {
    Field("TopPosts", &Self::TopPosts);
}

DESCRIBE(ListProgression) {
    Field("WishlistedCharacters", &Self::WishlistedCharacters);
    Field("FavoritedCharacters", &Self::FavoritedCharacters);
}

}

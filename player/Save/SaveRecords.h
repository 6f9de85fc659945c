#pragma once
#include "common/Cloud/Merging.h"
#include "player/Inventory/InventoryCharacter.h"
#include "player/Seasons/SeasonType.h"

// The records in which the player's progress stands in the cloud. Each is one storage object; its id is the key.
namespace Snorb {

// A record that has come from the cloud, as it came.
struct ProgressionLoadArgs {
    std::string Key, Value;

    // None for a record of another kind, for an empty one, and, with an error in the log, for one that can't be read.
    template <class T>
    std::optional<T> As() const {
        T record;
        if (Key != record.ProgressionDataID || Value.empty() || !record.TryRead(*this)) return std::nullopt;
        return record;
    }
};

class BaseProgressionSaveData : public Object {
    DESCRIBED(BaseProgressionSaveData, Object)
public:
    std::string ProgressionDataID;

    // The id of a keyed record's class, which is its name; empty for any other class, the main record's too.
    static std::string GetProgressionType(const Type& type);

    std::string ToJson() const;
    // Members that the text lacks stay as they are. False when a list had items that can't be read: they are left out.
    // Throws JsonError.
    bool FromJson(std::string_view text);
    // The same, but a mistake is logged and answered with false; so is a record that no game has written.
    bool TryRead(const ProgressionLoadArgs& loaded);
    bool operator==(const BaseProgressionSaveData& other) const {
        return ProgressionDataID == other.ProgressionDataID;
    }

protected:
    explicit BaseProgressionSaveData(const Type& type) : ProgressionDataID(GetProgressionType(type)) {}
    virtual bool IsPossible() const { return true; }
};

struct ProfileStatData { // new figures go into the main record
    RECORD(ProfileStatData)

    std::string AvatarName;
    bool NameSet = false; // the player has chosen a name
    int FirstTryWins = 0, LevelsWon = 0, BestWinStreak = 0, DecorCollected = 0, CashSpent = 0,
        EventsCompleted = 0;

    bool operator==(const ProfileStatData&) const = default;
};

// The main record: the core of the economy, built from the device store whenever it is sent.
class ProgressionSaveData : public BaseProgressionSaveData {
    DESCRIBED(ProgressionSaveData, BaseProgressionSaveData)
public:
    static constexpr int MostLevels = 1'000'000; // more are damage

    ProgressionSaveData() : BaseProgressionSaveData(StaticType) {}

    int NumOfStars = 0, Match3LevelsCompleted = 0, NumOfCoins = 0, NumOfGreenCash = 0;
    std::string RewardRoadClaimedRewards, SeasonPassClaimedRewards; // ids between commas
    std::vector<int> Powerups{0, 0, 0, 0}, Boosts{0, 0, 0};
    int NumOfMagnets = 0;
    bool InterstitialDisabledBecauseIAP = false;
    int BonusWinStreak = 0;
    std::optional<Snorb::ProfileStatData> ProfileStatData;
    Json FollowingValues; // see FollowsPlayer

protected:
    bool IsPossible() const override;
};

class InventoryProgression : public BaseProgressionSaveData {
    DESCRIBED(InventoryProgression, BaseProgressionSaveData)
public:
    InventoryProgression() : BaseProgressionSaveData(StaticType) {}

    int ClawMachineSpentStars = 0, ClawMachineAreaIndex = 0, ClawMachineAreaPulls = 0,
        ClawMachineAreaPrizes = 0;
    // Crafts and purchases change the list of area prizes, so it can't tell which of them stand in the machine.
    std::vector<std::string> PrizesInMachine;
    int SeasonPassCurrency = 0, SeasonPassVipActive = 0, SeasonPassBonusIndex = 0;
    int SeasonStart = 0; // of the season to which those three belong, in Unix time
    int KeyCurrency = 0, EventBonus = 0, LastChanceCurrency = 0;

protected:
    bool IsPossible() const override;
};

class OwnedBackgroundsProgression : public BaseProgressionSaveData {
    DESCRIBED(OwnedBackgroundsProgression, BaseProgressionSaveData)
public:
    OwnedBackgroundsProgression() : BaseProgressionSaveData(StaticType) {}

    std::set<std::string> OwnedBackgrounds;
};

class OwnedStickersProgression : public BaseProgressionSaveData {
    DESCRIBED(OwnedStickersProgression, BaseProgressionSaveData)
public:
    OwnedStickersProgression() : BaseProgressionSaveData(StaticType) {}

    std::set<std::string> OwnedStickers;
};

class PullsProgression : public BaseProgressionSaveData {
    DESCRIBED(PullsProgression, BaseProgressionSaveData)
public:
    PullsProgression() : BaseProgressionSaveData(StaticType) {}

    std::vector<PullResult> AreaPulls;
    std::map<int, std::vector<PullResult>> SeasonPulls; // by season id
    std::vector<PullResult> LastChancePulls;
};

class PurchasedSnorbProgression : public BaseProgressionSaveData {
    DESCRIBED(PurchasedSnorbProgression, BaseProgressionSaveData)
public:
    PurchasedSnorbProgression() : BaseProgressionSaveData(StaticType) {}

    PurchasedCharactersCollection PurchasedLTS, PurchasedPermanentStore;
};

class SeasonCurrenciesProgression : public BaseProgressionSaveData {
    DESCRIBED(SeasonCurrenciesProgression, BaseProgressionSaveData)
public:
    SeasonCurrenciesProgression() : BaseProgressionSaveData(StaticType) {}

    std::map<SeasonCurrencyType, int> SeasonCurrencies;
    int SeasonStart = 0; // of the season in which they are left
};

class TopPostsProgression : public BaseProgressionSaveData {
    DESCRIBED(TopPostsProgression, BaseProgressionSaveData)
public:
    TopPostsProgression() : BaseProgressionSaveData(StaticType) {}

    std::string TopPosts; // the player's current top post, itself JSON
};

class ListProgression : public BaseProgressionSaveData {
    DESCRIBED(ListProgression, BaseProgressionSaveData)
public:
    ListProgression() : BaseProgressionSaveData(StaticType) {}

    std::vector<std::string> WishlistedCharacters, FavoritedCharacters;
};

// How each value of these records becomes one where two computers have changed it. What is not named goes by its kind.
const Common::MergeRules& SaveMergeRules();

class ProgressionFactory {
public:
    // An empty keyed record. Throws std::invalid_argument for any other class.
    static std::shared_ptr<BaseProgressionSaveData> Create(const Type& type);
    template <class T>
    static std::shared_ptr<T> Create() {
        return std::static_pointer_cast<T>(Create(T::StaticType));
    }
};

// The current record of each keyed kind. Their owners fill them; the save model holds the container.
class SaveContainer {
public:
    using Records = std::vector<std::shared_ptr<BaseProgressionSaveData>>;

    // In the place of the one of its kind.
    void Put(std::shared_ptr<BaseProgressionSaveData> record) { _slots[&record->GetType()] = record; }
    // Those that were put in, in the order of the kinds.
    Records GetAllProgressions() const;
    static Records GetAllEmptyProgressions();

private:
    std::map<const Type*, std::shared_ptr<BaseProgressionSaveData>> _slots;
};

}

#pragma once
#include "engine/Container/Container.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "player/Inventory/InventoryArgs.h"
#include "player/Inventory/PostEditorFilters.h"
#include "player/Save/ClearAction.h"
#include "player/Save/SaveRecords.h"
#include "player/Seasons/Season.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

class AreaService;
struct CharacterResource;
class CollectionScoreService;
class FeatureLockService;
class NextAreaPullService;
class NextLastChancePullService;
class NextPullService;
class NextSeasonPullService;
class ResourceService;
class SaveProgressionCommand;

// The one owner of what the player has collected: Snorbels, stickers, backgrounds, the currencies around them and the way
// through the areas. Every change is written to the device at once, sent to the cloud, and then told to the listeners;
// OnCurrencyChanged alone may come first. It shows nothing. Names of Snorbels may come in any letter case.
//
// Its source stands in one file for each concern: saving, characters, currencies.
class InventoryService : public Initializable, public Disposable {
public:
    using Text = std::string_view;
    using Names = std::vector<std::string>;
    using Characters = std::vector<InventoryCharacter>;
    using Counts = std::map<std::string, int>;
    using PrizesEvent = Event<const PrizesChangedArgs&>;

    static constexpr int SaveFileFormatVersion = 1;

    InventoryService(NextAreaPullService& nextAreaPull, NextSeasonPullService& nextSeasonPull,
                     NextLastChancePullService& nextLastChancePull, ResourceService& resources,
                     AreaService& areas, FeatureLockService& featureLocks,
                     CollectionScoreService& collectionScore, SignalBus& signals,
                     std::shared_ptr<SaveProgressionCommand> saveProgression);
    void Initialize() override;
    void Dispose() override;

    static Event<const AreaChangedArgs&>& OnAreaChanged() { return _events->areaChanged; }
    static PrizesEvent& OnPrizesChanged() { return _events->prizesChanged; } // of the current area
    static PrizesEvent& OnPurchasedSnorbChanged() { return _events->purchasedChanged; }
    static PrizesEvent& OnSeasonPrizesChanged() { return _events->seasonPrizesChanged; }
    static PrizesEvent& OnLastChancePrizesChanged() { return _events->lastChancePrizesChanged; }
    static PrizesEvent& OnSnorbelsAdded() { return _events->snorbelsAdded; } // from whatever source
    // The first four: each change of the player's Snorbels is told by one of them, unless it comes from the cloud.
    static std::array<PrizesEvent*, 4> CollectionEvents() {
        return {&OnPrizesChanged(), &OnPurchasedSnorbChanged(), &OnSeasonPrizesChanged(),
                &OnLastChancePrizesChanged()};
    }
    static Event<const SeasonPassCurrencyChangedArgs&>& OnSeasonPassCurrencyChanged() {
        return _events->passCurrencyChanged;
    }
    // A currency by its name as a reward, how much more it is now, and what it was spent for. A season's end takes what is
    // left, and names nothing.
    static Event<Text, int, Text>& OnCurrencyChanged() { return _events->currencyChanged; }
    static Event<>& OnStickerBackgroundCollectionChanged() { return _events->itemsChanged; }

    // ---- The way through the areas. A pull is paid first, and its prize picked when the claw grabs.

    int AreaIndex() const { return _counters.ClawMachineAreaIndex; } // also how many are completed
    int AreaPulls() const { return _counters.ClawMachineAreaPulls; }
    int AreaPrizes() const { return _counters.ClawMachineAreaPrizes; }
    int SpentStars() const { return _counters.ClawMachineSpentStars; } // in all areas
    void SetAreaIndex(int index);
    void SetAreaPulls(int pulls) { Change(_counters.ClawMachineAreaPulls, pulls); }
    void SetAreaPrizes(int prizes) { Change(_counters.ClawMachineAreaPrizes, prizes); }
    void SetSpentStars(int stars) { Change(_counters.ClawMachineSpentStars, WithinTotalStars(stars)); }

    void PullAreaPrize(int starsForNextPull);
    void InitArea();
    void CompleteArea(); // to be followed by InitArea

    // Each takes the prize that was rolled ahead and rolls the next. False when nothing was added.
    bool PickAreaPrize();
    bool PickPluskModePrize();
    bool PickSeasonPrize(int seasonId, bool includeVipPrize, bool includeLeaderboardPrize);
    bool PickLastChancePrize(bool includePreReg);

    // ---- Snorbels. Each copy is an entry of its own.

    // Bought, crafted or given.
    void AddPurchasedSnorb(Text characterName, CharacterSource characterSource, PlacementType placementType,
                           Text subsource, Text details, bool giveCollectionScore,
                           bool invokeOnChangedAction);
    // Without score or analytics.
    void DebugAddPurchasedSnorb(Text characterName, CharacterSource characterSource,
                                bool invokeOnChangedAction);
    // Neither saves nor tells: the crafted Snorbel that is added next does both. Throws std::out_of_range for All.
    void RemoveSnorb(Text characterName, CharacterSource characterSource, PlacementType placementType);

    // Area prizes, limited-time store, permanent store, last chance, seasons; each oldest first.
    Characters AllCharacters() const;
    Characters AllClawMachinePrizes() const;
    Characters AllPurchasedCharacters() const;
    Names AllCharactersNames() const;
    Names GetFullCharacterList() const { return AllCharactersNames(); }

    int TotalPrizes() const { return int(_pulls.AreaPulls.size()); } // of all areas
    std::string GetAreaPrizeName(int areaPrizeIndex) const;
    std::string LatestPrizeName() const;
    // Those of the current area, followed by the one that comes next.
    Names CurrentAreaPrizeCharacters() const;
    Names UniqueAreaPrizeNames() const;
    int UniqueAreaPrizes() const { return int(UniqueAreaPrizeNames().size()); }
    Names GetSeasonPrizeNames(int seasonId) const;
    Names GetUniqueSeasonPrizeNames(int seasonId) const;
    Names AllSeasonPrizeNames() const;
    Names GetLastChancePrizes() const;
    Names LastChancePrizeCharacters() const { return GetLastChancePrizes(); }
    Names LimitedTimeCharacters() const;
    Names PermanentStoreCharacters() const;

    // Copies by name. Of the area claw alone, each name counts once.
    Counts GetFullCharacterDictionary(CharacterSource source = CharacterSource::All, int seasonId = -1) const;
    // None stands for all sizes.
    int GetOwnedCharacterAmount(Text characterName, PlacementType placementType) const;
    int GetOwnedCharacterAmount(const CharacterResource& character) const;
    int GetUniqueOwnedCharacterAmount(CharacterSource source = CharacterSource::All,
                                      int seasonId = -1) const {
        return int(GetFullCharacterDictionary(source, seasonId).size());
    }
    // The copies of each name, the names in the order in which they first stand in AllCharacters.
    std::vector<std::pair<std::string, Characters>> GetDefaultInventoryCharacterList() const;
    Characters GetSortedInventoryCharacterList(const PostEditorFilters& filters) const;
    Names GetSortedCharacterList(const PostEditorFilters& filters) const;
    Names GetDefaultCharacterList() const { return GetSortedCharacterList({}); }

    // ---- Currencies. Spending more than there is changes nothing, warns and answers false.

    int SeasonPassCurrency() const { return _counters.SeasonPassCurrency; } // points: one for each level won
    void AddSeasonPassCurrency(int amount);
    bool SpendSeasonPassCurrency(int amount);
    // When the season of the pass began, in Unix time; 0 while there is none. Another computer may have turned to the next.
    int SeasonStart() const { return _counters.SeasonStart; }
    void SetSeasonStart(int start);
    int SeasonPassBonusIndex() const { return _counters.SeasonPassBonusIndex; }
    int IncreaseSeasonPassBonusIndex();
    void ResetSeasonPassBonusIndex();
    bool IsSeasonPassVipActive() const { return _counters.SeasonPassVipActive == 1; }
    void PurchaseSeasonPassVip();
    void ExpireSeasonPassVip(); // takes the points, too

    int GetSeasonCurrency() const { return _seasonTokens; } // tokens, for the season claw
    int CurrentSeasonCurrency() const { return _seasonTokens; }
    bool AddSeasonCurrency(SeasonCurrencyType type, int amount);
    bool SpendSeasonCurrency(int amount, Text source, Text subsource, Text details, bool sendAnalytics);

    int LastChanceCurrency() const { return _counters.LastChanceCurrency; } // tickets
    void SetLastChanceCurrency(int tickets) { Change(_counters.LastChanceCurrency, tickets); }
    void AddLastChanceCurrency(int amount);
    bool SpendLastChanceCurrency(int amount);

    int KeyCurrency() const { return _counters.KeyCurrency; }
    void AddKeys(int amount);
    bool SpendKeys(int amount);

    int EventBonus() const { return _counters.EventBonus; }
    void SetEventBonus(int bonus) { Change(_counters.EventBonus, bonus); }
    void AddEventBonus(int amount);
    // The bonus that a level was begun with; -1 when none was written.
    void WriteEventBonusCache() const;
    static int ReadEventBonusCache();

    void AddCollectionScore(int amount);

    // For code that has no inventory at hand.
    static bool IsSeasonPassVipActiveCache();
    static int EventBonusCache();
    static int GetCurrentSeasonIndex(); // 1, with an error, while there is no season
    static constexpr const char* SeasonPassRewardKeyBase = "SeasonPassRewardClaimed-";
    static std::string SeasonPassRewardKey(int seasonId, SeasonPassRewardType rewardType, int rewardId);

    // ---- Stickers and backgrounds. One that is owned already brings its score again.

    const std::set<std::string>& OwnedBackgrounds() const { return _ownedBackgrounds; }
    const std::set<std::string>& OwnedStickers() const { return _ownedStickers; }
    void AddBackground(const std::string& backgroundId, Text source, Text subsource, Text details);
    void AddSticker(const std::string& stickerId, Text source, Text subsource, Text details);

    // ---- Saving

    void Save();
    void LoadSave();
    // Deletes the keys that a save of another format must not keep. Memory keeps all but the next area prize.
    void ClearSave();
    static bool HasSavedData();
    // For whoever keeps a key with the format of its own data.
    static bool CheckSaveFileVersion(Text key) { return DeviceStore::GetInt(key) == SaveFileFormatVersion; }
    static void UpdateSaveFileVersion(Text key) { DeviceStore::SetInt(key, SaveFileFormatVersion); }

private:
    void Start();
    void StartAnew();
    void Change(int& counter, int value);
    static int WithinTotalStars(int stars);
    bool ValidateSpentStarsForAreaProgress(); // true when it had to correct them

    void WriteKeys() const;
    SaveContainer::Records Records() const;
    void PutRecords(SaveContainer& container);
    void LoadRemote(const ProgressionLoadArgs& args);
    void Restore(const ProgressionLoadArgs& args);

    void OnLevelCleared();
    void ReportSeasonPassCurrency();
    void ReportSeasonPass();

    void RollAreaPrize();
    bool IsNextAreaPrizeNew() const;
    bool TakeAreaPrize(Text subsource);
    bool TakePrize(const NextPullService& next, CharacterSource source, std::vector<PullResult>& holding,
                   Text subsource);
    bool AddCopy(Text characterName, CharacterSource source, PlacementType size, bool giveCollectionScore);
    int SeasonIdFor(Text characterName) const;
    Characters AllSeasonPrizes() const;

    struct Events {
        Event<const AreaChangedArgs&> areaChanged;
        PrizesEvent prizesChanged, purchasedChanged, seasonPrizesChanged, lastChancePrizesChanged,
            snorbelsAdded;
        Event<const SeasonPassCurrencyChangedArgs&> passCurrencyChanged;
        Event<Text, int, Text> currencyChanged;
        Event<> itemsChanged;
    };
    static inline AppStatic<Events> _events;

    NextAreaPullService& _nextAreaPull;
    NextSeasonPullService& _nextSeasonPull;
    NextLastChancePullService& _nextLastChancePull;
    ResourceService& _resources;
    AreaService& _areas;
    FeatureLockService& _featureLocks;
    CollectionScoreService& _collectionScore;
    SignalBus& _signals;
    std::shared_ptr<SaveProgressionCommand> _saveProgression;

    InventoryProgression _counters;
    PullsProgression _pulls;
    PurchasedSnorbProgression _purchases;
    int _seasonTokens = 0;
    int _tokensSeason = 0; // the start of their season, 0 for the present one
    std::set<std::string> _ownedBackgrounds, _ownedStickers;
    ClearAction _onStoreCleared{[this] { StartAnew(); }};
};

}

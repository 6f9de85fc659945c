/*
 * Carries the player's inventory between the members in memory, the keys on the device and the
 * records for the cloud. Start checks the format of the device save, loads it, sees that each of
 * the three claws has a next prize and writes the result back; StartAnew empties the members and
 * runs it again. Save writes the keys first and then sends the records. LoadRemote goes the other
 * way: it takes in one cloud record at a time, corrects the spent stars and writes the keys. The
 * Counters table serves loading, writing, clearing and the test for an existing save.
 */
#include "player/Inventory/InventoryService.h"

#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Numbers.h"
#include "player/Claw/AreaService.h"
#include "player/Claw/NextPullServices.h"
#include "player/Claw/ProgressService.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/SaveProgressionCommand.h"
#include "player/Signals/Signals.h"

#include <numeric>

namespace Snorb {

namespace {

namespace OnDisk {

const Kept<int> SaveFormat{"InventoryServiceSaveFormat"};
// These two have names of their own because the static cache methods read them without an
// InventoryService, besides their rows in Counters.
const Kept<int> SeasonPassVipActive{"SeasonPassVipActive"}, EventBonus{"EventBonusKey"};
const Kept<int> SeasonTokens{"SeasonCurrency-SeasonToken"};
const Kept<std::vector<std::string>> PrizesInMachine{"PrizesInAreaMachine"};
const Kept<std::set<std::string>> OwnedBackgrounds{"OwnedBackgrounds-"}, OwnedStickers{"OwnedStickers-"};
const Kept<PurchasedCharactersCollection> PurchasedLTS{"PurchasedSourceLTS"};
const Kept<PurchasedCharactersCollection> PurchasedPermanentStore{"PurchasedSourcePermanentStore"};
// A prize is a text of its own form, and commas stand between them.
const Kept<std::string> AreaPrizes{"PulledAreaPrizes"}, LastChancePrizes{"PulledLastChancePrizes"};
// One key for each season, such as "PulledSeasonPrizes-3". SeasonsWithPrizes reads the number back
// from behind the last hyphen, so the id must stay at the end.
const KeptEach<std::string> SeasonPrizes{"PulledSeasonPrizes-{0}"};

}

enum class Use {
    MarksASave, // with any of these there is an inventory on the device
    Cleared,
    Stays, // after ClearSave
};

// Pairs a key with the field it fills. A new row is loaded and written without further code; its
// Use decides whether ClearSave deletes it and whether it proves that a save exists.
const struct {
    Kept<int> onDisk;
    int InventoryProgression::* member;
    Use use;
} Counters[] = {
    {{"ClawMachineSpentStars"}, &InventoryProgression::ClawMachineSpentStars, Use::MarksASave},
    {{"ClawMachineAreaIndex"}, &InventoryProgression::ClawMachineAreaIndex, Use::MarksASave},
    {{"ClawMachineAreaPulls"}, &InventoryProgression::ClawMachineAreaPulls, Use::MarksASave},
    {{"ClawMachineAreaPrizes"}, &InventoryProgression::ClawMachineAreaPrizes, Use::MarksASave},
    {{"SeasonPassCurrency"}, &InventoryProgression::SeasonPassCurrency, Use::Cleared},
    {OnDisk::SeasonPassVipActive, &InventoryProgression::SeasonPassVipActive, Use::Cleared},
    {{"SeasonPassBonusIndex"}, &InventoryProgression::SeasonPassBonusIndex, Use::Cleared},
    {{"SeasonPassSeasonStart"}, &InventoryProgression::SeasonStart, Use::Cleared},
    {{"LastChanceCurrency"}, &InventoryProgression::LastChanceCurrency, Use::Cleared},
    {{"KeyCurrencyKey"}, &InventoryProgression::KeyCurrency, Use::Stays},
    {OnDisk::EventBonus, &InventoryProgression::EventBonus, Use::Stays},
};

void WritePrizes(const Kept<std::string>& onDisk, const std::vector<PullResult>& prizes) {
    // Nothing is written for an empty list, so a text already on the device stays. Removing one
    // takes a Delete, as in ClearSave.
    if (prizes.empty()) return;
    std::vector<std::string> texts;
    for (const PullResult& prize : prizes) texts.push_back(prize.Serialize());
    onDisk.Set(TextUtility::Join(texts, ","));
}

std::vector<PullResult> ReadPrizes(const Kept<std::string>& onDisk) {
    std::vector<PullResult> prizes;
    for (const std::string& text : TextUtility::Split(onDisk.Get(), ',')) {
        // Empty pieces are passed over before DeSerialize could log them as errors.
        if (text.empty()) continue;
        // The name alone decides. A prize whose time could not be read is kept, with time 0,
        // rather than lost to the player.
        if (PullResult prize = PullResult::DeSerialize(text); !prize.CharacterName.empty())
            prizes.push_back(std::move(prize));
    }
    return prizes;
}

// An empty list leaves no trace where there was none.
template <class T, class List>
void Write(const Kept<T>& onDisk, const T& value, const List& list) {
    // Where the key exists, an empty list is written too; otherwise the old entries would return
    // with the next load.
    if (!list.empty() || onDisk.Has()) onDisk.Set(value);
}

// Also of themes that the game does not know: their prizes stay in the player's record.
std::vector<int> SeasonsWithPrizes() {
    std::vector<int> seasons;
    for (const std::string& key : DeviceStore::KeysLike(OnDisk::SeasonPrizes("*").Key())) {
        // A key whose ending is no number is skipped.
        if (const std::optional<int> seasonId = ParseNumber<int>(key.substr(key.rfind('-') + 1)))
            seasons.push_back(*seasonId);
    }
    return seasons;
}

void ReadPurchases(const Kept<PurchasedCharactersCollection>& onDisk,
                   PurchasedCharactersCollection& purchases) {
    // Takes over the list alone, so the Source that Start has set remains.
    purchases.Characters = onDisk.Get(purchases).Characters;
    purchases.RepairSizes();
}

// An empty list takes nothing away.
template <class List>
void Replace(List& local, const List& remote) {
    // Takes the remote list whole and does not merge: local {A, B} and remote {C} give {C}.
    if (!remote.empty()) local = remote;
}

bool IsRecordId(const std::string& id) {
    return id == PKXProgressionHandler::SAVE_GAME_NAME ||
           std::ranges::any_of(SaveContainer::GetAllEmptyProgressions(),
                               [&id](const auto& record) { return record->ProgressionDataID == id; });
}

}

InventoryService::InventoryService(NextAreaPullService& nextAreaPull, NextSeasonPullService& nextSeasonPull,
                                   NextLastChancePullService& nextLastChancePull, ResourceService& resources,
                                   AreaService& areas, FeatureLockService& featureLocks,
                                   CollectionScoreService& collectionScore, SignalBus& signals,
                                   std::shared_ptr<SaveProgressionCommand> saveProgression)
    : _nextAreaPull(nextAreaPull), _nextSeasonPull(nextSeasonPull), _nextLastChancePull(nextLastChancePull),
      _resources(resources), _areas(areas), _featureLocks(featureLocks), _collectionScore(collectionScore),
      _signals(signals), _saveProgression(std::move(saveProgression)) {
    Start();
}

// Sends nothing: what the cloud has comes first.
void InventoryService::Start() {
    // Must be set on each start, since StartAnew resets both collections and ReadPurchases does
    // not bring the source.
    _purchases.PurchasedLTS.Source = CharacterSource::LtsPool;
    _purchases.PurchasedPermanentStore.Source = CharacterSource::PermanentStore;
    // A mark that is lost names no other format.
    const bool isMarkLost = OnDisk::SaveFormat.Get() == 0 && HasSavedData();
    if (!isMarkLost && !CheckSaveFileVersion(OnDisk::SaveFormat.Key())) ClearSave();
    // Has to follow the check above, which would otherwise find the present version each time.
    UpdateSaveFileVersion(OnDisk::SaveFormat.Key());
    LoadSave(); // also what ClearSave has left
    // A prize that LoadSave brought back is not rolled again, so a restart does not change what
    // comes next.
    if (!_nextAreaPull.PreRolled()) RollAreaPrize();
    if (!_nextSeasonPull.PreRolled()) _nextSeasonPull.Roll(0, false, false);
    if (!_nextLastChancePull.PreRolled()) _nextLastChancePull.Roll(false);
    WriteKeys();
}

void InventoryService::StartAnew() {
    // Memory is emptied before Start because LoadSave keeps the present lists where the device has
    // none; the old prizes would otherwise be written back.
    _counters = {};
    _pulls = {};
    _purchases = {};
    _seasonTokens = _tokensSeason = 0;
    _ownedBackgrounds.clear();
    _ownedStickers.clear();
    // ClearSave covers the next area prize but not these two, so they are cleared here.
    _nextSeasonPull.ClearSave();
    _nextLastChancePull.ClearSave();
    Start();
}

void InventoryService::Initialize() {
    PKXProgressionHandler::OnLevelCleared().Add(this, &InventoryService::OnLevelCleared);
    PKXProgressionHandler::OnProgressionLoad().Add(this, &InventoryService::LoadRemote);
    PKXProgressionHandler::OnRecordsWanted().Add(this, &InventoryService::PutRecords);
}

void InventoryService::Dispose() {
    // Mirrors Initialize: the handler's events are static and hold this object, so each Add there
    // needs its Remove here.
    PKXProgressionHandler::OnLevelCleared().Remove(this, &InventoryService::OnLevelCleared);
    PKXProgressionHandler::OnProgressionLoad().Remove(this, &InventoryService::LoadRemote);
    PKXProgressionHandler::OnRecordsWanted().Remove(this, &InventoryService::PutRecords);
}

void InventoryService::Change(int& counter, int value) {
    // std::exchange stores the new value and returns the old one. Going from 3 to 3 saves nothing;
    // from 3 to 4 writes all keys and sends all records.
    if (std::exchange(counter, value) != value) Save();
}

int InventoryService::WithinTotalStars(int stars) {
    return std::min(stars, ProgressService::TotalStars());
}

// ---- the device

bool InventoryService::HasSavedData() {
    return std::ranges::any_of(
        Counters, [](const auto& counter) { return counter.use == Use::MarksASave && counter.onDisk.Has(); });
}

bool InventoryService::IsSeasonPassVipActiveCache() {
    return OnDisk::SeasonPassVipActive.Get() == 1;
}

int InventoryService::EventBonusCache() {
    return OnDisk::EventBonus.Get();
}

void InventoryService::Save() {
    WriteKeys();
    for (const auto& record : Records()) _saveProgression->Execute(record);
}

void InventoryService::WriteKeys() const {
    // Reads the field through its member pointer, so the order of the rows does not matter.
    for (const auto& counter : Counters) counter.onDisk.Set(_counters.*counter.member);
    OnDisk::PrizesInMachine.Set(_counters.PrizesInMachine);
    OnDisk::SeasonTokens.Set(_seasonTokens);
    WritePrizes(OnDisk::AreaPrizes, _pulls.AreaPulls);
    for (const auto& [seasonId, prizes] : _pulls.SeasonPulls)
        WritePrizes(OnDisk::SeasonPrizes(seasonId), prizes);
    WritePrizes(OnDisk::LastChancePrizes, _pulls.LastChancePulls);
    _nextAreaPull.Save();
    _nextSeasonPull.Save();
    _nextLastChancePull.Save();
    Write(OnDisk::PurchasedLTS, _purchases.PurchasedLTS, _purchases.PurchasedLTS.Characters);
    Write(OnDisk::PurchasedPermanentStore, _purchases.PurchasedPermanentStore,
          _purchases.PurchasedPermanentStore.Characters);
    Write(OnDisk::OwnedBackgrounds, _ownedBackgrounds, _ownedBackgrounds);
    Write(OnDisk::OwnedStickers, _ownedStickers, _ownedStickers);
}

void InventoryService::LoadSave() {
    // Counters are overwritten without a test, unlike the lists below, which an empty device
    // leaves as they are.
    for (const auto& counter : Counters) _counters.*counter.member = counter.onDisk.Get();
    _counters.PrizesInMachine = OnDisk::PrizesInMachine.Get();
    _seasonTokens = OnDisk::SeasonTokens.Get();
    Replace(_pulls.AreaPulls, ReadPrizes(OnDisk::AreaPrizes));
    for (const int seasonId : SeasonsWithPrizes()) {
        if (auto prizes = ReadPrizes(OnDisk::SeasonPrizes(seasonId)); !prizes.empty())
            _pulls.SeasonPulls[seasonId] = std::move(prizes);
    }
    Replace(_pulls.LastChancePulls, ReadPrizes(OnDisk::LastChancePrizes));
    _nextAreaPull.Load();
    _nextSeasonPull.Load();
    _nextLastChancePull.Load();
    ReadPurchases(OnDisk::PurchasedLTS, _purchases.PurchasedLTS);
    ReadPurchases(OnDisk::PurchasedPermanentStore, _purchases.PurchasedPermanentStore);
    Replace(_ownedBackgrounds, OnDisk::OwnedBackgrounds.Get());
    Replace(_ownedStickers, OnDisk::OwnedStickers.Get());
    // Comes last because the check needs the area index and pulls loaded above. The keys are
    // rewritten only if it corrected the spent stars.
    if (ValidateSpentStarsForAreaProgress()) WriteKeys();
}

// Works out what the spent stars must be from the place in the areas, and puts that in their stead
// if they differ. It changes memory alone; the caller writes the keys.
bool InventoryService::ValidateSpentStarsForAreaProgress() {
    const Area& area = _areas.Get(AreaIndex());
    // More pulls than the area has are damage.
    if (AreaPulls() > area.TotalPulls()) _counters.ClawMachineAreaPulls = _counters.ClawMachineAreaPrizes;
    const bool isPastTheLast = AreaIndex() >= _areas.TotalAreas();
    const auto costs = area.StarsRequiredForPulls.begin();
    // The clamp keeps the end of the sum below within the costs, also for a negative count. Past
    // the last area all pulls count as paid.
    const int paidPulls = isPastTheLast ? area.TotalPulls() : std::clamp(AreaPulls(), 0, area.TotalPulls());
    // The sum starts from what the earlier areas took. With TotalLevels 60, TotalStars 20, costs
    // 3, 4, 5 and two paid pulls, it is 40 + 3 + 4 = 47.
    const int expected = std::accumulate(costs, costs + paidPulls, area.TotalLevels - area.TotalStars());
    if (SpentStars() == expected) return false;
    Log::Warning(Format("Spent stars not matching expected spent stars for area progress. Spent stars {0} "
                        "should be {1}, correcting spent stars to expected value for area progress.",
                        SpentStars(), expected));
    // The cap keeps the player from having spent more stars than were earned.
    _counters.ClawMachineSpentStars = WithinTotalStars(expected);
    return true;
}

// Deletes on the device and leaves the counters and lists in memory alone, so Start calls LoadSave
// afterwards.
void InventoryService::ClearSave() {
    for (const auto& counter : Counters) {
        if (counter.use != Use::Stays) counter.onDisk.Delete();
    }
    OnDisk::AreaPrizes.Delete();
    OnDisk::OwnedBackgrounds.Delete();
    OnDisk::OwnedStickers.Delete();
    OnDisk::SeasonTokens.Delete();
    _nextAreaPull.ClearSave();
    // The ids are collected before the first Delete, so deleting does not disturb the loop.
    for (const int seasonId : SeasonsWithPrizes()) OnDisk::SeasonPrizes(seasonId).Delete();
    for (const std::string& claim : DeviceStore::KeysLike(std::string(SeasonPassRewardKeyBase) + "*"))
        DeviceStore::Delete(claim);
    _collectionScore.ClearSave();
}

// ---- the cloud

SaveContainer::Records InventoryService::Records() const {
    const auto currencies = std::make_shared<SeasonCurrenciesProgression>();
    currencies->SeasonCurrencies[SeasonCurrencyType::SeasonToken] = _seasonTokens;
    // Tokens are sent with the season they belong to, which can differ from the present one while
    // a load is under way.
    currencies->SeasonStart = _tokensSeason != 0 ? _tokensSeason : SeasonStart();
    const auto backgrounds = std::make_shared<OwnedBackgroundsProgression>();
    backgrounds->OwnedBackgrounds = _ownedBackgrounds;
    const auto stickers = std::make_shared<OwnedStickersProgression>();
    stickers->OwnedStickers = _ownedStickers;
    return {std::make_shared<InventoryProgression>(_counters),
            std::make_shared<PullsProgression>(_pulls),
            std::make_shared<PurchasedSnorbProgression>(_purchases),
            currencies,
            backgrounds,
            stickers};
}

void InventoryService::PutRecords(SaveContainer& container) {
    for (const auto& record : Records()) container.Put(record);
}

// Sends nothing: the other records of the same load are still to come.
void InventoryService::LoadRemote(const ProgressionLoadArgs& args) {
    if (!IsRecordId(args.Key)) return Log::Error("Unknown progression data ID: " + args.Key);
    // Both are noted before Restore, as the test below compares the state before and after this
    // record.
    const bool wasAtTheStart = SpentStars() == 0;
    const bool wasPrizeNew = IsNextAreaPrizeNew();
    Restore(args);
    ValidateSpentStarsForAreaProgress(); // also after the main record, which brings the stars
    // The next prize is of the present area, and new where it was to be new.
    if ((wasAtTheStart && SpentStars() > 0) || (wasPrizeNew && !IsNextAreaPrizeNew())) RollAreaPrize();
    WriteKeys();
    // Another computer may have earned or spent what the claw machines take.
    _signals.Fire(SeasonPassUpdatedSignal{IsSeasonPassVipActive()});
    _signals.Fire(LastChanceCurrencyUpdatedSignal{LastChanceCurrency()});
}

void InventoryService::Restore(const ProgressionLoadArgs& args) {
    // As gives a record for the matching type alone, so one call runs at most one branch.
    if (auto counters = args.As<InventoryProgression>()) {
        // Must come before the counters are replaced, which changes SeasonStart. If the local
        // season began at 1000 and the record says 2000, the tokens here are still sent as those
        // of 1000 until their own record arrives.
        if (_tokensSeason == 0)
            _tokensSeason = SeasonStart(); // until those of the other computer have come, too
        _counters = *counters;
    } else if (const auto pulls = args.As<PullsProgression>()) {
        Replace(_pulls.AreaPulls, pulls->AreaPulls);
        // A season with no prizes in the record leaves the local ones. If there are none either,
        // the empty entry made here is skipped by WritePrizes.
        for (const auto& [seasonId, prizes] : pulls->SeasonPulls)
            Replace(_pulls.SeasonPulls[seasonId], prizes);
        Replace(_pulls.LastChancePulls, pulls->LastChancePulls);
    } else if (const auto purchases = args.As<PurchasedSnorbProgression>()) {
        // Replaced even by an empty record, unlike the other collections: a Replace would bring
        // back Snorbels that were used up in crafting.
        _purchases = *purchases; // what was crafted elsewhere is gone here, too
        _purchases.PurchasedLTS.RepairSizes();
        _purchases.PurchasedPermanentStore.RepairSizes();
    } else if (const auto currencies = args.As<SeasonCurrenciesProgression>()) {
        const auto tokens = currencies->SeasonCurrencies.find(SeasonCurrencyType::SeasonToken);
        // A record without an entry for tokens leaves the local number.
        if (tokens != currencies->SeasonCurrencies.end()) _seasonTokens = tokens->second;
        _tokensSeason = currencies->SeasonStart;
    } else if (const auto backgrounds = args.As<OwnedBackgroundsProgression>()) {
        Replace(_ownedBackgrounds, backgrounds->OwnedBackgrounds);
    } else if (const auto stickers = args.As<OwnedStickersProgression>()) {
        Replace(_ownedStickers, stickers->OwnedStickers);
    }
}

}

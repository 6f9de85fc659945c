/*
 * Moves characters into and out of the player's holdings and answers questions about them. Copies
 * lie in separate lists: area pulls, last chance pulls, one list per season id and two store
 * lists. A pick takes the result that a next-pull service has already rolled, scores and appends
 * it, then rolls the following one, saves and raises events. Purchases go through AddCopy, which
 * chooses the list by source. Two counters tie area pulls to area prizes: PullAreaPrize must have
 * added a pull before PickAreaPrize gives anything.
 */
#include "common/Values/Lists.h"
#include "common/Values/Sums.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Claw/AreaService.h"
#include "player/Claw/NextPullServices.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

namespace {

using Characters = InventoryService::Characters;
using Names = InventoryService::Names;

// The result is a fresh copy in the order of the arguments, so callers may reorder it or move out
// of it without touching the holdings.
template <class... Lists>
Characters Joined(const Lists&... lists) {
    Characters all;
    (all.insert(all.end(), lists.begin(), lists.end()), ...);
    return all;
}

template <class List>
Names NamesOf(const List& characters) {
    Names names;
    for (const InventoryCharacter& character : characters) names.push_back(character.CharacterName);
    return names;
}

Names Distinct(const Names& names) {
    Names distinct;
    for (const std::string& name : names) {
        if (!Contains(distinct, name)) distinct.push_back(name);
    }
    return distinct;
}

template <class List>
auto FindCopy(List& holding, std::string_view name, PlacementType size) {
    return std::ranges::find_if(holding, [&](const InventoryCharacter& character) {
        return character.Size == size && EqualsIgnoreCase(character.CharacterName, name);
    });
}

// Takes out one copy at most. New copies are appended, so with two alike the older one goes; with
// none the list stays as it is. The size must match exactly, while the name may differ in case.
template <class List>
void RemoveCopy(List& holding, std::string_view name, PlacementType size) {
    if (const auto copy = FindCopy(holding, name, size); copy != holding.end()) holding.erase(copy);
}

// The size can override the source: if GetAnalyticsCharacterUnlockSize gives 2, the event says
// "crafting" wherever the copy came from; at 1 or below it carries the name of the source.
void SendUnlock(std::string_view name, CharacterSource source, PlacementType size, std::string_view subsource,
                std::string_view details) {
    const int level = AnalyticsEventUtility::GetAnalyticsCharacterUnlockSize(size);
    const std::string_view from =
        level > 1 ? "crafting" : AnalyticsEventUtility::GetAnalyticsCharacterSourceName(source);
    AnalyticsEventService::SendUnlockEvent(from, "character", name, subsource, details, level);
}

}

// ---- areas

void InventoryService::SetAreaIndex(int index) {
    if (index == AreaIndex()) return;
    Change(_counters.ClawMachineAreaIndex, index);
    OnAreaChanged()({index});
}

// Pays for one pull without handing out a prize. PickAreaPrize later compares the two counters: 3
// pulls against 2 prizes leaves one pick open.
void InventoryService::PullAreaPrize(int starsForNextPull) {
    _counters.ClawMachineSpentStars = WithinTotalStars(SpentStars() + starsForNextPull);
    _counters.ClawMachineAreaPulls = SaturatedSum(AreaPulls(), 1);
    Save();
}

void InventoryService::InitArea() {
    if (AreaPulls() != 0 || AreaPrizes() != 0) {
        _counters.ClawMachineAreaPulls = _counters.ClawMachineAreaPrizes = 0;
        Save();
    }
    OnPrizesChanged()({0, CharacterSource::AreaClaw});
}

void InventoryService::CompleteArea() {
    // Together with the index: a record holds the pulls of its own area.
    _counters.ClawMachineAreaPulls = _counters.ClawMachineAreaPrizes = 0;
    SetAreaIndex(AreaIndex() + 1);
    // The index has already moved on, so AreaIndex() is the area entered and AreaIndex() - 1 the
    // one left. Past the last area the name comes from the Plusk descriptions: with 10 areas,
    // going from 9 to 10 fails 10 < 10 and takes that branch.
    const std::string entered =
        AreaIndex() < _areas.TotalAreas()
            ? _areas.GetAreaName(AreaIndex())
            : _areas.PluskInfoDescriptions().GetAreaDescription(AreaIndex())->Name.Text();
    AnalyticsEventService::SendSwitchAreaEvent(entered, _areas.GetAreaName(AreaIndex() - 1), AreaIndex());
}

// ---- picks

void InventoryService::RollAreaPrize() {
    _nextAreaPull.Roll(SpentStars() + 1, UniqueAreaPrizeNames());
}

bool InventoryService::IsNextAreaPrizeNew() const {
    return !Contains(UniqueAreaPrizeNames(), _nextAreaPull.NameWithoutMagnet());
}

// Shared last step of the picks. An invalid result leaves list and score untouched and returns
// false, and callers then stop before they roll, save or raise events.
bool InventoryService::TakePrize(const NextPullService& next, CharacterSource source,
                                 std::vector<PullResult>& holding, Text subsource) {
    const PullResult prize = next.GetPullResult();
    if (!prize.Valid()) {
        Log::Warning(Format("Cannot pick prize, the pool of '{0}' is empty", source));
        return false;
    }
    // Scored before push_back, so the score service gets the list without the new copy; afterwards
    // the prize would count as already held.
    _collectionScore.AddCollectionScoreForCharacter(prize.CharacterName, source, Joined(holding), prize.Size);
    holding.push_back(prize);
    next.SetBrought(prize.CharacterName);
    SendUnlock(prize.CharacterName, source, prize.Size, subsource, "");
    return true;
}

bool InventoryService::PickAreaPrize() {
    if (AreaPrizes() >= AreaPulls()) {
        Log::Warning("Cannot pick prize, no pulls available for this area");
        return false;
    }
    if (!_nextAreaPull.PreRolled()) RollAreaPrize();
    // Needs the roll above, as the list ends with the coming prize's name, and must precede the
    // increment, as its length is checked against AreaPrizes. With 2 names and 2 prizes it becomes
    // 3 names, and the counter then follows to 3.
    _counters.PrizesInMachine = CurrentAreaPrizeCharacters();
    _counters.ClawMachineAreaPrizes = SaturatedSum(AreaPrizes(), 1);
    return TakeAreaPrize("");
}

// Goes straight to TakeAreaPrize, so it neither needs a paid pull nor counts towards AreaPrizes.
bool InventoryService::PickPluskModePrize() {
    return TakeAreaPrize("endOfContentMode");
}

// The following prize is rolled before the events are raised, so a handler that asks for the next
// area prize gets the coming one and not the one just taken.
bool InventoryService::TakeAreaPrize(Text subsource) {
    if (!_nextAreaPull.PreRolled()) RollAreaPrize();
    if (!TakePrize(_nextAreaPull, CharacterSource::AreaClaw, _pulls.AreaPulls, subsource)) return false;
    RollAreaPrize();
    Save();
    OnPrizesChanged()({AreaPrizes(), CharacterSource::AreaClaw});
    OnSnorbelsAdded()({AreaPrizes(), CharacterSource::AreaClaw});
    return true;
}

bool InventoryService::PickSeasonPrize(int seasonId, bool includeVipPrize, bool includeLeaderboardPrize) {
    // A roll waiting for this season is used as it stands. The two flags shape the current prize
    // only when nothing valid was waiting; otherwise they take effect in the roll made for the
    // following pick.
    if (!_nextSeasonPull.PreRolledValidForSeason(seasonId))
        _nextSeasonPull.Roll(seasonId, includeVipPrize, includeLeaderboardPrize);
    // A magnet may have caught a Snorbel of the season before; it belongs to that one's list.
    const int holding = _nextSeasonPull.OverridenByMagnet() ? SeasonIdFor(_nextSeasonPull.Name()) : seasonId;
    if (!TakePrize(_nextSeasonPull, CharacterSource::SeasonClaw, _pulls.SeasonPulls[holding], ""))
        return false;
    _nextSeasonPull.Roll(seasonId, includeVipPrize, includeLeaderboardPrize);
    Save();
    const PrizesChangedArgs change{int(AllSeasonPrizes().size()), CharacterSource::SeasonClaw};
    OnSeasonPrizesChanged()(change);
    OnSnorbelsAdded()(change);
    return true;
}

bool InventoryService::PickLastChancePrize(bool includePreReg) {
    if (!_nextLastChancePull.PreRolled()) _nextLastChancePull.Roll(false);
    if (!TakePrize(_nextLastChancePull, CharacterSource::LastChance, _pulls.LastChancePulls, ""))
        return false;
    _nextLastChancePull.Roll(includePreReg);
    Save();
    const PrizesChangedArgs change{int(_pulls.LastChancePulls.size()), CharacterSource::LastChance};
    OnLastChancePrizesChanged()(change);
    OnSnorbelsAdded()(change);
    return true;
}

// ---- adding and removing

// One that belongs to no season goes with the current one: only the seasons' lists are ever loaded again.
int InventoryService::SeasonIdFor(Text characterName) const {
    const int seasonId = _resources.GetCharacterSeasonId(characterName);
    // A season id from the tables wins, 0 included. Without one, a cached index of 3 gives 3, and
    // a cached -1 is raised to 0 so that the key is never negative.
    return seasonId >= 0 ? seasonId : std::max(0, SeasonProgressService::SeasonIndexCache());
}

bool InventoryService::AddCopy(Text characterName, CharacterSource source, PlacementType size,
                               bool giveCollectionScore) {
    const CharacterResource* known = _resources.GetCharacter(characterName);
    // The lookup ignores case, while GetOwnedCharacterAmount compares names exactly, so the
    // spelling of the tables is stored. A name they do not know is kept as given.
    const std::string name = known != nullptr ? known->Name : std::string(characterName);
    const auto add = [&](auto& holding) {
        if (giveCollectionScore)
            _collectionScore.AddCollectionScoreForCharacter(name, source, Joined(holding), size);
        holding.emplace_back(name, size);
        return true;
    };
    switch (source) {
    case CharacterSource::AreaClaw:
        return add(_pulls.AreaPulls);
    case CharacterSource::LtsPool:
        return add(_purchases.PurchasedLTS.Characters);
    case CharacterSource::SeasonClaw:
        return add(_pulls.SeasonPulls[SeasonIdFor(name)]);
    case CharacterSource::LastChance:
        return add(_pulls.LastChancePulls);
    case CharacterSource::PermanentStore:
        return add(_purchases.PurchasedPermanentStore.Characters);
    default:
        Log::Error(
            Format("Failed to add purchased character '{0}' to inventory from source '{1}'", name, source));
        return false;
    }
}

void InventoryService::AddPurchasedSnorb(Text characterName, CharacterSource characterSource,
                                         PlacementType placementType, Text subsource, Text details,
                                         bool giveCollectionScore, bool invokeOnChangedAction) {
    // Asked before AddCopy, so that the two answers can be compared. If the waiting prize was new
    // and has just come in through AreaClaw, true turns to false and a new roll follows; one
    // already owned is false both times and keeps its roll.
    const bool wasPrizeNew = IsNextAreaPrizeNew();
    if (!AddCopy(characterName, characterSource, placementType, giveCollectionScore)) return;
    // What the areas' claw was to bring next may have come another way.
    if (wasPrizeNew && !IsNextAreaPrizeNew()) RollAreaPrize();
    Save();
    if (characterSource == CharacterSource::SeasonClaw)
        OnSeasonPrizesChanged()({int(AllSeasonPrizes().size()), characterSource});
    SendUnlock(characterName, characterSource, placementType, subsource, details);
    const PrizesChangedArgs change{int(AllPurchasedCharacters().size()), characterSource};
    if (invokeOnChangedAction) OnPurchasedSnorbChanged()(change);
    OnSnorbelsAdded()(change);
}

void InventoryService::DebugAddPurchasedSnorb(Text characterName, CharacterSource characterSource,
                                              bool invokeOnChangedAction) {
    if (!AddCopy(characterName, characterSource, PlacementType::CharacterSmall, false)) return;
    Save();
    const auto tell = [&](const PrizesEvent& event, size_t count) {
        if (invokeOnChangedAction) event({int(count), characterSource});
    };
    switch (characterSource) {
    case CharacterSource::AreaClaw:
        return tell(OnPrizesChanged(), size_t(AreaPrizes()));
    case CharacterSource::SeasonClaw:
        return tell(OnSeasonPrizesChanged(), AllSeasonPrizes().size());
    case CharacterSource::LastChance:
        return tell(OnLastChancePrizesChanged(), _pulls.LastChancePulls.size());
    // AddCopy has refused the sources without a list, so the two stores are what reaches this
    // branch. OnSnorbelsAdded is raised here even when the flag is off.
    default:
        tell(OnPurchasedSnorbChanged(), AllPurchasedCharacters().size());
        OnSnorbelsAdded()({int(AllPurchasedCharacters().size()), characterSource});
    }
}

// Source and size must be those under which the copy was added; a mismatch finds nothing and
// returns quietly. Only the list changes here, with no Save and no event. A source without a list
// throws, unlike in AddCopy.
void InventoryService::RemoveSnorb(Text characterName, CharacterSource characterSource,
                                   PlacementType placementType) {
    switch (characterSource) {
    case CharacterSource::AreaClaw:
        return RemoveCopy(_pulls.AreaPulls, characterName, placementType);
    case CharacterSource::LtsPool:
        return RemoveCopy(_purchases.PurchasedLTS.Characters, characterName, placementType);
    case CharacterSource::SeasonClaw:
        return RemoveCopy(_pulls.SeasonPulls[SeasonIdFor(characterName)], characterName, placementType);
    case CharacterSource::LastChance:
        return RemoveCopy(_pulls.LastChancePulls, characterName, placementType);
    case CharacterSource::PermanentStore:
        return RemoveCopy(_purchases.PurchasedPermanentStore.Characters, characterName, placementType);
    default:
        throw std::out_of_range("characterSource");
    }
}

// ---- lists

Characters InventoryService::AllSeasonPrizes() const {
    Characters all;
    for (const auto& [seasonId, prizes] : _pulls.SeasonPulls)
        all.insert(all.end(), prizes.begin(), prizes.end());
    return all;
}

// The order of the lists shows in the results: sorting by Source keeps it, and the default
// grouping takes its group order from it.
Characters InventoryService::AllCharacters() const {
    return Joined(_pulls.AreaPulls, AllPurchasedCharacters(), _pulls.LastChancePulls, AllSeasonPrizes());
}

Characters InventoryService::AllClawMachinePrizes() const {
    return Joined(_pulls.AreaPulls, _pulls.LastChancePulls, AllSeasonPrizes());
}

Characters InventoryService::AllPurchasedCharacters() const {
    return Joined(_purchases.PurchasedLTS.Characters, _purchases.PurchasedPermanentStore.Characters);
}

Names InventoryService::AllCharactersNames() const {
    return NamesOf(AllCharacters());
}

// The index runs over the area pulls of all areas, oldest first, not over those of the current
// area.
std::string InventoryService::GetAreaPrizeName(int areaPrizeIndex) const {
    if (areaPrizeIndex >= 0 && areaPrizeIndex < TotalPrizes())
        return _pulls.AreaPulls[size_t(areaPrizeIndex)].CharacterName;
    Log::Warning(Format("Area prize index '{0}' out of range", areaPrizeIndex));
    return {};
}

std::string InventoryService::LatestPrizeName() const {
    return _pulls.AreaPulls.empty() ? "" : _pulls.AreaPulls.back().CharacterName;
}

// Names the prizes out in this area plus the one to come. If the kept list does not match the
// counter, the last AreaPrizes names of AreaPulls replace it: after CompleteArea the counter is 0,
// so all of them are erased and only the coming prize remains.
Names InventoryService::CurrentAreaPrizeCharacters() const {
    Names names = _counters.PrizesInMachine;
    if (int(names.size()) != AreaPrizes()) { // some came from elsewhere: the latest must do
        names = NamesOf(_pulls.AreaPulls);
        // The clamp keeps the start of the kept part from going before begin() when the counter is
        // larger than the list: 5 prizes with 3 pulls held keeps all 3.
        names.erase(names.begin(), names.end() - std::clamp(AreaPrizes(), 0, TotalPrizes()));
    }
    names.push_back(_nextAreaPull.Name());
    return names;
}

Names InventoryService::UniqueAreaPrizeNames() const {
    return Distinct(NamesOf(_pulls.AreaPulls));
}

Names InventoryService::GetSeasonPrizeNames(int seasonId) const {
    // Uses find, since the method is const and must not create a list. A season without a list
    // gives a warning; one whose list is empty gives the same empty result silently.
    const auto season = _pulls.SeasonPulls.find(seasonId);
    if (season != _pulls.SeasonPulls.end()) return NamesOf(season->second);
    Log::Warning(Format("Season prize list for season id '{0}' is empty", seasonId));
    return {};
}

Names InventoryService::GetUniqueSeasonPrizeNames(int seasonId) const {
    return Distinct(GetSeasonPrizeNames(seasonId));
}

Names InventoryService::AllSeasonPrizeNames() const {
    return NamesOf(AllSeasonPrizes());
}

Names InventoryService::GetLastChancePrizes() const {
    return NamesOf(_pulls.LastChancePulls);
}

Names InventoryService::LimitedTimeCharacters() const {
    return NamesOf(_purchases.PurchasedLTS.Characters);
}

Names InventoryService::PermanentStoreCharacters() const {
    return NamesOf(_purchases.PurchasedPermanentStore.Characters);
}

// ---- counts and orders

InventoryService::Counts InventoryService::GetFullCharacterDictionary(CharacterSource source,
                                                                      int seasonId) const {
    const auto count = [](const Names& names) {
        Counts counts;
        for (const std::string& name : names) counts[name]++;
        return counts;
    };
    switch (source) {
    case CharacterSource::AreaClaw:
        // Distinct names, so an area character counts 1 however many copies there are: pulls A, A,
        // B give A 1 and B 1, while the same last chance pulls give A 2.
        return count(UniqueAreaPrizeNames());
    case CharacterSource::LtsPool:
        return count(LimitedTimeCharacters());
    case CharacterSource::SeasonClaw:
        return count(GetSeasonPrizeNames(seasonId));
    case CharacterSource::LastChance:
        return count(GetLastChancePrizes());
    case CharacterSource::PermanentStore:
        return count(PermanentStoreCharacters());
    default:
        return count(AllCharactersNames());
    }
}

// Every card of the index asks this, so it copies nothing.
int InventoryService::GetOwnedCharacterAmount(Text characterName, PlacementType placementType) const {
    const CharacterResource* known = _resources.GetCharacter(characterName);
    const Text name = known != nullptr ? known->Name : characterName;
    const auto count = [&](const auto& holding) {
        return int(std::ranges::count_if(holding, [&](const InventoryCharacter& character) {
            return character.CharacterName == name &&
                   (placementType == PlacementType::None || character.Size == placementType);
        }));
    };
    // PlacementType::None stands for any size: two small copies and one of another size count 3
    // under None and 2 under CharacterSmall.
    int copies = count(_pulls.AreaPulls) + count(_pulls.LastChancePulls) +
                 count(_purchases.PurchasedLTS.Characters) +
                 count(_purchases.PurchasedPermanentStore.Characters);
    for (const auto& [seasonId, prizes] : _pulls.SeasonPulls) copies += count(prizes);
    return copies;
}

int InventoryService::GetOwnedCharacterAmount(const CharacterResource& character) const {
    return GetOwnedCharacterAmount(character.Name, PlacementType::None);
}

// One group per name, in order of first appearance: A, B, A gives group A with two copies, then B
// with one.
std::vector<std::pair<std::string, Characters>> InventoryService::GetDefaultInventoryCharacterList() const {
    std::vector<std::pair<std::string, Characters>> groups;
    std::unordered_map<std::string, size_t> places;
    for (InventoryCharacter& character : AllCharacters()) {
        // emplace leaves a known name alone and returns its old place; a new one gets
        // groups.size(), the index it takes on the next line. An index stays right when groups
        // grows, where a reference would not. The move comes last because the name is read before
        // it.
        const auto [place, isNew] = places.emplace(character.CharacterName, groups.size());
        if (isNew) groups.push_back({character.CharacterName, {}});
        groups[place->second].second.push_back(std::move(character));
    }
    return groups;
}

Characters InventoryService::GetSortedInventoryCharacterList(const PostEditorFilters& filters) const {
    Characters all = AllCharacters();
    // From the least to the most important order; each keeps the one before among equals.
    const auto byName = [&all] {
        std::ranges::stable_sort(all, NameOrder(), &InventoryCharacter::CharacterName);
    };
    const auto bySize = [&all](auto order) {
        std::ranges::stable_sort(all, order, &InventoryCharacter::Size);
    };
    switch (filters.SortingType) {
    case SortingType::Newest:
        // Oldest first; the reverse at the end brings the newest to the front when Descending is
        // set.
        std::ranges::stable_sort(all, {}, &InventoryCharacter::EpochTimestamp);
        break;
    case SortingType::Name: // within a name the small ones come first, in both directions
        // Sizes are sorted backwards for Descending because the final reverse turns them round
        // again. A small, A large and B small become A large, A small, B small, and reversed B
        // small, A small, A large.
        filters.Descending ? bySize(std::greater()) : bySize(std::less());
        byName();
        break;
    case SortingType::Size:
        byName();
        bySize(std::less());
        break;
    case SortingType::Source:
        break;
    }
    if (filters.Descending) std::ranges::reverse(all);
    return all;
}

// Entry i belongs to copy i of GetSortedInventoryCharacterList for the same filters; repeated
// names stay.
Names InventoryService::GetSortedCharacterList(const PostEditorFilters& filters) const {
    return NamesOf(GetSortedInventoryCharacterList(filters));
}

}

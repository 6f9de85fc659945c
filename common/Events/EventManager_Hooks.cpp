/*
 * Connects the event manager to the rest of the game: the level just played, the purchases made,
 * and the questions other code asks about events. A level's record is started by
 * PrepareForInGameEvents, filled by SaveLastLevelEventProgress and weighed against each event by
 * Counts. A purchase result enters a stored queue through SaveIAPResults and leaves it through
 * ProcessIAPPayouts, which tells the event found by FindSeller or pays from a definition. The
 * look-ups all search the organizers by Place, so which places a method names decides which events
 * it can see. The organizers they hand out are plain pointers that the manager goes on owning.
 */
#include "common/Events/EventManager.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Events/Offers/IAPTreasureEvent.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/StatDescriptions.h"
#include "common/Purchases/IAPManager.h"
#include "common/Values/Kept.h"
#include "engine/App/App.h"

namespace Common {

namespace {

constexpr std::string_view Speaker = "EventManager";

// The step that sells what was bought, among lists of definitions, with what was ordered. In a chain the gifts behind it
// belong to it.
template <class... Lists>
std::optional<IAPEventStepData> FindOffer(const EventIAPResultsItemSaveData& purchase,
                                          const Lists&... lists) {
    // Matches are gathered in the order the lists are passed, and the first definition that sells
    // the product wins. The caller thereby sets the precedence.
    std::vector<const BaseEventDataAsset*> definitions;
    const auto add = [&](const auto& list) {
        for (const auto& definition : list) {
            if (definition != nullptr && definition->IapID() == purchase.IapID)
                definitions.push_back(&*definition);
        }
    };
    (add(lists), ...);
    // The order is fetched once, before the search, because it is needed both when a step is found
    // and when none is.
    const std::optional<EventRewardList> order = IAPManager::TakeOrder(purchase.ProductID);
    for (const BaseEventDataAsset* definition : definitions) {
        // Only a chain lets the steps behind the bought one add to the rewards.
        const bool isChain = dynamic_cast<const IAPTreasureEventDataAsset*>(definition) != nullptr;
        std::optional<IAPEventStepData> found;
        for (const BaseEventStepData* step : definition->BaseEventSteps()) {
            const auto* offer = dynamic_cast<const IAPEventStepData*>(step);
            // Ends the scan at the first step that is no offer, and after a match at the first
            // step that is not a gift of a chain. With steps A, gift, gift, B, buying A collects A
            // and both gifts and stops at B; outside a chain it stops right behind A.
            if (offer == nullptr || (found && !(isChain && offer->IsGift()))) break;
            if (found) {
                std::ranges::copy(offer->StepRewards, std::back_inserter(found->StepRewards));
            } else if (offer->ProductID == purchase.ProductID) {
                found = *offer;
                // What was ordered replaces the rewards the definition lists for this step now.
                // Gifts behind it are still appended from the definition.
                if (order) found->StepRewards = *order;
            }
        }
        if (found) return found;
    }
    // No step sells the product any more. Without an order there is nothing to pay from, and the
    // caller must keep the purchase waiting.
    if (!order || order->empty()) return std::nullopt;
    // A bare step that carries only the ordered rewards, so that the purchase can be paid although
    // its definition is gone.
    IAPEventStepData withdrawn;
    withdrawn.StepRewards = *order;
    return withdrawn;
}

template <class E>
std::vector<std::string> NamesOf() {
    std::vector<std::string> names;
    for (const E value : ValuesOf<E>()) names.emplace_back(NameOf(value));
    return names;
}

// No filter lets every goal pass, while a filter with an empty list lets none pass.
bool Passes(const EventManager::GoalFilter& goals, const std::string& goal) {
    return !goals || std::ranges::count(*goals, goal) > 0;
}

}

// ---- levels

void EventManager::PrepareForInGameEvents() {
    // Overwrites the record of the level before, so the start time in it belongs to the level
    // about to begin.
    SetUpLastLevelEventProgress();
    // Has to come before the search below, which looks at running events only and would miss one
    // still standing in the queue.
    PromoteBegun();
    const std::string gameMode = ProgressionHandler::Instance()->GetLastGameMode();
    // Worked out once per level and then only read. An event that starts running later does not
    // change the answer until this method is called again.
    _isCurrentGameModeInRunningCollectionEvents =
        std::ranges::any_of(At(Place::Running), [&](const auto& event) {
            return event->GoalInLevels() && event->CanUpdateGameEventProgress(gameMode);
        });
    _lastGameProgress.reset();
}

// While the cached flag is false, the answer is no without a look at the events.
bool EventManager::IsGoalTypeInRunningCollectionEvent(std::string_view goalType) const {
    return _isCurrentGameModeInRunningCollectionEvents &&
           std::ranges::any_of(At(Place::Running), [&](const auto& organizer) {
               const std::optional<EventGoalSubTypePair> goal = organizer->GoalInLevels();
               return goal && goal->EventGoal == goalType;
           });
}

bool EventManager::IsGoalTypeInRunningCollectionEvent(Match3EventGoalTypes goalType) const {
    return IsGoalTypeInRunningCollectionEvent(NameOf(goalType));
}

// One handle for starting, saving, reading and deleting the record, so that all four use the same
// key.
static const Kept<EventLastGameProgressData> LastLevel{EventManager::LAST_GAME_EVENT_PROGRESS};

void EventManager::SetUpLastLevelEventProgress() {
    EventLastGameProgressData level;
    level.SetLevelStartTimestamp();
    LastLevel.Set(level);
}

// Reads the stored record, adds the level's results and writes it back. It relies on
// SetUpLastLevelEventProgress having stored one at the start of the level; without it nothing is
// saved.
void EventManager::SaveLastLevelEventProgress(std::string_view baseModifierKeyString) {
    std::optional<EventLastGameProgressData> level = GetLastLevelEventProgress();
    if (!level) return;
    // It is saved twice: what counted double at the win still does when the board has come to rest.
    const bool hasTimedX2 =
        std::ranges::any_of(level->LastGameProgress, &EventLastGameStatData::Is2XMultiplierActive) ||
        !ProgressionHandler::Instance()->HasInfiniteTimeExpired(StatDescriptions::X2_MULTIPLIER_END_TIME);
    // Either source is enough to double: the timed multiplier or the win streak.
    level->CreateSaveData(baseModifierKeyString, hasTimedX2 || _winStreakMultiplierActive,
                          GetRunningCollectionEventGoalTypes());
    LastLevel.Set(*level);
}

// Decides whether the level's record may advance this event. An empty record counts for nothing,
// and neither does any record for a dormant event.
bool EventManager::Counts(const EventLastGameProgressData& level, const BaseEventOrganizer& organizer) {
    const std::string gameMode = ProgressionHandler::Instance()->GetLastGameMode();
    // A level that began before the event's end still counts.
    return !level.LastGameProgress.empty() && !organizer.BaseEventData().IsDormant() &&
           (organizer.CanUpdateGameEventProgress(gameMode) || organizer.CanUpdateGameEventProgress("Meta")) &&
           organizer.EndTime() >= level.GetLevelStartTimeFormatted();
}

std::optional<EventLastGameProgressData> EventManager::GetLastLevelEventProgress() const {
    std::optional<EventLastGameProgressData> level = LastLevel.Find();
    // The start time is put right on the copy handed out. The stored record changes only when
    // SaveLastLevelEventProgress writes such a copy back.
    if (level) level->TryFixLevelStartTime();
    return level;
}

void EventManager::DeleteLastLevelEventProgress() {
    LastLevel.Delete();
}

// CanQueue compares pending events with this cached number, so it has to be refreshed before they
// are checked.
void EventManager::UpdateLevelsCompleted() {
    _totalLevelsCompleted = ProgressionHandler::Instance()->GetLevelsCompleted("Match3");
}

// Yields the goal names a game mode can advance, for use as a filter in the look-ups below. Modes
// without a list of their own give no filter, which Passes reads as everything.
EventManager::GoalFilter EventManager::GetGameModeEventGoals(EventGameModeTypes gameMode) {
    switch (gameMode) {
    case EventGameModeTypes::Meta:
        return NamesOf<DefaultEventGoalTypes>();
    case EventGameModeTypes::Match3:
    case EventGameModeTypes::BlockBlast:
        return NamesOf<Match3EventGoalTypes>();
    default:
        return std::nullopt;
    }
}

EventManager::GoalFilter EventManager::GetGameModeEventGoals(std::string_view gameMode) {
    const std::optional<EventGameModeTypes> mode = ParseEnum<EventGameModeTypes>(gameMode);
    if (!mode) {
        Log::Error(EventLogLine(
            Speaker,
            Format("Attempted to parse the game mode {0}, but it does not exist in EventgameModeTypes!",
                   gameMode)));
    }
    // An unknown mode is treated as Meta, which narrows the goals to the Meta list instead of
    // leaving them unfiltered.
    return GetGameModeEventGoals(mode.value_or(EventGameModeTypes::Meta));
}

// ---- purchases

void EventManager::SaveIAPResults(std::string iapID, bool success, std::string productID) {
    // Failures are queued too, because the event has to hear of them as well.
    _eventIAPSaveData.EventIAPResults.push_back({std::move(iapID), success, std::move(productID)});
    // Stored at once, so that the result is on record before any event has been told.
    Kept<EventIAPResultsSaveData>(EVENT_IAP_RESULTS).Set(_eventIAPSaveData);
}

bool EventManager::HasIAPResultsFor(std::string_view iapID) const {
    return std::ranges::count(_eventIAPSaveData.EventIAPResults, iapID, &EventIAPResultsItemSaveData::IapID) >
           0;
}

bool EventManager::OwesPurchase() const {
    return std::ranges::any_of(_eventIAPSaveData.EventIAPResults, &EventIAPResultsItemSaveData::Success);
}

bool EventManager::IsForSale(std::string_view iapID, std::string_view productID) const {
    // FindSeller may fall back on an event that does not sell the product, so a result alone
    // proves nothing and the sale is checked again.
    const BaseEventOrganizer* organizer = FindSeller(iapID, productID);
    return organizer != nullptr && organizer->IsForSale(productID);
}

// Tells an event what has become of its purchase, one a frame. What was paid for is never dropped: it waits behind the
// others until its event is there.
void EventManager::ProcessIAPPayouts() {
    std::deque<EventIAPResultsItemSaveData>& queue = _eventIAPSaveData.EventIAPResults;
    // Results wait while the purchase dialog is up, except when the app is ending and there may be
    // no later frame.
    if (!_initialized || queue.empty() || (EventPurchases::IsShowingIAPDialog() && !App::IsEnding())) return;
    // A copy, since the entry is destroyed by the pop on the next line.
    const EventIAPResultsItemSaveData result = queue.front();
    queue.pop_front();
    BaseEventOrganizer* organizer = FindSeller(result.IapID, result.ProductID);
    // After the run that sold it, an offer is paid from its definition, and a pass is for the next run.
    const bool isLate =
        result.Success &&
        (organizer == nullptr || (!organizer->IsSeasonPass() &&
                                  (!organizer->IsStarted() || !organizer->IsForSale(result.ProductID))));
    // Failed purchases and those a started event still sells skip this search. Remote definitions
    // come first, then overridden, then local ones.
    const std::optional<IAPEventStepData> lateOffer =
        isLate ? FindOffer(result, _remoteEvents, _overriddenEvents, _localEvents) : std::nullopt;
    // Paid for, but with neither event nor offer: it goes to the back, so that the results behind
    // it get their turn.
    if (result.Success && organizer == nullptr && !lateOffer) {
        queue.push_back(result);
        // The first time, the result runs on to be logged and stored. From then on this ID goes
        // round quietly, without a log line or a write each frame.
        if (std::ranges::count(_unclaimedIapIDs, result.IapID) > 0) return;
        _unclaimedIapIDs.push_back(result.IapID);
    }

    Log::Info(EventLogLine(
        Speaker, Format("Processing payouts for IAP ID: {0}, Successful Transaction: {1}, Product ID: {2}",
                        result.IapID, result.Success, result.ProductID)));
    // Comes before the organizer is considered: one may exist and yet not have started, or no
    // longer sell the product.
    if (lateOffer) {
        EventPurchases::PayWithoutEvent(*lateOffer, result.ProductID);
    } else if (organizer == nullptr) {
        Log::Error(EventLogLine(Speaker, "Attempted to process payout, but no organizer was found!"));
    } else if (result.Success) {
        organizer->OnIAPSuccess(result.ProductID, EventPurchases::IsOnValidDialogTargetScene());
    } else {
        organizer->OnIAPFailed();
    }
    // Written after the payout, so that if the app stops in between, the result is still on
    // record.
    Kept<EventIAPResultsSaveData>(EVENT_IAP_RESULTS).Set(_eventIAPSaveData);
}

bool EventManager::CanSeasonPassVIPBeUnlocked(std::string_view eventID, std::string_view productID) const {
    return std::ranges::any_of(At(Place::Running), [&](const auto& organizer) {
        return organizer->EventID() == eventID && organizer->CanUnlockVIP(productID);
    });
}

int EventManager::GetExtraMaxLives() const {
    int lives = 0;
    for (const auto& organizer : At(Place::Running)) lives += organizer->ExtraMaxLives();
    return lives;
}

// ---- look-ups

BaseEventOrganizer* EventManager::GetEventOrganizer(std::string_view eventID) const {
    return Find({Place::Queued, Place::Running, Place::Expired},
                [&](const BaseEventOrganizer& organizer) { return organizer.EventID() == eventID; });
}

BaseEventOrganizer* EventManager::FindOrganizer(std::string_view eventID) {
    return Instance()->GetEventOrganizer(eventID);
}

BaseEventOrganizer* EventManager::GetEventOrganizerFromAll(std::string_view eventID) const {
    if (BaseEventOrganizer* organizer = GetEventOrganizer(eventID)) return organizer;
    return Find({Place::Completed, Place::Pending},
                [&](const BaseEventOrganizer& organizer) { return organizer.EventID() == eventID; });
}

BaseEventOrganizer* EventManager::GetEventOrganizerByLeaderboardID(std::string_view leaderboardId) const {
    // An empty ID would match any event whose own leaderboard ID is empty.
    if (leaderboardId.empty()) return nullptr;
    return Find({Place::Queued, Place::Running, Place::Expired, Place::Pending},
                [&](const BaseEventOrganizer& event) {
                    return event.BaseEventData().LeaderboardModeEventId() == leaderboardId;
                });
}

BaseEventOrganizer* EventManager::GetEventOrganizerByIapID(std::string_view iapID) const {
    return Find({Place::Queued, Place::Running, Place::Expired, Place::Pending},
                [&](const BaseEventOrganizer& event) {
                    return event.BaseEventData().IapID() == iapID && !event.BaseEventData().IsDormant();
                });
}

// The catalogue files a product under one packaged event. An operator's own may sell it, too.
BaseEventOrganizer* EventManager::FindSeller(std::string_view iapID, std::string_view productID) const {
    const auto sells = [&](const BaseEventOrganizer& event) {
        // A season pass may sell before it has started; other events may not.
        return (event.IsStarted() || event.IsSeasonPass()) && !event.BaseEventData().IsDormant() &&
               event.IsForSale(productID);
    };
    BaseEventOrganizer* filed = GetEventOrganizerByIapID(iapID);
    if (filed != nullptr && sells(*filed)) return filed;
    BaseEventOrganizer* other = Find({Place::Queued, Place::Running, Place::Expired, Place::Pending}, sells);
    return other != nullptr ? other : filed;
}

// Running passes are listed first and even when dormant; expired and queued ones only on request
// and when not dormant.
std::vector<BaseEventOrganizer*> EventManager::GetSeasonPassOrganizers(bool checkExpired,
                                                                       bool checkQueued) const {
    std::vector<BaseEventOrganizer*> passes;
    const auto add = [&](Place place, bool alsoDormant) {
        for (const auto& organizer : At(place)) {
            if (organizer->IsSeasonPass() && (alsoDormant || !organizer->BaseEventData().IsDormant()))
                passes.push_back(organizer.get());
        }
    };
    add(Place::Running, true);
    if (checkExpired) add(Place::Expired, false);
    if (checkQueued) add(Place::Queued, false);
    return passes;
}

std::vector<CollectionEventOrganizer*>
EventManager::GetRunningCollectionEventOrganizers(const GoalFilter& goals) const {
    std::vector<CollectionEventOrganizer*> found;
    for (const auto& organizer : At(Place::Running)) {
        auto* collection = As<CollectionEventOrganizer>(organizer.get());
        if (collection != nullptr && Passes(goals, collection->EventData().EventGoal()))
            found.push_back(collection);
    }
    return found;
}

// Asks every running event, not just collection events. Two events with the same goal give two
// pairs.
std::vector<EventGoalSubTypePair>
EventManager::GetRunningCollectionEventGoalTypes(const GoalFilter& goals) const {
    std::vector<EventGoalSubTypePair> pairs;
    for (const auto& organizer : At(Place::Running)) {
        const std::optional<EventGoalSubTypePair> goal = organizer->GoalInLevels();
        if (goal && Passes(goals, goal->EventGoal)) pairs.push_back(*goal);
    }
    return pairs;
}

std::vector<CollectionEventOrganizer*>
EventManager::GetRunningChasePrizeEventOrganizers(bool unobtainedPrizesOnly) const {
    std::vector<CollectionEventOrganizer*> found = GetRunningCollectionEventOrganizers();
    // An event stays only if it has at least one prize left under the same condition.
    std::erase_if(found, [&](const CollectionEventOrganizer* organizer) {
        return organizer->GetChasePrizeRewardParameters(unobtainedPrizesOnly).empty();
    });
    return found;
}

// Joins the prizes in the order of the running events, without merging equal ones.
EventRewardList EventManager::GetRunningChaseEventPrizes(bool unobtainedOnly) const {
    EventRewardList prizes;
    for (const CollectionEventOrganizer* organizer : GetRunningCollectionEventOrganizers())
        std::ranges::copy(organizer->GetChasePrizeRewardParameters(unobtainedOnly),
                          std::back_inserter(prizes));
    return prizes;
}

const BaseEventGoalIconParameter* EventManager::GetInGameCollectionEventGoalIcon(bool requireSprite) const {
    for (const CollectionEventOrganizer* organizer : GetRunningCollectionEventOrganizers()) {
        const EventGameModeTypes mode = organizer->EventData().GameMode();
        if (mode == EventGameModeTypes::Meta || mode == EventGameModeTypes::IAP) continue;
        const BaseEventGoalIconParameter* goal = EventGoalIconDictionaryDataAsset::Of(*organizer);
        // Without the sprite requirement the first event played in levels decides, even if its
        // icon is null. With it, the search goes on to the next event until a sprite is found.
        if (!requireSprite || (goal != nullptr && goal->GoalIcon() != nullptr)) return goal;
    }
    return nullptr;
}

EventRewardList EventManager::GetNextIdleSkinRewardParameters() const {
    EventRewardList skins;
    for (const CollectionEventOrganizer* organizer : GetRunningCollectionEventOrganizers())
        std::ranges::copy(organizer->GetNextIdleSkinRewards(), std::back_inserter(skins));
    // Only the first running pass adds its skins, whatever number are running.
    if (const auto passes = GetSeasonPassOrganizers(false, false); !passes.empty())
        std::ranges::copy(passes.front()->GetNextIdleSkinRewards(), std::back_inserter(skins));
    return skins;
}

BaseEventOrganizer* EventManager::GetRunningIdleSkinPromo(std::string_view businessName,
                                                          std::string_view decorationName,
                                                          std::string_view skinName) const {
    return Find({Place::Running}, [&](const BaseEventOrganizer& organizer) {
        return organizer.HasIdleSkinReward(businessName, decorationName, skinName);
    });
}

}

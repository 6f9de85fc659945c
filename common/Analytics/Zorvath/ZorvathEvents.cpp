/*
 * Fills each kind of analytics event with its own fields and makes empty events from a class name.
 * An Initialize pairs its arguments with key names in one list and hands that list to SetContent.
 * Values stay typed JSON here, and ZorvathRequestPayloadFormatter later turns them into text, so a
 * bool ends as "1" or "0" and a null as an empty text. ZorvathBatchEvent goes further: it gathers
 * the data of other events, then passes a time and user data to the base class. The keys are what
 * gets sent, so renaming one changes the report even if the parameter keeps its name.
 */
#include "common/Analytics/Zorvath/ZorvathEvents.h"

#include "common/Analytics/LevelsAttemptAnalyticPayload.h"
#include "engine/App/Device.h"
#include "engine/Core/Log.h"
#include "engine/Localisation/Localisation.h"
#include "engine/Text/Format.h"

namespace Common {

namespace {

// Tests whether a value is present, not whether it is zero: 0 stays the number 0 and is sent as
// "0", while a missing value becomes a JSON null and is sent as an empty text under the same key.
Json OrNull(std::optional<int> value) {
    return value ? Json(*value) : Json();
}

// Packs the rewards into one text, in the order given and with duplicates kept: {"coin", 5} and
// {"gem", 2} give "coin,5|gem,2". An empty list gives an empty text.
std::string Joined(const std::vector<GachaRewardEntry>& rewards) {
    std::string text;
    for (const GachaRewardEntry& reward : rewards)
        text += Format(text.empty() ? "{0},{1}" : "|{0},{1}", reward.item, reward.amount);
    return text;
}

// Puts "Unknown" in place of an empty address, so the field filled from it in PlayerDataEvent is
// never blank.
std::string NameServer() {
    const std::string address = Device::NameServer();
    return address.empty() ? "Unknown" : address;
}

// Looks up an event class by its exact name among the given kinds and makes a new one, or returns
// null if none matches. Each kind needs a default constructor, both for reading its name and for
// making the event.
template <class... Kinds>
std::shared_ptr<ZorvathEventBase> MakeOneOf(std::string_view className) {
    // Built once, on the first call. The pack expands to one entry for each kind: a temporary
    // object supplies the name, and a lambda without captures, stored as a plain function pointer,
    // makes the shared event. Class names must differ, since a map keeps only one entry for a
    // name.
    static const std::map<std::string_view, std::shared_ptr<ZorvathEventBase> (*)()> makers = {
        {Kinds().ClassName(),
         []() -> std::shared_ptr<ZorvathEventBase> { return std::make_shared<Kinds>(); }}...};
    const auto found = makers.find(className);
    return found != makers.end() ? found->second() : nullptr;
}

}

// A new event class has to be added to this list too; otherwise its name gives null here although
// the class works when made directly. The caller gets the base type, so it must cast to the
// concrete class to reach that class's own Initialize.
std::shared_ptr<ZorvathEventBase> MakeZorvathEvent(std::string_view className) {
    return MakeOneOf<ABTestEvent, AchievementEvent, ActionEvent, ContentSummaryEvent,
                     ContentSummaryItemsEvent, CurrencyEvent, DialogSequenceEvent, DownloadPromptEvent,
                     ErrorEvent, GachaOpenedEvent, InstallEvent, LevelAttemptsEvent, PlayerDataEvent,
                     PlayerOutfitsEvent, PowerupEvent, PurchaseEvent, PurchaseFailedEvent,
                     PushNotificationEvent, QuestProgressionEvent, SessionBeginEvent, SessionEndEvent,
                     TestEvent, TutorialEvent, UnlockEvent, ZorvathBatchEvent>(className);
}

// The second argument goes out under "groupName", although the parameter is called groupId.
void ABTestEvent::Initialize(Text testName, Text groupId) {
    SetContent({{"testName", testName}, {"groupName", groupId}});
}

void AchievementEvent::Initialize(Text name, int points) {
    SetContent({{"name", name}, {"points", points}});
}

// PowerupEvent reports under the same event name with the first three of these keys, so a change
// to their meaning touches both classes.
void ActionEvent::Initialize(Text name, Text source, Text subsource, Text details) {
    SetContent({{"name", name}, {"source", source}, {"subsource", subsource}, {"details", details}});
}

// The arguments are paired with keys by name, and the order of the list differs from that of the
// parameters: summaryId comes before leaderboardStanding in the call. All of them are Text, so
// swapped arguments still compile.
void ContentSummaryEvent::Initialize(Text contentType, Text source, Text rewardTier, Text summaryId,
                                     Text leaderboardStanding) {
    SetContent({{"contentType", contentType},
                {"source", source},
                {"rewardTier", rewardTier},
                {"leaderboardStanding", leaderboardStanding},
                {"summaryId", summaryId}});
}

// Describes one item per event, so a summary with three items takes three events. Its summaryId
// uses the same key as in ContentSummaryEvent and PlayerOutfitsEvent.
void ContentSummaryItemsEvent::Initialize(Text itemName, Text itemType, int itemCount, Text rewardTier,
                                          Text source, Text summaryId, Text subsource, int itemLevel,
                                          Text itemRarity) {
    SetContent({{"itemName", itemName},
                {"itemType", itemType},
                {"itemCount", itemCount},
                {"itemLevel", itemLevel},
                {"rewardTier", rewardTier},
                {"source", source},
                {"subsource", subsource},
                {"summaryId", summaryId},
                {"itemRarity", itemRarity}});
}

// The amount and the balance are each split into a base and an exponent, which travel as separate
// fields and are not combined or normalised here. Both halves have to come from the same number,
// or the pair means something else.
void CurrencyEvent::Initialize(double amountBase, int amountExp, Text currencyName, CurrencyFlow flow,
                               Text source, Text subsource, Text itemType, double currencyBalanceBase,
                               int currencyBalanceExp, Text itemSubtype, Text itemName, int itemCount,
                               Text details, Text transactionId, Text itemDisplayName) {
    SetContent({{"amountBase", amountBase},
                {"amountExp", amountExp},
                {"currencyName", currencyName},
                {"direction", flow == CurrencyFlow::Received},
                {"source", source},
                {"subsource", subsource},
                {"itemType", itemType},
                {"itemSubtype", itemSubtype},
                {"itemName", itemName},
                {"currencyBalanceBase", currencyBalanceBase},
                {"currencyBalanceExp", currencyBalanceExp},
                {"itemCount", itemCount},
                {"itemDisplayName", itemDisplayName},
                {"details", details},
                {"transactionId", transactionId}});
}

// Takes a category between itemType and the balance and drops it, which is why the parameter has
// no name. The event is the same as from the shorter overload, so callers that have a category
// need not strip it.
void CurrencyEvent::Initialize(double amountBase, int amountExp, Text currencyName, CurrencyFlow flow,
                               Text source, Text subsource, Text itemType, CurrencyCategory,
                               double currencyBalanceBase, int currencyBalanceExp, Text itemSubtype,
                               Text itemName, int itemCount, Text details, Text transactionId,
                               Text itemDisplayName) {
    // With one argument fewer this picks the other overload, which keeps the list of keys in one
    // place.
    Initialize(amountBase, amountExp, currencyName, flow, source, subsource, itemType, currencyBalanceBase,
               currencyBalanceExp, itemSubtype, itemName, itemCount, details, transactionId, itemDisplayName);
}

void DialogSequenceEvent::Initialize(Text name, int plotPoint, int dialogScreen, int totalDialog,
                                     int duration) {
    SetContent({{"name", name},
                {"plotPoint", plotPoint},
                {"dialogScreen", dialogScreen},
                {"totalDialog", totalDialog},
                {"duration", duration}});
}

// The size is a text and is passed on as the caller wrote it; no number is read from it and no
// unit is added.
void DownloadPromptEvent::Initialize(Text name, Text size) {
    SetContent({{"name", name}, {"size", size}});
}

// The parameters begin with the type, the list with the source. The keys are written "subsource"
// and "subtype" in small letters, unlike the parameter names.
void ErrorEvent::Initialize(Text type, Text subType, Text reason, Text source, Text subSource) {
    SetContent({{"source", source},
                {"subsource", subSource},
                {"type", type},
                {"subtype", subType},
                {"reason", reason}});
}

// However many rewards there are, they share the single key "reward" as one text made by Joined,
// so the event stays flat.
void GachaOpenedEvent::Initialize(Text source, Text itemType, Text itemName,
                                  const std::vector<GachaRewardEntry>& rewards, Text subsource) {
    SetContent({{"source", source},
                {"itemType", itemType},
                {"itemName", itemName},
                {"subsource", subsource},
                {"reward", Joined(rewards)}});
}

// City and region come from the caller, but there is no country parameter, unlike in
// PurchaseEvent.
void InstallEvent::Initialize(Text type, Text source, Text subSource, Text creativeId, Text advertisingId,
                              Text city, Text region, Text attributionId) {
    SetContent({{"type", type},
                {"source", source},
                {"subsource", subSource},
                {"creativeId", creativeId},
                {"advertisingId", advertisingId},
                {"country", ""},
                {"city", city},
                {"region", region},
                {"attributionId", attributionId}});
}

// Flattens the attempt and its nested booster, powerup and winstreak parts into one level of keys.
// A new payload field is not reported until it gets a line here. The super rainbow booster has
// used and active fields but no inventory field, unlike the other three boosters.
void LevelAttemptsEvent::Initialize(const LevelsAttemptAnalyticPayload& attempt) {
    SetContent({{"attemptId", attempt.AttemptId},
                {"startTimestamp", attempt.StartTimestamp},
                {"endTimestamp", attempt.EndTimestamp},
                {"content", attempt.Content},
                {"difficulty", attempt.Difficulty},
                {"outcome", attempt.Outcome},
                {"boosterTNTUsed", attempt.BoosterInfo.BoosterTNTUsed},
                {"boosterRocketUsed", attempt.BoosterInfo.BoosterRocketUsed},
                {"boosterRainbowUsed", attempt.BoosterInfo.BoosterRainbowUsed},
                {"boosterSuperRainbowUsed", attempt.BoosterInfo.BoosterSuperRainbowUsed},
                {"infiniteBoosterTNTActive", attempt.BoosterInfo.InfiniteBoosterTNTActive},
                {"infiniteBoosterRocketActive", attempt.BoosterInfo.InfiniteBoosterRocketActive},
                {"infiniteBoosterRainbowActive", attempt.BoosterInfo.InfiniteBoosterRainbowActive},
                {"infiniteBoosterSuperRainbowActive", attempt.BoosterInfo.InfiniteBoosterSuperRainbowActive},
                {"powerupHammerUsed", attempt.PowerupInfo.PowerupHammerUsed},
                {"powerupColumnSweepUsed", attempt.PowerupInfo.PowerupColumnSweepUsed},
                {"powerupRowSweepUsed", attempt.PowerupInfo.PowerupRowSweepUsed},
                {"powerupShuffleUsed", attempt.PowerupInfo.PowerupShuffleUsed},
                {"winstreakTNTActive", attempt.WinstreakInfo.WinstreakTNTActive},
                {"winstreakRocketActive", attempt.WinstreakInfo.WinstreakRocketActive},
                {"winstreakPropellerActive", attempt.WinstreakInfo.WinstreakPropellerActive},
                {"winstreakRainbowActive", attempt.WinstreakInfo.WinstreakRainbowActive},
                {"boosterSuperRainbowActive", attempt.WinstreakInfo.WinstreakSuperRainbowActive},
                {"coinsUsed", attempt.CoinsUsed},
                {"continueUsed", attempt.ContinueUsed},
                {"startingMoves", attempt.StartingMoves},
                {"movesLeft", attempt.MovesLeft},
                {"startingLives", attempt.StartingLives},
                {"winstreak", attempt.WinstreakInfo.Winstreak},
                {"fullBoost", attempt.WinstreakInfo.FullBoost},
                {"startCoinBalance", attempt.StartCoinBalance},
                {"boosterTNTInventory", attempt.BoosterInfo.BoosterTNTInventory},
                {"boosterRocketInventory", attempt.BoosterInfo.BoosterRocketInventory},
                {"boosterRainbowInventory", attempt.BoosterInfo.BoosterRainbowInventory},
                {"powerupHammerInventory", attempt.PowerupInfo.PowerupHammerInventory},
                {"powerupColumnSweepInventory", attempt.PowerupInfo.PowerupColumnSweepInventory},
                {"powerupRowSweepInventory", attempt.PowerupInfo.PowerupRowSweepInventory},
                {"powerupShuffleInventory", attempt.PowerupInfo.PowerupShuffleInventory}});
}

// Only the account, advertising and place texts come from the caller. Model, system, address,
// language and locale are read from the device and the localisation at the time of the call, so an
// event made before a language change reports the old language.
void PlayerDataEvent::Initialize(Text email, Text facebookId, Text advertisingId, Text city, Text region) {
    SetContent({{"email", email},
                {"facebookId", facebookId},
                {"advertisingId", advertisingId},
                {"deviceModel", Device::Model()},
                {"deviceOs", Device::OperatingSystem()},
                {"ipAddress", NameServer()},
                {"country", ""},
                {"language", Localisation::Language()},
                {"city", city},
                {"region", region},
                {"locale", Localisation::Locale()}});
}

// Both levels are optional, for items without one. OrNull keeps the two keys in the event either
// way, so a missing level differs from level 0.
void PlayerOutfitsEvent::Initialize(Text summaryId, Text source, Text itemType, Text subsource, Text itemName,
                                    Text rarity, std::optional<int> itemLevel,
                                    std::optional<int> itemMaxLevel, Text details) {
    SetContent({{"summaryId", summaryId},
                {"source", source},
                {"subsource", subsource},
                {"itemType", itemType},
                {"itemName", itemName},
                {"rarity", rarity},
                {"itemLevel", OrNull(itemLevel)},
                {"itemMaxLevel", OrNull(itemMaxLevel)},
                {"details", details}});
}

// There is no field for the quantity, so it is appended to the subsource after a comma: "shop"
// with 3 becomes "shop,3". An empty subsource still gives ",3".
void PowerupEvent::Initialize(Text name, Text source, Text subsource, int quantity) {
    SetContent({{"name", name}, {"source", source}, {"subsource", Format("{0},{1}", subsource, quantity)}});
}

// Long runs of neighbouring Text parameters make it easy to swap two without a compile error;
// check calls against the names, for example transactionId before token and promoUid before city.
void PurchaseEvent::Initialize(Text itemType, Text itemName, int itemAmount, float revenue, Text currency,
                               Text transactionId, Text token, bool isGross, Text promoUid, Text city,
                               Text region, Text country, Text source, Text subsource, Text details) {
    SetContent({{"itemType", itemType},
                {"itemName", itemName},
                {"itemAmount", itemAmount},
                {"revenue", revenue},
                {"currency", currency},
                {"transactionId", transactionId},
                {"token", token},
                {"isGross", isGross},
                {"promoUid", promoUid},
                {"city", city},
                {"region", region},
                {"country", country},
                {"source", source},
                {"subsource", subsource},
                {"details", details}});
}

// Shares its first keys with PurchaseEvent but has no token, gross flag or place, and ends with
// the reason for the failure.
void PurchaseFailedEvent::Initialize(Text itemType, Text itemName, int itemAmount, float revenue,
                                     Text currency, Text transactionId, Text promoUid, Text failureReason) {
    SetContent({{"itemType", itemType},
                {"itemName", itemName},
                {"itemAmount", itemAmount},
                {"revenue", revenue},
                {"currency", currency},
                {"transactionId", transactionId},
                {"promoUid", promoUid},
                {"failureReason", failureReason}});
}

void PushNotificationEvent::Initialize(Text type, Text name, Text source, int count) {
    SetContent({{"type", type}, {"name", name}, {"source", source}, {"count", count}});
}

// The state is sent as the flag "direction": true for Beginning and false for any other state.
void QuestProgressionEvent::Initialize(Text source, Text name, Text chainName, int chainNumber,
                                       int chainTotalQuests, QuestProgressionState state) {
    SetContent({{"source", source},
                {"name", name},
                {"chainName", chainName},
                {"chainNumber", chainNumber},
                {"chainTotalQuests", chainTotalQuests},
                {"direction", state == QuestProgressionState::Beginning}});
}

void SessionEndEvent::Initialize(double duration) {
    SetContent({{"duration", duration}});
}

// Sets just the text; the user is added later, in BuildEventData.
void TestEvent::Initialize(Text dummyEventData) {
    SetContent({{"dummyEventData", dummyEventData}});
}

// Builds the data from the content and the user alone. Because "user" is set last, it would
// replace a content field of that name.
Json TestEvent::BuildEventData() const {
    // Without an earlier Initialize the content may not be an object; the data then starts from an
    // empty Json value.
    Json data = EventContent().IsObject() ? EventContent() : Json();
    data.Set("user", UserData());
    return data;
}

// Uses the quest enum for its direction, with the same rule as QuestProgressionEvent: Beginning is
// true, anything else false.
void TutorialEvent::Initialize(Text name, Text detailedName, int step, QuestProgressionState direction) {
    SetContent({{"name", name},
                {"detailedName", detailedName},
                {"step", step},
                {"direction", direction == QuestProgressionState::Beginning}});
}

// The levels are plain numbers here, unlike in PlayerOutfitsEvent, so an item without a level
// cannot be told from one whose level is given as 0.
void UnlockEvent::Initialize(Text source, Text itemType, Text itemName, Text subsource, Text details,
                             Text rarity, int itemLevel, int itemMaxLevel) {
    SetContent({{"source", source},
                {"subsource", subsource},
                {"itemType", itemType},
                {"itemName", itemName},
                {"details", details},
                {"rarity", rarity},
                {"itemLevel", itemLevel},
                {"itemMaxLevel", itemMaxLevel}});
}

// Takes the data of the events as it is at this moment, so they must be fully initialised
// beforehand, and none of the pointers may be null. An empty list is accepted and gives an empty
// array.
void ZorvathBatchEvent::Initialize(const ZorvathEvents& events, int64_t timestampInMilliseconds,
                                   const Json& userData) {
    // Checked before anything else, so a call that throws leaves this event as it was.
    if (userData.IsNull())
        throw ZorvathInvalidEventException("Could not initialize ZorvathBatchEvent. Missing user data!");
    Json all = Json::Array();
    std::string line = "Sending batch of events ";
    for (const auto& event : events) {
        all.Add(event->GetEventData());
        // The names run on in one log entry, one to a line: "Sending batch of events ABTestEvent",
        // then "ActionEvent" below it.
        line.append(event->ClassName()).append("\n");
    }
    Log::Info(line);
    SetContent({{"events", std::move(all)}});
    // The class name is needed: the Initialize declared in ZorvathBatchEvent hides the one of the
    // base class.
    ZorvathEventBase::Initialize(timestampInMilliseconds, userData);
}

}

/*
 * Turns the plain values of a feature's call into an event object, hands it to ZorvathHandler and
 * writes a matching log line. Simple actions go through SendAction, which packs a name and three
 * texts into an ActionEvent; richer events are built with Make, and both paths end in Send. The
 * end of the tutorial goes to ProductAnalytics and Attribution instead. Values that arrive early
 * wait in the slots below: a purchase or an advert is prepared first and fills the gaps of a later
 * report, and a session must begin before its end can be measured.
 */
#include "player/Analytics/AnalyticsEventService.h"

#include "common/Analytics/AnalyticsServices.h"
#include "common/Analytics/Zorvath/ZorvathEvents.h"
#include "common/Values/Sums.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Analytics/ZorvathHandler.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

namespace {

AppStatic<FeedPostEventData> feedPost;
// Stays filled after a report, so the start and the completion of one advert can both draw on it.
AppStatic<VideoAdEventData> videoAd;
// Emptied by SendPurchaseEvent, so one purchase can't lend its origin to the next.
AppStatic<PurchaseEventData> purchase;
// Without a value until SendSessionBeginEvent runs; SendSessionEndEvent takes that as no session
// to end.
AppStatic<std::optional<DateTime>> sessionBegin;
AppStatic<std::string> currentSeasonId;

// Passes the values to Initialize by position. Many neighbouring parameters are texts, so two
// swapped arguments still compile and end up in the wrong fields.
template <class Kind, class... Values>
std::shared_ptr<ZorvathEventBase> Make(const Values&... values) {
    const auto event = std::make_shared<Kind>();
    event->Initialize(values...);
    return event;
}

// Chooses for one value at a time: Or("", "shop") gives "shop", Or("map", "shop") gives "map". A
// caller therefore can't blank out a prepared value by passing an empty one.
std::string Or(std::string_view given, std::string_view prepared) {
    return std::string(given.empty() ? prepared : given);
}

std::string_view TrackName(bool isVip) {
    return isVip ? "premium" : "free";
}

}

// An empty name means the event's own name heads the log line. Callers with a fuller text, such as
// SendAction, pass it as the name. The shown pairs affect the log alone, not the event.
void AnalyticsEventService::Send(std::shared_ptr<ZorvathEventBase> event, std::initializer_list<Shown> shown,
                                 Text name) {
    // The line has to be started before the event is moved away below, since EventName is read
    // through the pointer.
    std::string line = "Analytics (Zorvath): Sent event: " + Or(name, event->EventName());
    for (const auto& [label, value] : shown) line += Format(" | {0}: {1}", label, value);
    ZorvathHandler::SendEvent(std::move(event));
    Log::Info(line);
}

// shownValues shortens the log and nothing else: with 2 the details are missing from the line but
// still travel in the event. The shown list is empty because the line already holds the values.
void AnalyticsEventService::SendAction(Text name, Text source, Text subsource, Text details,
                                       int shownValues) {
    std::string line = Format("{0} | source: {1}", name, source);
    if (shownValues > 1) line += Format(" | subsource: {0}", subsource);
    if (shownValues > 2) line += Format(" | details: {0}", details);
    Send(Make<ActionEvent>(name, source, subsource, details), {}, line);
}

// With collection switched off, the milestone is dropped without a log line and isn't kept for
// later.
void AnalyticsEventService::SendMilestoneToProductAnalytics(Text name) {
    if (!ProductAnalytics::IsCollectionEnabled()) return;
    ProductAnalytics::LogEvent(name);
    Log::Info(Format("Analytics (Firebase): Sent event: {0}", name));
}

// Has its own gate, apart from that of product analytics, so one of the two services can receive a
// milestone that the other misses.
void AnalyticsEventService::SendMilestoneToAttribution(Text name) {
    if (!Attribution::Initialized()) return;
    Attribution::Event(name);
    Log::Info(Format("Analytics (Singular): Sent event: {0}", name));
}

// ---- the player and the session

void AnalyticsEventService::SendInstallEvent() {
    Send(Make<InstallEvent>("", "", "", "", "", "", "", ""), {});
}

void AnalyticsEventService::SendSessionBeginEvent(Text nakamaUserId) {
    // One reading of the clock serves both as the remembered begin and as the logged timestamp, so
    // the two agree.
    const DateTime now = Clock::UtcNow();
    *sessionBegin = now;
    Send(std::make_shared<SessionBeginEvent>(),
         {{"timestamp", now.UnixMilliseconds()}, {"nakamaUserId", nakamaUserId}});
}

// The end is the last step of the clock, not the moment of the call. If the session began at
// 10:00, the last step was at 10:05 and the call comes at 10:30, SecondsSinceStep takes off 25
// minutes and the duration is 300 seconds.
void AnalyticsEventService::SendSessionEndEvent() {
    if (!*sessionBegin) return;
    // A sleep is noticed only when it is over.
    const DateTime end = Clock::UtcNow().AddSeconds(-Clock::SecondsSinceStep());
    // Dividing by 1000 as a double keeps the fraction: 90500 milliseconds become 90.5 seconds.
    const double duration = double(end.UnixMilliseconds() - (*sessionBegin)->UnixMilliseconds()) / 1000;
    Send(Make<SessionEndEvent>(duration), {{"duration", duration}});
}

void AnalyticsEventService::SendPlayerDataEvent(Text advertisingId) {
    Send(Make<PlayerDataEvent>("", "", advertisingId, "", ""), {{"advertisingId", advertisingId}});
}

void AnalyticsEventService::SendABTestEvent(Text testName, Text groupId) {
    Send(Make<ABTestEvent>(testName, groupId), {{"testName", testName}, {"groupId", groupId}});
}

// ---- tutorials, missions and menus

void AnalyticsEventService::SendTutorialProgressEvent(Text tutorialName, Text detailedName, int step) {
    // The name is the one required value; detailedName may be empty and step isn't checked.
    if (tutorialName.empty())
        return Log::Error("SendTutorialProgressEvent: Could not sent event. Tutorial name is empty!");
    // The state is fixed at Finished, so a step can't be reported in another state through this
    // method.
    Send(Make<TutorialEvent>(tutorialName, detailedName, step, QuestProgressionState::Finished),
         {{"name", tutorialName}, {"detailedName", detailedName}, {"step", step}});
}

// Each service gets the milestone under its own spelling. These are the names the services
// receive, so changing one starts a different event there.
void AnalyticsEventService::SendTutorialCompleteEvent() {
    SendMilestoneToProductAnalytics("TutorialComplete");
    SendMilestoneToAttribution("tutorial_complete");
}

void AnalyticsEventService::SendDailyMissionEvent(Text name, Text source, Text chainName, int chainNumber,
                                                  int chainTotalQuests, QuestProgressionState state) {
    if (name.empty()) return Log::Error("SendDailyMissionEvent: Could not sent event. Name is empty!");
    // Initialize takes the source before the name, the reverse of this method's own parameters.
    // The state goes into the event but not into the log.
    Send(Make<QuestProgressionEvent>(source, name, chainName, chainNumber, chainTotalQuests, state),
         {{"source", source},
          {"name", name},
          {"chainName", chainName},
          {"chainNumber", chainNumber},
          {"chainTotalQuests", chainTotalQuests}});
}

void AnalyticsEventService::SendDailyMissionActionEvent(Text eventName, Text source, Text subsource,
                                                        Text details) {
    if (eventName.empty())
        return Log::Error("SendDailyMissionActionEvent: Could not sent event. Event name is empty!");
    SendAction(eventName, source, subsource, details);
}

void AnalyticsEventService::SendMenuButtonEvent(Text source, Text subsource, Text details) {
    SendAction("menuButton", source, subsource, details);
}

void AnalyticsEventService::SendPopupCTAEvent(Text source, Text subsource, Text details) {
    SendAction("popupCTA", source, subsource, details);
}

// ---- the feed and the collection

const FeedPostEventData& AnalyticsEventService::FeedPostEventData() {
    return *feedPost;
}

// The viewed ids are replaced even by empty ones, while an empty shared id keeps the old one.
// After a share of "p1", a call with "p2", "c1" and "" leaves p2, c1 and p1. The new value is
// built in full before it is assigned, so Or still reads the old share.
void AnalyticsEventService::UpdateFeedPostData(Text lastViewedPostId, Text lastViewedCharacterId,
                                               Text lastSharedPostId) {
    Log::Info(Format(
        "UpdateFeedPostData: lastViewedPostId: {0} | lastViewedCharacterId: {1} | lastSharedPostId: {2}",
        lastViewedPostId, lastViewedCharacterId, lastSharedPostId));
    *feedPost = {std::string(lastViewedPostId), std::string(lastViewedCharacterId),
                 Or(lastSharedPostId, feedPost->LastSharedPostId)};
}

void AnalyticsEventService::SendFeedActionEvent(Text eventName, Text source, Text subsource, Text details) {
    if (eventName.empty())
        return Log::Error("SendFeedActionEvent: Could not sent event. Event name is empty!");
    SendAction(eventName, source, subsource, details);
}

void AnalyticsEventService::SendUnlockEvent(Text source, Text itemType, Text itemName, Text subsource,
                                            Text details, int itemLevel) {
    // The comparison is exact, case included. Other item types report 0 as their highest level,
    // whatever itemLevel says.
    const int itemMaxLevel = itemType == "character" ? 4 : 0;
    Send(Make<UnlockEvent>(source, itemType, itemName, subsource, details, "", itemLevel, itemMaxLevel),
         {{"source", source},
          {"itemType", itemType},
          {"itemName", itemName},
          {"subsource", subsource},
          {"details", details},
          {"itemLevel", itemLevel},
          {"itemMaxLevel", itemMaxLevel}});
}

// Puts the new area into the source, the old one into the subsource and the number into the
// details. It goes past SendAction so that the log can label them by meaning.
void AnalyticsEventService::SendSwitchAreaEvent(Text newArea, Text oldArea, int areaNumber) {
    Send(Make<ActionEvent>("switchArea", newArea, oldArea, ToText(areaNumber)),
         {{"newArea", newArea}, {"oldArea", oldArea}, {"areaNumber", areaNumber}}, "switchArea");
}

// previousAmount is the score before the gain: 30 earned on top of 120 is sent as source 30,
// subsource 120 and details 150.
void AnalyticsEventService::SendCollectionScoreEvent(int earnedAmount, int previousAmount) {
    SendAction("collectionScoreChanged", ToText(earnedAmount), ToText(previousAmount),
               ToText(SaturatedSum(earnedAmount, previousAmount)));
}

// Gives null while no container is built, and passes on a null from Find, so callers must check
// before use.
template <class T>
static const T* FindService() {
    return Container::Built() != nullptr ? Container::Built()->Find<T>() : nullptr;
}

// A missing container, a missing service and an unknown id all end in the same empty text; the
// caller can't tell them apart.
std::string AnalyticsEventService::GetAnalyticsStickerName(Text stickerId) {
    const auto* items = FindService<StickerDataService>();
    const ItemData* item = items != nullptr ? items->GetStickerData(stickerId) : nullptr;
    return item != nullptr ? item->AnalyticsName() : "";
}

std::string AnalyticsEventService::GetAnalyticsBackgroundName(Text backgroundId) {
    const auto* items = FindService<BackgroundDataService>();
    const ItemData* item = items != nullptr ? items->GetBackgroundData(backgroundId) : nullptr;
    return item != nullptr ? item->AnalyticsName() : "";
}

// ---- purchases

const PurchaseEventData& AnalyticsEventService::PurchaseEventData() {
    // Refers to the live slot, so what a caller holds changes with the next preparation and goes
    // blank after a sent purchase. Copy it to keep it.
    return *purchase;
}

void AnalyticsEventService::InitializePurchaseEvent(Text source, Text subsource, Text details) {
    *purchase = {std::string(source), std::string(subsource), std::string(details)};
}

void AnalyticsEventService::ClearPurchaseEvent() {
    *purchase = {};
}

void AnalyticsEventService::SendPurchaseEvent(Text itemType, Text itemName, float revenue, Text currency,
                                              Text transactionID, Text source, Text subsource, Text details) {
    // Each value falls back alone, so the result can be a mixture: with "shop" and "offer"
    // prepared, a call giving just the source "popup" reports popup and offer. The type needs its
    // namespace because the class has a method of the same name that hides it.
    const Snorb::PurchaseEventData where{Or(source, purchase->Source), Or(subsource, purchase->Subsource),
                                         Or(details, purchase->Details)};
    Send(Make<PurchaseEvent>(itemType, itemName, 1, revenue, currency, transactionID, "", true, "", "", "",
                             "", where.Source, where.Subsource, where.Details),
         {{"itemType", itemType},
          {"itemName", itemName},
          {"revenue", revenue},
          {"currency", currency},
          {"source", where.Source},
          {"subsource", where.Subsource},
          {"details", where.Details},
          {"transactionId", transactionID}});
    // Comes last because the arguments may be views into the slot itself, obtained through
    // PurchaseEventData(); clearing earlier would change them before they are sent and logged.
    ClearPurchaseEvent();
}

// Neither reads nor clears the prepared values, so they are still there when the player tries
// again and the purchase succeeds.
void AnalyticsEventService::SendPurchaseFailedEvent(Text itemType, Text itemName, float revenue,
                                                    Text currency, Text failureReason) {
    Send(Make<PurchaseFailedEvent>(itemType, itemName, 1, revenue, currency, "", "", failureReason),
         {{"itemType", itemType},
          {"itemName", itemName},
          {"revenue", revenue},
          {"currency", currency},
          {"failureReason", failureReason}});
}

void AnalyticsEventService::SendViewPromoEvent(Text source, Text productId) {
    if (productId.empty())
        return Log::Warning("Product ID is null or empty. Skipping sending view promo event.");
    // The product takes the place of the subsource. The details are empty, so the log stops after
    // two values.
    SendAction("viewPromo", source, productId, "", 2);
}

// ---- adverts

void AnalyticsEventService::InitializeVideoAdEvent(Text source, Text subsource, Text details) {
    *videoAd = GetVideoAdEventDataOverrides(source, subsource, details);
    // Logs the values as they were given; for a source with overrides the slot holds something
    // else.
    Log::Info(Format("InitializeVideoAdEvent: {0} | {1} | {2}", source, subsource, details));
}

// For this one source the given subsource and details are ignored: "freemiumRewardAd", "map", "x"
// becomes "freemiumRewardAd", "homeScreen", "EndlessDeals". InitializeVideoAdEvent applies this
// when preparing; values handed straight to SendVideoAdEvent are not replaced.
VideoAdEventData AnalyticsEventService::GetVideoAdEventDataOverrides(Text source, Text subsource,
                                                                     Text details) {
    if (source == "freemiumRewardAd") return {std::string(source), "homeScreen", "EndlessDeals"};
    return {std::string(source), std::string(subsource), std::string(details)};
}

void AnalyticsEventService::SendVideoAdEvent(Text eventName, Text source, Text subsource, Text details) {
    // Other names are dropped without a log line. Upper and lower case count as equal, so "video
    // ad start" passes.
    if (!StartsWithIgnoreCase(eventName, "Video")) return;
    SendAction(eventName, Or(source, videoAd->Source), Or(subsource, videoAd->Subsource),
               Or(details, videoAd->Details));
}

// This and the two methods after it differ in the event name alone; each name must keep its
// "Video" prefix to get through the check in SendVideoAdEvent.
void AnalyticsEventService::SendVideoAdStartEvent(Text source, Text subsource, Text details) {
    SendVideoAdEvent("Video Ad Start", source, subsource, details);
}

void AnalyticsEventService::SendVideoAdCompleteEvent(Text source, Text subsource, Text details) {
    SendVideoAdEvent("Video Ad Complete", source, subsource, details);
}

void AnalyticsEventService::SendVideoAdFailedEvent(Text source, Text subsource, Text details) {
    SendVideoAdEvent("Video Ad Failed", source, subsource, details);
}

// ---- seasons

void AnalyticsEventService::SetAnalyticsCurrentSeasonId(const Season* currentSeason) {
    *currentSeasonId = AnalyticsEventUtility::GetAnalyticsSeasonName(currentSeason);
    Log::Info("SetAnalyticsCurrentSeasonId: " + *currentSeasonId);
    // The empty id has already replaced the former one by now; the error is a notice and restores
    // nothing.
    if (currentSeasonId->empty())
        Log::Error(
            "SetAnalyticsCurrentSeasonId: Could not set current season ID. Analytics season ID is empty!");
}

const std::string& AnalyticsEventService::GetAnalyticsCurrentSeasonId() {
    return *currentSeasonId;
}

void AnalyticsEventService::SendSeasonPassOpenEvent(Text seasonPassId, bool isSeasonPassVipActive) {
    SendAction("seasonPassOpen", seasonPassId, TrackName(isSeasonPassVipActive), "", 2);
}

// Starting a pass also completes its first milestone, so two events go out, in this order. The
// caller gives no VIP state, so it comes from the inventory's cached flag.
void AnalyticsEventService::SendSeasonPassStartEvent(Text seasonPassId) {
    SendAction("seasonPassStart", seasonPassId, "", "", 1);
    SendSeasonMilestoneEvent(seasonPassId, 1, InventoryService::IsSeasonPassVipActiveCache());
}

// The milestone takes the subsource and the track moves to the details, whereas the open and
// complete events carry the track in the subsource.
void AnalyticsEventService::SendSeasonMilestoneEvent(Text seasonPassId, int seasonPassMilestone,
                                                     bool isSeasonPassVipActive) {
    SendAction("seasonMilestoneComplete", seasonPassId, ToText(seasonPassMilestone),
               TrackName(isSeasonPassVipActive));
}

void AnalyticsEventService::SendSeasonPassCompleteEvent(Text seasonPassId, bool isSeasonPassVipActive) {
    SendAction("seasonPassComplete", seasonPassId, TrackName(isSeasonPassVipActive), "", 2);
}

// Laid out like a milestone event, with the loop count standing where the milestone number would
// be.
void AnalyticsEventService::SendSeasonLoopingMilestoneEvent(Text seasonPassId, bool isSeasonPassVipActive,
                                                            int loopCount) {
    SendAction("seasonLoopingMilestoneComplete", seasonPassId, ToText(loopCount),
               TrackName(isSeasonPassVipActive));
}

void AnalyticsEventService::SendSeasonContentSummaryEvent(Text seasonPassId, int seasonPassMilestone) {
    // The summary id is the current time in milliseconds as text, read once so that the event and
    // the log show the same id.
    const std::string tier = ToText(seasonPassMilestone),
                      summaryId = ToText(Clock::UtcNow().UnixMilliseconds());
    Send(Make<ContentSummaryEvent>("seasonReward", seasonPassId, tier, summaryId, ""),
         {{"source", seasonPassId}, {"rewardTier", tier}, {"summaryId", summaryId}});
}

void AnalyticsEventService::SendSeasonContentSummaryItemsEvent(Text itemName, Text itemType, int itemCount,
                                                               Text seasonPassId, int seasonPassMilestone,
                                                               Text summaryId, Text subsource) {
    if (itemName.empty()) return;
    const std::string tier = ToText(seasonPassMilestone);
    // Here the tier comes before the season pass id, the other way round from ContentSummaryEvent.
    // The item's name, type and count are in the event but not in the log.
    Send(Make<ContentSummaryItemsEvent>(itemName, itemType, itemCount, tier, seasonPassId, summaryId,
                                        subsource, 0, ""),
         {{"source", seasonPassId}, {"rewardTier", tier}, {"summaryId", summaryId}});
}

}

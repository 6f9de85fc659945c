/*
 * Declares one class for each kind of event, all built on ZorvathEventBase. They differ in what
 * their constructor passes to the base and in the parameters of Initialize. The first name passed
 * is the class name by which MakeZorvathEvent finds the class, so it has to be unique; the second
 * is the name of the event and may be shared. Some kinds also pass WithDeviceId. An Initialize
 * declared here hides the base class's Initialize with time and user data, which then has to be
 * called through the base type.
 */
#pragma once
#include "common/Analytics/Zorvath/ZorvathEventBase.h"

// The kinds of record that the analytics service knows. Whoever reports one makes it, fills it with Initialize and
// logs it with the dispatcher.

namespace Common {

// A forward declaration is enough for a reference parameter and spares includers the whole
// payload. Code that fills an attempt has to include its header.
struct LevelsAttemptAnalyticPayload;

// One reward from an opened gacha. A list of these is sent as a single text, with the item and its
// amount parted by a comma.
struct GachaRewardEntry {
    std::string item;
    int amount = 0;
};

// Reports which group of a test the player is in; one event covers one test.
class ABTestEvent : public ZorvathEventBase {
public:
    ABTestEvent() : ZorvathEventBase("ABTestEvent", "abTest") {}
    void Initialize(Text testName, Text groupId);
};

class AchievementEvent : public ZorvathEventBase {
public:
    AchievementEvent() : ZorvathEventBase("AchievementEvent", "achievement") {}
    void Initialize(Text name, int points);
};

// The general event for something the player did, told by four free texts. It asks for the device
// id.
class ActionEvent : public ZorvathEventBase {
public:
    ActionEvent() : ZorvathEventBase("ActionEvent", "action", WithDeviceId) {}
    void Initialize(Text name, Text source, Text subsource, Text details);
};

// Describes a summary as a whole; its single items go into ContentSummaryItemsEvent with the same
// summaryId.
class ContentSummaryEvent : public ZorvathEventBase {
public:
    ContentSummaryEvent() : ZorvathEventBase("ContentSummaryEvent", "contentSummary") {}
    void Initialize(Text contentType, Text source, Text rewardTier, Text summaryId, Text leaderboardStanding);
};

// Carries one item of a summary, with its count, level and rarity.
class ContentSummaryItemsEvent : public ZorvathEventBase {
public:
    ContentSummaryItemsEvent() : ZorvathEventBase("ContentSummaryItemsEvent", "contentSummaryItems") {}
    void Initialize(Text itemName, Text itemType, int itemCount, Text rewardTier, Text source, Text summaryId,
                    Text subsource, int itemLevel, Text itemRarity);
};

// Reports currency received or spent together with the balance. The amount is passed as it is, and
// CurrencyFlow tells the direction.
class CurrencyEvent : public ZorvathEventBase {
public:
    CurrencyEvent() : ZorvathEventBase("CurrencyEvent", "currency") {}
    void Initialize(double amountBase, int amountExp, Text currencyName, CurrencyFlow flow, Text source,
                    Text subsource, Text itemType, double currencyBalanceBase, int currencyBalanceExp,
                    Text itemSubtype, Text itemName, int itemCount, Text details, Text transactionId,
                    Text itemDisplayName);
    // The service has no field for the category.
    void Initialize(double amountBase, int amountExp, Text currencyName, CurrencyFlow flow, Text source,
                    Text subsource, Text itemType, CurrencyCategory category, double currencyBalanceBase,
                    int currencyBalanceExp, Text itemSubtype, Text itemName, int itemCount, Text details,
                    Text transactionId, Text itemDisplayName);
};

// Reports a position in a dialog as numbers: the screen, the total and the duration. None of them
// is checked against another.
class DialogSequenceEvent : public ZorvathEventBase {
public:
    DialogSequenceEvent() : ZorvathEventBase("DialogSequenceEvent", "dialogSequence") {}
    void Initialize(Text name, int plotPoint, int dialogScreen, int totalDialog, int duration);
};

class DownloadPromptEvent : public ZorvathEventBase {
public:
    DownloadPromptEvent() : ZorvathEventBase("DownloadPromptEvent", "downloadPrompt", WithDeviceId) {}
    void Initialize(Text name, Text size);
};

// Carries an error as texts from the caller. It is an ordinary event and does not log or throw by
// itself.
class ErrorEvent : public ZorvathEventBase {
public:
    ErrorEvent() : ZorvathEventBase("ErrorEvent", "error") {}
    void Initialize(Text type, Text subType, Text reason, Text source, Text subSource);
};

// Covers one opening with all its rewards, so callers pass the whole list at once instead of one
// event per reward.
class GachaOpenedEvent : public ZorvathEventBase {
public:
    GachaOpenedEvent() : ZorvathEventBase("GachaOpenedEvent", "gachaOpened") {}
    void Initialize(Text source, Text itemType, Text itemName, const std::vector<GachaRewardEntry>& rewards,
                    Text subsource);
};

// Reports where an install came from. It asks for the device id.
class InstallEvent : public ZorvathEventBase {
public:
    InstallEvent() : ZorvathEventBase("InstallEvent", "install", WithDeviceId) {}
    void Initialize(Text type, Text source, Text subSource, Text creativeId, Text advertisingId, Text city,
                    Text region, Text attributionId);
};

// Takes the whole attempt as one payload instead of single arguments, because it has several dozen
// fields.
class LevelAttemptsEvent : public ZorvathEventBase {
public:
    LevelAttemptsEvent() : ZorvathEventBase("LevelAttemptsEvent", "levelAttempts") {}
    void Initialize(const LevelsAttemptAnalyticPayload& attempt);
};

// Describes the player and the device. The caller passes only what the device cannot tell; the
// rest is read in Initialize.
class PlayerDataEvent : public ZorvathEventBase {
public:
    PlayerDataEvent() : ZorvathEventBase("PlayerDataEvent", "playerData", WithDeviceId) {}
    void Initialize(Text email, Text facebookId, Text advertisingId, Text city, Text region);
};

// Carries one outfit item per event. Pass std::nullopt for a level the item does not have, not 0.
class PlayerOutfitsEvent : public ZorvathEventBase {
public:
    PlayerOutfitsEvent() : ZorvathEventBase("PlayerOutfitsEvent", "playerOutfits") {}
    void Initialize(Text summaryId, Text source, Text itemType, Text subsource, Text itemName, Text rarity,
                    std::optional<int> itemLevel, std::optional<int> itemMaxLevel, Text details);
};

// Has its own class name but the event name "action", so what is sent carries the same name as an
// ActionEvent. Only the class name tells the two apart in MakeZorvathEvent and in the batch log.
class PowerupEvent : public ZorvathEventBase {
public:
    PowerupEvent() : ZorvathEventBase("PowerupEvent", "action", WithDeviceId) {}
    void Initialize(Text name, Text source, Text subsource, int quantity);
};

// Reports a completed purchase; a failed one goes into PurchaseFailedEvent. The revenue is a
// float, so it holds about seven significant digits.
class PurchaseEvent : public ZorvathEventBase {
public:
    PurchaseEvent() : ZorvathEventBase("PurchaseEvent", "purchase") {}
    void Initialize(Text itemType, Text itemName, int itemAmount, float revenue, Text currency,
                    Text transactionId, Text token, bool isGross, Text promoUid, Text city, Text region,
                    Text country, Text source, Text subsource, Text details);
};

class PurchaseFailedEvent : public ZorvathEventBase {
public:
    PurchaseFailedEvent() : ZorvathEventBase("PurchaseFailedEvent", "purchaseFailed") {}
    void Initialize(Text itemType, Text itemName, int itemAmount, float revenue, Text currency,
                    Text transactionId, Text promoUid, Text failureReason);
};

class PushNotificationEvent : public ZorvathEventBase {
public:
    PushNotificationEvent() : ZorvathEventBase("PushNotificationEvent", "pushNotification") {}
    void Initialize(Text type, Text name, Text source, int count);
};

// Reports one quest and its place in a chain, by its number and the total of quests. The same
// event serves for the beginning and the end, told apart by the state.
class QuestProgressionEvent : public ZorvathEventBase {
public:
    QuestProgressionEvent() : ZorvathEventBase("QuestProgressionEvent", "questProgression") {}
    void Initialize(Text source, Text name, Text chainName, int chainNumber, int chainTotalQuests,
                    QuestProgressionState state);
};

// Has no fields of its own and so no Initialize; the one of the base class stays visible here.
class SessionBeginEvent : public ZorvathEventBase {
public:
    SessionBeginEvent() : ZorvathEventBase("SessionBeginEvent", "sessionBegin", WithDeviceId) {}
};

// The duration comes from the caller; nothing here measures it from a SessionBeginEvent.
class SessionEndEvent : public ZorvathEventBase {
public:
    SessionEndEvent() : ZorvathEventBase("SessionEndEvent", "sessionEnd") {}
    void Initialize(double duration);
};

class TutorialEvent : public ZorvathEventBase {
public:
    TutorialEvent() : ZorvathEventBase("TutorialEvent", "tutorial") {}
    void Initialize(Text name, Text detailedName, int step, QuestProgressionState direction);
};

// Takes both levels as plain numbers, so the caller has to choose a value for items without
// levels.
class UnlockEvent : public ZorvathEventBase {
public:
    UnlockEvent() : ZorvathEventBase("UnlockEvent", "unlock") {}
    void Initialize(Text source, Text itemType, Text itemName, Text subsource, Text details, Text rarity,
                    int itemLevel, int itemMaxLevel);
};

// Several events as one. The dispatcher builds its own batches and has no use for it.
class ZorvathBatchEvent : public ZorvathEventBase {
public:
    ZorvathBatchEvent() : ZorvathEventBase("ZorvathBatchEvent", "batch") {}
    // Throws ZorvathInvalidEventException without user data.
    void Initialize(const ZorvathEvents& events, int64_t timestampInMilliseconds, const Json& userData);
};

// For trying out a service: only a text and who sent it, with no id, name or time.
class TestEvent : public ZorvathEventBase {
public:
    TestEvent() : ZorvathEventBase("TestEvent", "") {}
    void Initialize(Text dummyEventData);

protected:
    Json BuildEventData() const override;
};

// An empty event of the class with that name, or none.
std::shared_ptr<ZorvathEventBase> MakeZorvathEvent(std::string_view className);

}

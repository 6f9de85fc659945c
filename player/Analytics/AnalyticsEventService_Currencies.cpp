/*
 * Reports what a player receives and spends. The public overloads differ in how the currency is
 * named; each fills a CurrencyReport and passes it to SendCurrencyReport together with a function
 * that can look up the balance. That method filters the name, fills in a missing item type and
 * total, builds the event and gives it to the class's common Send. Names that stand for a group
 * are first split into one report for each kind. Nothing is remembered between calls.
 */
#include "common/Analytics/Zorvath/ZorvathEvents.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

using Names = AnalyticsEventUtility;

// Holds views, not copies. It is built as a temporary inside the call that uses it, which also
// keeps temporary texts alive long enough; storing a report would leave its views dangling.
// Callers fill it by position, so the order of the fields matters.
struct AnalyticsEventService::CurrencyReport {
    CurrencyFlow flow;
    int amount, totalAmount;
    Text currencyName, source, subsource, itemType;
    int itemCount;
    // Receipts fill transactionId and itemSubtype, spending fills itemName; the unused ones stay
    // empty.
    Text details, transactionId, itemSubtype, itemName;
};

// These are reported as unlocks, or not at all.
static constexpr std::string_view OmitCurrencyNames[] = {"EventBonus", "background", "sticker", "character"};

// A subtype given by the caller wins. The enum overloads derive it from the enum's own name, not
// from the analytics name they report as the currency.
static std::string_view Subtype(std::string_view given, std::string_view rewardName) {
    return given.empty() ? Names::GetAnalyticsRewardItemSubtype(rewardName) : given;
}

// The payouts that a name stands for; none for that of a single currency.
static std::vector<std::string_view> PayoutsOfGroup(std::string_view name) {
    if (EqualsIgnoreCase(name, "allBoosters")) return {"Boost1", "Boost2", "Boost3"};
    if (EqualsIgnoreCase(name, "allPowerups")) return {"Powerup1", "Powerup2", "Powerup3", "Powerup4"};
    return {};
}

// The lookup is passed as a function so that the inventory is asked just when the report needs it.
// It captures by reference, which works because it runs before this call returns.
void AnalyticsEventService::SendCurrencyEvent(int amount, int totalAmount, RewardType rewardType, Text source,
                                              Text subsource, Text itemType, int itemCount, Text details,
                                              Text transactionId, Text itemSubtype) {
    SendCurrencyReport({CurrencyFlow::Received, amount, totalAmount,
                        Names::GetAnalyticsRewardName(rewardType), source, subsource, itemType, itemCount,
                        details, transactionId, Subtype(itemSubtype, NameOf(rewardType))},
                       [&] { return Names::GetCurrencyTotalAmount(rewardType); });
}

void AnalyticsEventService::SendCurrencyEvent(int amount, int totalAmount, EventRewardType rewardType,
                                              Text source, Text subsource, Text itemType, int itemCount,
                                              Text details, Text transactionId, Text itemSubtype) {
    SendCurrencyReport({CurrencyFlow::Received, amount, totalAmount,
                        Names::GetAnalyticsEventRewardName(rewardType), source, subsource, itemType,
                        itemCount, details, transactionId, Subtype(itemSubtype, NameOf(rewardType))},
                       [&] { return Names::GetCurrencyTotalAmount(rewardType); });
}

void AnalyticsEventService::SendCurrencyEvent(int amount, int totalAmount, Text currencyName, Text source,
                                              Text subsource, Text itemType, int itemCount, Text details,
                                              Text transactionId, Text itemSubtype) {
    const std::vector<Text> payouts = PayoutsOfGroup(currencyName);
    // Each kind gets the full amount, not a share: 2 of "allBoosters" becomes three events of 2. A
    // total of 1 or more is repeated for each, while a lower one is looked up for each kind by its
    // own name. The call comes back to this overload, so a translated payout name must not itself
    // be a group name.
    for (Text payout : payouts)
        SendCurrencyEvent(amount, totalAmount, Names::GetAnalyticsPayoutName(payout), source, subsource,
                          itemType, itemCount, details, transactionId, itemSubtype);
    // The group name is never reported as a currency of its own.
    if (!payouts.empty()) return;

    SendCurrencyReport({CurrencyFlow::Received, amount, totalAmount, currencyName, source, subsource,
                        itemType, itemCount, details, transactionId, Subtype(itemSubtype, currencyName)},
                       [&] { return GetTotalAmountByName(currencyName); });
}

// The amount is passed on with its sign unchanged; the flow is what marks it as spending. The two
// empty braces stand for the transaction id and the item subtype.
void AnalyticsEventService::SendSpendCurrencyEvent(int amount, int totalAmount, EventRewardType rewardType,
                                                   Text source, Text subsource, Text itemType, int itemCount,
                                                   Text details, Text itemName) {
    SendCurrencyReport({CurrencyFlow::Spent,
                        amount,
                        totalAmount,
                        Names::GetAnalyticsEventRewardName(rewardType),
                        source,
                        subsource,
                        itemType,
                        itemCount,
                        details,
                        {},
                        {},
                        itemName},
                       [&] { return Names::GetCurrencyTotalAmount(rewardType); });
}

// Doesn't split group names as the receiving overload does; the name is reported as given.
void AnalyticsEventService::SendSpendCurrencyEvent(int amount, int totalAmount, Text currencyName,
                                                   Text source, Text subsource, Text itemType, int itemCount,
                                                   Text details, Text itemName) {
    SendCurrencyReport({CurrencyFlow::Spent,
                        amount,
                        totalAmount,
                        currencyName,
                        source,
                        subsource,
                        itemType,
                        itemCount,
                        details,
                        {},
                        {},
                        itemName},
                       [&] { return GetTotalAmountByName(currencyName); });
}

void AnalyticsEventService::SendCurrencyReport(const CurrencyReport& report,
                                               const std::function<int()>& balance) {
    // Checked first, so an omitted currency costs no balance lookup and leaves no log line.
    if (!IsValidCurrencyName(report.currencyName)) return;
    const Text itemType =
        report.itemType.empty() ? Names::GetAnalyticsRewardItemType(report.currencyName) : report.itemType;
    // A looked-up total is raised to at least the amount: for an amount of 50, a balance of 30
    // gives 50 and a balance of 200 gives 200. A given total of 1 or more is taken as it is, even
    // if it is below the amount, and balance isn't called.
    const int total = report.totalAmount >= 1 ? report.totalAmount : std::max(report.amount, balance());
    // The event carries both numbers as a Base and an Exp part; the log below prints them whole.
    const DoubleParts amountParts = Names::SplitInt(report.amount), totalParts = Names::SplitInt(total);

    const auto event = std::make_shared<CurrencyEvent>();
    event->Initialize(amountParts.Base, amountParts.Exp, report.currencyName, report.flow, report.source,
                      report.subsource, itemType, totalParts.Base, totalParts.Exp, report.itemSubtype,
                      report.itemName, report.itemCount, report.details, report.transactionId, "");

    std::string line = Format("currency | amount: {0} | totalAmount: {1} | currencyName: {2} | source: {3} | "
                              "subsource: {4} | itemType: {5} | itemCount: {6} | details: {7}",
                              report.amount, total, report.currencyName, report.source, report.subsource,
                              itemType, report.itemCount, report.details);
    // Shows just the fields that the direction uses, matching how the overloads fill the report.
    line += report.flow == CurrencyFlow::Received
                ? Format(" | transactionId: {0} | itemSubtype: {1}", report.transactionId, report.itemSubtype)
                : Format(" | itemName: {0}", report.itemName);
    Send(event, {{"direction", report.flow}}, line);
}

// A name that resolves to no known kind is treated as a custom currency, and the name itself then
// decides which balance is read.
int AnalyticsEventService::GetTotalAmountByName(Text currencyName) {
    const EventRewardType kind = Names::GetEventRewardType(currencyName, false);
    return GetCustomCurrencyTotalAmount(kind == EventRewardType::None ? EventRewardType::Custom : kind,
                                        currencyName);
}

// The name matters for Custom alone; for another kind it is ignored.
int AnalyticsEventService::GetCustomCurrencyTotalAmount(EventRewardType rewardType, Text customRewardName) {
    if (rewardType != EventRewardType::Custom) return Names::GetCurrencyTotalAmount(rewardType);
    const InventoryService* inventory =
        Container::Built() != nullptr ? Container::Built()->Find<InventoryService>() : nullptr;
    if (inventory == nullptr) {
        Log::Warning("Cannot get custom currency total amount because InventoryService is null!");
        // With 0 here, SendCurrencyReport falls back to the amount: receiving 5 is reported with a
        // total of 5.
        return 0;
    }
    // These comparisons are exact, so "Tokens" doesn't match, unlike in the omit list, which
    // ignores case. A name that matches none of the three counts as a balance of 0.
    if (customRewardName == "tokens") return inventory->GetSeasonCurrency();
    if (customRewardName == "tickets") return inventory->LastChanceCurrency();
    return customRewardName == "keys" ? inventory->KeyCurrency() : 0;
}

// Rejects an empty name and the omitted ones in any case, so "Sticker" fails like "sticker". It
// doesn't check that the currency exists: an unknown name passes and is reported.
bool AnalyticsEventService::IsValidCurrencyName(Text currencyName) {
    return !currencyName.empty() && std::ranges::none_of(OmitCurrencyNames, [&](Text name) {
        return EqualsIgnoreCase(name, currencyName);
    });
}

}

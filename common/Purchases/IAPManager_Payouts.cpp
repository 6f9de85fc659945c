/*
 * Pays out a purchase and then lets the store close it. ProcessPayouts waits for the cloud's
 * records, and for the player too when the goods run for a time. It then sets the paid mark, sends
 * each payout through ProcessPayout and starts the show. ProcessPayout picks a handler by subtype;
 * the handlers change the player's progression and, where there is something to show, queue it
 * with QueueReward. The order has to stay: mark and payouts without a pause between them, then a
 * secured save, the store's confirmation, and the cloud last.
 */
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Debug/DebugLogger.h"
#include "common/Events/EventManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/PaidMoves.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Purchases/IAPManager.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "common/Values/Kept.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

using Subtypes = IAPProductSubtypes;
using enum EventRewardType;

void Note(std::string_view text, DebugLogger::LogLevel level = DebugLogger::LogLevel::LOG) {
    DebugLogger::UpdateDebugText(DebugLogger::DebugLogType::IAP, level, "IAPManager", text);
}

// Kept by transaction, not by product, so the same product bought twice is paid twice.
const KeptEach<bool> IsPaid{"IAP_PAID_{0}"};

// Queued or on screen, both count. ProcessPayouts then leaves the rewards waiting instead of
// flying them behind a dialog.
bool AreThanksUnread() {
    return PopupManager::Instance()->AreThanksQueued() || IAPDialogsController::Instance()->IsShowingThanks();
}

// Nothing is paid before the cloud's records are there.
Task<void> WaitForCloudSave() {
    // Looks the handler up anew each time, so the wait also ends when it goes away. Where there is
    // none, nothing is waited for.
    const auto isConnecting = [] {
        return CloudServiceHandler::Instance() != nullptr && !CloudServiceHandler::Instance()->Initialized();
    };
    if (!isConnecting()) co_return;
    Note("Waiting for cloud save to connect " + ToText(Clock::LocalNow(), "hh:mm:ss tt"));
    while (isConnecting()) co_await Delay(50);
    Note("Cloud save connected " + ToText(Clock::LocalNow(), "hh:mm:ss tt"));
}

}

bool IAPManager::WasPaid(const Product& purchase) {
    // Asks whether a mark exists, not what it holds. As the mark is saved before the store is
    // told, a purchase whose confirmation got lost is still known as paid.
    return IsPaid(purchase.transactionID).Has();
}

bool IAPManager::IsPlayerAway() const {
    constexpr double Minute = 60;
    // In real seconds: 301 since the last touch is away, exactly 300 is not yet.
    return Clock::RealSeconds() - _lastTouch > 5 * Minute;
}

// The payouts and the mark that they were paid are written in one frame, so they are saved together or not at all.
Task<void> IAPManager::ProcessPayouts(Ref<IAPManager> self, Product purchase, PurchaseNote note) {
    co_await WaitForCloudSave();
    // What is free for a while runs from its payment on.
    while (self != nullptr && BringsTime(purchase) && self->IsPlayerAway()) co_await NextFrame();
    // The manager may have gone during either wait. Nothing is marked or paid at this point, so
    // the purchase stays open as a whole.
    if (self == nullptr) co_return;

    // Refers into the coroutine's own copy of the purchase, so it holds across the waits below.
    const std::string& productId = purchase.definition.id;
    Note("Processing payouts for " + productId);
    // No co_await may come between this and the last payout. A save made in such a gap could hold
    // the mark without the goods, and WasPaid would then be true for something the player never
    // got.
    IsPaid(purchase.transactionID).Set(true);
    // Read before the payouts and the listeners of OnPayoutsProcessed, which could change the
    // answer.
    const bool isUnread = AreThanksUnread(); // or read while the cloud was waited for
    for (const PayoutDefinition& payout : purchase.definition.payouts) self->ProcessPayout(payout, productId);
    PaidMoves::Keep(note.moves);
    self->OnPayoutsProcessed(productId);
    auto* flights = IAPPurchaseRewardAnimationManager::Instance();
    // Rewards held back here stay queued in the manager, and its next DistributeRewards shows them
    // together with whatever was added since.
    if (flights != nullptr && !isUnread) flights->DistributeRewards();

    while (!co_await DeviceStore::Secure()) co_await Delay(1000);
    // Reached only after Secure has returned true, however often it had to be asked. Confirming
    // earlier could lose the goods: the store would be done with a purchase whose payouts were not
    // saved.
    if (self != nullptr) self->_store->ConfirmPendingPurchase(purchase.transactionID);

    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) co_await cloud->SaveStats();
}

int IAPManager::QuantityOf(const PayoutDefinition& payout) {
    // Clamped first, because casting a double outside the range of int is undefined: 3e9 becomes
    // 2147483647. A fraction is cut off, so 2.9 gives 2.
    return int(std::clamp<double>(payout.quantity, INT32_MIN, INT32_MAX));
}

// The subtype decides first, and the payout's type counts only when no subtype fits. A payout of
// type Other with the subtype "Boost2" is therefore paid as a booster and never gets to the
// events.
void IAPManager::ProcessPayout(const PayoutDefinition& payout, const std::string& productId) {
    const int quantity = QuantityOf(payout);
    if (payout.subtype == Subtypes::SUBTYPE_COINS) return ProcessCoinPurchase(productId, quantity);
    if (payout.subtype == Subtypes::SUBTYPE_LIVES) return ProcessLivesPurchase(productId, quantity);
    if (payout.subtype == Subtypes::SUBTYPE_INFINITELIVES)
        return ProcessInfiniteLivesPurchase(quantity, productId);
    if (ProcessItemPayout(payout.subtype, quantity, productId)) return;
    if (payout.type == PayoutType::Other) {
        EventManager::Instance()->SaveIAPResults(payout.subtype, true, productId);
        return;
    }
    if (!ProcessGameSpecificPayout(payout))
        Note("Unable to parse payout " + payout.subtype, DebugLogger::LogLevel::ERROR);
}

void IAPManager::ProcessCoinPurchase(Text productId, int amount) {
    ProgressionHandler::Instance()->AddCoins(amount, "store", productId, 0, "", "");
    QueueReward(Coins, amount);
}

void IAPManager::ProcessLivesPurchase(Text productId, int amount) {
    ProgressionHandler::Instance()->UpdateLives(amount, productId, "IAP");
    QueueReward(Lives, amount);
}

void IAPManager::ProcessInfiniteLivesPurchase(int minutes, Text productId) {
    ProgressionHandler::Instance()->SetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME, minutes, "",
                                                       productId);
    QueueReward(InfiniteLives, minutes);
}

// Boosters and powerups: all of the library, or the one whose number ends the subtype.
bool IAPManager::ProcessItemPayout(Text subtype, int quantity, Text productId) {
    using Library = BoosterAndPowerupGameModeLibrary;
    // The infinite kinds must stand before the plain ones. A numbered subtype is matched by what
    // it contains, and "InfinitePowerup2" contains "Powerup" too, so in the other order its
    // minutes would be paid as a number of pieces.
    constexpr struct {
        Text all, one;
        std::vector<BoosterOrPowerupInfo> Library::* items;
        void (*pay)(int number, int quantity, Text productId);
    } Kinds[] = {
        {Subtypes::SUBTYPE_INFINITEPOWERUPS, Subtypes::SUBTYPE_INFINITEPOWERUP, &Library::PowerupLibrary,
         &ProcessInfinitePowerupPurchase},
        {Subtypes::SUBTYPE_POWERUPS, Subtypes::SUBTYPE_POWERUP, &Library::PowerupLibrary,
         &ProcessPowerupPurchase},
        {Subtypes::SUBTYPE_INFINITEBOOSTS, Subtypes::SUBTYPE_INFINITEBOOST, &Library::BoosterLibrary,
         &ProcessInfiniteBoosterPurchase},
        {Subtypes::SUBTYPE_BOOSTS, Subtypes::SUBTYPE_BOOST, &Library::BoosterLibrary,
         &ProcessBoosterPurchase},
    };
    // Only the last character is read as the number, so it is a single digit: "Boost2" gives 2.
    const bool isNumbered = !subtype.empty() && subtype.back() >= '0' && subtype.back() <= '9';
    for (const auto& kind : Kinds) {
        if (subtype == kind.all) {
            // Items are numbered from 1, so a library of three pays the numbers 1, 2 and 3, each
            // with the full quantity.
            const Library* library = GameModeSettings::GetFirstBoosterAndPowerupGameModeSettings();
            const int count = library != nullptr ? int((library->*kind.items).size()) : 0;
            for (int number = 1; number <= count; number++) kind.pay(number, quantity, productId);
            return true;
        }
        if (isNumbered && subtype.find(kind.one) != subtype.npos) {
            kind.pay(subtype.back() - '0', quantity, productId);
            return true;
        }
    }
    return false;
}

void IAPManager::ProcessPowerupPurchase(int number, int amount, Text productId) {
    ProgressionHandler::Instance()->UpdatePowerup(number, amount, "IAP", productId, "", "");
    // Every number other than 1 to 3 is shown as Shufflers; the payment above uses the number as
    // it is.
    QueueReward(number == 1   ? Hammers
                : number == 2 ? HorizontalSweepers
                : number == 3 ? VerticalSweepers
                              : Shufflers,
                amount);
}

void IAPManager::ProcessInfinitePowerupPurchase(int number, int minutes, Text productId) {
    ProgressionHandler::Instance()->SetInfiniteEndTime(
        StatDescriptions::Numbered(StatDescriptions::INFINITE_POWERUP_END_TIME, number), minutes, "",
        productId);
}

void IAPManager::ProcessBoosterPurchase(int number, int amount, Text productId) {
    ProgressionHandler::Instance()->UpdateBoost(number, amount, "IAP", productId, "", "");
    QueueReward(number == 1 ? Rockets : number == 2 ? Bombs : DiscoBalls, amount);
}

void IAPManager::ProcessInfiniteBoosterPurchase(int number, int minutes, Text productId) {
    ProgressionHandler::Instance()->SetInfiniteEndTime(
        StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, number), minutes, "",
        productId);
    QueueReward(number == 1 ? InfiniteRockets : number == 2 ? InfiniteBombs : InfiniteDiscoBalls, minutes);
}

void IAPManager::QueueReward(EventRewardType kind, int quantity) {
    // Without the manager the reward is just not shown; the handlers have already paid it.
    if (auto* flights = IAPPurchaseRewardAnimationManager::Instance())
        flights->AddRewardParameter(EventRewardParameter::Of(kind, quantity));
}

}

/*
 * Keeps a second set of books on what the player earns, spends and is owed, and notes in _faults
 * where the game disagrees. Open hooks the ledger to the events of currencies, purchases and
 * rewards; these fill _step and _currencies, and CloseStep compares them with the player's state
 * at the end of the step and clears them. Touches are checked in the same place, and dialogs,
 * counters and waiting times less often. When an account or a loaded record replaces the balance,
 * _isAnotherBalance and isOpen hold back the comparisons that would no longer make sense.
 */
#include "tools/testers/Ledger.h"

#include "app/Rewards/Dialogs/PayingRewardDialog.h"
#include "app/Rewards/Icons/PKXRewardIcon.h"
#include "app/Shop/Campaigns/CampaignButtons.h"
#include "app/Widgets/CashHUDView.h"
#include "common/Cloud/Receipt.h"
#include "common/Dialogs/DialogMotion.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Purchases/IAPManager.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/Journeys/Sight.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Screen.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/Match3HandlePlayerClicks.h"
#include "player/Inventory/InventoryService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"
#include "player/Seasons/SeasonPassRewards.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "player/Shop/PromoService.h"
#include "tools/testers/SensiblePlayer.h"

namespace Snorb {

namespace {

// Time is counted in steps of the world here, 60 to a second, so that limits do not depend on the
// clock.
constexpr int Second = 60;

AppStatic<Ref<Ledger>> current;

// What can be free for a while.
const std::string FreeThings[] = {std::string(StatDescriptions::INFINITE_LIVES_END_TIME),
                                  std::string(StatDescriptions::X2_MULTIPLIER_END_TIME),
                                  StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, 1),
                                  StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, 2),
                                  StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, 3)};

// Chests name their goods in the game's own words.
EventRewardParameter GoodsOf(const PKXReward& reward) {
    // A reward type without a counterpart becomes None; the custom name is set apart, because it
    // tells one custom currency from another in AmountIn.
    EventRewardParameter goods = EventRewardParameter::Of(
        PKXGiveReward::ToEventRewardType(reward.RewardType).value_or(EventRewardType::None), reward.Amount);
    goods.CustomReward = reward.CustomReward;
    return goods;
}

EventRewardParameter GoodsOf(const BaseEventRewardIcon& icon) {
    const auto* own = dynamic_cast<const PKXRewardIcon*>(&icon);
    // An icon of the game's own kind may carry no reward of its own; then the common parameters
    // speak for it.
    const bool isOwn = own != nullptr && own->PKXReward().RewardType != RewardType::None;
    return isOwn ? GoodsOf(own->PKXReward()) : icon.RewardParameters();
}

int AmountIn(const EventRewardParameter& goods, const EventRewardParameter& currency) {
    // Kind and custom name must both agree, so goods of another currency add 0 and a mixed list
    // can be summed for one currency.
    const bool isThis =
        goods.EventReward == currency.EventReward && goods.CustomReward == currency.CustomReward;
    return isThis ? goods.RewardQuantity : 0;
}

}

Ledger& Ledger::Open(Books& books) {
    SceneObject* object = SceneObject::Create("Ledger");
    object->KeepAcrossScenes();
    Ledger& ledger = *object->AddComponent<Ledger>();
    *current = &ledger;
    // Only the address is kept: the books belong to the caller and must outlive the ledger's work.
    ledger._books = &books;
    // A change is booked twice for two uses: the sum in _step is held against the balance, while
    // the currency keeps the payments and prices.
    PKXProgressionHandler::OnGreenCashChanged().Add(ledger, [&ledger](int change) {
        ledger._step.cash += change;
        ledger._currencies[Cash].Change(change);
    });
    InventoryService::OnCurrencyChanged().Add(ledger, [&ledger](Text name, int change, Text purpose) {
        // A spending that names no purpose is not booked, so no price is looked for.
        if (change < 0 && purpose.empty()) return;
        for (Currency& currency : ledger._currencies) {
            if (currency.reward.CustomReward == name) currency.Change(change);
        }
    });
    PKXProgressionHandler::OnProgressionLoad().Add(&ledger, &Ledger::OnCloudRecord);
    SeasonPassService::OnRewardClaimed().Add(&ledger, &Ledger::OnPassStep);
    Receipt::OnPaid().Add(ledger, [&ledger](const std::string& gift) {
        if (Receipt::IsKnown(gift)) ledger._step.giftAgain = gift;
    });
    // The work goes through current and not through a captured ledger, so it does nothing once
    // there is none.
    World::AddWork(World::Phase::End, [] {
        if (*current != nullptr) (*current)->CloseStep();
    });
    return ledger;
}

void Ledger::OnStarted() {
    AnalyticsPlatform::OnStarted();
    IAPManager::Instance()->OnPayoutsProcessed.Add(
        *this, [this](const std::string& productId) { OnPurchasePaid(productId); });
}

// Whoever comes back has what he had when he left.
void Ledger::Books::ChangeAccount(size_t to) {
    Books now;
    now.isShared = isShared;
    now.others = others;
    now.account = to;
    // The place is the one kept for this account, else a free one, whose account is 0, else the
    // first, whose balance is then lost. With places for 5, 0 and 7, a change to 7 takes the third
    // and a change to 9 the second.
    Balance& place = *std::ranges::min_element(now.others, {}, [to](const Balance& other) {
        return other.account == to ? 0 : other.account == 0 ? 1 : 2;
    });
    // The kept balance has to be read before the next line puts the present one in its place. That
    // line stores the Balance part alone, so the list of others does not nest.
    if (place.account == to) static_cast<Balance&>(now) = place;
    place = *this;
    *this = now;
}

int Ledger::StepsSinceEarning() const {
    // Before the first earning the answer is the largest number, so that a test for "a short while
    // ago" fails.
    return _earningStep ? int(World::StepNumber() - *_earningStep) : INT32_MAX;
}

// ---- what the changes say

void Ledger::Currency::Change(int change) {
    // Earnings are summed, as they are held against one sum that is owed; spendings stay single
    // and positive, as each needs a price of its own. A change of 0 leaves no trace.
    if (change > 0) earned += change;
    if (change < 0) spent.push_back(-change);
}

void Ledger::SendEarnVirtualCurrency(Text currencyName, Text, Text, int amount, int, Text itemType, Text,
                                     Text, int, Text, Text) {
    // Looked at before the currency is, since the return for other currencies than coins would
    // skip it. CheckLevels reads it in the same step.
    if (itemType == "life") _step.hasLife = true;
    if (currencyName == ProgressionHandler::STARS_CURRENCY_NAME) _step.stars += amount;
    if (currencyName != ProgressionHandler::COINS_CURRENCY_NAME) return;
    _step.coins += amount;
    _books->coinsEarned += amount;
    _currencies[Coins].Change(amount);
}

void Ledger::SendSpendVirtualCurrency(Text currencyName, Text, Text subsource, int amount, int, Text, Text,
                                      Text, int, Text, Text) {
    if (currencyName == ProgressionHandler::STARS_CURRENCY_NAME) _step.stars -= amount;
    if (currencyName != ProgressionHandler::COINS_CURRENCY_NAME) return;
    // The amount comes as a positive number and is turned round here, so that Change takes it for
    // a spending.
    _step.coins -= amount;
    _books->coinsSpent += amount;
    _currencies[Coins].Change(-amount);
    if (subsource == "level_continue" || subsource == "outOfMovesOffer") _step.hasPaidToGoOn = true;
}

void Ledger::Owe(const EventRewardParameter& goods) {
    // A debt lasts until the end of the step: CheckChanges sets it back together with what was
    // earned, so the payment has to fall into the same step. Goods that match no currency are
    // passed over.
    for (Currency& currency : _currencies) currency.owed += AmountIn(goods, currency.reward);
}

void Ledger::OnPurchasePaid(const std::string& productId) {
    const Product* product = IAPManager::Instance()->GetProduct(productId);
    if (product == nullptr) return;
    for (const PayoutDefinition& payout : product->definition.payouts) {
        // A payout whose subtype names no reward type is left out, and nothing is owed for it.
        if (const auto kind = ParseEnum<EventRewardType>(payout.subtype))
            Owe(EventRewardParameter::Of(*kind, int(payout.quantity)));
    }
}

void Ledger::OnPassStep(const SeasonPassRewardClaimedArgs& claimed) {
    // A chest holds its goods in two lists of different types, and both are owed; the single
    // reward counts only when there is no chest.
    if (const ChestRewardData* chest = claimed.Chest) {
        for (const EventRewardParameter& reward : chest->EventRewardParameters) Owe(reward);
        for (const PKXReward& reward : chest->Rewards) Owe(GoodsOf(reward));
    } else if (claimed.RewardDescription != nullptr) {
        Owe(claimed.RewardDescription->EventRewardParameter);
    }
}

// What a record changes was neither earned nor spent, and there is nothing new in one unless he plays elsewhere, too.
void Ledger::OnCloudRecord(const ProgressionLoadArgs& record) {
    // Holds until CloseStep has run through, so earnings, prices, levels and moves of this step
    // are not judged. Only the record under SAVE_GAME_NAME also drops the sums gathered so far.
    _isAnotherBalance = true;
    if (_books->isShared) _books->isOpen = false;
    if (record.Key == PKXProgressionHandler::SAVE_GAME_NAME) _step = {};
}

// ---- at the end of each step

void Ledger::CloseStep() {
    // Comes before the return below, because it remembers the locks and the screen size from one
    // step to the next and needs no player.
    CheckTouch();
    // On a change of account _step and _isAnotherBalance are left as they are, so the next step
    // books these sums for the new account and still holds back its checks.
    if (!PKXProgressionHandler::Exists() || HasChangedAccount()) return;
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // The sums are added first, then compared: 100 booked and a step of -30 make 70, which the
    // player must have.
    _books->coins += _step.coins;
    _books->stars += _step.stars;
    _books->cash += _step.cash;
    Compare("coins", _books->coins, player.GetNumCoins());
    Compare("stars", _books->stars, player.GetNumStars());
    Compare("cash", _books->cash, player.GetNumGreenCash());
    CheckChanges();
    CheckLevels();
    CheckMoves();
    // Taken after CheckChanges, so a price is sought in the picture of an earlier press, not in
    // one that the press of this step may already have changed.
    if (Input::PointerWentDown()) _screen = Sight::Describe();
    // Opened only after the checks: closed books take over the player's balance in this step
    // without comparing it, and judge from the next one on.
    _books->isOpen = true;
    _isAnotherBalance = false;
    _step = {};

    // The search through dialogs runs every 15 steps, and what follows the next return every 60.
    if (World::StepNumber() % (Second / 4) == 0) CheckDialogs();
    if (World::StepNumber() % Second != 0 || !EventManager::Exists()) return;
    if (player.GetNumLives() < 0) _faults.push_back(Format("the player has {0} lives", player.GetNumLives()));
    CheckGrowth("Snorbels", _books->kinds,
                Container::App().Get<InventoryService>().GetUniqueOwnedCharacterAmount());
    CheckCounters();
    CheckWaits();
}

// What this step has brought is then the newcomer's, and the services still hold the former one's things.
bool Ledger::HasChangedAccount() {
    const std::string account = DeviceStore::Account(); // a new player has none until the server has answered
    // 0 stands for no account.
    const size_t now = account.empty() ? 0 : std::hash<std::string>()(account);
    // Going from no account to one is no change: the books go on under the new number. Going from
    // an account to none is one, and so is going to another.
    if (_books->account == 0 || _books->account == now) {
        _books->account = now;
        return false;
    }
    _books->ChangeAccount(now);
    // CloseStep returns before it would clear this, so it also covers the next step.
    _isAnotherBalance = true;
    // The game begins anew, and hears of his other computer before anybody looks at these books again.
    if (_books->isShared) _books->isOpen = false;
    return true;
}

void Ledger::CheckChanges() {
    // His other computer may not have sent all that it has closed.
    if (!_books->isShared && !_step.giftAgain.empty()) _faults.push_back(_step.giftAgain + " is paid again");
    for (Currency& currency : _currencies) {
        // Emptied before the test below, so that a step which is not judged leaves nothing for the
        // next one.
        const int earned = std::exchange(currency.earned, 0), owed = std::exchange(currency.owed, 0);
        const std::vector<int> spent = std::exchange(currency.spent, {});
        if (_isAnotherBalance) continue;
        // More than was owed is fine, as not all earnings are announced by a debt: 50 earned for
        // 30 owed passes, 30 for 50 does not.
        if (earned < owed)
            _faults.push_back(Format("{0} {1} were paid in place of {2}", earned, currency.name, owed));
        for (const int price : spent) CheckPrice(currency, price);
        if (earned == 0) continue;
        // The sum of the step is remembered, not its parts: payments of 20 and 30 in one step are
        // kept as 50, which CheckDialogs looks for later.
        currency.payments.insert(earned);
        _earningStep = World::StepNumber();
    }
}

// Whatever costs something has said so when the finger came down, and a double click pays once.
void Ledger::CheckPrice(Currency& currency, int price) {
    constexpr uint64_t DoubleClick = Second / 2;
    const uint64_t before = std::exchange(currency.priceStep, World::StepNumber());
    // Price and step are both replaced whatever the outcome, so the comparison is with the last
    // spending. 100 spent at step 600 and again at 620 is a fault; at 630 it is not.
    if (std::exchange(currency.price, price) == price && World::StepNumber() - before < DoubleClick)
        _faults.push_back(Format("{0} {1} were spent twice in a moment", price, currency.name));
    // Keeps 50 from being found in 150 or 1,500. For a match at the very beginning, at - 1 wraps
    // to the largest size_t, which the test against the size rejects.
    const auto isPartOfNumber = [this](size_t i) {
        return i < _screen.size() && (std::isdigit(_screen[i]) || _screen[i] == ',');
    };
    for (const std::string& words : {ToText(price), ToText(price, "N0")}) {
        // Goes on one character after a match that was part of a longer number, as the price may
        // stand alone further on; one such place is enough.
        for (size_t at = _screen.find(words); at != _screen.npos; at = _screen.find(words, at + 1)) {
            if (!isPartOfNumber(at - 1) && !isPartOfNumber(at + words.size())) return;
        }
    }
    _faults.push_back(Format("{0} {1} were spent, and no price said so", price, currency.name));
}

// The life that a level has cost comes back with its win.
void Ledger::CheckLevels() {
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // Read first, because CheckGrowth overwrites the booked number and a win shows only in the
    // difference.
    const int before = _books->levels;
    CheckGrowth("levels", _books->levels,
                player.Match3LevelsCompleted() + player.RandomModeLevelsCompleted());
    // No life is expected while lives are free for a time or when the player already has as many
    // as he can hold.
    if (_books->levels > before && _books->isOpen && !_isAnotherBalance && !_step.hasLife &&
        player.HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME) &&
        player.GetNumLives() < player.GetMaxLives())
        _faults.push_back("a won level has not given back its life");
}

// Those that were paid for are his until he makes one.
void Ledger::CheckMoves() {
    // The two stores are added, so a move that passes from one to the other changes nothing. The
    // exchange stands before the return, so that the next step compares with the present number
    // even when this one is not judged.
    const int before = std::exchange(_books->moves, DeviceStore::GetInt("PAID_MOVES") +
                                                        DeviceStore::GetInt("PAID_MOVES_UNUSED"));
    if (_isAnotherBalance || !_books->isOpen) return;
    // With 5 before and 5 after a payment nothing has come, which is a fault as well as a loss.
    if (_step.hasPaidToGoOn && _books->moves <= before)
        _faults.push_back("he has paid for moves, and got none");
    // While a level runs, the number may fall.
    if (_books->moves < before && !SensiblePlayer::IsLevelRunning())
        _faults.push_back(Format("of {0} moves that were paid for only {1} are left", before, _books->moves));
}

// Nothing is touched through a lid: a dialog, also while it fades, or the lock of the menu.
void Ledger::CheckTouch() {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    const bool isMenuLocked = menu != nullptr && !menu->IsInputEnabled();
    const auto* board = As<Match3HandlePlayerClicks>(HandlePlayerClicks::Instance());
    const bool isBoardHeld = board != nullptr && board->IsHolding();
    // Both are exchanged before any return, so that they describe the step before even when no
    // touch is judged.
    const bool wasMenuLocked = std::exchange(_wasMenuLocked, isMenuLocked);
    const bool wasBoardHeld = std::exchange(_wasBoardHeld, isBoardHeld);
    const auto isOnScreen = [size = Screen::Size()](const Touch& touch) {
        return Rect(0, 0, size.x, size.y).Contains(touch.position);
    };
    // What closes is laid out for another size only in the step after it, when that has heard of its touches.
    if (std::exchange(_screenSize, Screen::Size()) != Screen::Size()) _resizeStep = World::StepNumber();
    // The step of a new size and the one after it, differences 0 and 1, are left out, as are
    // touches that lie outside the screen.
    if (World::StepNumber() - _resizeStep < 2 || !Input::FirstTouchBegan() ||
        !std::ranges::all_of(Input::Touches(), isOnScreen))
        return;
    const bool isOnWorld = UnderFinger::WentDownOn(nullptr);
    // Only a hold that begins in this step counts; one carried over from before says nothing about
    // this touch.
    if (isBoardHeld && !wasBoardHeld && !isOnWorld) _faults.push_back("the board was touched through a lid");
    if (const Afterimage* fading = World::Find<Afterimage>(); isOnWorld && fading != nullptr)
        _faults.push_back("a touch went through the fading " + fading->Name());
    const SceneObject* pages = World::FindObject("Pages");
    // The lock must also have stood in the step before, so a touch that itself locks the menu is
    // not blamed.
    if (wasMenuLocked && isMenuLocked && pages != nullptr && UnderFinger::WentDownOn(pages))
        _faults.push_back("the menu was touched while it was locked");
}

void Ledger::Compare(const char* what, int& booked, int actual) {
    // The player's number is taken over in any case, so a difference is reported once and not
    // again in each step.
    if (_books->isOpen && booked != actual)
        _faults.push_back(
            Format("what was earned and spent makes {0} {1}, but the player has {2}", booked, what, actual));
    booked = actual;
}

void Ledger::CheckGrowth(const char* what, int& booked, int actual) {
    // Unlike Compare this allows any rise: from 12 to 15 is fine, while 11 after 12 is reported
    // once and becomes the new measure.
    if (actual < booked) _faults.push_back(Format("of {0} {1} only {2} are left", booked, what, actual));
    booked = actual;
}

// ---- what is on the screen

// What a dialog shows was paid before it opened, or is at its claim.
void Ledger::CheckDialogs() {
    for (EventRewardDialog* dialog : World::FindAll<EventRewardDialog>()) {
        // The id is entered only once the dialog is showing, so one found too early is looked at
        // again, and one already judged is not.
        if (!dialog->IsDialogShowing() || !_dialogs.insert(dialog->Id()).second) continue;
        // A function and not a list, so that a paying dialog's icons are read when it pays and not
        // when it was found.
        const auto icons = [dialog] { return dialog->GetComponentsInChildren<BaseEventRewardIcon>(true); };
        if (auto* payer = As<PayingRewardDialog>(dialog)) {
            // The goods are owed at the moment of the signal, and CheckChanges then wants them
            // paid by the end of that step.
            payer->paid.Add(*this, [this, icons] {
                for (const auto* icon : icons()) Owe(GoodsOf(*icon));
            });
            continue;
        }
        for (const Currency& currency : _currencies) {
            int shown = 0;
            for (const auto* icon : icons()) shown += AmountIn(GoodsOf(*icon), currency.reward);
            // The icons of one currency are added up, and one step must have brought just that
            // sum: icons of 20 and 30 need a step with 50.
            if (shown > 0 && !currency.payments.contains(shown))
                _faults.push_back(
                    Format("{0} shows {1} {2}, which were not paid", dialog->Name(), shown, currency.name));
        }
    }
}

// What is still on its way arrives soon, once no dialog holds it back.
void Ledger::CheckCounters() {
    constexpr int LongestFlight = 20 * Second;
    const SceneObject* bar = World::FindObject("TopBar");
    if (bar == nullptr) return;
    const auto check = [&](Currency& currency, const auto* counter, int shown, int owned) {
        // A missing counter counts as right, and so does one that offers no place to touch, since
        // its number cannot be judged then.
        const bool isRight = counter == nullptr || shown == owned || !Sight::PlaceToTouch(counter->Owner());
        // The check runs once in 60 steps and therefore adds 60; a single right reading starts the
        // count anew.
        currency.wrongCounterSteps = isRight ? 0 : currency.wrongCounterSteps + Second;
        // Equality reports a lasting error once, at the twentieth wrong reading in a row, when the
        // count reaches 1200.
        if (currency.wrongCounterSteps == LongestFlight)
            _faults.push_back(
                Format("the top bar shows {0} {1} in place of {2}", shown, currency.name, owned));
    };
    const auto* coins = bar->GetComponentInChildren<CoinsHUDView>();
    const auto* cash = bar->GetComponentInChildren<CashHUDView>();
    check(_currencies[Coins], coins, coins != nullptr ? coins->GetNumCoinsShown() : 0, _books->coins);
    check(_currencies[Cash], cash, cash != nullptr ? cash->GetNumCashShown() : 0, _books->cash);
}

void Ledger::CheckWaits() {
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    Container& services = Container::App();
    const DateTime now = Clock::UtcNow();
    const TimeSpan day = TimeSpan::FromDays(1);
    // Gathered anew at each run, for AnyEnd to choose from.
    _ends.clear();
    const auto check = [&](std::string_view what, TimeSpan left, TimeSpan longest) {
        if (left > TimeSpan::Zero()) _ends.push_back(now + left);
        // A minute of grace covers small differences between clocks and rounding: a wait of a day
        // may show 24 hours and 30 seconds.
        if (left > longest + TimeSpan::FromMinutes(1))
            _faults.push_back(Format("{0} takes {1} hours more, and {2} at most", what,
                                     int(left.TotalHours()), int(std::ceil(longest.TotalHours()))));
    };
    check("the next life", PKXProgressionHandler::Instance()->GetLivesRegenerationTimeRemaining(),
          TimeSpan::FromMinutes(ProgressionHandler::Settings().MinutesForLivesRegen));
    check("the next magnet", player.GetMagnetRegenerationTimeRemaining(), player.MagnetPeriod());
    check("the visit to the shop", services.Get<LimitedTimeStoreService>().GetRefreshTimeRemaining(),
          TimeSpan::FromMinutes(LimitedTimeStoreService::REFRESH_TIME));
    // A moment that has passed gives a negative span, which is neither kept as an end nor too
    // long.
    const auto until = [now](int timestamp) { return DateTime::FromUnixSeconds(timestamp) - now; };
    check("the day of the missions", until(services.Get<DailyMissionsService>().AllTasksResetTimestamp()),
          day);
    const DailyCoinsService& coins = services.Get<DailyCoinsService>();
    check("the day of the coins", until(coins.AllTasksResetTimestamp()), day);
    for (int index = 0; index < DailyCoinsService::TotalShareTasks; index++) {
        check("a picture's next task", until(coins.GetTask(index)->UnlockTimestamp()),
              TimeSpan::FromSeconds(ShareTask::UnlockCooldown));
        check("a picture's result", until(coins.GetTask(index)->ResultsTimestamp()),
              TimeSpan::FromSeconds(ShareTask::ResultsCooldown));
    }
    if (const auto season = services.Get<SeasonProgressService>().Current())
        check("the season", season->EndTime() - now, season->EndTime() - season->StartTime() + day);
    const auto* offer = World::Find<InitialOfferEnterButton>();
    if (const auto* pack = services.Get<PromoService>().GetPromoConfig(PromoService::InitialOfferId);
        offer != nullptr && pack != nullptr)
        check("the welcome pack", offer->End() - now, pack->ExpireDuration());
    for (const auto& event : EventManager::Instance()->RunningEventOrganizers())
        check(event->EventID(), event->GetRemainingTime(), event->EndTime() - event->StartTime());
    for (const std::string& key : FreeThings)
        check(key, player.GetInfiniteEndTime(key) - now, day * 31); // no player gathers so much
}

DateTime Ledger::AnyEnd(RandomSource& chance) const {
    // The upper bound is excluded, so the index stays within the list. The ends are those of the
    // last CheckWaits and may have passed since; without any the answer is the present.
    return _ends.empty() ? Clock::UtcNow() : _ends[size_t(chance.Range(0, int(_ends.size())))];
}

DESCRIBE(Ledger) {}

}

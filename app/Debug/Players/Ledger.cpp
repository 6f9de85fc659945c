/*
 * Checks a game's balances, rewards and waits by keeping a second set of accounts beside the
 * player's own. Analytics calls and game events add to the sums of the running step; at its end
 * CloseStep adds these to the books, compares the result with the player object, and then takes
 * over the player's numbers, so that a difference is told once. The growth of each currency is
 * also remembered with its step, and the dialogs that show rewards are held against that memory.
 * The order within CloseStep matters: currencies are noted before the dialogs are looked at, and
 * the marks of a changed balance and of a new gift are cleared after their readers.
 */
#include "app/Debug/Players/Ledger.h"

#include "app/Debug/Players/SensiblePlayer.h"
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
#include "match3/Powerups/Consumable.h"
#include "player/Inventory/InventoryService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassRewards.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "player/Shop/PromoService.h"

namespace Snorb {

namespace {

// Time is counted in steps of the world, 60 to the second, so RightAfter is 180 steps and
// SoonAfterStart 1800.
constexpr int Second = 60;
constexpr int RightAfter = 3 * Second; // an earning
constexpr int SoonAfterStart = 30 * Second;

// The work at each step's end looks the ledger up here and does nothing while the reference is
// null.
AppStatic<Ref<Ledger>> current;

// What can be free for a while.
const std::string FreeThings[] = {std::string(StatDescriptions::INFINITE_LIVES_END_TIME),
                                  std::string(StatDescriptions::X2_MULTIPLIER_END_TIME),
                                  StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, 1),
                                  StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, 2),
                                  StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, 3)};

// No dialog lies over the menu or the board.
bool IsLeftToPlay() {
    // In a level, whatever lies under the middle of the screen counts as a dialog. With neither a
    // level nor a menu the answer is no, so CheckMoves and CheckLives keep what they have and ask
    // again in the next step.
    if (SensiblePlayer::IsLevelRunning()) return UnderFinger::At(Screen::Size() / 2) == nullptr;
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    return menu != nullptr && menu->IsInputEnabled() && !PopupManager::Instance()->IsPopupOpen();
}

}

Ledger& Ledger::Open(Books& books) {
    SceneObject* object = SceneObject::Create("Ledger");
    object->KeepAcrossScenes();
    Ledger& ledger = *object->AddComponent<Ledger>();
    *current = &ledger;
    ledger._books = &books;
    // Takes the last payment of the former start out of the books, so that payments of this start
    // are written to an empty place and cannot be mistaken for it.
    ledger._beforeStart = std::exchange(books.last, {});
    // The analytics calls below count coins and stars alone; cash comes from this event, as a
    // signed change.
    PKXProgressionHandler::OnGreenCashChanged().Add(ledger,
                                                    [&ledger](int change) { ledger._step.cash += change; });
    PKXProgressionHandler::OnProgressionLoad().Add(&ledger, &Ledger::OnCloudRecord);
    SeasonPassService::OnRewardClaimed().Add(&ledger, &Ledger::OnPassStep);
    Receipt::OnFirstPaid().Add(ledger, [&ledger](const std::string& gift) { ledger._gift = gift; });
    World::AddWork(World::Phase::End, [] {
        if (*current != nullptr) (*current)->CloseStep();
    });
    return ledger;
}

// Whoever comes back has what he had when he left.
void Ledger::Books::ChangeAccount(size_t to) {
    Books now;
    now.isShared = isShared;
    now.others = others;
    now.account = to;
    // Ranks the places: the account's own is 0, an unused one 1, another's 2, and the first of the
    // lowest is taken. For account 7 and places of 3, 7 and 0 the ranks are 2, 0 and 1, so 7's is
    // found. When all six belong to others, the first is given up.
    Balance& place = *std::ranges::min_element(now.others, {}, [to](const Balance& other) {
        return other.account == to ? 0 : other.account == 0 ? 1 : 2;
    });
    // Read before the next line writes the leaving account into the same place. An account without
    // a place keeps a Balance that is not open, so Compare takes over its first numbers without a
    // complaint.
    if (place.account == to) static_cast<Balance&>(now) = place;
    // Only the Balance part fits in here: the stake, the unused moves and the last payment of the
    // one who leaves are dropped.
    place = *this;
    *this = now;
}

// Without an earning the answer is the largest int, so a test for "longer ago than" holds.
int Ledger::StepsSinceEarning() const {
    return _earningStep ? int(World::StepNumber() - *_earningStep) : INT32_MAX;
}

void Ledger::SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int,
                                     Text itemType, Text, Text, int, Text details, Text) {
    // The subtraction stands behind both tests, so only boosters back from a level lower the
    // count. With 2 taken, two returns of 1 lead to 0, and a third to -1, which is noted.
    if (itemType == "booster" && subsource == "level_left" && (_books->boostsAtStake -= amount) < 0)
        _faults.push_back(Format("{0} came back from a level and was not taken there", currencyName));
    const bool isCoins = currencyName == ProgressionHandler::COINS_CURRENCY_NAME;
    if (!isCoins && currencyName != ProgressionHandler::STARS_CURRENCY_NAME) return;
    (isCoins ? _step.coins : _step.stars) += amount;
    if (isCoins) _books->coinsEarned += amount;

    // Serves as the message and, hashed, as the mark by which the next start knows the same
    // payment: amount, currency, source, subsource and details must all agree.
    const std::string what =
        Format("{0} {1} for {2} {3} {4}", amount, currencyName, source, subsource, details);
    _earningStep = World::StepNumber();
    // The gift is left at 0 here; CheckPaidAgain fills it in at the end of the step, when its name
    // is known.
    _books->last = {.earning = std::hash<std::string>()(what)};
    // The exchange comes first and uses the mark up, so only the first earning of coins or stars
    // after a start is compared, and only in the first 1800 steps. The suspicion waits in
    // _paidAgain, because the gift may still clear it.
    if (std::exchange(_beforeStart.earning, 0) == _books->last.earning &&
        World::StepNumber() < SoonAfterStart)
        _paidAgain = what;
}

void Ledger::SendSpendVirtualCurrency(Text currencyName, Text, Text, int amount, int, Text itemType, Text,
                                      Text, int, Text, Text) {
    if (itemType == "booster") _books->boostsAtStake += amount;
    if (itemType == "powerUp") _books->unusedMoves = 0;
    if (currencyName == ProgressionHandler::STARS_CURRENCY_NAME) _step.stars -= amount;
    if (currencyName != ProgressionHandler::COINS_CURRENCY_NAME) return;
    _step.coins -= amount;
    // Kept beside the net sum, which hides a price when something is earned in the same step.
    _step.coinsSpent += amount;
    _books->coinsSpent += amount;
}

// An event that has begun anew pays the same as the last time, but for another gift.
void Ledger::CheckPaidAgain() {
    const size_t gift = _gift.empty() ? 0 : std::hash<std::string>()(_gift);
    if (gift != 0) _books->last.gift = gift;
    const std::string what = std::exchange(_paidAgain, {});
    // Two gifts must both be known and differ to excuse the payment. If either is 0, the equal
    // earning alone decides.
    const bool isAnother = gift != 0 && _beforeStart.gift != 0 && gift != _beforeStart.gift;
    if (!what.empty() && !isAnother)
        _faults.push_back("paid before the game ended, and again after it: " + what);
}

// Where there is only this device, the cloud can have nothing newer.
void Ledger::OnCloudRecord(const ProgressionLoadArgs& record) {
    // Tells Note and CheckLives that the numbers have jumped for a reason other than earning or
    // spending.
    _isAnotherBalance = true;
    if (_books->isShared) _books->unusedMoves = 0; // he may have made them there
    if (record.Key != PKXProgressionHandler::SAVE_GAME_NAME || !_books->isOpen || _books->isShared) return;
    if (_step.coins != 0 || _step.cash != 0)
        _faults.push_back(
            Format("an older record from the cloud has changed the coins by {0}, the cash by {1}",
                   _step.coins, _step.cash));
}

void Ledger::CloseStep() {
    CheckTouch();
    CheckPaidAgain();
    if (!PKXProgressionHandler::Exists()) return;
    PKXProgressionHandler* player = PKXProgressionHandler::Instance();
    const std::string account = DeviceStore::Account(); // a new player has none until the server has answered
    // 0 means that no account is known. Going from 0 to an account is a new player's first answer
    // from the server and keeps the books; only a change from a known account counts as another
    // player.
    const size_t before =
        std::exchange(_books->account, account.empty() ? 0 : std::hash<std::string>()(account));
    if (before != 0 && before != _books->account) { // somebody else has signed in
        // Put back for a moment, since ChangeAccount files the present books under this number and
        // would otherwise file them under the newcomer's.
        _books->account = before;
        _books->ChangeAccount(std::hash<std::string>()(account));
        // The return below skips the line that clears this, so the mark still holds when the
        // newcomer's numbers are first noted in a later step.
        _isAnotherBalance = true;
        // The game begins anew, and hears of his other computer before anybody looks at these books again.
        if (_books->isShared) _books->isOpen = false;
        return; // the services still hold the former one's things
    }
    if (IAPManager::Instance()->HasTransactionInProgress()) _beforeStart = {}; // he buys the same again
    // Only a payment within the last 180 steps before the game ends stays in the books for the
    // next start to compare.
    if (StepsSinceEarning() > RightAfter) _books->last = {};
    // Once the level has been played, its boosters are used up and none has to come back.
    if (!player->IsLevelUntouched()) _books->boostsAtStake = 0;
    // With 500 coins booked, 50 earned and 20 spent, the step brings 30 and the player must have
    // 530.
    _books->coins += _step.coins;
    _books->stars += _step.stars;
    _books->cash += _step.cash;
    Compare("coins", _books->coins, player->GetNumCoins());
    Compare("stars", _books->stars, player->GetNumStars());
    Compare("cash", _books->cash, player->GetNumGreenCash());
    for (Currency& currency : _currencies) Note(currency);
    // Runs before the levels are booked below, so a stake that opens in this step holds the count
    // of levels from before it.
    CheckLives();
    _isAnotherBalance = false;
    _gift.clear();
    // Renewed only when a finger goes down, so a price still counts if its dialog has changed or
    // closed by the time of the payment.
    if (Input::PointerWentDown()) _screen = Sight::Describe();
    // Comes after the currencies were noted: what was paid in the step in which a dialog opens
    // counts as paid before it.
    WatchRewards();
    CheckGrowth("levels", _books->levels,
                player->Match3LevelsCompleted() + player->RandomModeLevelsCompleted());
    CheckMoves();
    // The first pass has only taken the numbers over; from now on Compare complains.
    _books->isOpen = true;
    _step = {};

    // The checks below are made once in 60 steps, and CheckCounters relies on this when it adds up
    // time.
    if (World::StepNumber() % Second != 0 || !EventManager::Exists()) return;
    if (player->GetNumLives() < 0)
        _faults.push_back(Format("the player has {0} lives", player->GetNumLives()));
    CheckGrowth("Snorbels", _books->kinds,
                Container::App().Get<InventoryService>().GetUniqueOwnedCharacterAmount());
    CheckCounters();
    CheckWaits();
}

// Nothing is touched through a lid: a dialog, also while it fades, or the lock of the menu.
void Ledger::CheckTouch() {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    const bool isMenuLocked = menu != nullptr && !menu->IsInputEnabled();
    const auto* board = As<Match3HandlePlayerClicks>(HandlePlayerClicks::Instance());
    const bool isBoardHeld = board != nullptr && board->IsHolding();
    // Both states are exchanged before any return, so they are those of the step before even when
    // the touch itself is not judged.
    const bool wasMenuLocked = std::exchange(_wasMenuLocked, isMenuLocked);
    const bool wasBoardHeld = std::exchange(_wasBoardHeld, isBoardHeld);
    const auto isOnScreen = [size = Screen::Size()](const Touch& touch) {
        return Rect(0, 0, size.x, size.y).Contains(touch.position);
    };
    // What closes is laid out for another size only in the step after it, when that has heard of its touches.
    if (std::exchange(_screenSize, Screen::Size()) != Screen::Size()) _resizeStep = World::StepNumber();
    // After a resize in step 100, steps 100 and 101 are passed over and 102 is judged again. A
    // touch outside the screen can have hit nothing and is left out as well.
    if (World::StepNumber() - _resizeStep < 2 || !Input::FirstTouchBegan() ||
        !std::ranges::all_of(Input::Touches(), isOnScreen))
        return;
    const bool isOnWorld = UnderFinger::WentDownOn(nullptr);
    if (isBoardHeld && !wasBoardHeld && !isOnWorld) _faults.push_back("the board was touched through a lid");
    if (const Afterimage* fading = World::Find<Afterimage>(); isOnWorld && fading != nullptr)
        _faults.push_back("a touch went through the fading " + fading->Name());
    const SceneObject* pages = World::FindObject("Pages");
    // Locked before and after: a lock that this very touch has brought about, or one that ended in
    // this step, is not held against it.
    if (wasMenuLocked && isMenuLocked && pages != nullptr && UnderFinger::WentDownOn(pages))
        _faults.push_back("the menu was touched while it was locked");
}

void Ledger::Compare(const char* what, int& booked, int actual) {
    if (_books->isOpen && booked != actual)
        _faults.push_back(
            Format("what was earned and spent makes {0} {1}, but the player has {2}", booked, what, actual));
    // Taken over even when it differs, so the same gap is not told again in every later step.
    booked = actual;
}

// More is fine, less is a loss. Unlike Compare it needs no open books, as they begin at 0.
void Ledger::CheckGrowth(const char* what, int& booked, int actual) {
    if (actual < booked) _faults.push_back(Format("of {0} {1} only {2} are left", booked, what, actual));
    booked = actual;
}

// ---- what is on the screen

std::vector<Ledger::Currency> Ledger::Currencies() {
    // Static, so the functions below can call it without a capture; with one they could not become
    // the plain pointers that Currency holds.
    static constexpr auto Inventory = []() -> const InventoryService& {
        return Container::App().Get<InventoryService>();
    };
    using Reward = EventRewardParameter;
    // The order is relied upon: Note takes the first for coins, IsSwapped the second for cash,
    // CheckCounters both by number, and the shares of a Showing follow the same positions.
    return {{"coins", Reward::Of(EventRewardType::Coins),
             [] { return PKXProgressionHandler::Instance()->GetNumCoins(); }},
            {"cash", Reward::Of(EventRewardType::GreenCash),
             [] { return PKXProgressionHandler::Instance()->GetNumGreenCash(); }},
            {"keys", Reward::OfCustom("Key"), [] { return Inventory().KeyCurrency(); }},
            {"tickets", Reward::OfCustom("Ticket"), [] { return Inventory().LastChanceCurrency(); }},
            {"tokens", Reward::OfCustom("SeasonToken"), [] { return Inventory().GetSeasonCurrency(); },
             &SeasonProgressService::GetTokenToCashConversionAmount}};
}

void Ledger::Note(Currency& currency) {
    const int owned = currency.owned(), owed = std::exchange(currency.owed, 0);
    // The first look has no former balance and so gives a change of 0.
    const int change = owned - currency.balance.value_or(owned);
    currency.balance = owned;
    // Left only after the new balance is stored and the debt cleared, so the next step is measured
    // from the right number.
    if (_isAnotherBalance) return;
    // For 50 owed, 40 is too little and 100 is twice; 70 passes, since something else may have
    // paid in the same step.
    if (owed > 0 && (change < owed || change == 2 * owed))
        _faults.push_back(
            Format("the season's pass has paid {0} {1} in place of {2}", change, currency.name, owed));
    // A level may pay coins in the moment in which others are spent.
    const int spent = &currency == &_currencies.front() ? _step.coinsSpent : 0;
    // If 100 coins were spent and 20 earned at once, the change is -80, but the price that had to
    // be on the screen is 100.
    if (change < 0) return CheckPrice(currency, std::max(spent, -change));
    if (change > 0) currency.earnings.push_back({World::StepNumber(), change, _gift});
}

bool Ledger::IsSwapped(const Currency& currency, int before) const {
    // The cash of this step is already here when the tokens are looked at, because the currencies
    // are noted in order and cash stands before them.
    const auto& cash = _currencies[1].earnings;
    return currency.worthInCash != nullptr && !cash.empty() && cash.back().step == World::StepNumber() &&
           cash.back().amount == currency.worthInCash(before);
}

// Whatever costs something has said so when the finger came down, and a double click pays once.
void Ledger::CheckPrice(Currency& currency, int price) {
    // Price and remainder together are the balance from before: 30 tokens gone and 0 left means
    // that 30 were swapped.
    if (IsSwapped(currency, price + currency.owned())) return;
    constexpr uint64_t DoubleClick = Second / 2;
    const uint64_t before = std::exchange(currency.priceStep, World::StepNumber());
    // The same price again within 30 steps counts as a double click. Step and price are replaced
    // on every call, whatever the outcome.
    if (std::exchange(currency.price, price) == price && World::StepNumber() - before < DoubleClick)
        _faults.push_back(Format("{0} {1} were spent twice in a moment", price, currency.name));
    // Keeps 90 from being found inside 1,900. At the start of the text the index before it wraps
    // round to a huge number, which fails the size test and so counts as no digit.
    const auto isPartOfNumber = [this](size_t i) {
        return i < _screen.size() && (std::isdigit(_screen[i]) || _screen[i] == ',');
    };
    // The price may be written plainly or with separators, as 1500 or 1,500; one whole number of
    // either form is enough.
    for (const std::string& words : {ToText(price), ToText(price, "N0")}) {
        for (size_t at = _screen.find(words); at != _screen.npos; at = _screen.find(words, at + 1)) {
            if (!isPartOfNumber(at - 1) && !isPartOfNumber(at + words.size())) return;
        }
    }
    _faults.push_back(Format("{0} {1} were spent, and no price said so", price, currency.name));
}

// Chests name their goods in the game's own words.
static EventRewardParameter GoodsOf(const PKXReward& reward) {
    EventRewardParameter goods = EventRewardParameter::Of(
        PKXGiveReward::ToEventRewardType(reward.RewardType).value_or(EventRewardType::None), reward.Amount);
    goods.CustomReward = reward.CustomReward;
    return goods;
}

static EventRewardParameter GoodsOf(const BaseEventRewardIcon& icon) {
    const auto* own = dynamic_cast<const PKXRewardIcon*>(&icon);
    // An icon of another class gives null in the cast. That, or an own icon without a reward,
    // leads to the general parameters.
    const bool isOwn = own != nullptr && own->PKXReward().RewardType != RewardType::None;
    return isOwn ? GoodsOf(own->PKXReward()) : icon.RewardParameters();
}

int Ledger::Currency::AmountIn(const EventRewardParameter& goods) const {
    // Keys, tickets and tokens are told apart by their custom name, so the kind alone would not
    // do.
    const bool isThis = goods.EventReward == reward.EventReward && goods.CustomReward == reward.CustomReward;
    return isThis ? goods.RewardQuantity : 0;
}

// No dialog shows what a step of the season's pass has paid.
void Ledger::OnPassStep(const SeasonPassRewardClaimedArgs& claimed) {
    if (claimed.RewardDescription == nullptr) return;
    EventRewardList goods = {claimed.RewardDescription->EventRewardParameter};
    if (const ChestRewardData* chest = claimed.Chest) {
        // The chest's contents replace the description, so the chest itself is not counted beside
        // them.
        goods = chest->EventRewardParameters;
        for (const PKXReward& reward : chest->Rewards) goods.push_back(GoodsOf(reward));
    }
    for (Currency& currency : _currencies) {
        // Several claims in one step add up; Note settles the sum at the end of that step and sets
        // it back to 0.
        for (const EventRewardParameter& reward : goods) currency.owed += currency.AmountIn(reward);
    }
}

// A reward with its number is paid, once: before its dialog opens, or at its claim.
void Ledger::WatchRewards() {
    // While no dialog is followed, one is looked for every 15 steps; once one is, every step
    // counts, so its end is not missed.
    if (_showings.empty() && World::StepNumber() % (Second / 4) != 0) return; // no dialog is that short
    constexpr uint64_t Memory = 10 * 60 * Second; // he may have played a level before he saw it
    for (Currency& currency : _currencies) {
        std::deque<Earning>& earnings = currency.earnings;
        // The oldest earnings stand in front and are dropped after 36000 steps, but not while a
        // dialog is followed.
        while (_showings.empty() && !earnings.empty() && earnings[0].step + Memory < World::StepNumber())
            earnings.pop_front();
    }
    for (EventRewardDialog* dialog : World::FindAll<EventRewardDialog>()) {
        if (!dialog->IsDialogShowing() || FindBy(_showings, &Showing::dialog, dialog) != nullptr) continue;
        Showing showing{.dialog = dialog, .name = dialog->Name(), .step = World::StepNumber()};
        if (auto* payer = As<PayingRewardDialog>(dialog)) {
            showing.paysAtClaim = true;
            showing.gift = payer->gift;
            // The flag is shared, not the Showing, which moves into the vector below and may be
            // gone when the claim comes.
            payer->paid.Add(*this, [hasPaid = showing.hasPaid] { *hasPaid = true; });
        }
        for (const Currency& currency : _currencies) {
            Showing::Share& share = showing.shares.emplace_back();
            // Everything still remembered counts, whatever paid it, so this can excuse a missing
            // payment but not invent one.
            for (const Earning& earning : currency.earnings) share.paidBefore += earning.amount;
            for (const auto* icon : dialog->GetComponentsInChildren<BaseEventRewardIcon>(true))
                share.shown += currency.AmountIn(GoodsOf(*icon));
        }
        _showings.push_back(std::move(showing));
    }
    for (Showing& showing : _showings) {
        showing.isOver = showing.dialog == nullptr || !showing.dialog->IsDialogShowing();
        if (showing.isOver) CloseShowing(showing);
    }
    // One that went with its menu unread comes again, and its goods were paid as long ago as they like.
    const bool comesAgain = FindBy(_showings, &Showing::dialog, nullptr) != nullptr;
    // Must follow the search above, since it removes the very entries whose dialog is gone.
    std::erase_if(_showings, &Showing::isOver);
    // With another dialog still followed the steps must stay as they are: renewed, old earnings
    // would look as if they had been paid after its opening.
    if (!comesAgain || !_showings.empty()) return;
    for (Currency& currency : _currencies) {
        for (Earning& earning : currency.earnings) earning.step = World::StepNumber();
    }
}

// Judges each currency by when it was paid. For 100 shown, a dialog that pays at its claim may
// bring 100 after its opening, and 200 is twice. Any other must have been preceded by 100, so
// another 100 after its opening is already the second payment.
void Ledger::CloseShowing(const Showing& showing) {
    for (size_t i = 0; i < _currencies.size(); i++) {
        const auto& [shown, paidBefore] = showing.shares[i];
        if (shown == 0) continue;
        int paid = 0;
        for (const auto& [step, amount, gift] : _currencies[i].earnings) {
            // An earning without a gift's name may belong to this dialog and is counted; only one
            // that names a different gift is left out.
            const bool isAnothers = !gift.empty() && gift != showing.gift;
            if (step > showing.step && !isAnothers) paid += amount;
        }
        const auto complain = [&](const char* what) {
            _faults.push_back(
                Format("{0} shows {1} {2}, which {3}", showing.name, shown, _currencies[i].name, what));
        };
        // Another sum is another reward's, which was taken in the same moment.
        if (paid == (showing.paysAtClaim ? 2 * shown : shown)) complain("are paid twice");
        // A dialog that pays at its claim and was closed without one owes nothing.
        if (showing.paysAtClaim ? *showing.hasPaid && paid < shown : paidBefore < shown)
            complain("were not paid");
    }
}

// What is still on its way arrives soon, once no dialog holds it back.
void Ledger::CheckCounters() {
    constexpr int LongestFlight = 20 * Second;
    const SceneObject* bar = World::FindObject("TopBar");
    if (bar == nullptr) return;
    const auto check = [&](Currency& currency, const auto* counter, int shown, int owned) {
        // A counter that is missing or cannot be touched, as under a dialog, counts as right and
        // starts the time anew.
        const bool isRight = counter == nullptr || shown == owned || !Sight::PlaceToTouch(counter->Owner());
        currency.wrongCounterSteps = isRight ? 0 : currency.wrongCounterSteps + Second;
        // Each look adds 60 steps, so the 20th wrong one in a row reaches 1200 exactly. The test
        // for equality tells it once, until the counter has been right again.
        if (currency.wrongCounterSteps == LongestFlight)
            _faults.push_back(
                Format("the top bar shows {0} {1} in place of {2}", shown, currency.name, owned));
    };
    const auto* coins = bar->GetComponentInChildren<CoinsHUDView>();
    const auto* cash = bar->GetComponentInChildren<CashHUDView>();
    check(_currencies[0], coins, coins != nullptr ? coins->GetNumCoinsShown() : 0, _books->coins);
    check(_currencies[1], cash, cash != nullptr ? cash->GetNumCashShown() : 0, _books->cash);
}

// Whatever the device's clock was when they began.
void Ledger::CheckWaits() {
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    Container& services = Container::App();
    const DateTime now = Clock::UtcNow();
    const TimeSpan day = TimeSpan::FromDays(1);
    // Gathered anew each time, for AnyEnd to choose from.
    _ends.clear();
    const auto check = [&](std::string_view what, TimeSpan left, TimeSpan longest) {
        if (left > TimeSpan::Zero()) _ends.push_back(now + left);
        // A minute is allowed on top. With a day as the longest wait, 25 hours left are noted as
        // 25 in place of 24 at most.
        if (left > longest + TimeSpan::FromMinutes(1))
            _faults.push_back(Format("{0} takes {1} hours more, and {2} at most", what,
                                     int(left.TotalHours()), int(std::ceil(longest.TotalHours()))));
    };
    check("the next life", PKXProgressionHandler::Instance()->GetLivesRegenerationTimeRemaining(),
          TimeSpan::FromMinutes(ProgressionHandler::Settings().MinutesForLivesRegen));
    check("the next magnet", player.GetMagnetRegenerationTimeRemaining(), player.MagnetPeriod());
    check("the visit to the shop", services.Get<LimitedTimeStoreService>().GetRefreshTimeRemaining(),
          TimeSpan::FromMinutes(LimitedTimeStoreService::REFRESH_TIME));
    // A moment that has passed gives a negative time, which is neither an end to wait for nor a
    // fault.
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
        check(key, player.GetInfiniteEndTime(key) - now, day * 7); // no player gathers so much
}

DateTime Ledger::AnyEnd(RandomSource& chance) const {
    // With nothing to wait for the answer is now; otherwise it is one of the ends that the last
    // CheckWaits found.
    return _ends.empty() ? Clock::UtcNow() : _ends[size_t(chance.Range(0, int(_ends.size())))];
}

// They are his until he makes one, also in a later level.
void Ledger::CheckMoves() {
    int& unused = _books->unusedMoves;
    GameModeMatch3* level = SensiblePlayer::IsLevelRunning() ? GameModeMatch3::Instance() : nullptr;
    const std::optional<int> before = _moves;
    _moves = level != nullptr ? std::optional(level->GetMovesRemaining()) : std::nullopt;
    if (_moves && before) {
        // Going from 0 to 5 in a level of 25 means that 5 moves were given; going from 0 to 25 is
        // a new beginning and gives nothing.
        if (*before == 0 && *_moves > 0 && *_moves != level->GetTotalMoves()) unused = *_moves;
        // One move made, or the goals reached, and nothing has to be kept for later.
        if (*_moves < *before || !level->HasGoalsRemaining()) unused = 0;
    } else if (unused > 0 && IsLeftToPlay()) {
        // Reached outside a level or in its first step, once no dialog is open. More than the
        // unused moves may be kept, fewer not, and the question is settled either way.
        const int kept = DeviceStore::GetInt("PAID_MOVES");
        if (kept < unused)
            _faults.push_back(
                Format("of {0} moves that he had no time to use only {1} are left", unused, kept));
        unused = 0;
    }
}

// The life that a level has cost comes back with its win.
void Ledger::CheckLives() {
    if (!EventManager::Exists()) return; // whoever asks for the lives brings one without events
    Books::Stake& stake = _books->stake;
    const int now = PKXProgressionHandler::Instance()->GetNumLives();
    const int before = std::exchange(_books->lives, now);
    // Say 5 lives become 4 after 12 levels: the stake is 5 lives and 12 levels. It is not judged
    // before a level has run.
    if (now < before) stake = {before, _books->levels};
    if (_isAnotherBalance) stake = {};
    if (SensiblePlayer::IsLevelRunning()) {
        stake.hasBegun = true;
    } else if (stake.hasBegun && IsLeftToPlay()) {
        // In that case 13 levels and still 4 lives are a fault. With 12 levels the life was lost
        // rightly, and with 5 lives it has come back.
        if (_books->levels > stake.levels && now < stake.lives)
            _faults.push_back(
                Format("a won level has not given back its life: {0} in place of {1}", now, stake.lives));
        stake = {};
    }
}

DESCRIBE(Ledger) {}

}

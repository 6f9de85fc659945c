/*
 * Checks that the coins and green cash earned and spent on two computers add up to what the
 * player's record holds. Analytics calls and the cash event gather amounts in _step, and CloseStep
 * books them for this computer at the end of each step. At every 60th step it compares the sums,
 * provided this computer has the latest noted record and both computers count as saved. A
 * difference becomes a text in _faults, which waits for TakeFaults. The Pages belong to the caller
 * and must outlive the component, which keeps a pointer to them.
 */
#include "app/Debug/Players/SharedBooks.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "player/Save/PKXProgressionHandler.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

namespace {

// Counted in steps of the world, the unit of StepNumber, which CloseStep divides by it.
constexpr uint64_t Second = 60;

AppStatic<Ref<SharedBooks>> current;

constexpr const char *Coins = "NumOfCoins", *Cash = "NumOfGreenCash"; // in the player's record

// A missing entry, or one that is not a number, counts as 0, so a record without it can still be
// merged.
int Amount(const Json& record, const char* name) {
    return record[name].IsNumber() ? int(record[name].AsNumber()) : 0;
}

size_t AccountHere() {
    return std::hash<std::string>()(DeviceStore::Account());
}

// Hashes the record's text as it is stored on the device, so a newly written text shows as another
// version. Without a handler there is no key to ask for, hence 0.
size_t VersionHere() {
    if (!PKXProgressionHandler::Exists()) return 0;
    const std::string key =
        PKXProgressionHandler::Instance()->GetVersionKey(PKXProgressionHandler::SAVE_GAME_NAME);
    return std::hash<std::string>()(DeviceStore::GetText(key));
}

}

SharedBooks& SharedBooks::Open(Pages& pages, int computer) {
    SceneObject* object = SceneObject::Create("SharedBooks");
    object->KeepAcrossScenes();
    SharedBooks& books = *object->AddComponent<SharedBooks>();
    *current = &books;
    books._pages = &pages;
    books._computer = computer;
    // The first computer to open the pages fixes their account. Later ones leave it, and book
    // nothing while another account is signed in.
    if (pages.account == 0) pages.account = AccountHere();
    books._version = VersionHere();
    // Cash comes as a signed change from this event; coins come as amounts from the two analytics
    // calls, which supply the sign.
    PKXProgressionHandler::OnGreenCashChanged().Add(books,
                                                    [&books](int change) { books._step.cash += change; });
    PKXProgressionHandler::OnProgressionLoad().Add(&books, &SharedBooks::OnCloudRecord);
    PKXProgressionHandler::OnMerge().Add(&books, &SharedBooks::OnMerge);
    // The work captures nothing and goes through current, so it does nothing once that reference
    // is null.
    World::AddWork(World::Phase::End, [] {
        if (*current != nullptr) (*current)->CloseStep();
    });
    return books;
}

void SharedBooks::SendEarnVirtualCurrency(Text currencyName, Text, Text, int amount, int, Text, Text, Text,
                                          int, Text, Text) {
    if (currencyName == ProgressionHandler::COINS_CURRENCY_NAME) _step.coins += amount;
}

void SharedBooks::SendSpendVirtualCurrency(Text currencyName, Text, Text, int amount, int, Text, Text, Text,
                                           int, Text, Text) {
    if (currencyName == ProgressionHandler::COINS_CURRENCY_NAME) _step.coins -= amount;
}

void SharedBooks::BookStep() {
    const Pages::Sum step = std::exchange(_step, {}); // also of another account, which is none of theirs
    if (AccountHere() != _pages->account || (step.coins == 0 && step.cash == 0)) return;
    Pages::Computer& here = _pages->computers[size_t(_computer)];
    here.sum.coins += step.coins;
    here.sum.cash += step.cash;
    // New money reopens the question: nothing is compared until a later check finds all of it
    // saved.
    here.isSaved = false;
}

// Who has spent the same money on both owes nothing.
void SharedBooks::OnMerge(const Json& before, const Json& here, const Json& there) {
    BookStep(); // the merged record has what this step has brought so far
    if (AccountHere() != _pages->account) return;
    const auto debt = [&](const char* name) {
        // With 100 before, 40 here and 30 there, 60 and 70 were spent, 130 out of 100. The debt is
        // 100 - 40 - 30 = 30, and adding it brings the books to 0 instead of -30. If less was
        // spent than there was, the difference is negative and max makes it 0.
        return std::max(0, Amount(before, name) - Amount(here, name) - Amount(there, name));
    };
    Pages::Sum& sum = _pages->computers[size_t(_computer)].sum;
    sum.coins += debt(Coins);
    sum.cash += debt(Cash);
}

// What comes from the other computer stands in its books already.
void SharedBooks::OnCloudRecord(const ProgressionLoadArgs& record) {
    if (record.Key == PKXProgressionHandler::SAVE_GAME_NAME) _step = {};
}

void SharedBooks::CloseStep() {
    BookStep();
    if (!PKXProgressionHandler::Exists() || AccountHere() != _pages->account) return;
    // Who has been away does not know yet what the other one has saved. Each version is noted at once: the game may stand
    // still in the next step.
    const size_t version = VersionHere();
    // A version already in the list is an older record seen again, so it does not become the
    // latest. The exchange remembers it all the same, and it is looked up once, not at every step.
    if (std::exchange(_version, version) != version && std::ranges::count(_pages->versions, version) == 0) {
        // A ring: once all 500 places are used, the count wraps round and the oldest version is
        // overwritten.
        _pages->versions[_pages->versionCount++ % _pages->versions.size()] = version;
        _pages->version = version;
    }
    if (World::StepNumber() % Second != 0) return;

    Pages::Computer& here = _pages->computers[size_t(_computer)];
    const QuorNakama::NakamaHandler* server = QuorNakama::NakamaHandler::Instance();
    here.isSaved = server != nullptr && server->DataManager().IsAllSaved();
    if (version != _pages->version || !std::ranges::all_of(_pages->computers, &Pages::Computer::isSaved))
        return;
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // What the player owns now becomes the start of the next period, whether or not the books
    // agree, so a difference is reported once.
    Pages::Sum expected = std::exchange(_pages->atFirst, {player.GetNumCoins(), player.GetNumGreenCash()});
    // A start of 0 coins and 0 cash counts as no start yet; such a round only takes the balance
    // and clears the sums.
    const bool wasOpen = expected.coins != 0 || expected.cash != 0;
    for (Pages::Computer& computer : _pages->computers) {
        // From 100 coins at first, with 30 earned on one computer and 10 spent on the other, 100 +
        // 30 - 10 = 120 are expected.
        expected.coins += computer.sum.coins;
        expected.cash += computer.sum.cash;
        computer.sum = {};
    }
    if (!wasOpen) return;
    if (expected.coins != _pages->atFirst.coins || expected.cash != _pages->atFirst.cash)
        _faults.push_back(
            Format("both computers' books make {0} coins and {1} cash, but the player has {2} and {3}",
                   expected.coins, expected.cash, _pages->atFirst.coins, _pages->atFirst.cash));
}

DESCRIBE(SharedBooks) {}

}

/*
 * Checks that coins and cash add up for an account played on two computers. At the end of each
 * step, the change in what the player owns goes into this computer's sum. Once in 60 steps, if
 * both computers count as saved and the record here is the one written last, both sums are added
 * to the opening amount and compared with what the player has. Open must come first, since it ties
 * pages, handlers and step work together.
 */
#include "tools/testers/SharedBooks.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "player/Save/PKXProgressionHandler.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

namespace {

constexpr uint64_t Second = 60;

AppStatic<Ref<SharedBooks>> current;

constexpr const char *Coins = "NumOfCoins", *Cash = "NumOfGreenCash"; // in the player's record

int Amount(const Json& record, const char* name) {
    return record[name].IsNumber() ? int(record[name].AsNumber()) : 0;
}

size_t AccountHere() {
    return std::hash<std::string>()(DeviceStore::Account());
}

// Tells only whether the record changed, not which one is newer; 0 while there is no progression
// handler.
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
    if (pages.account == 0) pages.account = AccountHere();
    books._version = VersionHere();
    // The starting point, so that what the player owned before is not booked as earned here.
    books._owned = books.Owned();
    PKXProgressionHandler::OnProgressionLoad().Add(&books, &SharedBooks::OnCloudRecord);
    PKXProgressionHandler::OnMerge().Add(&books, &SharedBooks::OnMerge);
    World::AddWork(World::Phase::End, [] {
        if (*current != nullptr) (*current)->CloseStep();
    });
    return books;
}

std::optional<SharedBooks::Pages::Sum> SharedBooks::Owned() const {
    if (!PKXProgressionHandler::Exists() || AccountHere() != _pages->account) return std::nullopt;
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    return Pages::Sum{player.GetNumCoins(), player.GetNumGreenCash()};
}

void SharedBooks::Book() {
    // The new amount is kept even where nothing gets booked: while another account is here it is
    // empty, and the first step back only sets a new starting point.
    const std::optional<Pages::Sum> before = std::exchange(_owned, Owned());
    if (!before || !_owned || *before == *_owned) return;
    Pages::Computer& here = _pages->computers[size_t(_computer)];
    here.sum.coins += _owned->coins - before->coins;
    here.sum.cash += _owned->cash - before->cash;
    here.isSaved = false;
}

// Who has spent the same money on both owes nothing.
void SharedBooks::OnMerge(const Json& before, const Json& here, const Json& there) {
    Book(); // the merged record has what this step has brought so far
    if (AccountHere() != _pages->account) return;
    // With 100 before, 40 left here and 30 there, 60 and 70 were spent, and the books would come
    // to -30. The debt of 100 - 40 - 30 = 30 brings them to 0.
    const auto debt = [&](const char* name) {
        return std::max(0, Amount(before, name) - Amount(here, name) - Amount(there, name));
    };
    Pages::Sum& sum = _pages->computers[size_t(_computer)].sum;
    sum.coins += debt(Coins);
    sum.cash += debt(Cash);
}

// What comes from the other computer stands in its books already.
void SharedBooks::OnCloudRecord(const ProgressionLoadArgs& record) {
    if (record.Key == PKXProgressionHandler::SAVE_GAME_NAME) _owned = Owned();
}

void SharedBooks::CloseStep() {
    Book();
    if (!_owned) return;
    // Who has been away does not know yet what the other one has saved.
    const size_t version = VersionHere();
    if (std::exchange(_version, version) != version) _pages->version = version;
    if (World::StepNumber() % Second != 0) return;

    Pages::Computer& here = _pages->computers[size_t(_computer)];
    const QuorNakama::NakamaHandler* server = QuorNakama::NakamaHandler::Instance();
    here.isSaved = server != nullptr && server->DataManager().IsAllSaved();
    if (version != _pages->version || !std::ranges::all_of(_pages->computers, &Pages::Computer::isSaved))
        return;
    // From 100 coins, 30 earned here and 20 spent there make 110. What is owned now becomes the
    // next opening amount, even after a fault, so one difference is told only once.
    Pages::Sum expected = std::exchange(_pages->atFirst, *_owned);
    // An opening amount of 0 and 0 counts as none, and then this round only sets it.
    const bool wasOpen = expected != Pages::Sum();
    for (Pages::Computer& computer : _pages->computers) {
        expected.coins += computer.sum.coins;
        expected.cash += computer.sum.cash;
        computer.sum = {};
    }
    if (wasOpen && expected != *_owned)
        _faults.push_back(
            Format("both computers' books make {0} coins and {1} cash, but the player has {2} and {3}",
                   expected.coins, expected.cash, _owned->coins, _owned->cash));
}

DESCRIBE(SharedBooks) {}

}

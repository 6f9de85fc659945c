/*
 * Notes what each gift has paid on this device, and undoes a double payment when the records of
 * two devices are merged. A Receipt counts the player's goods when it is made and again when it is
 * destroyed, and stores the gain under the gift's name in one JSON text in DeviceStore.
 * TakeBackSecond finds such texts in three records and lowers the merged amounts for each gift
 * that both sides have paid since the record they share.
 */
#include "player/Save/Receipt.h"

#include "common/Cloud/FollowsPlayer.h"
#include "common/Cloud/WireText.h"
#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "common/GameModes/GameModeSettings.h"
#include "engine/Store/DeviceStore.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

constexpr const char* Key = "Receipts";
constexpr size_t MostKept = 60; // more than anybody claims before his computers meet

const FollowsPlayer receipts{MergeRule::Latest, {Key}};

// Of a boost or a tool the player gets some when he first may use it.
void AddFirstItems(Json& receipts, const Json& values) {
    const auto* library =
        GameModeSettings::GetBoosterAndPowerupGameModeSettings(PKXProgressionHandler::GameMode);
    if (library == nullptr) return;
    for (const auto& [items, prefix, first] :
         {std::tuple(&library->PowerupLibrary, Common::StatDescriptions::UNLOCKED_POWERUP, 2),
          {&library->BoosterLibrary, Common::StatDescriptions::UNLOCKED_BOOST, 6}}) {
        for (const BoosterOrPowerupInfo& item : *items) {
            const std::string key = Common::StatDescriptions::Numbered(prefix, item.NumKey);
            if (values[key] != Json(1)) continue;
            Json paid = Json::Array();
            // Zeros fill the places before the item. The powerup with NumKey 3 starts from 2, so
            // its list has five entries and the amount lies at place 4, where Owned counts powerup
            // 3.
            for (int place = 0; place < first + item.NumKey; place++)
                paid.Add(place == first + item.NumKey - 1 ? item.NumAwardedAfterUnlock : 0);
            receipts.Set(key, std::move(paid));
        }
    }
}

// Text that is missing or holds no object counts as no receipts, and the unlocked items are added
// either way.
Json ReceiptsIn(const Json& record) {
    const Json& values = record["FollowingValues"];
    const Json& text = values[Key];
    Json receipts = text.IsText() ? Wire::ParseOrNull(text.AsText()) : Json();
    if (!receipts.IsObject()) receipts = Json::Object();
    AddFirstItems(receipts, values);
    return receipts;
}

// A record may hold anything.
int64_t CountOf(const Json& value) {
    return value.GetKind() == Json::Kind::Integer ? value.AsInteger() : 0;
}

int64_t CountAt(const Json& amounts, size_t place) {
    // A list may end early, as those from AddFirstItems do, and what it lacks counts as 0.
    return place < amounts.Size() ? CountOf(amounts.Items()[place]) : 0;
}

// The places of a record's goods, in the order of a receipt.
template <class Visit>
void VisitGoods(Json& record, const Visit& visit) {
    // Runs on through all the goods: coins 0, cash 1, powerups 2 to 5, boosts 6 to 8. Owned must
    // keep the same order, or amounts would be taken from the wrong goods.
    size_t place = 0;
    for (const char* name : {"NumOfCoins", "NumOfGreenCash"}) record.Set(name, visit(place++, record[name]));
    for (const auto& [name, count] : {std::pair("Powerups", 4), std::pair("Boosts", 3)}) {
        Json counts = Json::Array();
        for (int i = 0; i < count; i++, place++) {
            const Json& old = record[name];
            counts.Add(
                visit(place, old.IsArray() && size_t(i) < old.Size() ? old.Items()[size_t(i)] : Json(0)));
        }
        record.Set(name, std::move(counts));
    }
}

}

Receipt::Receipt(std::string gift) : _gift(std::move(gift)), _before(Owned()) {}

Receipt::~Receipt() {
    const Json old = Wire::ParseOrNull(DeviceStore::GetText(Key));
    const Goods now = Owned();
    Json paid = Json::Array();
    // Only gains are noted: coins that go from 100 to 150 give 50, and a powerup that goes from 3
    // to 2 gives 0.
    for (size_t i = 0; i < now.size(); i++) paid.Add(std::max(0, now[i] - _before[i]));
    Json kept = Json::Object();
    // Leaves room for the new receipt: with 60 kept, 60 - 60 + 1 drops the first one.
    size_t toDrop = old.IsObject() && old.Size() >= MostKept ? old.Size() - MostKept + 1 : 0;
    if (old.IsObject()) {
        for (const auto& [gift, amounts] : old.Members()) {
            if (toDrop > 0) {
                toDrop--;
            } else if (gift != _gift) {
                kept.Set(gift, amounts);
            }
        }
    }
    // The loop has left out an earlier receipt of the same gift, so this one replaces it.
    kept.Set(_gift, std::move(paid));
    DeviceStore::SetText(Key, kept.ToText());
}

Receipt::Goods Receipt::Owned() {
    using Stats = Snorb::StatDescriptions;
    const PKXProgressionHandler* player = PKXProgressionHandler::Instance();
    if (player == nullptr) return {};
    const auto item = [](std::string_view prefix, int number) {
        return DeviceStore::GetCount(Stats::Numbered(prefix, number));
    };
    return {player->GetNumCoins(),       player->GetNumGreenCash(),   item(Stats::NUM_POWERUP, 1),
            item(Stats::NUM_POWERUP, 2), item(Stats::NUM_POWERUP, 3), item(Stats::NUM_POWERUP, 4),
            item(Stats::NUM_BOOST, 1),   item(Stats::NUM_BOOST, 2),   item(Stats::NUM_BOOST, 3)};
}

void Receipt::TakeBackSecond(Json& merged, const Json& before, const Json& here, const Json& there) {
    if (!before["FollowingValues"].IsObject()) return; // an older game has not said what it had given
    const Json known = ReceiptsIn(before), mine = ReceiptsIn(here), theirs = ReceiptsIn(there);
    const auto amountOf = [&](const char* name) { return int(CountOf(merged[name])); };
    const int coins = amountOf("NumOfCoins"), cash = amountOf("NumOfGreenCash");
    for (const auto& [gift, amounts] : mine.Members()) {
        const Json& other = theirs[gift];
        // A gift that `before` already lists was paid before the two sides parted, so both lists
        // tell of the same payment and nothing is taken back.
        if (!amounts.IsArray() || !other.IsArray() || known.Find(gift) != nullptr) continue;
        VisitGoods(merged, [&](size_t place, const Json& amount) -> Json {
            // The smaller payment goes back: 50 coins here and 30 there take 30 from the merged
            // amount, which stops at 0.
            const int64_t twice = std::min(CountAt(amounts, place), CountAt(other, place));
            return twice > 0 ? Json(int(std::max<int64_t>(0, CountOf(amount) - twice))) : amount;
        });
    }
    // Measured on the merged record, so the event tells what was really taken: if 30 are due and
    // only 20 are there, it says 20.
    const int coinsBack = coins - amountOf("NumOfCoins"), cashBack = cash - amountOf("NumOfGreenCash");
    if (coinsBack != 0 || cashBack != 0) OnTakenBack()(coinsBack, cashBack);
}

}

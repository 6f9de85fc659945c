/*
 * Fetches the gifts that wait on the server, sets aside those already paid and keeps the rest to
 * be offered. Load replaces the whole list, and Entries prunes it when the device store has
 * changed, so a gift goes once its receipt is known. Both recognise a paid gift by the receipt
 * name that GiftOf builds.
 */
#include "player/Rewards/AdminService.h"

#include "common/Cloud/Receipt.h"
#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "server_client/Calls/NakamaAdmin.h"

namespace Snorb {

namespace {

// An earlier game's, of gifts that the server may still have.
const Kept<std::vector<std::string>> PaidKeys{"PaidAdminRewards"};

// A key may be used again.
std::string GiftOf(const StorageObject& object) {
    // With the update time in the name, the receipt of an earlier gift does not cover a later one
    // under the same key.
    return Format("Admin_{0}_{1}", object.Key, object.UpdateTime);
}

// It says that it brings nothing.
bool IsLetter(const Json& entry) {
    // This looks at the raw JSON because an empty list has to be told from a missing one, or from
    // one whose gifts can't be paid. Only an explicit empty array makes a letter.
    return std::ranges::any_of(entry.Members(), [](const Json::Member& member) {
        return EqualsIgnoreCase(member.first, "Rewards") && member.second == Json::Array();
    });
}

std::optional<AdminRewardEntry> ReadEntry(const StorageObject& object) {
    try {
        const Json json = Json::Parse(object.Value);
        if (json.IsNull()) return std::nullopt;
        AdminRewardEntry entry;
        ReadRecord(AdminRewardEntry::StaticType, &entry, json, {.ignoreCase = true});
        // The key and the receipt name come from the object around the JSON, not from its members.
        entry.Key = object.Key;
        entry.Gift = GiftOf(object);
        // Throwing here leads to the same handler as unreadable JSON, so one bad gift is logged
        // and skipped while the others still load.
        if (entry.Payable().empty() && !IsLetter(json))
            throw JsonError("Rewards: expected one that the game has");
        return entry;
    } catch (const JsonError& error) {
        Log::Error(Format("The admin reward '{0}' is skipped: {1}", object.Key, error.what()));
        return std::nullopt;
    }
}

}

Task<void> AdminService::Load() {
    // All at once where that is possible: the game's start waits for it.
    const std::string player = DeviceStore::Account();
    const Task<bool> areBoardsBarred = NakamaAdmin::IsLeaderboardsDisabled();
    co_await NakamaAdmin::AddMassRewards();
    const auto objects = co_await NakamaAdmin::ListPendingRewards();
    // The account can change during the awaits above, and the list must then be left alone.
    if (DeviceStore::Account() != player) co_return; // whoever plays now asks for his own
    _entries.clear();
    if (!objects) {
        Log::Error("Failed to load admin rewards.");
        co_return;
    }
    const std::vector<std::string> paid = PaidKeys.Take();
    for (const StorageObject& object : *objects) {
        // The older list knows a gift by its key alone, a receipt by key and update time, so both
        // have to be asked.
        if (Contains(paid, object.Key) || Receipt::IsKnown(GiftOf(object))) {
            Receipt::Renew(GiftOf(object));
            ClaimAdminReward(object.Key); // the server has not heard of it
        } else if (std::optional<AdminRewardEntry> entry = ReadEntry(object)) {
            _entries.push_back(std::move(*entry));
        }
    }
    IsLeaderboardsDisabled = co_await areBoardsBarred;
}

const std::vector<AdminRewardEntry>& AdminService::Entries() {
    // The old count is compared with the current one while it is replaced. From 7 to 9 the list is
    // pruned; at the next call with 9 still current the scan is skipped.
    if (std::exchange(_lastChange, DeviceStore::Changes()) != DeviceStore::Changes())
        std::erase_if(_entries, [](const auto& entry) { return Receipt::IsKnown(entry.Gift); });
    return _entries;
}

// The key is taken by value because Load calls this without awaiting it, and the coroutine's own
// copy does not depend on the list of objects.
Task<void> AdminService::ClaimAdminReward(std::string key) {
    co_await NakamaAdmin::ClaimRewards(key);
}

}

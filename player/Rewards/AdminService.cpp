#include "player/Rewards/AdminService.h"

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

const Kept<std::vector<std::string>> PaidKeys{"PaidAdminRewards"};

// It says that it brings nothing.
bool IsLetter(const Json& entry) {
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
        entry.Key = object.Key;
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
    if (DeviceStore::Account() != player) co_return; // whoever plays now asks for his own
    _entries.clear();
    if (!objects) {
        Log::Error("Failed to load admin rewards.");
        co_return;
    }
    // A claim may have arrived although its answer did not.
    std::vector<std::string> paid = PaidKeys.Get();
    if (std::erase_if(paid, [&objects](const std::string& key) {
            return FindBy(*objects, &StorageObject::Key, key) == nullptr;
        }) > 0)
        PaidKeys.Set(paid);
    for (const StorageObject& object : *objects) {
        if (Contains(paid, object.Key)) continue;
        if (std::optional<AdminRewardEntry> entry = ReadEntry(object)) _entries.push_back(std::move(*entry));
    }
    TellServerOfAllPaid();
    IsLeaderboardsDisabled = co_await areBoardsBarred;
}

Task<void> AdminService::ClaimAdminReward(std::string key) {
    std::erase_if(_entries, [&key](const AdminRewardEntry& entry) { return entry.Key == key; });
    std::vector<std::string> paid = PaidKeys.Get();
    paid.push_back(key);
    PaidKeys.Set(paid);
    return TellServer(std::move(key));
}

Task<void> AdminService::TellServer(std::string key) {
    if (!co_await NakamaAdmin::ClaimRewards(key)) co_return;
    std::vector<std::string> paid = PaidKeys.Get();
    std::erase(paid, key);
    PaidKeys.Set(paid);
}

void AdminService::TellServerOfAllPaid() {
    for (const std::string& key : PaidKeys.Get()) TellServer(key);
}

}

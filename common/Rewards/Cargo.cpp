/*
 * Tracks goods that the player owns but has not yet seen arrive, so that counters can leave them
 * out. Copies of a cargo share one list, and a global list of weak pointers lets Landed find the
 * lists still held without keeping them alive. Landing lowers the quantities or clears the list,
 * and Landed subtracts what is left.
 */
#include "common/Rewards/Cargo.h"

#include "common/Menu/MainMenuMetaController.h"
#include "engine/Core/AppStatic.h"

namespace Common {

static AppStatic<std::vector<std::weak_ptr<std::vector<EventRewardParameter>>>> underWay;

std::vector<Cargo> Cargo::Shares(const EventRewardParameter& goods, int count) {
    std::vector<Cargo> shares;
    for (int i = 0; i < count; i++) {
        EventRewardParameter share = goods;
        // The first shares take the remainder, one each: 7 in 3 shares gives 3, 2 and 2.
        share.RewardQuantity = goods.RewardQuantity / count + (i < goods.RewardQuantity % count ? 1 : 0);
        shares.emplace_back(share);
    }
    return shares;
}

void Cargo::Add(const std::vector<EventRewardParameter>& goods) {
    if (_goods == nullptr) {
        _goods = std::make_shared<Goods>();
        // Expired entries are dropped only here, so Landed has to skip them itself.
        std::erase_if(*underWay, [](const auto& cargo) { return cargo.expired(); });
        underWay->push_back(_goods);
    }
    _goods->insert(_goods->end(), goods.begin(), goods.end());
}

void Cargo::Land() const {
    if (_goods != nullptr) _goods->clear();
}

void Cargo::Land(const EventRewardParameter& part) const {
    if (_goods == nullptr) return;
    int left = part.RewardQuantity;
    for (EventRewardParameter& goods : *_goods) {
        if (goods.EventReward != part.EventReward || goods.CustomReward != part.CustomReward) continue;
        // One landing may span several entries: 5 landing on entries of 3 and 4 leaves 0 and 2.
        const int landed = std::min(left, goods.RewardQuantity);
        goods.RewardQuantity -= landed;
        left -= landed;
    }
}

int Cargo::Landed(int owned, EventRewardType kind, std::string_view customReward) {
    int64_t landed = owned;
    if (MainMenuMetaController::Instance() == nullptr) return owned;
    for (const auto& cargo : *underWay) {
        const std::shared_ptr<Goods> goods = cargo.lock();
        if (goods == nullptr) continue;
        for (const EventRewardParameter& part : *goods) {
            if (part.EventReward == kind && part.CustomReward == customReward) landed -= part.RewardQuantity;
        }
    }
    return int(std::max<int64_t>(landed, 0));
}

}

#pragma once
#include "common/Rewards/EventRewardParameter.h"

#include <memory>
#include <vector>

namespace Common {

// Goods that are the player's already, and that he has not seen arrive: they lie in a dialog that shows them, or fly
// to their counter. Counters leave them out, whoever tells them to update.
//
// Whoever has goods under way holds them as a cargo. All that fly hold their own, so what is taken over from a dialog
// begins to fly before the dialog lets go of it. Copies are handles of one cargo; with the last of them its rest has
// landed.
class Cargo {
public:
    Cargo() = default;
    explicit Cargo(const std::vector<EventRewardParameter>& goods) { Add(goods); }
    explicit Cargo(const EventRewardParameter& goods) { Add({goods}); }
    Cargo(EventRewardType kind, int quantity) : Cargo(EventRewardParameter::Of(kind, quantity)) {}
    // For a flight of several, each with its share.
    static std::vector<Cargo> Shares(const EventRewardParameter& goods, int count);

    void Add(const std::vector<EventRewardParameter>& goods);
    void Land() const; // all of it
    void Land(const EventRewardParameter& part) const;
    void Land(EventRewardType kind, int quantity) const { Land(EventRewardParameter::Of(kind, quantity)); }

    // What a counter shows of so many owned. Goods fly over the main menu alone: elsewhere it is all of them.
    static int Landed(int owned, EventRewardType kind, std::string_view customReward = {});

private:
    using Goods = std::vector<EventRewardParameter>;
    std::shared_ptr<Goods> _goods;
};

}

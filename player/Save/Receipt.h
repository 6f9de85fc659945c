#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Core/Json.h"

#include <array>
#include <string>

namespace Snorb {

// What is given once to a player, and what it has paid here:
//   const Receipt receipt("RewardRoad_5"); // while it is paid
// Two computers that had not heard of each other may both have paid it. Once they agree, one of the payments is taken back.
class Receipt {
public:
    explicit Receipt(std::string gift);
    ~Receipt();
    Receipt(const Receipt&) = delete;
    Receipt& operator=(const Receipt&) = delete;

    // `merged` is the main record that comes from the other three.
    static void TakeBackSecond(Json& merged, const Json& before, const Json& here, const Json& there);
    // So many coins, and so much cash.
    static Event<int, int>& OnTakenBack() { return *_onTakenBack; }

private:
    using Goods = std::array<int, 9>; // coins, cash, powerups and boosts
    static Goods Owned();

    static inline AppStatic<Event<int, int>> _onTakenBack;
    std::string _gift;
    Goods _before;
};

}

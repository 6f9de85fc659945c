#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

// The shop that opens over a running level.
class IInGameShop : public OptionalService<IInGameShop> {
public:
    struct Request {
        int coinsNeeded = 0;                 // who has fewer sees the offers first
        std::function<void()> onMovesBought; // none: no moves are for sale
        std::function<void()> onClosed;
    };
    virtual void Open(Request request) = 0;
    // Neither callback is called any more.
    virtual void ForgetClient() = 0;
    // The level begins anew.
    virtual void Destroy() = 0;
};

}

#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

// The platform's games service, as far as the game server's client asks something of it.
class IGamesSignIn : public OptionalService<IGamesSignIn> {
public:
    // A code by which the server can learn who the player is. It can be spent once; empty when there is none.
    virtual void RequestServerSideAccess(bool forceRefresh,
                                         std::function<void(std::string code)> callback) = 0;
};

}

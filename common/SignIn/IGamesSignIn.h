#pragma once
#include "common/Singletons/OptionalService.h"
#include "engine/Tasks/Task.h"

namespace Common {

// The platform's games service, which knows who holds the device. Every answer comes some steps later.
class IGamesSignIn : public OptionalService<IGamesSignIn> {
public:
    enum class SignInStatus { Success, InternalError, Canceled };
    using Answer = std::function<void(SignInStatus)>;

    virtual bool IsAuthenticated() = 0;
    // The first never shows anything; the second may ask the player.
    virtual void Authenticate(Answer answer) = 0;
    virtual void ManuallyAuthenticate(Answer answer) = 0;
    // A code by which the server can learn who the player is. It can be spent once; empty when there is none.
    virtual void RequestServerSideAccess(bool forceRefresh,
                                         std::function<void(std::string code)> callback) = 0;

    // The same as tasks. A service that keeps silent has failed, and so has one that is not there.
    static Task<SignInStatus> AskWhoPlays(bool mayAsk);
    static Task<std::string> AskForCode();
};

}

#pragma once
#include "common/Namespaces.h"
#include "engine/Container/Container.h"

namespace Snorb {

// The game's part in a change of accounts. Another player's drawer is open then, while the services still hold the former
// one's things in memory: the game begins anew, and says in the main menu who has signed in or out.
class PlayerChange : public Initializable {
public:
    void Initialize() override;
    // Since the player has signed in or out, the game has not been in the main menu yet.
    static bool IsNews();
    // He came here by a sign-in or sign-out, to an account that had no game yet.
    static bool IsNewcomer();

    // A child who came by a sign-in has no account and no server to leave. The computer's own player, who let him sign in, is
    // there all the same.
    static bool CanGoHome();
    static void GoHome();

private:
    static void BeginAnew();
};

}

#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Snorb {

// Writes the player's id at the game server, as soon as he is signed in there.
class UserIdText : public Component {
    DESCRIBED(UserIdText, Component)
public:
    static constexpr const char* UserIdPrefix = "ID: ";

protected:
    void OnStarted() override { StartRoutine(Write()); }

private:
    Routine Write();

    Ref<Text> _userIdText;
    bool _showPrefix = false;
};

}

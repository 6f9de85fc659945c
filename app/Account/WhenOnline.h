#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Asks the game server once. If it answers, the action runs, unless its screen was closed meanwhile; if not, the
// player is told so. While it has not answered, no other question is asked. Without a server there is nothing to ask.
void WhenOnline(const Component& asker, std::function<void()> action);

}

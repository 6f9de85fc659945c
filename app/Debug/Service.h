#pragma once
#include "common/Namespaces.h"
#include "engine/Container/Container.h"

namespace Snorb {

// For showcases and cheats, which nothing injects. The game's own classes say what they need instead.
template <class T>
T& Service() {
    return Container::App().Get<T>();
}

}

#pragma once
#include "common/Namespaces.h"

#include <string>

namespace Snorb {

class SceneHelper {
public:
    // Puts that scene in the place of the active one, behind the loading screen.
    static void Swap(const std::string& name);
};

}

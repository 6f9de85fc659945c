#pragma once
#include "engine/Core/Event.h"

#include <string>

namespace Engine {

// The links that open the app: the one it was started with, and those that come while it runs. Whoever runs
// the app hands them over; it follows none itself.
class LaunchLinks {
public:
    static const std::string& First(); // empty when the app was started without one
    static void SetFirst(std::string url);

    static Event<std::string>& Opened();
};

}

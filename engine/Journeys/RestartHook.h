#pragma once
#include <vector>

namespace Engine {

// What a driver does before the first step of an app that it has started anew: the place to put back what was arranged
// from outside and is not in the profile.
//
//   static const RestartHook hook([] { ... });
struct RestartHook {
    explicit RestartHook(void (*run)()) { All().push_back(run); }

    static std::vector<void (*)()>& All() {
        static std::vector<void (*)()> hooks;
        return hooks;
    }
};

}

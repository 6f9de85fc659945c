#pragma once
#include "engine/Core/AppStatic.h"
#include "server_client/Namespaces.h"

#include <functional>
#include <vector>

namespace QuorNakama {

// What is to be done once another player's drawer is open: the game begins anew.
class SavePlayerPrefs {
public:
    // One action for each owner, to the end of the run: a second one is ignored.
    static void AddClearAction(const void* owner, std::function<void()> action);
    static void DeleteAll();

private:
    static inline AppStatic<std::vector<std::pair<const void*, std::function<void()>>>> _actions;
};

}

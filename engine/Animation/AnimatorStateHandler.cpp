/*
 * Removes and calls the callbacks kept for a state's number; both look the number up without
 * adding an entry, so one that nobody listens to is passed over.
 */
#include "engine/Animation/AnimatorStateHandler.h"

#include "engine/Core/Describe.h"

namespace Engine {

void AnimatorStateHandler::Remove(std::map<int, Callbacks>& all, int index, ListenerId id) {
    const auto found = all.find(index);
    if (found != all.end()) found->second.Remove(id);
}

void AnimatorStateHandler::Call(std::map<int, Callbacks>& all, int index) {
    const auto found = all.find(index);
    if (found == all.end()) return;
    const Callbacks callbacks = found->second; // a callback may destroy this component
    callbacks();
}

DESCRIBE(AnimatorStateHandler) {
    FoundOnOwnObject();
}

}

#pragma once
#include "common/Namespaces.h"

#include <functional>
#include <memory>

namespace Snorb {

// As a member: runs when all data of the player was deleted, for as long as its owner lives. Services outlive that, and
// must not save the old player again.
class ClearAction {
public:
    explicit ClearAction(std::function<void()> action);

private:
    std::shared_ptr<std::function<void()>> _action;
};

}

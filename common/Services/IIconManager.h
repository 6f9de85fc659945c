#pragma once
#include "common/Services/OptionalService.h"

namespace Engine {
struct Sprite;
}

namespace Common {

// Pictures by the keys that rewards and collections call them by.
class IIconManager : public OptionalService<IIconManager> {
public:
    // None, and an error in the log, for an unknown key.
    virtual const Sprite* GetIcon(std::string_view key) = 0;
};

}

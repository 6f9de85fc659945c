#pragma once
#include <string>

namespace Engine {

// What the player has copied. Without a window nothing happens.
class Clipboard {
public:
    static void SetText(const std::string& text);
};

}

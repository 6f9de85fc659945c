#pragma once
#include <string>

namespace Engine {

// What the player has copied. Without a window it is only remembered.
class Clipboard {
public:
    static void SetText(std::string text);
    static const std::string& LastText(); // that the game put there
};

}

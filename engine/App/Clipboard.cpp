#include "engine/App/Clipboard.h"

#include "engine/Core/AppStatic.h"

#include <SDL.h>

namespace Engine {

static AppStatic<std::string> copied;

void Clipboard::SetText(std::string text) {
    if (SDL_WasInit(SDL_INIT_VIDEO) != 0) SDL_SetClipboardText(text.c_str());
    *copied = std::move(text);
}

const std::string& Clipboard::LastText() {
    return *copied;
}

}

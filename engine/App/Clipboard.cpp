/*
 * Copies text only while SDL's video part runs, since the clipboard belongs to it.
 */
#include "engine/App/Clipboard.h"

#include <SDL.h>

namespace Engine {

void Clipboard::SetText(const std::string& text) {
    if (SDL_WasInit(SDL_INIT_VIDEO) != 0) SDL_SetClipboardText(text.c_str());
}

}

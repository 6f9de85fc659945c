/*
 * Moves pictures between memory and PNG files through SDL surfaces, and softens alpha masks with
 * running sums, so that a blurred pixel costs the same at any radius.
 */
#include "engine/Graphics/Bitmap.h"

#include "engine/Core/Log.h"

#include <SDL2/SDL_image.h>

namespace Engine {

bool Bitmap::WritePng(const std::string& path) const {
    // The surface only borrows the pixels; freeing it leaves them with the bitmap.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        const_cast<uint32_t*>(pixels.data()), width, height, 32, width * 4, SDL_PIXELFORMAT_ARGB8888);
    const bool written = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    if (!written) Log::Error("The picture " + path + " can not be written: " + SDL_GetError());
    SDL_FreeSurface(surface);
    return written;
}

std::optional<Bitmap> Bitmap::ReadPng(const std::string& path) {
    SDL_Surface* file = IMG_Load(path.c_str());
    SDL_Surface* surface = file ? SDL_ConvertSurfaceFormat(file, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
    SDL_FreeSurface(file);
    if (!surface) {
        Log::Error("The picture " + path + " can not be read: " + SDL_GetError());
        return {};
    }
    Bitmap image(surface->w, surface->h);
    for (int y = 0; y < image.height; y++) {
        // Copied row by row, since the surface may pad its rows up to the pitch.
        std::memcpy(&image.At(0, y), static_cast<const char*>(surface->pixels) + y * surface->pitch,
                    size_t(image.width) * 4);
    }
    SDL_FreeSurface(surface);
    return image;
}

// One box pass over a line of pixels that lie `step` apart. Outside the line all is empty.
static void BoxLine(uint8_t* line, int count, int step, int radius, std::vector<uint8_t>& copy) {
    copy.resize(size_t(count));
    // The line is overwritten while its old values must still leave the sum, hence the copy.
    for (int i = 0; i < count; i++) copy[size_t(i)] = line[i * step];
    const int size = radius * 2 + 1;
    int sum = 0;
    // The window starts centred one place before the line; each step adds the pixel entering on
    // the right and drops the one leaving on the left. With radius 1 a lone 255 becomes 85, 85,
    // 85.
    for (int i = 0; i < std::min(radius, count); i++) sum += copy[size_t(i)];
    for (int i = 0; i < count; i++) {
        if (i + radius < count) sum += copy[size_t(i + radius)];
        if (i - radius - 1 >= 0) sum -= copy[size_t(i - radius - 1)];
        line[i * step] = uint8_t((sum + size / 2) / size);
    }
}

void BlurAlpha(std::vector<uint8_t>& alpha, int width, int height, float radius) {
    std::vector<uint8_t> copy;
    for (int pass = 0; pass < 3; pass++) {
        // Three boxes of a third each reach as far as the radius.
        const int box = int(std::floor((radius + float(pass)) / 3));
        // Radius 4 gives boxes of 1, 1 and 2; radius 1 gives 0, 0 and 1, and a box of 0 would
        // change nothing.
        if (box < 1) continue;
        for (int y = 0; y < height; y++)
            BoxLine(alpha.data() + size_t(y) * size_t(width), width, 1, box, copy);
        for (int x = 0; x < width; x++) BoxLine(alpha.data() + x, height, width, box, copy);
    }
}

}

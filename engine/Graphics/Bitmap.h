#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

// A picture in main memory, row by row from the top: 0xAARRGGBB, the colour not multiplied by alpha. It knows
// nothing of the graphics card.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;

    Bitmap() = default;
    Bitmap(int width, int height, uint32_t fill = 0)
        : width(width), height(height), pixels(size_t(width) * size_t(height), fill) {}

    uint32_t At(int x, int y) const { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
    uint32_t& At(int x, int y) { return pixels[size_t(y) * size_t(width) + size_t(x)]; }

    // False, with a line in the log, when the file can not be written.
    bool WritePng(const std::string& path) const;
    // None, with a line in the log, when the file is missing or damaged.
    static std::optional<Bitmap> ReadPng(const std::string& path);
};

// Softens an alpha mask by about this radius in pixels. Three passes come close to a true bell curve.
void BlurAlpha(std::vector<uint8_t>& alpha, int width, int height, float radius);

}

#pragma once
#include "engine/Graphics/Bitmap.h"
#include "engine/View/Drawing.h"

#include <cstdio>

// Frames of the game, made smaller, side by side in one picture.
class FrameSheet {
public:
    // What a frame has above `top`, and below `height` rows from there, is left out.
    FrameSheet(std::string file, int columns, int rows, int scale, int width, int height, int top = 0)
        : _file(std::move(file)), _scale(scale), _width(width / scale), _height(height / scale), _top(top),
          _sheet(columns * _width, rows * _height) {}

    // Takes the frame that was drawn last.
    void Add(int column, int row) {
        const std::string frameFile = _file + ".frame.png";
        Engine::Drawing::Screenshot(frameFile);
        if (const auto frame = Engine::Bitmap::ReadPng(frameFile)) {
            for (int y = 0; y < _height; y++) {
                for (int x = 0; x < _width; x++)
                    _sheet.At(column * _width + x, row * _height + y) = Shrink(*frame, x, y);
            }
        }
        std::remove(frameFile.c_str());
    }
    bool Write() const { return _sheet.WritePng(_file); }

private:
    uint32_t Shrink(const Engine::Bitmap& frame, int x, int y) const {
        const uint32_t count = uint32_t(_scale * _scale);
        uint32_t sum[3] = {}, pixel = 0xff000000;
        for (int i = 0; i < _scale * _scale; i++) {
            const uint32_t part = frame.At(x * _scale + i % _scale, _top + y * _scale + i / _scale);
            for (int c = 0; c < 3; c++) sum[c] += part >> 8 * c & 255;
        }
        for (int c = 0; c < 3; c++) pixel |= sum[c] / count << 8 * c;
        return pixel;
    }

    std::string _file;
    int _scale, _width, _height, _top;
    Engine::Bitmap _sheet;
};

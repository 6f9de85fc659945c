#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Core/Math.h"

namespace Engine {

class SpritePage;

// A picture that can be drawn: a part of a page. Sizes are in pixels of the page. The empty edge that the
// packer cut away still counts in its size. Fields of components refer to it as Ref<Sprite>, content by its name:
// "Pieces/Blue".
struct Sprite : Asset {
    DESCRIBED(Sprite, Asset)
public:
    Sprite() = default;
    Sprite(std::string name, SpritePage* page, Rect source, Vector2 offset, Vector2 size,
           Engine::Border border = {}, float pixelsPerUnit = 100)
        : name(std::move(name)), page(page), source(source), offset(offset), size(size), border(border),
          pixelsPerUnit(pixelsPerUnit) {}

    std::string name;
    SpritePage* page = nullptr;
    Rect source;           // on the page, from its upper left corner; y points down
    Vector2 offset;        // of the source's lower left corner in the whole picture; y points up
    Vector2 size;          // of the whole picture
    Engine::Border border; // keeps its size when the picture is stretched
    float pixelsPerUnit = 100;
    const Sprite* half = nullptr; // the same with half as many pixels each way; the painter chooses

    Vector2 Units() const { return size / pixelsPerUnit; }
};

}

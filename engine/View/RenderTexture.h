#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"

#include <memory>

namespace Engine {

class Renderer;
class Texture;
struct Bitmap;

// A picture that is made while the game runs: a camera draws into it, or it holds what was on the screen.
// Whoever makes it owns it. Without a window it has its size and stays empty.
class RenderTexture : public Object {
    DESCRIBED(RenderTexture, Object)
public:
    RenderTexture(int width, int height);
    explicit RenderTexture(Bitmap content);
    ~RenderTexture() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    // What it was made of; none for one that is drawn into.
    const Bitmap* Content() const { return _content.get(); }
    // Frees the memory on the graphics card; the next use makes it anew, and empty.
    void Release();

    // For the drawing: none where the renderer can make none.
    Texture* On(Renderer& renderer);

private:
    int _width, _height;
    std::unique_ptr<Bitmap> _content;
    std::unique_ptr<Texture> _texture;
};

}

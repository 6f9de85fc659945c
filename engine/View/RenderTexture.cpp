/*
 * Makes its texture on first use, and again once the old one is no longer alive: from the stored
 * bitmap, or as an empty target.
 */
#include "engine/View/RenderTexture.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Renderer.h"

namespace Engine {

RenderTexture::RenderTexture(int width, int height)
    : _width(std::max(width, 1)), _height(std::max(height, 1)) {}

// The size is read before the bitmap is moved away, by the order of the members.
RenderTexture::RenderTexture(Bitmap content)
    : _width(content.width), _height(content.height), _content(std::make_unique<Bitmap>(std::move(content))) {
}

RenderTexture::~RenderTexture() = default;

void RenderTexture::Release() {
    // The texture goes first, as its function reads _content.
    _texture.reset();
    _content.reset();
}

Texture* RenderTexture::On(Renderer& renderer) {
    if (_texture != nullptr && _texture->IsAlive()) return _texture.get();
    if (_content == nullptr) {
        _texture = renderer.CreateTarget(_width, _height);
    } else {
        _texture = renderer.CreateTexture(*_content, [this] { return std::optional(*_content); });
    }
    return _texture.get();
}

DESCRIBE(RenderTexture) {}

}

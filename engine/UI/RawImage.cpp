/*
 * Draws a part of a render texture into the object's rectangle in the given colour, and nothing
 * while there is no texture.
 */
#include "engine/UI/RawImage.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"
#include "engine/View/RenderTexture.h"

namespace Engine {

RenderTexture* RawImage::GetTexture() const {
    return _texture;
}
void RawImage::SetTexture(RenderTexture* texture) {
    _texture = texture;
}

void RawImage::Draw(Painter& painter, Color visible) {
    if (_texture == nullptr) return;
    // A null texture for this renderer skips the drawing too.
    if (const Texture* texture = _texture->On(painter.Renderer())) {
        painter.DrawTexture(*texture, LocalRect(), Owner().World(), {.color = visible}, _part);
    }
}

DESCRIBE(RawImage) {
    Field<&Self::_texture>("texture").isHidden = true;
    Field<&Self::_part>("part");
}

}

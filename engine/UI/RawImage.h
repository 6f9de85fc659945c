#pragma once
#include "engine/UI/Graphic.h"

namespace Engine {

class RenderTexture;

// Shows a picture that was made while the game runs: what a camera draws, or what was on the screen. Nothing
// is seen while it has none.
class RawImage : public Graphic {
    DESCRIBED(RawImage, Graphic)
public:
    RenderTexture* GetTexture() const;
    void SetTexture(RenderTexture* texture);
    // The part that is shown, in shares of the picture.
    Rect Part() const { return _part; }
    void SetPart(Rect part) { _part = part; }

    void Draw(Painter& painter, Color visible) override;

private:
    Ref<RenderTexture> _texture;
    Rect _part{0, 0, 1, 1};
};

}

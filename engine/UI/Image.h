#pragma once
#include "engine/UI/Graphic.h"

namespace Engine {

struct Fill;
struct Paint;
struct Sprite;

enum class ImageKind {
    Simple, // stretched
    Sliced, // its borders keep their size
    Tiled,  // its middle is repeated
    Filled, // shown in part: a bar or a clock
};
enum class FillKind { Horizontal, Vertical, Radial };
enum class FillStart { Bottom, Right, Top, Left };
enum class GradientKind { None, Vertical, Horizontal };

// A picture on a canvas, or a plain rectangle where it has none. It can be recoloured, greyed out, filled in
// part, and a glint can run over it.
class Image : public Graphic {
    DESCRIBED(Image, Graphic)
public:
    Sprite* GetSprite() const;
    void SetSprite(const Sprite* sprite);
    // By name; an unknown one is logged and shows none.
    void SetSprite(std::string_view name);
    // Unless it was told: sliced for a picture with a border, else simple.
    ImageKind Kind() const;
    void SetKind(ImageKind kind) { _kind = kind; }
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount) { _fillAmount = Clamp01(amount); }

    // 1: no colour left. Also the way to show that something is out of reach.
    float Grey() const { return _grey; }
    void SetGrey(float grey) { _grey = grey; }
    // 1: nothing but its outline, in white; for a flash.
    void SetWhite(float white) { _white = white; }
    void SetGradient(GradientKind kind, Color first, Color last); // from the top or the left
    void SetHue(float degrees) { _hue = degrees; }
    // A glint that runs over it once in so many seconds; 0 is none.
    float Shine() const { return _shineSeconds; }
    void SetShine(float seconds) { _shineSeconds = seconds; }

    // The picture's own size in units of the canvas.
    Vector2 NativeSize() const;

    void Draw(Painter& painter, Color visible) override;
    // What follows shows only inside its outline, until the painter's PopMask.
    void PushAsMask(Painter& painter) const;

private:
    Rect DrawnRect() const;
    Rect FilledPart(Rect rect) const; // of a bar
    float UnitsPerPixel() const;
    float BorderScale() const { return UnitsPerPixel() * _borderScale; }
    void DrawFilled(Painter& painter, const Sprite& sprite, const Paint& paint) const;
    void DrawShine(Painter& painter, float alpha) const;

    Ref<Sprite> _sprite;
    std::optional<ImageKind> _kind;
    FillKind _fillKind = FillKind::Horizontal;
    FillStart _fillStart = FillStart::Left;
    float _fillAmount = 1;
    bool _clockwise = true, _keepsAspect = false, _fillsCenter = true;
    float _borderScale = 1;

    float _grey = 0, _hue = 0, _saturation = 1, _white = 0;
    GradientKind _gradient = GradientKind::None;
    Color _gradientFirst, _gradientLast;
    float _shineSeconds = 0, _shineStrength = 0.55f;
};

}

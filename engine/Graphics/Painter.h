#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"
#include "engine/Graphics/DynamicAtlas.h"
#include "engine/Graphics/LoadingTime.h"

namespace Engine {

class Fonts;
class SpritePage;
class TextLayout;
struct Sprite;

// Colours of the four corners of what is drawn; they multiply its own.
struct Gradient {
    Color lowerLeft, upperLeft, upperRight, lowerRight;

    static Gradient Vertical(Color top, Color bottom) { return {bottom, top, top, bottom}; }
    static Gradient Horizontal(Color left, Color right) { return {left, left, right, right}; }
};

// How a picture is coloured. The Painter keeps nothing of it beyond the call.
struct Paint {
    Color color;
    Blend blend = Blend::Alpha;
    bool flipX = false, flipY = false;
    const Gradient* gradient = nullptr;
    // These make a coloured copy of the picture once for each value that is used, so animate them in steps.
    float grey = 0;       // 1: no colour left
    float hue = 0;        // degrees round the circle of colours
    float saturation = 1; // 0: no colour left; 2: twice as colourful
    float white = 0;      // 1: nothing but its outline is left, in white
};

enum class Side : uint8_t { Bottom, Right, Top, Left };

// What part of a picture is shown.
struct Fill {
    enum class Method : uint8_t { Horizontal, Vertical, Radial };
    Method method = Method::Horizontal;
    Side start = Side::Left;
    bool clockwise = true; // for the radial one
    float amount = 1;
};

// Draws pictures, shapes and texts in the order of the calls, and sends neighbours of the same texture and
// blend mode to the graphics card together. Everything is given as a rectangle in its own units and the
// placement of those. One belongs to each window; sorting and layers are the caller's.
class Painter {
public:
    Painter(Renderer& renderer, Fonts* fonts = nullptr);
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    Engine::Renderer& Renderer() { return _renderer; }

    // Without a limit, unless somebody sets one for the frame.
    LoadingTime& Loading() { return _loading; }
    // Whether something has been left out of this frame because its pictures or letters are not there yet.
    bool IsLacking() const { return _lacks > 0; }

    // Lets go of the letters and recoloured pictures that have piled up. Between frames only.
    void Shrink();

    // Begins a frame of the current target.
    void Begin(const View& view);
    // Another camera; nothing is drawn outside its pixels.
    void SetView(const View& view);
    const View& CurrentView() const { return _view; }
    // The last large picture of this frame that has covered most of the view, or none.
    const Sprite* Backdrop() const { return _backdrop; }
    // The colours that lie over it, all over the view.
    const std::vector<Color>& Veils() const { return _veils; }
    // Sends what is still waiting. Needed before anyone else draws, and at the end of the frame.
    void Flush();

    // Draws go into the texture until the matching PopTarget. It is not cleared.
    void PushTarget(Texture& target, Rect units);
    void PopTarget();
    // Blurs all that was drawn into the texture of the last PushTarget. The window itself can not be blurred:
    // what shall lie behind a blurred pane is drawn into a texture first.
    void BlurTarget(float softness);

    // --- pictures
    void Draw(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint = {});
    // The borders keep their size: `unitsPerPixel` of a picture's pixels. Borders larger than the rectangle
    // shrink.
    void DrawSliced(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint = {},
                    float unitsPerPixel = 1, bool fillCenter = true);
    // As sliced, but its middle and edges are repeated instead of stretched.
    void DrawTiled(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint = {},
                   float unitsPerPixel = 1);
    void DrawFilled(const Sprite& sprite, Rect rect, const Matrix& place, const Fill& fill,
                    const Paint& paint = {});
    // A slanted band of light over the picture alone. It has wholly passed from left to right as progress
    // goes from 0 to 1; its width is a part of the picture's.
    void DrawShine(const Sprite& sprite, Rect rect, const Matrix& place, float progress, float width = 0.35f,
                   Color color = {1, 1, 1, 0.7f});
    // A texture as a whole or in part, such as one that was drawn into. The part counts from 0 to 1, y up.
    void DrawTexture(const Texture& texture, Rect rect, const Matrix& place, const Paint& paint = {},
                     Rect part = {0, 0, 1, 1});

    // --- shapes
    void FillRect(Rect rect, const Matrix& place, const Paint& paint = {});
    void FillRound(Rect rect, float radius, const Matrix& place, const Paint& paint = {});
    // The soft shadow of a rounded rectangle. The softness is how far it fades outwards.
    void DrawShadow(Rect rect, float radius, float softness, const Matrix& place, Color color);
    // The soft shadow of a picture's outline; the rectangle is that of the picture.
    void DrawShadow(const Sprite& sprite, Rect rect, float softness, const Matrix& place, Color color);

    struct Point {
        Vector2 position;
        Vector2 part; // of the sprite from 0 to 1, y up
        Color color;
    };
    // Triangles, three indices each; without a sprite in plain colour.
    void DrawMesh(const Sprite* sprite, const std::vector<Point>& points, const std::vector<int>& indices,
                  const Matrix& place, Blend blend = Blend::Alpha);

    // --- text
    void Draw(const TextLayout& text, const Matrix& place, Color color = {});

    // --- masks

    // What follows shows only inside, until the matching PopMask. Masks may be nested. An upright rectangle
    // costs nothing but a new batch; every other mask costs two textures that it fits in.
    void PushMask(Rect rect, const Matrix& place, float radius = 0);
    // What nears a side fades away over so many units.
    void PushSoftMask(Rect rect, const Matrix& place, const Border& softness, float radius = 0);
    void PushMask(const Sprite& sprite, Rect rect, const Matrix& place, bool sliced = false,
                  float unitsPerPixel = 1);
    // By whatever the function draws; it is called when the mask ends. Or by the opposite: then everything outside
    // of it shows, as far as the bounds reach.
    void PushMaskShape(Rect bounds, std::function<void()> shape, bool outside = false);
    void PopMask();

private:
    // A placement in pixels of the target.
    struct Affine {
        float ax, ay, bx, by, x, y;
        Vector2 At(float u, float v) const { return {ax * u + bx * v + x, ay * u + by * v + y}; }
    };
    struct Colors;
    struct Source;
    struct Letter;
    struct Mask {
        std::optional<Rect> clip; // of the pixels outside
        View view;
        Texture* target = nullptr; // the one outside
        std::unique_ptr<Texture> content;
        Rect pixels;                 // where the content stands in the target outside
        std::function<void()> shape; // none for a plain rectangle
        bool outside = false;        // of the shape
    };
    struct Target {
        View view;
        Texture* target;
        std::optional<Rect> clip;
    };

    Affine Pixels(const Matrix& place) const;
    // Whether there is time in this frame for a page's pixels; they are read in the background meanwhile.
    bool CanWaitFor(SpritePage& page);
    // Empty for what has to wait for a later frame.
    Source SourceOf(const Sprite& sprite, const Paint& paint);
    Source Lacking();
    // Of the size that fits where it is drawn. Empty for what is out of sight and not loaded yet.
    Source SourceAt(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint);
    // Fills `_letters` with all layers of a text, made for the scale `drawn`. False when it waits for a later frame.
    bool FindLetters(const TextLayout& text, const Affine& pixels, float scale, float drawn,
                     const Color& outlineColor, bool mayWait);
    void DrawLetter(const Letter& letter, const Affine& pixels, float drawn, Color color);
    bool CoversTarget(Rect rect, const Matrix& place) const;
    void Use(const Texture* texture, Blend blend);
    void Quad(const Affine& place, Rect rect, float u0, float v0, float u1, float v1, const Colors& colors);
    void Piece(const Affine& place, const Source& source, Rect rect, Rect part, const Colors& colors);
    void Sliced(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint, float unitsPerPixel,
                bool fillCenter, bool tiled);
    void Corner(Vector2 position, float u, float v, uint32_t color);
    void Round(const DynamicAtlas::Slot& slot, float edge, Rect rect, const Affine& place,
               const Colors& colors);
    const DynamicAtlas::Slot& RoundPicture(int radius, int softness, bool multiplied = false);
    void SetClip(std::optional<Rect> clip);
    void PushLayer(Rect rect, const Matrix& place, std::function<void()> shape);
    void FillSoft(Rect rect, const Matrix& place, const Border& softness, float radius);
    std::unique_ptr<Texture> TakeLayer(int width, int height);
    void CopyTarget(const Texture& from, Texture& to, float alpha, bool spread = false);
    Rect PixelBounds(Rect rect, const Matrix& place) const;
    float ShareOfView(Rect rect, const Matrix& place) const;

    Engine::Renderer& _renderer;
    Fonts* _fonts;
    View _view;
    std::optional<Rect> _clip;
    DynamicAtlas _glyphs; // and other white shapes
    DynamicAtlas _recolored;
    LoadingTime _loading;
    int _lacks = 0;
    const Sprite* _backdrop = nullptr;
    std::vector<Color> _veils;

    const Texture* _texture = nullptr;
    Blend _blend = Blend::Alpha;
    std::vector<Vertex> _vertices;
    std::vector<int> _indices;
    std::vector<Letter> _letters;

    std::vector<Mask> _masks;
    std::vector<Target> _targets;
    std::vector<std::unique_ptr<Texture>> _freeLayers;
    std::vector<std::unique_ptr<Texture>> _blurSteps; // each half as large as the one before
};

}

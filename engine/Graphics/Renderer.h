#pragma once
#include "engine/Core/Math.h"
#include "engine/Graphics/Bitmap.h"

#include <atomic>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;
union SDL_Event;

namespace Engine {

class Renderer;

enum class Blend : uint8_t {
    Alpha,
    Additive,
    Multiply,
    Layer, // a texture that was drawn into: its colours are multiplied by its alpha already
    Mask,  // leaves of what is there only as much as the drawn picture is opaque
    Erase, // takes that much of it away
};

// A corner on its way to the graphics card: pixels from the upper left, texture places from 0 to 1.
struct Vertex {
    float x, y;
    uint8_t r, g, b, a;
    float u, v;
};

// Which units are shown where. The units' y points up, that of the pixels down, from the upper left corner.
struct View {
    Rect units;
    Rect pixels;
};

// A picture on the graphics card. It is owned by who asked the renderer for it, and may outlive the renderer:
// then it is empty. When the device is lost the renderer fills it again, from its reader if it has one.
class Texture {
public:
    using Reader = std::function<std::optional<Bitmap>()>;

    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return _width; }
    int Height() const { return _height; }
    bool IsTarget() const { return _target; }
    // False once its renderer is gone.
    bool IsAlive() const { return _renderer; }
    // How often its content went with the device. Who draws into it, or fills it piece by piece, does so
    // again when this has changed.
    int Losses() const { return _losses; }

private:
    friend class Renderer;
    Texture(Renderer* renderer, int width, int height, bool target);

    Renderer* _renderer;
    SDL_Texture* _handle = nullptr;
    int _width, _height;
    bool _target;
    bool _straight = false; // a target whose colours were divided by alpha, see Renderer::SetTarget
    int _losses = 0;
    Reader _reader;
};

// The thinnest possible layer over SDL's renderer: textures, targets, clipping and triangles. It is owned by
// the Window and used by the Painter; who wants pictures on the screen talks to the Painter.
class Renderer {
public:
    explicit Renderer(SDL_Renderer* handle);
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    // The reader is called again when the device was lost; without one the texture is then empty.
    std::unique_ptr<Texture> CreateTexture(const Bitmap& image, Texture::Reader reader = {});
    std::unique_ptr<Texture> CreateTarget(int width, int height);
    // One that is filled piece by piece; what lies between the pieces must not be drawn.
    std::unique_ptr<Texture> CreateBlank(int width, int height);
    // Only a place that nothing was drawn from yet.
    void Fill(Texture& texture, int x, int y, const Bitmap& part);

    // Draws go there until the next call; none is the window. What was drawn there before stays.
    void SetTarget(Texture* target);
    Texture* Target() const { return _target; }
    Vector2 TargetSize() const;
    void Clear(Color color); // the whole target; what waits to be drawn on it never is
    // In pixels of the target, from its upper left corner; none lifts it.
    void SetClip(std::optional<Rect> pixels);
    void Draw(const Texture* texture, Blend blend, const std::vector<Vertex>& vertices,
              const std::vector<int>& indices);
    // Leaves of one target only as much as the other is opaque there, or transparent. Both have the same size.
    void Mask(Texture& target, Texture& shape, bool outside = false);
    // Ends the frame and shows it, or not.
    void Show();
    void Drop();
    // The pixels of the current target.
    Bitmap Read();

    // Creates and fills again what a lost device has taken. Called at the start of each frame.
    void Recover();
    bool IsSoftware() const { return _software; }
    const std::string& Name() const { return _name; }
    // Draw calls since the last Recover.
    int Draws() const { return _draws; }

private:
    friend class Texture;
    // Draws wait here until the target changes or is needed. SDL finishes all that it was given before it changes a
    // texture, which would be once for each new letter.
    struct Batch {
        const Texture* texture;
        Blend blend;
        std::optional<Rect> clip;
        int vertices, indices;
    };

    void Create(Texture& texture, const Bitmap* image);
    void RoundRectangles(size_t first, const std::vector<int>& indices);
    void AddTriangle(const Texture& texture, size_t first, std::array<int, 3> corners);
    void AddQuarters(size_t first, std::array<int, 3> corners, float size);
    int AddMiddle(size_t first, int from, int to);
    void Submit();
    void Convert(Texture& target, bool straight);
    static int Watch(void* self, SDL_Event* event);

    SDL_Renderer* _handle;
    std::string _name;
    bool _software = false;
    Texture* _target = nullptr;
    std::vector<Texture*> _textures;
    std::atomic<bool> _deviceLost = false, _targetsLost = false;
    int _draws = 0;
    std::optional<Rect> _clip;
    std::vector<Batch> _batches;
    std::vector<Vertex> _vertices;
    std::vector<int> _indices;
};

}

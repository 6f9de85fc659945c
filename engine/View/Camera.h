#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class RenderTexture;

// Looks straight along z at the world and shows a part of it on the screen or in a texture. Its size is half
// the height of what it shows, in world units. Cameras draw in order of depth. Everything here also works
// without a display.
class Camera : public Component {
    DESCRIBED(Camera, Component)
public:
    // The first active camera tagged "MainCamera", else the first active one. None where there is none.
    static Camera* Main();
    // All active ones, the first to draw first.
    static const std::vector<Camera*>& All();

    float Size() const { return _size; }
    void SetSize(float size) { _size = size; }
    float Depth() const { return _depth; }
    void SetDepth(float depth) { _depth = depth; }
    // Only objects of these layers are drawn: bit n stands for layer n.
    uint32_t LayerMask() const { return _layerMask; }
    void SetLayerMask(uint32_t mask) { _layerMask = mask; }
    // Whether it first fills its picture with the background, or draws over what is there.
    bool ClearsColor() const { return _clearsColor; }
    void SetClearsColor(bool clears) { _clearsColor = clears; }
    Color Background() const { return _background; }
    void SetBackground(Color color) { _background = color; }
    // None for the screen.
    RenderTexture* Target() const;
    void SetTarget(RenderTexture* target);

    // Screen places are units of the virtual screen (1920 high) from its lower left corner, viewport places
    // are shares of it; z is the distance from the camera.
    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 screen) const;
    Vector3 WorldToViewport(Vector3 world) const;
    Vector3 ViewportToWorld(Vector3 viewport) const;
    Vector2 PixelSize() const; // of the virtual screen or the target texture
    Rect WorldView() const;    // what it shows

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float _size = 960, _depth = 0;
    uint32_t _layerMask = ~0u;
    bool _clearsColor = true;
    Color _background{0, 0, 0, 1};
    Ref<RenderTexture> _target;
};

}

#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class RenderTexture;

// Looks straight along z at the world and shows a part of it on the screen or in a texture. Its size is half the height
// of what it shows, in world units. Cameras draw in order of depth. Everything here also works without a display.
class Camera : public Component {
    DESCRIBED(Camera, Component)
public:
    // The first active camera tagged "MainCamera", else the first active one. None where there is none.
    static Camera* Main();

    float Size() const { return _size; }
    void SetSize(float size) { _size = size; }
    float Depth() const { return _depth; }
    void SetDepth(float depth) { _depth = depth; }
    // Only objects of these layers are drawn: bit n stands for layer n.
    uint32_t LayerMask() const { return _layerMask; }
    void SetLayerMask(uint32_t mask) { _layerMask = mask; }
    RenderTexture* Target() const { return _target; }
    void SetTarget(RenderTexture* target) { _target = target; }

    // Screen places are units of the virtual screen (1920 high) from its lower left corner; viewport places are shares.
    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 screen) const;
    Vector3 WorldToViewport(Vector3 world) const;
    Vector3 ViewportToWorld(Vector3 viewport) const;
    Vector2 PixelSize() const; // of the virtual screen or the target texture
    Rect WorldView() const;    // what it shows

private:
    float _size = 960, _depth = 0;
    uint32_t _layerMask = ~0u;
    bool _clearsColor = true; // else only the depth: it draws over what is there
    Color _background{0, 0, 0, 1};
    Ref<RenderTexture> _target;
};

}

#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Camera;
class RenderTexture;
}

namespace Common {

// Owns, for the whole run, the picture into which the player's area can be drawn for other screens to show.
// It has the screen's shape, and is no finer than the art.
class GeneratedRenderTexture : public Component {
    DESCRIBED(GeneratedRenderTexture, Component)
public:
    enum class BitDepth { ZERO = 0, SIXTEEN = 16, TWENTYFOUR = 24, THIRTYTWO = 32 };

    GeneratedRenderTexture();
    ~GeneratedRenderTexture() override;

    static GeneratedRenderTexture* Instance() { return _instance.Get(); }
    // What images should show behind everything; none where the game has no such picture.
    static RenderTexture* GameBackground();

    RenderTexture* RTexture() const { return _rTexture.get(); }
    bool IsGameBackground() const { return _isGameBackground; }
    // A screen that is wider than the art shows less of its height.
    float GetCameraOrthographicSize(Vector2 targetAssetDimensions, float defaultOrthographicSize) const;

protected:
    void OnCreated() override;

private:
    Vector2Int SizeFor(Vector2 screen) const;

    static inline InstanceSlot<GeneratedRenderTexture> _instance;

    bool _useNativeScreenRes = true;
    Vector2Int _targetAssetDimensions{1736, 2894}, _defaultRenderTextureDimensions{2048, 2048};
    BitDepth _stencilDepth = BitDepth::ZERO; // flat pictures need none
    bool _isGameBackground = true;
    std::unique_ptr<RenderTexture> _rTexture;
    float _screenAspectRatio = 1;
};

// Shows that picture in the raw image on its object.
class SetRawImageAreaRenderTexture : public Component {
    DESCRIBED(SetRawImageAreaRenderTexture, Component)
protected:
    void OnCreated() override;
};

// Lets a camera draw into a picture of the screen's size, which it owns.
class ResizeRenderTexture : public Component {
    DESCRIBED(ResizeRenderTexture, Component)
public:
    ResizeRenderTexture();
    ~ResizeRenderTexture() override;

protected:
    void OnCreated() override;

private:
    Ref<Camera> _camera;
    std::unique_ptr<RenderTexture> _renderTexture;
};

}

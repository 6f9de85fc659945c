#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Camera;
class RawImage;
class RenderTexture;
}

namespace Common {

// Shows on a canvas what a camera sees in the world, for instance particles. It owns the picture between the
// two.
class RenderParticlesEffect : public Component {
    DESCRIBED(RenderParticlesEffect, Component)
public:
    RenderParticlesEffect();
    ~RenderParticlesEffect() override;

protected:
    void OnCreated() override;

private:
    Ref<Camera> _particlesCamera; // that of its own object unless another is named
    int _width = 256, _height = 256;
    Ref<RawImage> _targetImage;
    std::unique_ptr<RenderTexture> _texture;
};

}

/*
 * Joins a camera to a raw image through a texture that this component creates and owns. The camera
 * draws into the texture and the image shows the same one, so nothing is copied between them.
 */
#include "common/Spare/Parts/RenderParticlesEffect.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/UI/RawImage.h"
#include "engine/View/Camera.h"
#include "engine/View/RenderTexture.h"

namespace Common {

RenderParticlesEffect::RenderParticlesEffect() = default;
// Defined here because the header only declares RenderTexture, and unique_ptr needs the whole type
// to delete it.
RenderParticlesEffect::~RenderParticlesEffect() = default;

void RenderParticlesEffect::OnCreated() {
    if (_particlesCamera == nullptr) _particlesCamera = GetComponent<Camera>();
    if (_particlesCamera == nullptr || _targetImage == nullptr) {
        Log::Error("RenderParticlesEffect needs a camera and a raw image: " + Owner().Path());
        // Without both ends no texture is made, and camera and image stay as they were.
        return;
    }
    _texture = std::make_unique<RenderTexture>(_width, _height);
    _particlesCamera->SetTarget(_texture.get());
    _targetImage->SetTexture(_texture.get());
}

DESCRIBE(RenderParticlesEffect) {
    Field<&Self::_particlesCamera>();
    Field<&Self::_width>();
    Field<&Self::_height>();
    Field<&Self::_targetImage>();
}

}

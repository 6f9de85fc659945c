/*
 * Makes the off-screen pictures that cameras draw into and images show. One component becomes the
 * shared instance, stays across scenes and sizes its picture once from the screen's shape. Raw
 * images fetch that picture through GameBackground() as they are created, so it has to exist by
 * then. ResizeRenderTexture stands apart: it makes a picture of its own and hands it to its
 * camera.
 */
#include "common/ScreenFit/GeneratedRenderTexture.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/MathValues.h"
#include "engine/Text/Format.h"
#include "engine/UI/RawImage.h"
#include "engine/View/Camera.h"
#include "engine/View/RenderTexture.h"
#include "engine/View/Screen.h"

namespace Common {

// Defined here because the header only declares RenderTexture, and unique_ptr needs the full type
// to delete one.
GeneratedRenderTexture::GeneratedRenderTexture() = default;
GeneratedRenderTexture::~GeneratedRenderTexture() = default;

void GeneratedRenderTexture::OnCreated() {
    if (!_instance.TakeOrDestroy(*this)) return;
    Owner().KeepAcrossScenes();
    // SizeFor divides by this ratio, so it has to be set first.
    _screenAspectRatio = Screen::Size().x / Screen::Size().y;
    const Vector2Int size = _useNativeScreenRes ? SizeFor(Screen::Size()) : _defaultRenderTextureDimensions;
    _rTexture = std::make_unique<RenderTexture>(size.x, size.y);
    Log::Info(
        Format("<color=silver>[GeneratedRenderTexture]</color> Width: {0}, Height: {1}", size.x, size.y));
}

// Keeps the screen's ratio and caps one side at the art's. With art of 1736x2894, a 1440x3200
// screen gives 1302x2894, a wider 2048x2732 one gives 1736x2316, and 1080x1920 stays as it is.
Vector2Int GeneratedRenderTexture::SizeFor(Vector2 screen) const {
    const auto [artWidth, artHeight] = _targetAssetDimensions;
    const auto whole = [](float value) { return int(std::nearbyint(value)); };
    if (float(artWidth) / float(artHeight) >= _screenAspectRatio && float(artHeight) < screen.y)
        return {whole(_screenAspectRatio * float(artHeight)), artHeight};
    if (float(artWidth) < screen.x) return {artWidth, whole(float(artWidth) / _screenAspectRatio)};
    return {whole(screen.x), whole(screen.y)};
}

RenderTexture* GeneratedRenderTexture::GameBackground() {
    return Instance() != nullptr && Instance()->IsGameBackground() ? Instance()->RTexture() : nullptr;
}

// On a 2048x2732 screen, a 1736x2894 target turns a size of 10 into about 8; narrower screens keep
// the default.
float GeneratedRenderTexture::GetCameraOrthographicSize(Vector2 targetAssetDimensions,
                                                        float defaultOrthographicSize) const {
    return std::min(targetAssetDimensions.x / targetAssetDimensions.y / _screenAspectRatio, 1.0f) *
           defaultOrthographicSize;
}

void SetRawImageAreaRenderTexture::OnCreated() {
    RenderTexture* picture = GeneratedRenderTexture::GameBackground();
    if (picture == nullptr) return;
    RawImage& image = *GetComponent<RawImage>();
    image.SetTexture(picture);
    image.SetEnabled(true);
}

ResizeRenderTexture::ResizeRenderTexture() = default;
ResizeRenderTexture::~ResizeRenderTexture() = default;

void ResizeRenderTexture::OnCreated() {
    _renderTexture = std::make_unique<RenderTexture>(int(Screen::Size().x), int(Screen::Size().y));
    _camera->SetTarget(_renderTexture.get());
}

DESCRIBE(GeneratedRenderTexture) {
    Field<&Self::_useNativeScreenRes>();
    Field<&Self::_targetAssetDimensions>();
    Field<&Self::_defaultRenderTextureDimensions>();
    Field<&Self::_stencilDepth>();
    Field<&Self::_isGameBackground>();
}
DESCRIBE(SetRawImageAreaRenderTexture) {}
DESCRIBE(ResizeRenderTexture) {
    Field<&Self::_camera>();
}

}

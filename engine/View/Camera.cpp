/*
 * Lists the enabled cameras in drawing order and converts places between the world, pixels and
 * shares of the picture. The scale comes from the height alone and holds for both axes, so a wider
 * picture shows more of the world. Neither _size nor the height and width of the picture may be 0,
 * since the conversions divide by them.
 */
#include "engine/View/Camera.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/View/RenderTexture.h"
#include "engine/View/Screen.h"

namespace Engine {

static AppStatic<std::vector<Camera*>> cameras;

void Camera::OnEnabled() {
    cameras->push_back(this);
}
void Camera::OnDisabled() {
    std::erase(*cameras, this);
}

const std::vector<Camera*>& Camera::All() {
    const auto before = [](const Camera* a, const Camera* b) { return a->_depth < b->_depth; };
    // SetDepth doesn't touch the list, so the order is checked at each call. Cameras of equal
    // depth keep the order they had. The caller gets the list itself: enabling or disabling a
    // camera during a walk over it would upset the walk.
    if (!std::is_sorted(cameras->begin(), cameras->end(), before))
        std::stable_sort(cameras->begin(), cameras->end(), before);
    return *cameras;
}

Camera* Camera::Main() {
    for (Camera* camera : All()) {
        if (camera->Owner().Tag() == "MainCamera") return camera;
    }
    return cameras->empty() ? nullptr : cameras->front();
}

RenderTexture* Camera::Target() const {
    return _target;
}
void Camera::SetTarget(RenderTexture* target) {
    _target = target;
}

Vector2 Camera::PixelSize() const {
    return _target != nullptr ? Vector2(float(_target->Width()), float(_target->Height())) : Screen::Size();
}

Vector3 Camera::WorldToScreen(Vector3 world) const {
    const Vector3 local = Owner().Rotation().Inverse() * (world - Owner().Position());
    const Vector2 pixels = PixelSize();
    // With a size of 960 and 1920 pixels of height the scale is 1: a point 100 to the right of the
    // camera lies at 640 in a picture 1080 wide.
    const float scale = pixels.y / (2 * _size);
    return {local.x * scale + pixels.x / 2, local.y * scale + pixels.y / 2, local.z};
}

Vector3 Camera::ScreenToWorld(Vector3 screen) const {
    const Vector2 pixels = PixelSize();
    const float scale = 2 * _size / pixels.y;
    return Owner().Position() + Owner().Rotation() * Vector3((screen.x - pixels.x / 2) * scale,
                                                             (screen.y - pixels.y / 2) * scale, screen.z);
}

Vector3 Camera::WorldToViewport(Vector3 world) const {
    const Vector2 pixels = PixelSize();
    const Vector3 screen = WorldToScreen(world);
    return {screen.x / pixels.x, screen.y / pixels.y, screen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 viewport) const {
    const Vector2 pixels = PixelSize();
    return ScreenToWorld({viewport.x * pixels.x, viewport.y * pixels.y, viewport.z});
}

Rect Camera::WorldView() const {
    const Vector2 pixels = PixelSize();
    // A size of 960 in a picture of 1080 by 1920 gives a width of 1080. The camera's rotation is
    // not counted in.
    const float width = 2 * _size * pixels.x / pixels.y;
    const Vector3 middle = Owner().Position();
    return {middle.x - width / 2, middle.y - _size, width, 2 * _size};
}

DESCRIBE(Camera) {
    Field<&Self::_size>("size");
    Field<&Self::_depth>("depth");
    Field<&Self::_layerMask>("layerMask");
    Field<&Self::_clearsColor>("clearsColor");
    Field<&Self::_background>("background");
    Field<&Self::_target>("target").isHidden = true;
}

}

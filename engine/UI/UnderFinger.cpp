#include "engine/UI/UnderFinger.h"

#include "engine/Core/AppStatic.h"
#include "engine/Input/Input.h"
#include "engine/Scene/SceneObject.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerEvents.h"
#include "engine/View/Camera.h"

namespace Engine {

namespace {

struct Finger {
    Touch touch;
    bool isOnWorld;
    Ref<SceneObject> object;
};

AppStatic<std::vector<Finger>> fingers;

}

SceneObject* UnderFinger::At(Vector2 screen) {
    const std::vector<Canvas*> canvases = Canvas::InDrawOrder();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        if (SceneObject* object = (*canvas)->TouchedAt(PointerEvents::ToWorld((*canvas)->Owner(), screen)))
            return object;
    }
    return nullptr;
}

void UnderFinger::Look() {
    fingers->clear();
    for (const Touch& touch : Input::Touches()) {
        SceneObject* object = At(touch.position);
        fingers->push_back({touch, object == nullptr, object});
    }
}

std::optional<Vector2> UnderFinger::InWorld(const Camera& camera) {
    if (fingers->empty() || !fingers->front().isOnWorld) return std::nullopt;
    return camera.ScreenToWorld(fingers->front().touch.position);
}

bool UnderFinger::WentDownOn(const SceneObject* object) {
    return std::ranges::any_of(*fingers, [object](const Finger& finger) {
        if (finger.touch.phase != TouchPhase::Began) return false;
        if (object == nullptr) return finger.isOnWorld;
        return finger.object != nullptr && finger.object->IsChildOf(*object);
    });
}

}

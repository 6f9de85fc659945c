#pragma once
#include "common/Namespaces.h"
#include "engine/Physics/HitShape.h"

namespace Engine {
class Camera;
}

namespace Common {

// What a game mode asks about the first finger (or the mouse) and what lies under it.
class InputFrameworkUtils {
public:
    // Where it is in the world that this camera shows; far away while nothing touches the screen.
    static Vector2 MousePosition2D(const Camera& camera);
    static bool DidTap(); // went down in this step

    // Every T whose hit shape lies there, the nearest to the viewer first.
    template <class T>
    static std::vector<T*> GetPickObjects(const Camera& camera, uint32_t layerMask) {
        std::vector<T*> picked;
        for (const HitShape* shape : ShapesUnderPointer(camera, layerMask)) {
            if (T* found = shape->GetComponent<T>()) picked.push_back(found);
        }
        return picked;
    }
    // None when what is nearest is no T.
    template <class T>
    static T* GetPickTopmostObject(const Camera& camera, uint32_t layerMask) {
        const std::vector<HitShape*> shapes = ShapesUnderPointer(camera, layerMask);
        return shapes.empty() ? nullptr : shapes.front()->GetComponent<T>();
    }

private:
    static std::vector<HitShape*> ShapesUnderPointer(const Camera& camera, uint32_t layerMask);
};

}

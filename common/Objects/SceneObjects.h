#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/SceneObject.h"

namespace Common {

// The direct children that are switched on themselves, whether or not their parents are.
inline std::vector<SceneObject*> GetActiveChildren(const SceneObject& object) {
    std::vector<SceneObject*> children = object.Children();
    std::erase_if(children, [](const SceneObject* child) { return !child->ActiveSelf(); });
    return children;
}
inline int GetActiveChildCount(const SceneObject& object) {
    return int(GetActiveChildren(object).size());
}

// Mirrored rectangles count, too; those that only touch don't.
bool WorldSpaceOverlaps(const UIRect& a, const UIRect& b);

}

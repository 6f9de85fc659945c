#pragma once
#include "common/Namespaces.h"

namespace Engine {
class SceneObject;
class ScrollView;
}

namespace Common {

// Brings a row into the middle of a list that scrolls up and down, as far as the list's ends allow.
class ScrollTargets {
public:
    // The content's anchored height at which it lies there. The list is laid out and stopped first.
    static float PlaceFor(ScrollView& list, const SceneObject& row);
    static void JumpTo(ScrollView& list, const SceneObject& row);
    // To the top instead, where what follows the row matters more than the row.
    static void JumpToTop(ScrollView& list, const SceneObject& row);
};

}

#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {
class Text;
}

namespace Snorb {

// The parts of a shop item that stand for one subtype of payout.
struct SubtypeSceneObjectList {
    RECORD(SubtypeSceneObjectList)
    std::string Subtype;
    Ref<Text> QuantityText;
    std::vector<Ref<SceneObject>> SceneObjects;
};

}

#include "app/Shop/SubtypeSceneObjectList.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

DESCRIBE(SubtypeSceneObjectList) {
    Field("Subtype", &Self::Subtype);
    Field("QuantityText", &Self::QuantityText);
    Field("SceneObjects", &Self::SceneObjects);
}

}

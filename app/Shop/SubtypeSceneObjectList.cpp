/*
 * Makes the fields of SubtypeSceneObjectList known to the description system.
 */
#include "app/Shop/SubtypeSceneObjectList.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

DESCRIBE(SubtypeSceneObjectList) {
    Field<&Self::Subtype>();
    Field<&Self::QuantityText>();
    Field<&Self::SceneObjects>();
}

}

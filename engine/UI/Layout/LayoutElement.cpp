/*
 * Gives the element's four private fields the names they are described by, without the underscore.
 */
#include "engine/UI/Layout/LayoutElement.h"

#include "engine/Core/Describe.h"

namespace Engine {

DESCRIBE(LayoutElement) {
    Field<&Self::_minimum>("min");
    Field<&Self::_preferred>("preferred");
    Field<&Self::_flexible>("flexible");
    Field<&Self::_ignore>("ignore");
}

}

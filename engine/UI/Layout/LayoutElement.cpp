#include "engine/UI/Layout/LayoutElement.h"

#include "engine/Core/Describe.h"

namespace Engine {

DESCRIBE(LayoutElement) {
    Field("min", &Self::_minimum);
    Field("preferred", &Self::_preferred);
    Field("flexible", &Self::_flexible);
    Field("ignore", &Self::_ignore);
}

}

/*
 * Describes a graphic that has no fields of its own.
 */
#include "engine/UI/TouchArea.h"

#include "engine/Core/Describe.h"

namespace Engine {

DESCRIBE(TouchArea) {}

}

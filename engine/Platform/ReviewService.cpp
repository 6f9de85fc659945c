/*
 * Describes the review service to the engine, without any fields.
 */
#include "engine/Platform/ReviewService.h"

#include "engine/Core/Describe.h"

namespace Engine {

DESCRIBE(ReviewService) {}

}

#include "common/Loading/Meta.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(Meta) {}

}

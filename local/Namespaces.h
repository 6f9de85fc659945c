#pragma once
#include "common/Namespaces.h"

namespace Local {
using namespace Engine;
using namespace Common;
}

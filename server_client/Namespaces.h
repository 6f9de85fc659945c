#pragma once
#include "common/Namespaces.h"

namespace QuorNakama {
using namespace Engine;
using namespace Common;
}
namespace Snorb {
using namespace QuorNakama;
}

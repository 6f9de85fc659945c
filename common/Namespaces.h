#pragma once

namespace Engine {}

// The kit speaks of the engine's classes without naming it; the board and the game also of the kit's.
namespace Common {
using namespace Engine;
}
namespace Match3 {
using namespace Engine;
using namespace Common;
}
namespace Snorb {
using namespace Engine;
using namespace Common;
using namespace Match3;
}

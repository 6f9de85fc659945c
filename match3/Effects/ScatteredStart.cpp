#include "match3/Effects/ScatteredStart.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorTable.h"
#include "engine/Core/Describe.h"

namespace Match3 {

void ScatteredStart::OnStarted() {
    Animator* animator = GetComponent<Animator>();
    // Steps of the golden ratio lie as far apart as can be.
    const double share = double(Id() & 0xFFFF) * 0.6180339887;
    animator->Play(animator->Table()->states.front().name, float(share - std::floor(share)));
}

DESCRIBE(ScatteredStart) {}

}

#pragma once
#include "engine/Tasks/Routine.h"

namespace Engine {

// Whoever may stop all of its routines at once: a component's id, never used again. 0 is nobody.
using RoutineOwner = std::uint64_t;

// All routines that run. The frame loop calls the two phases; components start and stop.
class Routines {
public:
    // Runs it to its first wait before it returns.
    static RoutineHandle Start(RoutineOwner owner, Routine routine);
    static void StopAll(RoutineOwner owner);

    // Phase 3 of a step: waits for frames, times and conditions, in the order in which the routines were started.
    static void RunFrame();
    // Phase 7: waits for the end of the frame, in the order in which they began.
    static void RunEndOfFrame();
};

}

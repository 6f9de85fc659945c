#pragma once
#include "engine/Tasks/Routine.h"

namespace Engine {

// Whoever may stop all of its routines at once: a component's id, never used again. 0 is nobody.
using RoutineOwner = std::uint64_t;

// All routines that run. The frame loop calls the two phases; components start and stop.
// Within a phase routines go on in the order in which they were started.
class Routines {
public:
    // Runs it to its first wait before it returns.
    static RoutineHandle Start(RoutineOwner owner, Routine routine);
    static void StopAll(RoutineOwner owner);

    // Phase 3 of a step: waits for frames, times and conditions.
    static void RunFrame();
    // Phase 7: waits for the end of the frame.
    static void RunEndOfFrame();
};

}

#pragma once

namespace Engine {

// The frame loop's part in the life of tasks.
class Tasks {
public:
    // Phase 1 of a step, after the clock has advanced: whoever waits for a worker, a delay or the next frame
    // goes on.
    static void RunFinished();
};

}

/*
 * Drives one routine together with those it awaits, as a chain of frames linked by _caller.
 * Continue resumes the innermost frame until a wait begins, the chain is used up or the run is
 * stopped. ReturnToCaller takes a finished frame off the chain and passes its exception outwards,
 * while IsDue tells the frame loop whether a wait is over.
 */
#include "engine/Core/Log.h"
#include "engine/Tasks/Scheduler.h"
#include "engine/Time/Clock.h"

namespace Engine {

RoutineRun::RoutineRun(Routine::Frame frame) : id(Scheduler::NewId()), innermost(frame) {
    frame.promise()._run = this;
}

RoutineRun::~RoutineRun() {
    // From the inside out, like returning: an inner frame may refer to its caller's locals.
    while (innermost) {
        const Routine::Frame frame = innermost;
        // Read before destroy, since the promise lives inside the frame.
        innermost = frame.promise()._caller;
        frame.destroy();
    }
}

void EndRoutineRun::operator()(RoutineRun* run) const {
    // A frame cannot be freed while its code is on the stack, so Continue deletes the run once
    // that code has suspended.
    if (run->isRunning)
        run->isStopped = true;
    else
        delete run;
}

RoutineRun::Result RoutineRun::Continue(std::exception_ptr* byHand) {
    // A routine that leads back to its own run changes nothing here.
    if (isRunning) return Result::Waits;
    isRunning = true;
    const bool isAsked = wait.what == Wait::For::Completion || (wait.what == Wait::For::Condition && !byHand);
    if (!isAsked || HoldsCondition()) {
        wait = {};
        while (innermost && !isStopped && wait.what == Wait::For::Nothing) {
            innermost.resume();
            if (innermost.done()) ReturnToCaller(byHand);
        }
    }
    isRunning = false;
    if (isStopped) {
        delete this;
        return Result::Stopped;
    }
    return innermost ? Result::Waits : Result::Ended;
}

bool RoutineRun::HoldsCondition() {
    try {
        return wait.condition();
    } catch (...) {
        // The exception comes out of the routine's own co_await, so the routine must be resumed as
        // if the condition held.
        innermost.promise()._awaitedError = std::current_exception();
        return true;
    }
}

void RoutineRun::ReturnToCaller(std::exception_ptr* byHand) {
    const Routine::Frame ended = innermost;
    std::exception_ptr error = std::move(ended.promise()._error);
    innermost = ended.promise()._caller;
    // Destructors of locals may stop this run, so isStopped is read only afterwards.
    ended.destroy();
    if (!error) return;
    // In a stopped run the caller will never go on to hear of it.
    if (innermost && !isStopped)
        innermost.promise()._awaitedError = std::move(error);
    else if (byHand)
        *byHand = std::move(error);
    else
        Log::Exception("A routine ended with an exception: " + Describe(error));
}

bool RoutineRun::IsDue() const {
    const bool isLaterStep = step < Clock::Steps();
    switch (wait.what) {
    case Wait::For::Frame:
        return isLaterStep;
    case Wait::For::GameTime:
        return isLaterStep && Clock::GameSeconds() + TimeTolerance >= until;
    case Wait::For::RealTime:
        return isLaterStep && Clock::RealSeconds() + TimeTolerance >= until;
    case Wait::For::Condition:
        // Continue asks the condition itself and resumes nothing while it is false.
        return true;
    default:
        // Completion is served by Scheduler::Drain and EndOfFrame by RunEndOfFrame.
        return false;
    }
}

}

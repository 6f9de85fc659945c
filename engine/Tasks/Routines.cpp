/*
 * Starts, stops and advances the routines kept in the Scheduler's maps. Start registers a run and
 * takes it to its first wait; after that the two frame phases continue it when its wait is over.
 * Both phases first drain the queue of those whose awaited work has ended.
 */
#include "engine/Tasks/Routines.h"

#include "engine/Tasks/Scheduler.h"

namespace Engine {

RoutineHandle Routines::Start(RoutineOwner owner, Routine routine) {
    RoutineRunPointer run = routine.TakeRun();
    if (!run) return {};
    RoutineRun& started = *run;
    const std::uint64_t id = started.id;
    started.owner = owner;
    // Registered before it first runs, so that its own code can already find or stop it.
    Scheduler::Now().runs.emplace(id, std::move(run));
    if (owner != 0) Scheduler::Now().owned.emplace(owner, id);
    Scheduler::Continue(started);
    return RoutineHandle(id);
}

void Routines::StopAll(RoutineOwner owner) {
    if (owner == 0) return;
    // Looked up anew each time: what is freed may stop or start others.
    while (true) {
        // Ids begin at 1, so this finds the owner's lowest entry.
        const auto next = Scheduler::Now().owned.lower_bound({owner, 0});
        if (next == Scheduler::Now().owned.end() || next->first != owner) return;
        Scheduler::Remove(next->second);
    }
}

void Routines::RunFrame() {
    Scheduler::Drain();
    if (Scheduler::Now().runs.empty()) return;
    // If the last id is 7, a run created during the loop gets at least 8 and is left for the next
    // frame.
    const std::uint64_t last = Scheduler::Now().runs.rbegin()->first;
    for (auto run = Scheduler::Now().runs.begin();
         run != Scheduler::Now().runs.end() && run->first <= last;) {
        if (!run->second->IsDue()) {
            ++run;
            continue;
        }
        // Any routine may be gone after this, the next one too.
        const std::uint64_t id = run->first;
        Scheduler::Continue(*run->second);
        run = Scheduler::Now().runs.upper_bound(id);
    }
}

void Routines::RunEndOfFrame() {
    Scheduler::Drain();
    // Waits that begin during this loop go into the emptied list, for the next call.
    for (const std::uint64_t id : std::exchange(Scheduler::Now().endOfFrame, {})) {
        const auto run = Scheduler::Now().runs.find(id);
        if (run == Scheduler::Now().runs.end() || run->second->wait.what != Wait::For::EndOfFrame) continue;
        Scheduler::Continue(*run->second);
    }
}

}

/*
 * Moves its object along a curve in a set or computed time: Init lays the path and starts the
 * clock, OnFrame follows it and reports the arrival once.
 */
#include "common/Flights/FlyToUISimple.h"

#include "common/Flights/FlightUnit.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Common {

void FlyToUISimple::SetParams(float dipAmount, float moveSpeed, float runTime) {
    _dipAmount = dipAmount;
    _moveSpeed = moveSpeed;
    _runTime = runTime;
}

void FlyToUISimple::Init(SceneObject& destination, std::function<void()> completion, bool calcRuntime) {
    _completion = std::move(completion);
    const float unit = FlightUnit(Owner());
    const Vector3 start = Owner().Position(), end = destination.Position();
    _path.emplace(start, Vector3((start.x + end.x) / 2, start.y - _dipAmount * unit, (start.z + end.z) / 2),
                  end);
    // Who is there already arrives in the next frame: somebody waits for it.
    if (calcRuntime)
        _runTime = std::max(Distance(start, end) / (_moveSpeed * unit), float(Clock::StepSeconds()));
    // Without a run time the completion is not called either, since OnFrame returns at once while
    // the clock stands still.
    _runTime > 0 ? _clock.Start(_runTime) : _clock.Stop();
}

void FlyToUISimple::OnFrame() {
    if (!_clock.IsRunning()) return;
    Owner().SetPosition(_path->GetPosition(_clock.Step()));
    if (_clock.IsRunning()) return;
    // The member is emptied before the call, so a completion that calls Init again for the next
    // flight does not lose the new callback.
    if (const auto completion = std::exchange(_completion, nullptr)) completion();
}

DESCRIBE(FlyToUISimple) {
    Field<&Self::_dipAmount>();
    Field<&Self::_moveSpeed>();
    Field<&Self::_runTime>();
}

}

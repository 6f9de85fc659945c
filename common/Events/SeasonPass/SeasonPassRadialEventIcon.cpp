/*
 * Shows the season pass as an icon with a progress ring and a badge. After a level, the worth of
 * its result flies to the icon, then the ring fills, then the badge is refreshed. Organizer and
 * saved progress are read anew at each of these stages, so the icon keeps no count of its own.
 */
#include "common/Events/Screens/RadialEventIcon.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "engine/Core/Describe.h"

namespace Common {

// Its ring shows the step or the looping step in progress, its badge all that can be claimed. It can still be pressed
// when the pass has expired.
class SeasonPassRadialEventIcon : public BaseRadialEventIcon<SeasonPassEventOrganizer> {
    DESCRIBED(SeasonPassRadialEventIcon, RadialEventIcon)

public:
    void UpdateNotifiers() override {
        RadialEventIcon::UpdateNotifiers();
        // The qualified name matters: a plain call would reach the override below, which calls
        // UpdateNotifiers again, and the two would never end.
        if (Organizer() != nullptr && Organizer()->IsExpired()) RadialEventIcon::ShowExpiredState();
    }
    void ShowExpiredState() override { UpdateNotifiers(); }

protected:
    void SetUpIconInternal() override {
        const SeasonPassEventOrganizer& pass = *GetEventOrganizer();
        _flyingItemActiveLimit = pass.EventData().FlyingItemActiveLimit();
        // With looping steps the ring has no last round, so its limit is the largest int; without
        // them it ends at the final step.
        SetUpRing(pass.EventData().GetIconLocation(), 0,
                  pass.EventData().LoopingEventSteps().empty() ? pass.GetFinalEventStepIndex() : INT32_MAX);
    }

    Routine RunUpdateProgress(std::string, LevelProgress level) override {
        const SeasonPassEventOrganizer* pass = GetEventOrganizer();
        // Each flying item carries the multiplier. A worth of 30 at a multiplier of 3 sends 10
        // items worth 3 each. Without an organizer or a level result nothing flies.
        if (const int worth = pass != nullptr && level ? pass->CalcLastGameProgressForGoal(*level) : 0;
            worth > 0)
            co_await FlyItems(worth / pass->MultiplierOf(*level), pass->MultiplierOf(*level));
        // Asked for again because the pass may have gone or expired while the items flew.
        pass = GetEventOrganizer();
        if (pass != nullptr && !pass->CeaseIconCollecting()) co_await FillRing();
        UpdateNotifiers();
    }

    // The ring goes round once for each step, and on for each looping one.
    void UpdateRadialProgressTracker(bool setImmediate) override {
        const SeasonPassEventOrganizer& pass = *GetEventOrganizer();
        const SeasonPassEventSaveData& record = pass.Progress();
        if (record.IsInLoopingRewards && !record.LoopingGoalProgress.empty()) {
            const size_t index = size_t(record.LoopIndex);
            // Each unclaimed loop reward counts as one more round. With 30 steps completed and 2
            // rewards waiting, the ring stands at 32.
            return _radialProgressTracker->SetProgressMeter(
                record.LoopingGoalProgress[index].StepGoal,
                pass.EventData().LoopingEventSteps()[index].Goal(),
                pass.GetCurrentStepIndex() + record.LoopRewardsToClaim, setImmediate);
        }
        // After the last step the current index is one too high: with steps 0 to 29 all completed
        // it is 30, and is held at 29 to stay within the records.
        const int step = std::min(pass.GetCurrentStepIndex(), pass.GetFinalEventStepIndex());
        _radialProgressTracker->SetProgressMeter(record.EventGoalProgress[size_t(step)].StepGoal,
                                                 pass.EventData().SeasonPassEventSteps()[size_t(step)].Goal(),
                                                 step, setImmediate);
    }

    void SetIcon(int) override {}
    int RewardsWaiting() const override {
        return GetEventOrganizer() != nullptr ? GetEventOrganizer()->Progress().CountRewardsToClaim() : 0;
    }
};

DESCRIBE(SeasonPassRadialEventIcon) {}

}

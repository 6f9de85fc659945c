#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "engine/Time/DateTime.h"

namespace Engine {
class Button;
}

namespace Common {

struct EventRewardParameter;

// The kit's own advert breaks, for a game that wants them driven by the AdbreakRemoteConfig: after streaks and long
// pauses, with caps on what they pay. This game has its own (AdBreakService).
class AdbreakHandler : public SceneSingleton<AdbreakHandler> {
    DESCRIBED(AdbreakHandler, SceneSingleton<AdbreakHandler>)
public:
    enum class PlacementType { Winstreak, Losestreak, SessionResume };
    using Action = std::function<void()>;

    // The action runs after the advert, or at once when no break is due.
    void OnWin(int winStreak, Action onComplete);
    void OnLose(int loseStreak, Action onComplete);
    virtual void SessionResumed(DateTime minimizedAt); // in local time

    void SaveEarnedRewardForCurrentTest(PlacementType placement, int amount);

protected:
    void OnStarted() override;

    // A subclass pays CurrentReward here.
    virtual void OnAdBreakComplete(const std::string& adUnitId, bool wasWatched) = 0;
    virtual void ShowSeasonPassPopup() = 0;
    // The icon is to fill its parent.
    virtual void ShowRewardIcon(const EventRewardParameter& reward, SceneObject& parent) = 0;

    virtual void ShowAdBreakPopup(PlacementType placement, Action onComplete);
    virtual bool ShouldShowSessionResumeAdBreak(TimeSpan away);
    virtual bool ShouldShowWinstreakAdBreak(int winStreak);
    virtual bool ShouldShowLoseStreakAdBreak(int loseStreak);
    virtual bool GlobalAdbreakChecks();
    virtual bool HasHitRewardLimit(PlacementType placement);
    virtual bool ShouldShowAdBreakTimeCheck();

    PlacementType CurrentPlacement() const { return _placement; }
    const EventRewardParameter* CurrentReward() const;

    Ref<SceneObject> _background, _panel, _rewardIconParent;
    Ref<Button> _watchButton, _seasonPassButton;

private:
    bool HasHitOverallLimit();
    void Watch();
    void Complete(const std::string& adUnitId, bool wasWatched);
    void SetShown(bool isShown);

    PlacementType _placement = PlacementType::Winstreak;
    Action _onComplete;
    RoutineHandle _autoWatch;
};

}

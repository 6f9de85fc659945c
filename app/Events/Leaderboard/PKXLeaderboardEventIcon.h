#pragma once
#include "common/Events/Leaderboard/LeaderboardEventScreens.h"

namespace Snorb {

// Takes the bar's place when the steps are done: the player's rank and score, each with a badge when it has changed
// since he saw it last, and what the first place wins.
class PKXLeaderboardEventIcon : public LeaderboardEventIcon {
    DESCRIBED(PKXLeaderboardEventIcon, LeaderboardEventIcon)

public:
    static constexpr std::string_view PreviousRankKey = "PREVIOUS_RANK_KEY",
                                      PreviousScoreKey = "PREVIOUS_SCORE_KEY";

    void OpenEventDialogOnButtonPress() override;

protected:
    void SetUpIconInternal() override;
    Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) override;

private:
    const LeaderboardInfo* OwnEntry() const; // on the board as it was last seen
    void UpdateScore();
    Routine RefreshScore();
    bool ShowStanding();

    Ref<Text> _rankText, _PkxScoreText;
    Ref<SceneObject> _rankBadge, _scoreBadge;
    std::vector<Ref<SceneObject>> _rewardParents;
    Ref<SceneObject> eventProgressIcon, flyToTarget;
    RoutineHandle _refresh;
};

// In an event's dialog: shows what the first place wins, and leads to the leaderboard, or before that is
// reached to its prizes. It is hidden where there is no leaderboard, or no prize.
class EventLeaderboardButton : public Component {
    DESCRIBED(EventLeaderboardButton, Component)

public:
    void OnClick();

protected:
    void OnStarted() override;

private:
    bool LeaderboardUnlocked() const;
    void OpenLeaderboardDialog() const;

    std::vector<Ref<SceneObject>> _rewardParents;
    std::string _eventID;
};

}

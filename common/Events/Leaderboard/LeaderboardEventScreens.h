#pragma once
#include "common/Events/Screens/BaseEventDialog.h"
#include "common/Events/Screens/BaseEventIcon.h"

namespace Common {

class AnimatedNumberCounter;
class EventLeaderboardMode;
struct LeaderboardInfo;

// Shows the player's score on an event's leaderboard, and a badge when his rank has changed.
class LeaderboardEventIcon : public BaseEventIcon {
    DESCRIBED(LeaderboardEventIcon, BaseEventIcon)

public:
    void OpenEventDialogOnButtonPress() override; // the leaderboard's

protected:
    void SetUpIconInternal() override;
    Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) override;
    const EventLeaderboardMode* Mode() const; // none once the event is over

private:
    const LeaderboardInfo* OwnEntry() const;
    Routine FollowBoard();
    Wait UntilAnswered() const;

    Ref<SceneObject> _rankNotifier;
    Ref<Text> _scoreText;
    Ref<AnimatedNumberCounter> _numberCounter;
    int _previousRank = 0, _previousScore = 0;
};

// Tells how an event's leaderboard works.
class LeaderboardInstructionsDialog : public BaseEventDialog {
    DESCRIBED(LeaderboardInstructionsDialog, BaseEventDialog)

public:
    void Initialize(const std::string& count, const std::string& rank);

private:
    Ref<Text> _countText, _rankText;
};

}

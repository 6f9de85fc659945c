#pragma once
#include "common/Events/Leaderboard/EventLeaderboardDialogs.h"
#include "player/Events/EventId.h"

namespace Snorb {

class EventRewardEntry;

// The standings of the current event, with the prizes that EventConfigs names.
class EventLeaderboardDialog : public EventLeaderboardListDialog {
    DESCRIBED(EventLeaderboardDialog, EventLeaderboardListDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    static void DebugPrint(const std::vector<LeaderboardInfo>& entries); // into the log

protected:
    void SetUpRow(EventLeaderboardEntry& row, const LeaderboardInfo& info,
                  EventLeaderboardEntry::Look look) override;
};

// The final standings. The device pays the player's rank, once; with or without a prize the event then ends.
class PKXEventLeaderboardResultDialog : public EventLeaderboardResultsDialog {
    DESCRIBED(PKXEventLeaderboardResultDialog, EventLeaderboardResultsDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void OpenDialog() override;
    void ClaimRewards() override;

protected:
    void SetUpRow(EventLeaderboardEntry& row, const LeaderboardInfo& info,
                  EventLeaderboardEntry::Look look) override;
    bool WinsPrize(int rank) const override;

private:
    EventId Id() const;
    EventRewardList ClaimOwnRewards() const;
};

// Shows the first place's last prize, which is its best, as EventConfigs names it.
class PKXEventLeaderboardStartingDialog : public EventLeaderboardStartingDialog {
    DESCRIBED(PKXEventLeaderboardStartingDialog, EventLeaderboardStartingDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
};

// What each band of ranks will win.
class EventLeaderboardRewardsDialog : public BaseEventDialog {
    DESCRIBED(EventLeaderboardRewardsDialog, BaseEventDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;

private:
    Ref<EventRewardEntry> rewardListItemTemplate;
    Ref<SceneObject> rewardListItemParent;
};

// In a dialog that shows scores: sends the player's when it opens.
class CollectionEventLeaderboardScoreUpdater : public Component {
    DESCRIBED(CollectionEventLeaderboardScoreUpdater, Component)

protected:
    void OnStarted() override;

private:
    std::string _collectionEventId; // empty: the current event
};

}

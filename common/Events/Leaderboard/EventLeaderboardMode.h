#pragma once
#include "common/Cloud/ILeaderboardService.h"
#include "common/Events/Leaderboard/LeaderboardModeRecords.h"
#include "common/Values/Kept.h"

namespace Common {

class BaseEventIcon;
class BaseEventOrganizer;

// The server adds what it is sent to the player's score: whoever sends holds one of these from reading the board to the
// answer.
class ScorePostingLock {
public:
    ScorePostingLock();
    ~ScorePostingLock();
    ScorePostingLock(const ScorePostingLock&) = delete;

    static bool IsHeld();

private:
    std::shared_ptr<int> _holders;
};

// An event's leaderboard: it keeps the player's score on the device, brings the server's board up to it, and in
// the end claims his rank and pays its band once. An organizer owns it.
class EventLeaderboardMode : public Object {
    DESCRIBED(EventLeaderboardMode, Object)

public:
    using Board = ILeaderboardService::Cohort;

    static constexpr std::string_view DEFAULT_LEADERBOARD_ID = "LeaderboardMode_Default";
    static constexpr std::string_view FORMATTED_SAVE_KEY = "{0}_SaveData";
    static constexpr double SecondsBetweenTries = 60; // to reach the server for the results

    // False without a definition or without a server: its owner then does without it.
    bool Load(BaseEventOrganizer& organizer, std::string leaderboardEventId, bool autoJoin);

    // ---- The record
    static std::string DataKeyOf(std::string_view leaderboardEventId); // empty for no id
    std::string GetDataKey() const { return DataKeyOf(_leaderboardEventId); }
    std::optional<LeaderboardModeRunningData> GetRunningData() const; // as it is stored
    const LeaderboardModeRunningData& RunningData() const { return _runningData; }
    std::string GetSaveData() const; // for the server; empty when nothing is stored
    void UpdateSaveData(std::string_view json);
    void Save() const;
    static void DeleteData(std::string_view leaderboardEventId);
    void CompleteEvent() const { DeleteData(_leaderboardEventId); }

    std::string GetLeaderboardID() const;
    int GetTotalScore() const { return _runningData.SaveData.Score; }
    bool IsActivated() const { return _runningData.SaveData.Activated; }
    bool IsCompleted() const { return IsSettled() && _runningData.SaveData.DidClaimRewardsRemote; }
    // The player has had his result, with or without a rank.
    bool IsSettled() const { return _runningData.SaveData.DidClaimRewardsLocal; }

    // ---- The definition
    const std::string& GetStartingDialogKey() const { return Definition().StartingDialogKey; }
    const std::string& GetEventDialogKey() const { return Definition().EventDialogKey; }
    const std::string& GetRewardClaimDialogKey() const { return Definition().RewardClaimDialogKey; }
    const std::string& GetInstructionsDialogKey() const { return Definition().InstructionDialogKey; }
    const std::vector<LeaderboardPrizeEventStepData>& RankBands() const { return Definition().Rewards; }
    int GetRewardTier(int rank) const; // -1 for a rank in no band
    const LeaderboardPrizeEventStepData* GetRankPrizeStep(int rank) const;
    const EventRewardParameter* GetTopPrizeChaseRewardParameter() const;

    // ---- The board
    const Board& BoardData() const { return _boardData; } // as it was last seen
    const LeaderboardInfo* GetUserInfo(std::string_view userId) const;
    static Task<Board> GetBoard(std::string id); // asks the server; none without an answer
    Task<void> Activate();                       // joins it; tried again each time until that has worked
    // What the server could not be told goes with the next points, or at the next start.
    Task<void> UpdateEventProgress(int delta, bool postToLeaderboard);
    Task<void> PopulateEventAsync(); // fetches it, until there is one
    Task<void> UpdateLeaderboardData();
    // The last fetch got no answer, so the board is an earlier one.
    bool IsBoardStale() const { return _isBoardStale; }
    // For who sends a score, under a ScorePostingLock: only a board that was just read tells what is missing there. Who has
    // no place on it gets one, until the event ends. None without an answer.
    Task<Board> JoinedBoard();
    Task<bool> AddToBoard(int points);
    // Whether an update or a fetch is still under way.
    bool IsBusy() const { return ScorePostingLock::IsHeld() || _fetch.IsRunning(); }

    // ---- The end
    // The server is there. Asking may start a look for it.
    bool CanShowResults();
    bool IsPaid() const; // on whichever of the player's computers
    // Whether another computer has paid the prize. There is no result to show then.
    bool SettleIfPaid();
    void WaitForServer(); // a minute, before the results are shown or claimed
    // While the server does not answer, the action is not called; it is asked again a minute later.
    Task<void> ClaimRewards(std::string source, std::string subsource, std::function<void()> onComplete);
    // False where he has not claimed it yet.
    bool AcceptRewards();

    // ---- Screens
    BaseEventIcon* CreateIcon(IconLocation iconLocation, int preferredIconSlot) const;
    void ShowResults();
    void ShowResultsDialog() const { ShowDialog(GetRewardClaimDialogKey()); }
    void ShowStartingDialog() const { ShowDialog(GetStartingDialogKey()); }
    void DoTransition();

protected:
    // The board that a player who begins now is put on.
    virtual std::string FormattedLeaderboardID() const { return Definition().LeaderboardID; }
    const LeaderboardModeCollectionEventData& Definition() const {
        return *_runningData.LeaderboardDefinition;
    }

private:
    bool FindDefinition();
    bool IsToCome(const LeaderboardModeSaveData& record) const;
    bool BelongsOnBoard() const;
    Task<void> Fetch();
    Task<bool> PostMissingScore(); // what the server lacks of the device's
    void TakeBoard(FullLeaderboardData board);
    Task<Board> AskForFinalBoard();
    std::string RankGift() const; // on the prize's receipt
    Task<void> PayRank(FullLeaderboardData board, std::string source, std::string subsource);
    void ShowDialog(const std::string& key) const;
    void Note(std::string_view text) const;

    BaseEventOrganizer* _baseEventOrganizer = nullptr;
    std::string _leaderboardEventId;
    LeaderboardModeRunningData _runningData;
    bool _autoJoin = false, _doingClaim = false, _isClaimed = false, _isBoardStale = false;
    Board _boardData;
    Task<void> _fetch, _connectionCheck;
    double _nextConnectionCheck = 0, _nextClaim = 0;
};

// Players who are far along and those who are not have boards of their own.
class LevelFormattedEventLeaderboardMode : public EventLeaderboardMode {
    DESCRIBED(LevelFormattedEventLeaderboardMode, EventLeaderboardMode)

public:
    static constexpr int LevelDivision = 200;
    static constexpr std::string_view ABOVE_LEVEL_TAG = "up", BELOW_LEVEL_TAG = "down";

protected:
    std::string FormattedLeaderboardID() const override;
};

}

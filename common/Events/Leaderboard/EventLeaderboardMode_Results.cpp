#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Popups/PopupManager.h"
#include "engine/Time/Clock.h"

namespace Common {

using namespace EventBoards;

bool EventLeaderboardMode::CanShowResults() {
    if (PopupManager::Instance()->IsPopupOpen() || Clock::RealSeconds() < _nextClaim) return false;
    if (IsPlacedElsewhere() && !HasMovedForGood()) {
        WaitForServer();
        return false;
    }
    CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    if (cloud == nullptr) return true;
    if (_connectionCheck.IsRunning()) return false;
    if (Clock::RealSeconds() < _nextConnectionCheck) return IsSignedIn();
    _nextConnectionCheck = Clock::RealSeconds() + SecondsBetweenTries;
    _connectionCheck = cloud->RunConnectionCheckAsync(false, this, {}, {}, {}, true);
    return !_connectionCheck.IsRunning() && IsSignedIn();
}

void EventLeaderboardMode::WaitForServer() {
    _nextClaim = Clock::RealSeconds() + SecondsBetweenTries;
}

bool EventLeaderboardMode::IsPaid() const {
    return Receipt::IsKnown(RankGift(_baseEventOrganizer->StartTime()));
}

bool EventLeaderboardMode::SettleIfPaid() {
    if (!IsPaid()) return false;
    _runningData.SaveData.DidClaimRewardsRemote = _isClaimed = true;
    return AcceptRewards();
}

bool EventLeaderboardMode::IsServerAway() const {
    const bool isAsking = _doingClaim || _connectionCheck.IsRunning();
    return !isAsking && (_nextClaim > 0 || (_nextConnectionCheck > 0 && !IsSignedIn()));
}

// None while the server can't be heard: the claim is open then. A board without the player when it has nothing for him.
Task<EventLeaderboardMode::Board> EventLeaderboardMode::AskForFinalBoard(std::string id,
                                                                         std::string seenRank) {
    if (!IsSignedIn()) co_return std::nullopt;
    if (HasMovedForGood()) co_return BoardWithOnly(seenRank, GetTotalScore());
    if (IsPlacedElsewhere()) co_return std::nullopt;
    const Ref<EventLeaderboardMode> self = this;
    // A claim is refused, too, when the answer to an earlier one was lost, on whichever computer. The board still tells
    // the rank, as it does where no answer to this one can be read. Whether the prize was paid the receipt says.
    Board board = co_await NoneIfUnheard(Boards()->ClaimEventLeaderboardAsync(id, {}));
    const bool isClaimed = board.has_value();
    if (self != nullptr && Boards() != nullptr && !isClaimed) board = co_await GetOwnBoard(id);
    if (self == nullptr || !board || (!isClaimed && board->CanClaim)) co_return std::nullopt;
    KeepPlace(board, seenRank);
    co_return board;
}

Task<void> EventLeaderboardMode::ClaimRewards(std::string source, std::string subsource,
                                              std::function<void()> onComplete) {
    if (_doingClaim || Clock::RealSeconds() < _nextClaim) co_return;
    if (_runningData.SaveData.DidClaimRewardsRemote || Boards() == nullptr) {
        _isClaimed = true;
        co_return onComplete();
    }
    Note("Claiming Rewards!");
    const Ref<EventLeaderboardMode> self = this;
    const DateTime runStart = _baseEventOrganizer->StartTime();
    _doingClaim = true;
    Board board = FullLeaderboardData();
    if (IsActivated())
        board = co_await NoneIfUnheard(
            AskForFinalBoard(_runningData.GetLeaderboardID(), _runningData.SaveData.SeenRank));
    if (self == nullptr) co_return;
    _doingClaim = false;
    // The next run has begun meanwhile, here or on another computer, and claims it.
    if (_baseEventOrganizer->CurrentState() == EventState::Ended ||
        _baseEventOrganizer->StartTime() != runStart)
        co_return;
    // Where the rank pays nothing here, the results have paid, and nothing hangs on the server's answer.
    if (!board && !RankBands().empty()) co_return WaitForServer();
    if (board && OwnRank(*board) >= 1) {
        _runningData.SaveData.DidClaimRewardsRemote = true;
        Save();
        if (!IsPaid()) PayRank(*board, runStart, source, subsource);
    }
    _isClaimed = true;
    onComplete();
}

Task<bool> EventLeaderboardMode::ClaimEarlierRun() {
    const Ref<EventLeaderboardMode> self = this;
    if (IsActivated()) co_return true; // and what was left would be that of this run
    const std::string& unclaimed = _runningData.SaveData.UnclaimedLeaderboardID;
    if (!unclaimed.empty() && !_earlierClaim.IsRunning()) _earlierClaim = ClaimUnclaimed();
    if (_earlierClaim.IsRunning()) co_await _earlierClaim;
    co_return self != nullptr ? unclaimed.empty() : false;
}

Task<void> EventLeaderboardMode::ClaimUnclaimed() {
    const Ref<EventLeaderboardMode> self = this;
    LeaderboardModeSaveData& record = _runningData.SaveData;
    const DateTime runStart = EventTime::FromRecord(record.UnclaimedStartTimeUTC);
    Board board;
    if (IsSignedIn() && !record.UnclaimedAs.empty() && record.UnclaimedAs != OwnId()) {
        // Who has moved to another server may never come back: he has the place at which he was last seen.
        board = BoardWithOnly(record.UnclaimedRank, 0);
        co_await NextFrame(); // the next run is just beginning
    } else {
        board = co_await NoneIfUnheard(AskForFinalBoard(record.UnclaimedLeaderboardID, record.UnclaimedRank));
    }
    if (self == nullptr || !board) co_return;
    record.UnclaimedLeaderboardID.clear();
    record.UnclaimedStartTimeUTC.clear();
    record.UnclaimedRank.clear();
    record.UnclaimedAs.clear();
    Save();
    if (GetRankPrizeStep(OwnRank(*board)) == nullptr || Receipt::IsKnown(RankGift(runStart))) co_return;
    PayRank(*board, runStart, "eventLeaderboard", _baseEventOrganizer->EventID());
    _baseEventOrganizer->UpdateEventProgress_Manual();
}

std::string EventLeaderboardMode::RankGift(DateTime runStart) const {
    return Format("EventRank_{0}_{1}", _baseEventOrganizer->EventID(), runStart.UnixSeconds());
}

Task<void> EventLeaderboardMode::PayRank(FullLeaderboardData board, DateTime runStart, std::string source,
                                         std::string subsource) {
    const int rank = OwnRank(board);
    AnalyticsManager::Instance()->SendLeaderboardEventComplete(
        _baseEventOrganizer->EventID(),
        Format("cohorts{0}_max{1}_tier{2}", board.CohortSize, board.MaxCohortSize, GetRewardTier(rank)),
        ToText(rank));
    const LeaderboardPrizeEventStepData* band = GetRankPrizeStep(rank);
    if (band == nullptr) co_return;
    if (band->ChestType != ChestRewardType::None) {
        _baseEventOrganizer->RewardPresentationType = EventRewardPresentationType::DIALOG_CHEST;
        _baseEventOrganizer->RewardChestType = band->ChestType;
    }
    _baseEventOrganizer->AddRewardsForPresentation(band->StepRewards);
    {
        const Receipt receipt(RankGift(runStart));
        for (const EventRewardParameter& reward : band->StepRewards)
            GiveReward::Give(
                reward, reward.EventReward == EventRewardType::IdleSkin ? "eventLeaderboardReward" : source,
                subsource, "");
    }
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        co_await cloud->SaveDataByRewardType(band->StepRewards, true, false, true);
}

bool EventLeaderboardMode::AcceptRewards() {
    if (!std::exchange(_isClaimed, false)) return false;
    _runningData.SaveData.DidClaimRewardsLocal = true;
    Save();
    return true;
}

}

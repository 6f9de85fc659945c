/*
 * Settles a finished leaderboard: fetches the final board, pays the band that the player's rank
 * falls in and records that this is done. ClaimRewards is the way in; it waits for
 * AskForFinalBoard, hands the board to PayRank and sets _isClaimed, which AcceptRewards later uses
 * up when the player has taken his result. The receipt named by RankGift tells a paid run from an
 * unpaid one. When the server isn't heard, _nextClaim holds back both the next claim and the
 * showing of results.
 */
#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/GiveReward.h"
#include "engine/Time/Clock.h"

namespace Common {

using namespace EventBoards;

bool EventLeaderboardMode::CanShowResults() {
    if (Clock::RealSeconds() < _nextClaim) return false;
    CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    if (cloud == nullptr) return true;
    if (_connectionCheck.IsRunning()) return false;
    // Until the next check is due the sign-in state alone answers, so frequent calls start no more
    // than one check per SecondsBetweenTries.
    if (Clock::RealSeconds() < _nextConnectionCheck) return IsSignedIn();
    _nextConnectionCheck = Clock::RealSeconds() + SecondsBetweenTries;
    _connectionCheck = cloud->RunConnectionCheckAsync(false, this, {}, {}, {}, true);
    return !_connectionCheck.IsRunning() && IsSignedIn();
}

void EventLeaderboardMode::WaitForServer() {
    _nextClaim = Clock::RealSeconds() + SecondsBetweenTries;
}

bool EventLeaderboardMode::IsPaid() const {
    return Receipt::IsKnown(RankGift());
}

// The receipt can be known while the save record lacks the claim. Both flags are set first, so
// that AcceptRewards finds _isClaimed true, saves and returns true.
bool EventLeaderboardMode::SettleIfPaid() {
    if (!IsPaid()) return false;
    _runningData.SaveData.DidClaimRewardsRemote = _isClaimed = true;
    return AcceptRewards();
}

// None while the server can't be heard: the claim is open then. A board without the player when it has nothing for him.
Task<EventLeaderboardMode::Board> EventLeaderboardMode::AskForFinalBoard() {
    if (!IsSignedIn()) co_return std::nullopt;
    const Ref<EventLeaderboardMode> self = this;
    const std::string id = GetLeaderboardID();
    // A prize is claimed once, but the board goes on to tell the rank. Whether the prize was paid the receipt says.
    Board board = co_await NoneIfUnheard(Boards()->ClaimEventLeaderboardAsync(id, {}));
    const bool isClaimed = board.has_value();
    // A claim without an answer is followed by a plain read of the board. If that still says
    // CanClaim, the prize is open and the result is None, so that the claim is tried again.
    if (self != nullptr && Boards() != nullptr && !isClaimed) board = co_await GetBoard(id);
    if (self == nullptr || !board || (!isClaimed && board->CanClaim)) co_return std::nullopt;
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
    // Set before the wait, so that a second call made meanwhile returns at once.
    _doingClaim = true;
    Board board = FullLeaderboardData();
    if (IsActivated()) board = co_await NoneIfUnheard(AskForFinalBoard());
    // The mode may be gone after the wait, so no member is touched before this check.
    if (self == nullptr) co_return;
    _doingClaim = false;
    // Without prizes for ranks, nothing hangs on the server's answer.
    if (!board && !RankBands().empty()) co_return WaitForServer();
    if (board && OwnRank(*board) >= 1) {
        _runningData.SaveData.DidClaimRewardsRemote = true;
        Save();
        if (!IsPaid()) PayRank(*board, source, subsource);
    }
    _isClaimed = true;
    onComplete();
}

std::string EventLeaderboardMode::RankGift() const {
    // The start time gives each run of an event its own receipt: event "Race" started at
    // 1700000000 yields "EventRank_Race_1700000000".
    return Format("EventRank_{0}_{1}", _baseEventOrganizer->EventID(),
                  _baseEventOrganizer->StartTime().UnixSeconds());
}

Task<void> EventLeaderboardMode::PayRank(FullLeaderboardData board, std::string source,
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
        // The inner block closes the receipt once the gifts are given and before the coroutine can
        // suspend in the cloud save below.
        const Receipt receipt(RankGift());
        for (const EventRewardParameter& reward : band->StepRewards)
            GiveReward::Give(
                reward, reward.EventReward == EventRewardType::IdleSkin ? "eventLeaderboardReward" : source,
                subsource, "");
    }
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        co_await cloud->SaveDataByRewardType(band->StepRewards, true, false, true);
}

bool EventLeaderboardMode::AcceptRewards() {
    // The exchange lets one claim be accepted once; a second call finds false and saves nothing.
    if (!std::exchange(_isClaimed, false)) return false;
    _runningData.SaveData.DidClaimRewardsLocal = true;
    Save();
    return true;
}

}

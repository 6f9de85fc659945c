/*
 * Finds players on an event's board and gets the player a place in a cohort. The lookups take a
 * board that may be empty and answer null or 0 then. Join rolls for a cohort, and if none is given
 * it claims the earlier prize and rolls once more.
 */
#include "common/Events/Leaderboard/EventBoards.h"

#include "common/Cloud/CloudServiceHandler.h"

namespace Common::EventBoards {

ILeaderboardService* Boards() {
    const CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    return cloud != nullptr ? cloud->LeaderboardService() : nullptr;
}

bool IsSignedIn() {
    CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    return cloud != nullptr && !cloud->GetUserId().empty();
}

const LeaderboardInfo* EntryOf(const Board& board, std::string_view userId) {
    if (!board) return nullptr;
    const auto found = std::ranges::find(board->Entries, userId, &LeaderboardInfo::UserId);
    // The pointer leads into the board's own entries, so it holds only as long as they do.
    return found != board->Entries.end() ? &*found : nullptr;
}

const LeaderboardInfo* OwnEntry(const Board& board) {
    return CloudServiceHandler::Instance() != nullptr ? EntryOf(board, CloudServiceHandler::OwnId())
                                                      : nullptr;
}

int OwnRank(const Board& board) {
    const LeaderboardInfo* own = OwnEntry(board);
    return own != nullptr ? own->GetRankAsNumber() : 0;
}

Task<Board> NoneIfUnheard(Task<Board> request) {
    try {
        co_return co_await request;
    } catch (const std::exception& error) {
        Log::Warning(Format("The event leaderboard was not heard: {0}", error.what()));
        co_return std::nullopt;
    }
}

static Task<Board> Roll(std::string id) {
    if (Boards() == nullptr) co_return std::nullopt;
    co_return co_await Boards()->RollEventLeaderboardAsync(id, {});
}

Task<Board> Join(std::string id) {
    if (Board board = co_await Roll(id)) co_return board;
    Log::Warning("Failed to re-roll cohort, trying to claim previous leaderboard reward");
    // A claim that throws ends as none here, so the second roll is tried whatever the claim
    // brought. An exception from either roll does reach the caller.
    if (Boards() == nullptr || !co_await NoneIfUnheard(Boards()->ClaimEventLeaderboardAsync(id, {})))
        Log::Warning("Failed to claim previous leaderboard reward");
    co_return co_await Roll(id);
}

}

#pragma once
#include "common/Cloud/ILeaderboardService.h"

// What an event's leaderboard asks of the server, and reads from the boards that it gets.
namespace Common::EventBoards {

using Board = ILeaderboardService::Cohort;

ILeaderboardService* Boards(); // none without a server
// That the server answers is not enough: it tells of boards only to players, and one who was offline signs in later.
bool IsSignedIn();

const LeaderboardInfo* EntryOf(const Board& board, std::string_view userId);
const LeaderboardInfo* OwnEntry(const Board& board);
int OwnRank(const Board& board); // 0 for none

// The service answers none to a refusal, but throws where the answer is lost or can't be read.
Task<Board> NoneIfUnheard(Task<Board> request);
// A place in a cohort. The server gives none while the prize of an earlier one is unclaimed.
Task<Board> Join(std::string id);

}

/*
 * Reads and writes score boards on the server. Calls that reach it first pass Begin, which checks
 * the id and the state of the client and has the session refreshed; those for event boards get the
 * kit through BeginWithKit. Global boards are asked of the client directly and become rows in
 * RowOf, while event boards come from the kit and become a cohort in CohortOf. An empty optional
 * stands for a board that could not be had, and the methods differ in which errors they pass on to
 * the caller.
 */
#include "server_client/Handler/NakamaLeaderboardManager.h"

#include "common/Cloud/WireText.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "server_client/Handler/MetaKitManager.h"
#include "server_client/Handler/NakamaHandler.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

namespace {

using Manager = NakamaLeaderboardManager;

constexpr ServerLog serverLog{Manager::LOG_CODE};
constexpr size_t MostRows = 200; // of a cohort, and the player's own; nobody reads more
// The flags add up to 1 + 2 + 4 + 8 = 15; event boards also need the kit, which makes 31.
constexpr int ForGlobalBoards = Manager::HAS_PROGRESSION_HANDLER | Manager::HAS_INTERNET |
                                Manager::IS_DATA_MANAGER_LOADED | Manager::HAS_NAKAMA_CONNECTION;

// Global rows and event entries both take their names from here, so a change of the limit reaches
// both.
std::string Shown(const std::string& name) {
    constexpr int MostLetters = 15;
    return TextUtility::ShownName(name, MostLetters);
}

// The rank is a separate argument because a list of friends is numbered afresh, while the global
// list keeps the rank in the record.
LeaderboardInfo RowOf(const LeaderboardRecord& record, int64_t rank) {
    return {std::to_string(rank), Shown(record.Username), record.OwnerId, std::to_string(record.Score)};
}

// A missing board stays an empty optional, which callers can tell from a board without entries.
// CohortSize is the server's count and can be larger than the number of entries kept here.
Manager::Cohort CohortOf(const MetaKitSystems::Board& board) {
    if (!board) return std::nullopt;
    FullLeaderboardData cohort{
        .CohortSize = board->Count, .MaxCohortSize = board->MaxCount, .CanClaim = board->CanClaim};
    const std::string ownId = NakamaHandler::Instance()->GetUserId();
    for (const EventLeaderboard::Score& score : board->Scores) {
        // Past the limit only the player's own row is still taken. Of 250 scores with the player's
        // at place 230, the first 200 and that one are kept, 201 in all; if the player is among
        // the first 200, it stays at 200.
        if (cohort.Entries.size() >= MostRows && score.Id != ownId) continue;
        cohort.Entries.push_back(
            {std::to_string(score.Rank), Shown(score.Username), score.Id, std::to_string(score.Value)});
    }
    return cohort;
}

}

// Gathers the flags that hold now and looks for a wanted one that is missing. With mask 15 and
// present 7, the remainder is 8, the connection flag, so the answer is false. A mask of 0 is
// always met.
bool NakamaLeaderboardManager::CompareSetupStatus(int mask) {
    int present = HAS_PROGRESSION_HANDLER;
    if (NakamaHandler* handler = NakamaHandler::Instance()) {
        if (handler->OnlineStatus() == CloudServiceHandler::OnlineState::ONLINE) present |= HAS_INTERNET;
        if (handler->CloudIOService()->IsLoaded()) present |= IS_DATA_MANAGER_LOADED;
        if (handler->Connection().IsSignedIn()) present |= HAS_NAKAMA_CONNECTION;
    }
    if (MetaKitManager::Instance() != nullptr && MetaKitManager::Instance()->MetaKitSystem())
        present |= HAS_METAKIT;
    return (mask & ~present) == 0;
}

// Whether the server may be asked for this board.
Task<bool> NakamaLeaderboardManager::Begin(std::string id, int mask, bool notesId) {
    if (id.starts_with("LeaderboardMode_")) {
        Log::Error("Leaderboard RPC call aborted, parameter '" + id +
                   "' is (leaderboardMode) collection event id instead of expected Nakama leaderboardId");
        co_return false;
    }
    if (notesId) Log::Info("LeaderboardId param " + id);
    // Must come before the refresh: the masks used here include HAS_INTERNET, which is set only if
    // a handler exists, and the next line uses the handler without a check.
    if (!CompareSetupStatus(mask)) co_return false;
    // The callers await this outside their try blocks, so an error thrown by the refresh reaches
    // whoever asked for the board.
    co_await NakamaHandler::Instance()->HandleRefreshExpirationAsync();
    co_return true;
}

// Answers null when Begin refuses, so callers must test the pointer before use. The kit is fetched
// after the refresh, and the shared pointer keeps it alive while a caller awaits its answer.
Task<std::shared_ptr<MetaKitSystems>> NakamaLeaderboardManager::BeginWithKit(std::string id) {
    if (!co_await Begin(std::move(id), ForGlobalBoards | HAS_METAKIT)) co_return nullptr;
    co_return MetaKitManager::Instance()->MetaKitSystem();
}

Task<void> NakamaLeaderboardManager::UpdateLeaderboardAsync(std::string id, int64_t score) {
    // NO_OVERRIDE leaves the operator with which the board was set up in force.
    return UpdateLeaderboardAsync(std::move(id), score, LeaderboardOperator::NO_OVERRIDE);
}

Task<void> NakamaLeaderboardManager::UpdateLeaderboardAsync(std::string id, int64_t score,
                                                            LeaderboardOperator how) {
    if (!co_await Begin(id, ForGlobalBoards)) co_return;
    const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
    const auto record =
        co_await connection.Client()->WriteLeaderboardRecord(connection.Session, id, score, how);
    // Logs the record the server sent back, which need not hold the score that was just sent.
    serverLog.Info(Format("Updating leaderboard record {0} with score {1} and username of {2}",
                          record.LeaderboardId, record.Score, record.Username));
}

// An empty optional means the board could not be asked or the request failed; an empty vector
// means it answered without rows. With onlyFriends the board is asked for the records of named
// owners, otherwise for its top rows.
Task<std::optional<std::vector<LeaderboardInfo>>>
NakamaLeaderboardManager::GetLeaderboardAsync(std::string leaderboardId, int fetchLimit, bool onlyFriends,
                                              CancelToken token) {
    if (!co_await Begin(leaderboardId, ForGlobalBoards, false)) co_return std::nullopt;
    const char* scope = onlyFriends ? "friends" : "global";
    try {
        // Client and session are copied, so both requests use the same pair even if the connection
        // is replaced between them.
        const auto client = NakamaHandler::SignedInConnection().Client();
        const SessionPointer session = NakamaHandler::SignedInConnection().Session;
        std::vector<std::string> owners;
        if (onlyFriends) {
            const auto friends =
                co_await client->ListMutualFriends(session, fetchLimit, {.canceller = token});
            for (const ServerUser& user : friends) owners.push_back(user.Id);
            // The player is not among their own friends and has to be added to appear in the list.
            owners.push_back(session->UserId());
        }
        LeaderboardRecordList list = co_await client->ListLeaderboardRecords(
            session, leaderboardId, owners, fetchLimit, {.canceller = token});

        std::vector<LeaderboardInfo> rows;
        if (onlyFriends) {
            // Friends are put in the order of their global ranks and then numbered from 1: ranks
            // 340, 7 and 12 become 7, 12, 340 and are shown as 1, 2, 3.
            std::ranges::stable_sort(list.OwnerRecords, {}, &LeaderboardRecord::Rank);
            for (const LeaderboardRecord& record : list.OwnerRecords)
                rows.push_back(RowOf(record, std::ssize(rows) + 1));
        } else {
            // Not every server heeds the limit.
            list.Records.resize(std::min(list.Records.size(), size_t(fetchLimit)));
            for (const LeaderboardRecord& record : list.Records) rows.push_back(RowOf(record, record.Rank));
        }
        co_return rows;
    } catch (const TaskCancelled& error) {
        serverLog.Error(Format("Task Canceled for showing {0} leaderboards: {1}", scope, error.what()));
        // Passed on, so that the caller can tell a cancelled request from a failed one.
        throw;
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error showing {0} leaderboards: {1}", scope, error.what()));
        co_return std::nullopt;
    }
}

// Asks for the part of the board around the player and picks out their row. A player without a
// record gets the same empty optional as a failed request.
Task<std::optional<LeaderboardInfo>>
NakamaLeaderboardManager::GetUserLeaderboardInfoAsync(std::string leaderboardId, CancelToken token) {
    if (!co_await Begin(leaderboardId, ForGlobalBoards)) co_return std::nullopt;
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        const std::string userId = connection.Session->UserId();
        const LeaderboardRecordList list = co_await connection.Client()->ListLeaderboardRecordsAroundOwner(
            connection.Session, leaderboardId, userId, 1, {.canceller = token});
        // Searched by owner rather than taking the first row, so another player's record is not
        // returned as the player's own.
        const auto own = std::ranges::find(list.Records, userId, &LeaderboardRecord::OwnerId);
        if (own != list.Records.end()) co_return RowOf(*own, own->Rank);
    } catch (const TaskCancelled& error) {
        serverLog.Error(Format("Task Canceled for showing {0} for user: {1}", leaderboardId, error.what()));
        throw;
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error showing {0} for user: {1}", leaderboardId, error.what()));
    }
    co_return std::nullopt;
}

Task<Manager::Cohort> NakamaLeaderboardManager::RollEventLeaderboardAsync(std::string leaderboardId,
                                                                          CancelToken token) {
    // Kept outside the try block, so errors from the refresh are not logged as a failed roll.
    const auto kit = co_await BeginWithKit(leaderboardId);
    try {
        if (kit) co_return CohortOf(co_await kit->RollEventLeaderboard(leaderboardId, token));
    } catch (const ServerRefusal& refusal) {
        serverLog.Error(Format(
            "Leaderboard id '{0}': Could not Roll Leaderboard Records. ApiResponseException Message: {1}",
            leaderboardId, refusal.FullText()));
    } catch (const std::exception& error) {
        serverLog.Error(Format("Could not Roll Leaderboard Records. Exception Message: {0}", error.what()));
    }
    co_return std::nullopt;
}

// The common read behind GetEventLeaderboardAsync and CanClaimEventLeaderboardAsync. Errors from
// the kit are logged and end as no board.
Task<MetaKitSystems::Board> NakamaLeaderboardManager::GetBoard(std::string id, CancelToken token) {
    const auto kit = co_await BeginWithKit(id);
    try {
        if (kit) co_return co_await kit->GetEventLeaderboard(id, token);
    } catch (const ServerRefusal& refusal) {
        serverLog.Error("Could not Get Leaderboard Records. ApiResponseException Message: " +
                        refusal.FullText());
    } catch (const std::exception& error) {
        serverLog.Error(Format("Could not Get Leaderboard Records. Exception Message: {0}", error.what()));
    }
    co_return std::nullopt;
}

Task<Manager::Cohort> NakamaLeaderboardManager::GetEventLeaderboardAsync(std::string leaderboardId,
                                                                         CancelToken token) {
    co_return CohortOf(co_await GetBoard(std::move(leaderboardId), token));
}

Task<bool> NakamaLeaderboardManager::CanClaimEventLeaderboardAsync(std::string leaderboardId,
                                                                   CancelToken token) {
    const MetaKitSystems::Board board = co_await GetBoard(std::move(leaderboardId), token);
    // No board counts as nothing to claim, so a failed read also answers false.
    co_return board && board->CanClaim;
}

// Only refusals by the server are caught; a cancellation or another error goes to the caller.
Task<Manager::Cohort> NakamaLeaderboardManager::ClaimEventLeaderboardAsync(std::string leaderboardId,
                                                                           CancelToken token) {
    const auto kit = co_await BeginWithKit(leaderboardId);
    try {
        if (kit) co_return CohortOf(co_await kit->ClaimEventLeaderboard(leaderboardId, token));
    } catch (const ServerRefusal& refusal) {
        serverLog.Warning("Could not Claim Event Leaderboard Rewards. Message: " + refusal.FullText());
        // A status of 400 ends as an empty optional, one of 503 is thrown, so the caller does not
        // take an unknown outcome for a refused claim.
        if (refusal.StatusCode >= 500) throw; // the server has failed, perhaps after it had carried it out
    }
    co_return std::nullopt;
}

// Posts the score and, if the refusal shows that the board is not open to the player and autoJoin
// is set, rolls the board and posts once more.
Task<Manager::Cohort> NakamaLeaderboardManager::UpdateEventLeaderboardAsync(std::string leaderboardId,
                                                                            int64_t score, int64_t subscore,
                                                                            std::string, CancelToken token,
                                                                            bool autoJoin) {
    const auto kit = co_await BeginWithKit(leaderboardId);
    if (kit == nullptr) co_return std::nullopt;
    serverLog.Info(Format("Posting score to leaderboard {0} of {1}", leaderboardId, score));
    try {
        co_return CohortOf(co_await kit->UpdateEventLeaderboard(leaderboardId, score, subscore, token));
    } catch (const ServerRefusal& refusal) {
        const bool isInactive = refusal.GrpcStatusCode == Wire::InvalidArgument;
        const bool isNotJoined = refusal.GrpcStatusCode == Wire::FailedPrecondition;
        // The text is searched as well, so a refusal with some other code that says "Must Join
        // first" also counts as closed.
        const bool isClosed = isInactive || isNotJoined || ContainsIgnoreCase(refusal.what(), "join");
        // Three ways out: a refusal for another reason is thrown whatever autoJoin says, a closed
        // board without autoJoin gives an empty optional, and a closed board with autoJoin goes on
        // to the roll.
        if (!autoJoin || !isClosed) {
            serverLog.Error("Could not Update Event Leaderboard. Message: " + refusal.FullText());
            if (!isClosed) throw; // it may take the score the next time
            co_return std::nullopt;
        }
        serverLog.Info(
            Format("Could not Update Event Leaderboard {0} because it was not active [{1}] or not joined "
                   "[{2}]. Attempt new roll, then updating again",
                   leaderboardId, isInactive, isNotJoined));
    }
    // Stands after the handler because C++ does not allow co_await inside a catch block. The
    // caller's token is not handed on, and the result is not looked at: the second post shows
    // whether the roll helped.
    co_await RollEventLeaderboardAsync(leaderboardId, {});
    try {
        co_return CohortOf(co_await kit->UpdateEventLeaderboard(leaderboardId, score, subscore, token));
    } catch (const ServerRefusal& refusal) {
        serverLog.Error(Format("Leaderboard id '{0}': Even after trying to roll, still could not Update "
                               "Event Leaderboard. Message: {1}",
                               leaderboardId, refusal.FullText()));
        // There is no third attempt, so a board that still refuses cannot keep this in a loop.
        co_return std::nullopt;
    }
}

DESCRIBE(NakamaLeaderboardManager) {}

}

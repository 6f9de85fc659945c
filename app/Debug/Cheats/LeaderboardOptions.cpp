#include "app/Debug/Cheats/LeaderboardOptions.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/ILeaderboardService.h"

namespace Snorb {

namespace {

ILeaderboardService* Boards() {
    const CloudServiceHandler* server = CloudServiceHandler::Instance();
    return server != nullptr ? server->LeaderboardService() : nullptr;
}

void LogEntries(const std::vector<LeaderboardInfo>& entries) {
    for (const LeaderboardInfo& entry : entries) {
        Log::Info(Format("Rank: {0}, Score: {1}, Name: {2}, ID: {3}", entry.Rank, entry.Score, entry.Username,
                         entry.UserId));
    }
}

void LogFinished(std::string_view what, const std::string& id, const ILeaderboardService::Cohort& response) {
    Log::Info(Format("Finished event {0}, ID='{1}', response='{2}'", std::string(what), id,
                     response ? response->ToString() : ""));
}

}

LeaderboardOptions::LeaderboardOptions() : OptionContainer("Leaderboard") {
    Action("Global list", [] { (void)GetGlobalList("global_leaderboard"); });
    Action("Global score 100", [] { (void)GlobalSubmitScore("global_leaderboard", 100); });
    Action("Win streak list", [] { (void)GetGlobalList("global_win_streak_leaderboard"); });
    Action("Win streak score 100", [] { (void)GlobalSubmitScore("global_win_streak_leaderboard", 100); });
}

Task<void> LeaderboardOptions::GetGlobalList(std::string id) {
    if (Boards() == nullptr) co_return;
    const auto entries = co_await Boards()->GetLeaderboardAsync(id, 100, false, {});
    Log::Info(Format("Finished leader board fetch, ID='{0}', entries count='{1}'", id,
                     entries ? std::to_string(entries->size()) : ""));
    if (entries) LogEntries(*entries);
}

Task<void> LeaderboardOptions::GlobalSubmitScore(std::string id, int score) {
    if (Boards() == nullptr) co_return;
    Log::Info(Format("Trying to submit score to leaderboard, ID='{0}', score='{1}'", id, score));
    co_await Boards()->UpdateLeaderboardAsync(id, score);
    Log::Info(Format("Finished leader board submit score, ID='{0}', score='{1}'", id, score));
}

Task<void> LeaderboardOptions::EventList(std::string id) {
    if (Boards() == nullptr) co_return;
    const auto response = co_await Boards()->GetEventLeaderboardAsync(id, {});
    LogFinished("leader board fetch", id, response);
    if (response) LogEntries(response->Entries);
}

Task<void> LeaderboardOptions::EventPlus(std::string id, int score) {
    if (Boards() == nullptr) co_return;
    auto response = co_await Boards()->UpdateEventLeaderboardAsync(id, score, 0, "", {}, false);
    if (!response && Boards() != nullptr) {
        Log::Info("Failed to submit event leaderboard score, re-rolling cohort");
        (void)EventRoll(id);
        Log::Info("Re-rolled cohort, trying to submit score again");
        response = co_await Boards()->UpdateEventLeaderboardAsync(id, score, 0, "", {}, false);
    }
    LogFinished("leaderboard submit score", id, response);
}

Task<void> LeaderboardOptions::EventClaim(std::string id) {
    if (Boards() == nullptr) co_return;
    const auto response = co_await Boards()->ClaimEventLeaderboardAsync(id, {});
    response ? LogFinished("leaderboard claim", id, response)
             : Log::Info("Failed claim event leaderboard, id=" + id);
}

Task<void> LeaderboardOptions::EventRoll(std::string id) {
    if (Boards() == nullptr) co_return;
    const auto response = co_await Boards()->RollEventLeaderboardAsync(id, {});
    LogFinished("leaderboard rolling", id, response);
}

}

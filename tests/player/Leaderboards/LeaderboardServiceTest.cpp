/*
 * Tests the leaderboards from their configuration to the rows on the screen. The tests on Boards
 * use the service or a single row alone and set the clock and the configuration themselves. Those
 * on BoardsInTheGame run the whole game, where Play takes a script of taps, waits and
 * expectations, and steps give requests the time to finish. In both, a row is filled again and
 * again through SetEntry, so it must not keep what the entry before it has shown.
 */
#include "player/Leaderboards/LeaderboardService.h"

#include "app/Leaderboards/GlobalLeaderboardEntry.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Values/Lists.h"
#include "engine/UI/Text.h"
#include "player/Events/EventHelper.h"
#include "player/Events/EventLeaderboardRewards.h"
#include "player/Profile/ProfileService.h"
#include "player/Rewards/AdminService.h"
#include "tests/app/GameFixture.h"
#include "tests/player/Save/PlayerFixture.h"

namespace Snorb {

using Boards = PlayerFixture;
using BoardsInTheGame = GameFixture;

TEST_F(Boards, TheFirstBoardThatRunsCounts) {
    const auto board = [](const char* id, const char* type, const char* start, const char* end) {
        // The doubled braces are how Format writes a single one, so that the JSON keeps its own.
        return Format(
            R"({{"nakamaLeaderboardId":"{0}","leaderboardType":"{1}","startTime":"{2}","endTime":"{3}"}})",
            id, type, start, end);
    };
    const char *early = "01.01.2026 00:00:00", *now = "11.01.2026 00:00:00", *late = "01.02.2026 00:00:00",
               *later = "01.03.2026 00:00:00";
    // The clock stands exactly at "now". Of two running boards the first in the list wins, even
    // though b started earlier. A board still counts at the very moment it starts and at the very
    // moment it ends, and one that is yet to start gives none.
    const std::pair<std::string, const char*> cases[] = {
        {board("a", "SquadPoints", now, late) + "," + board("b", "SquadPoints", early, late), "a"},
        {board("a", "SquadPoints", early, now), "a"},
        {board("a", "SquadPoints", late, later), ""}};
    for (const auto& [list, expected] : cases) {
        Restart();
        const LogCapture log;
        Clock::DriveBySteps(DateTime(2026, 1, 11));
        // The configuration has to be in place before Initialize, which looks for the boards in
        // it.
        RemoteConfiguration::Apply(Json::Parse(R"({"Snorb-Leaderboards":{"leaderboards":[)" + list + "]}}"));
        auto& service = Service<LeaderboardService>();
        service.Initialize();
        // Without an active board an empty configuration stands in, and its id is the empty text
        // that the third case expects.
        EXPECT_EQ(service.TryGetActiveLeaderboard(LeaderboardType::SquadPoints)
                      .value_or(LeaderboardRemoteConfig())
                      .nakamaLeaderboardId,
                  expected);
    }
}

TEST_F(Boards, NoBoardsIsAnAnswerThatHoldsForHalfAnHour) {
    auto& service = Service<LeaderboardService>();
    RemoteConfiguration::Apply(Json::Parse(R"({"Snorb-Leaderboards":{}})"));
    service.Initialize();
    // This configuration would lead to a board, as the end of the test shows. Loading it at once
    // must still keep the earlier answer.
    RemoteConfiguration::Apply(Json::Parse("{}"));
    service.LoadFromRemote();
    EXPECT_EQ(service.State(), LeaderboardServiceState::NoLeaderboards);
    // One second more than the half hour, so that the next load really asks again.
    Clock::Pass(TimeSpan(0, 30, 1));
    service.LoadFromRemote();
    EXPECT_EQ(service.State(), LeaderboardServiceState::LeaderboardFound);
}

TEST_F(Boards, ARowCapsWhatIsTooLongAndDoubtsWhatIsNoRank) {
    const LogCapture log;
    auto& row = *Instantiate(*Assets::Template<GlobalLeaderboardEntry>("Examples/GlobalRow"));
    // A hidden label is reported as "medal", since the row hides the number where a medal takes
    // its place.
    const auto shown = [&](std::string_view part) {
        const SceneObject& label = *row.Owner().FindChild(part);
        return label.ActiveSelf() ? label.GetComponent<Text>()->GetText() : "medal";
    };
    const std::array<std::string, 4> cases[] = {{"2", "99999", "medal", "99999"},
                                                {"4", "100000", "4", "99999+"},
                                                {"123456", "1", "99999+", "1"},
                                                {"x", "5", "?", "????"}};
    // Up to 99999 a number is shown in full; 100000 becomes "99999+", for ranks as well as for
    // scores. A rank that is no number makes the score doubtful too, even a readable one like 5.
    // Going from rank 2 to rank 4 also shows that the hidden label comes back.
    for (const auto& [rank, score, rankShown, scoreShown] : cases) {
        row.SetEntry({.Rank = rank, .Score = score}, "Pim", nullptr, false, nullptr);
        EXPECT_EQ(shown("Rank"), rankShown);
        EXPECT_EQ(shown("Score/Amount"), scoreShown);
    }
}

TEST_F(BoardsInTheGame, AnEventsRowShowsItsRankAndItsPrize) {
    EnterMenu(game, 5);
    game.Allow("[EventLeaderboardEntry]");
    auto& row = *Instantiate(*Assets::Template<EventLeaderboardEntry>("Events/Dialogs/PlainRow"));
    const auto part = [&](std::string_view name) { return row.Owner().FindChild(name); };
    // The order matters: "0" and "x" are no ranks and leave the text of the entry before them, so
    // 22nd and 111th appear twice. 12 and 111 take "th" in spite of their last digits, while 22
    // takes "nd".
    const std::pair<std::string, std::string> ranks[] = {{"1", "1st"},  {"12", "12th"},   {"22", "22nd"},
                                                         {"0", "22nd"}, {"111", "111th"}, {"x", "111th"}};
    for (const auto& [rank, shown] : ranks) {
        row.SetEntry({.Rank = rank, .Score = "5"}, {});
        EXPECT_EQ(part("Rank")->GetComponent<Text>()->GetText(), shown);
        EXPECT_EQ(part("Sparkles")->ActiveSelf(), rank == "1");
        EXPECT_FALSE(part("Medal")->ActiveSelf()) << "no medal without a prize";
    }

    // The idle skin comes first in the list, yet the icon checked below must show the coins.
    EventRewardList rewards(2);
    rewards[0].EventReward = EventRewardType::IdleSkin;
    rewards[1].EventReward = EventRewardType::Coins;
    row.SetEntry({.Rank = "3", .Score = "5"}, {.isUser = true, .rewards = rewards});
    EXPECT_TRUE(part("Medal")->ActiveSelf());
    EXPECT_GT(row.Owner().GetRect()->Size().x, 800);
    const Sprite *own = Assets::Load<Sprite>("UI/CardChosen"), *third = Assets::Load<Sprite>("UI/CardThird");
    // The player's own panel is used for rank 4, but at rank 3 the card for the third place goes
    // before it.
    for (const auto& [rank, ground] : {std::pair("4", own), std::pair("3", third)}) {
        row.SetEntry({.Rank = rank, .Score = "5"},
                     {.isUser = true, .userBackingPanelSprite = own, .rewards = rewards});
        EXPECT_EQ(row.GetComponent<Image>()->GetSprite(), ground) << rank;
    }
    EXPECT_EQ(part("Prize")->GetComponentInChildren<BaseEventRewardIcon>()->RewardParameters().EventReward,
              EventRewardType::Coins);
    EXPECT_FALSE(part("Rays")->ActiveSelf());
    // Only the chest type is new here: it turns on the rays, which were off a moment ago, and
    // gives the row a panel that describes the chest.
    row.SetEntry({.Rank = "3", .Score = "5"}, {.rewards = rewards, .chestRewardType = ChestRewardType::Gold});
    EXPECT_TRUE(part("Rays")->ActiveSelf());
    EXPECT_NE(row.ChestRewardDescriptionPanel(), nullptr);
}

TEST_F(BoardsInTheGame, WhatARankWinsCanBePaid) {
    EnterMenu(game, 40);
    const SnorbEventsRemoteConfig& configs = EventConfigs::GetRemoteConfigs();
    for (const SnorbEventRemoteConfig& event : configs.events) {
        const EventLeaderboardRewardByRank* first = configs.GetRewardsForRank(event.snorbEventId, 1);
        // Stops the test before the pointer is used, should an event have no rewards for rank 1.
        ASSERT_NE(first, nullptr);
        for (const EventRewardParameter& reward : first->Rewards())
            EXPECT_NE(reward.CustomReward, EventLeaderboardRewards::SeasonTrophy) << event.snorbEventId;
    }
}

TEST_F(BoardsInTheGame, TheAnnouncementTeasesFirstAndThenLeadsToTheBoard) {
    // Opens the dialog directly, so that the same announcement can be compared before and after
    // the player has a score.
    const auto announce = [] {
        EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId())
            ->LeaderboardMode()
            ->ShowStartingDialog();
    };
    EnterMenu(game, 40);
    announce();
    game.Expect("LeaderboardStartClone/Go", "OK");
    // There is no score yet, so the dialog must not claim a rank, and its button says just OK.
    EXPECT_FALSE(game.Sees("Own/Rank"));
    // Closes the first dialog, collects points in play and waits for the rank bar, after which the
    // board has a row for the player.
    Play("tap LeaderboardStartClone/Go\nmenu\ncollect 9000\nmenu\nwait RankBar\nsteps 120\nmenu");
    announce();
    Play("expect Own/Rank Rank 1\nexpect Own/Score 9,000");
    // The same button that merely closed the dialog before now opens the board with the player's
    // own row.
    Play("tap LeaderboardStartClone/Go\nwait EventLeaderboard/Own");
}

TEST_F(BoardsInTheGame, SquadPointsReachTheBoardUnlessThePlayerIsBarred) {
    EnterMenu(game);
    Play("steps 200");
    auto& service = Service<LeaderboardService>();
    EXPECT_TRUE(service.TrySubmitSquadPoints(900000));
    // The higher score that follows would replace the first one if it got through, so the list
    // read below tells whether the bar holds.
    Service<AdminService>().IsLeaderboardsDisabled = true;
    EXPECT_FALSE(service.TrySubmitSquadPoints(990000));
    Play("steps 30");
    // The list is not there at once: Result() is looked at only after the steps that follow, and
    // the ASSERT guards against an answer that has not come.
    const auto rows = LeaderboardService::GetList("squad_points", 100, false);
    Play("steps 30");
    ASSERT_TRUE(rows.Result());
    EXPECT_EQ(rows.Result()->front().UserId, ProfileService::OwnPlayerId());
    // Still the first score, so the refused 990000 never reached the board.
    EXPECT_EQ(rows.Result()->front().Score, "900000");
}

}

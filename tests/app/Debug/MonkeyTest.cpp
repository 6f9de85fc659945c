/*
 * Lets an automatic player act on the game and turns the faults it collects into failures. The
 * same books serve all three seeds, so a later run is also checked against what an earlier one
 * left behind.
 */
#include "app/Debug/Players/Monkey.h"

#include "common/Events/EventManager.h"
#include "engine/Scene/World.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using MonkeyTest = GameFixture;

// Some minutes of everything at once. tools/monkey plays for hours.
TEST_F(MonkeyTest, CannotBreakTheGame) {
    Ledger::Books books;
    Play("player 52\npopups");
    for (const uint64_t seed : {1, 2, 3}) {
        Monkey monkey(game, books, seed);
        while (World::StepNumber() < 3 * 3600) monkey.Step();
        for (const std::string& fault : monkey.TakeFaults())
            ADD_FAILURE() << "seed " << seed << ": " << fault;
        // The second plays while the device's clock is two months ahead.
        game.Kill(TimeSpan::FromDays(seed == 1 ? 60 : seed == 2 ? -60 : 0));
    }
}

TEST_F(MonkeyTest, OnlyAPurchaseThatFailedMayMissItsEvent) {
    Ledger::Books books;
    Play("player 52\nmenu");
    Monkey monkey(game, books, 1);
    for (const bool isPaid : {false, true}) {
        // The purchase names an event that does not exist. Only if it was paid does its absence
        // count as a fault.
        EventManager::Instance()->SaveIAPResults("Gone", isPaid, "");
        for (int i = 0; i < 10; i++) monkey.Step();
        EXPECT_EQ(monkey.TakeFaults().size(), isPaid ? 1u : 0u);
    }
    game.Kill();
}

#pragma once
#include "app/Debug/MadeUpPlayer.h"
#include "engine/App/Session.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Journey.h"
#include "engine/Store/ScratchProfile.h"

#include <gtest/gtest.h>

// The whole game on a new profile, as `--headless --seed 1` starts it: at noon on 1 January 2026. No step has run
// yet, so a test may first fill the store, the settings or the content. An error in the log fails the test.
//
//   EnterMenu(game);
//   game.Tap("Play");
//   EXPECT_EQ(Service<InventoryService>().Keys(), 3);
class GameFixture : public testing::Test {
protected:
    // Some lines of a journey.
    void Play(const std::string& lines) { Engine::Journey(lines, "journey").Play(game); }
    template <class T>
    static T& Service() {
        return Engine::Container::App().Get<T>();
    }

    Engine::ScratchProfile profile;
    Engine::Session session{{.profile = profile.Folder(), .headless = true, .seed = Engine::Journey::Seed},
                            "Boot"};
    Engine::Driver game{session};
};

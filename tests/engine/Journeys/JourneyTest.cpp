/*
 * Checks that a journey, a list of commands played line by line, succeeds only where a player
 * could do the same. The fixture puts a small scene into Assets, starts a headless Session on it
 * and gives a Driver to each Journey. Failures arrive as exceptions whose first line names the
 * journey, the line and the command, and Play returns that line.
 */
#include "engine/Journeys/Journey.h"

#include "engine/App/Session.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/Log.h"
#include "engine/Journeys/Driver.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"

#include <gtest/gtest.h>

using namespace Engine;

class Journeys : public testing::Test {
protected:
    Journeys() {
        // Has to come before the session, which opens "Buttons". Cover lies over Under, at the
        // same place and later in the list, and takes its touches.
        Assets::AddFile("scenes/Buttons.json",
                        R"({ "objects": [{ "name": "Screen", "components": { "Canvas": {} },
          "children": [
            { "name": "Free", "template": "Buttons/Primary", "set": { "Label.text": "Go on" } },
            { "name": "Off", "template": "Buttons/Primary", "rect": { "position": [0, 400] } },
            { "name": "Under", "template": "Buttons/Primary", "rect": { "position": [0, -400] } },
            { "name": "Cover", "rect": { "position": [0, -400], "size": [1000, 400] },
              "components": { "TouchArea": {} } } ] }] })");
        session.emplace(AppOptions{.profile = profile.Folder(), .headless = true, .seed = 1}, "Buttons");
        driver.emplace(*session);
        driver->Wait("Off").GetComponent<Button>()->SetInteractable(false);
    }
    // The first line of what went wrong.
    std::string Play(const std::string& lines) {
        try {
            Journey(lines, "j").Play(*driver);
            // Empty means that the whole journey succeeded.
            return "";
        } catch (const std::exception& failure) {
            const std::string text = failure.what();
            return text.substr(0, text.find('\n'));
        }
    }

    // The three are destroyed from below: the driver before the session it uses, and the session
    // before the folder it was given.
    ScratchProfile profile;
    std::optional<Session> session;
    std::optional<Driver> driver;
};

TEST_F(Journeys, ComeTrueOnlyWhereAPlayerCouldGoThem) {
    // A text has to match as a whole, so "Go" fails on "Go on" where "Go*" succeeds. "Free#2" asks
    // for a second Free, which the scene lacks. The comment line counts, hence j:2.
    const std::pair<const char*, const char*> cases[] = {
        {"tap Free\ntap Screen/Label\ntap \"=Go on\"\nexpect Free Go*\ngone Nothing", ""},
        {"# covered\ntap Under", "j:2: tap Under"},
        {"tap Off", "j:1: tap Off"},
        {"expect Free Go", "j:1: expect Free Go"},
        {"gone Under", "j:1: gone Under"},
        {"wait Free#2", "j:1: wait Free#2"},
    };
    for (const auto& [lines, failure] : cases) EXPECT_EQ(Play(lines), failure) << lines;
    // Lines that can't be understood are ContentErrors, whether they are found while the journey
    // is built or while it plays.
    for (const char* mistake : {"fly Free", "tap", "tap Free Off", "pass 3 days", "steps many", "steps -1"})
        EXPECT_THROW(Journey(mistake, "j").Play(*driver), ContentError) << mistake;
}

TEST_F(Journeys, FailOnErrorsThatNobodyExpects) {
    LogCapture quiet;
    // Logged before the journey starts, and it still counts against it unless a line allows it.
    Log::Error("The cake is gone");
    EXPECT_EQ(Play("allow cake\nsteps 1"), "");
    Log::Error("The tea is cold");
    EXPECT_EQ(Play("steps 1"), "j:1: steps 1");
}

TEST_F(Journeys, AKillKeepsOnlyWhatWasWrittenAndTimeGoesOn) {
    // Written is set before a step, which saves it, and Late after it. Kill loses Late, 1 + 0,
    // while Restart saves it first, 1 + 1.
    const auto end = [&](auto how) {
        DeviceStore::SetInt("Written", 1);
        driver->Steps(1);
        DeviceStore::SetInt("Late", 1);
        try {
            ((*driver).*how)(TimeSpan::FromDays(1));
        } catch (const Refused&) { // the scene was this run's alone
        }
        return DeviceStore::GetInt("Written") + DeviceStore::GetInt("Late");
    };
    Play("pass 2d");
    EXPECT_EQ(end(&Driver::Kill), 1);
    EXPECT_EQ(end(&Driver::Restart), 2);
    // Two days passed by the journey and one in each ending make four, which lead from day 1 to
    // day 5.
    EXPECT_EQ(Clock::UtcNow().Day(), 5);
}

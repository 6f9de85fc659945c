/*
 * Checks what locks a feature and how the widgets tied to it follow. Each test starts through
 * Begin, which restarts the game with three locks: one by levels, one by data collection, one by
 * connection. The first test asks the service directly; the others build a template from JSON and
 * watch its button, its children or the links it opens.
 */
#include "app/Navigation/FeatureLock.h"
#include "engine/App/Links.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "tests/common/Cloud/FakeCloud.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;
using Online = CloudServiceHandler::OnlineState;

namespace {

class FeatureLockTest : public PlayerFixture {
protected:
    // As this restarts the game, the tests call it first and set up the player, the cloud and
    // their templates afterwards.
    void Begin(bool collectsData) {
        Restart([collectsData] {
            DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, collectsData);
            Assets::AddFile("tables/FeatureLockConfiguration.json", R"({ "LockDefinitions": [
                { "FeatureName": "SEASON_PASS", "Match3LevelsCompleted": 2 },
                { "FeatureName": "GROWN_UP", "LockInOfflineMode": true },
                { "FeatureName": "ONLINE", "LockWithoutConnection": true } ] })");
        });
    }
};

}

TEST_F(FeatureLockTest, WhatLocksAFeature) {
    // SEASON_PASS asks for 2 levels: 1 leaves it locked, 2 opens it even offline. ONLINE stays
    // open while the status is UNKNOWN, and also when OFFLINE if no data is collected. A name that
    // is not in the table is open.
    const struct {
        const char* feature;
        int levels;
        bool collectsData;
        Online status;
        bool isLocked;
    } cases[] = {
        {"SEASON_PASS", 1, true, Online::ONLINE, true}, {"SEASON_PASS", 2, false, Online::OFFLINE, false},
        {"GROWN_UP", 9, false, Online::ONLINE, true},   {"GROWN_UP", 0, true, Online::OFFLINE, false},
        {"ONLINE", 9, true, Online::OFFLINE, true},     {"ONLINE", 0, true, Online::UNKNOWN, false},
        {"ONLINE", 0, false, Online::OFFLINE, false},   {"UNHEARD_OF", 0, false, Online::OFFLINE, false},
    };
    for (const auto& c : cases) {
        LogCapture log;
        Begin(c.collectsData);
        Player().SetMatch3LevelsCompleted(c.levels);
        FakeCloud::Make().SetOnlineStatus(c.status);
        // On a failure the pointer difference prints the row, counted from 0.
        EXPECT_EQ(FeatureLockService().IsFeatureLocked(c.feature), c.isLocked) << &c - cases;
    }
}

TEST_F(FeatureLockTest, AWidgetOpensWithTheLevelThatOpensItsFeature) {
    Begin(true);
    Assets::AddFile("templates/Lock.json", R"({ "name": "Lock", "rect": {},
        "components": { "Button": {}, "FeatureLockButton": { "_featureId": "SEASON_PASS", "_lockVisual": "Padlock" },
                        "FeatureLock": { "_featureId": "SEASON_PASS", "_disableIfLockedRoot": "Content" },
                        "FeatureLockTextArea": { "_featureId": "SEASON_PASS", "_unlockText": "Words" } },
        "children": [{ "name": "Padlock" }, { "name": "Content" },
                     { "name": "Words", "rect": {}, "components": { "Text": {} } }] })");
    SceneObject& lock = *Instantiate(*Assets::Template("Lock"));
    World::Step();
    // The lock asks for 2 levels, so the first round still finds it shut and the second finds it
    // open.
    for (const bool isOpen : {false, true}) {
        PlayLevel();
        World::Step();
        World::Step();
        EXPECT_EQ(lock.FindChild("Content")->IsActive(), isOpen);
        EXPECT_EQ(lock.FindChild("Padlock")->IsActive(), !isOpen);
        EXPECT_EQ(lock.GetComponent<Button>()->IsInteractable(), isOpen);
        EXPECT_EQ(lock.FindChild("Words")->IsActive(), !isOpen);
    }
    // The object is hidden by now, but it can still be found and keeps its text.
    EXPECT_EQ(lock.FindChild("Words")->GetComponent<Text>()->GetText(), "Unlocks in level 2");
}

TEST_F(FeatureLockTest, EachClickIsCheckedBeforeItsActionRuns) {
    Begin(true);
    FakeCloud& cloud = FakeCloud::Make();
    Assets::AddFile(
        "templates/Lock.json",
        R"({ "name": "Lock", "rect": {}, "on": { "click": { "call": "OpenLinkHelper.OpenLink", "argument": "https://example.org" } },
        "components": { "Button": {}, "FeatureLockButton": { "_featureId": "ONLINE" }, "OpenLinkHelper": {} } })");
    Button& button = *Instantiate(*Assets::Template("Lock"))->GetComponent<Button>();
    const auto opened = std::make_shared<int>();
    Links::Opened().Add([opened](std::string) { ++*opened; });
    // No step is run between the change of status and the click, so the answer has to come from
    // the click itself and not from a frame's update.
    for (const Online status : {Online::ONLINE, Online::OFFLINE, Online::ONLINE}) {
        cloud.SetOnlineStatus(status);
        button.Click();
    }
    // The refused click asks too: three questions, but two links.
    EXPECT_EQ(cloud.asked, "ask;ask;ask;");
    EXPECT_EQ(*opened, 2);
}

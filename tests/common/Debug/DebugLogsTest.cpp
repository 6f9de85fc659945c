/*
 * Covers the debugging aids: the logger, the on-screen list of messages, and the components that
 * remove themselves or their objects. Apart from the first test, each adds small templates to the
 * assets, instantiates them and takes one world step before it looks at what is left. The logger
 * is first used with no instance made, where its message must still reach the log.
 */
#include "common/Debug/DebugComponents.h"
#include "common/Debug/DebugLogger.h"
#include "common/Debug/InGameDebugLogger.h"
#include "engine/Assets/Assets.h"
#include "engine/UI/Text.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(DebugLogs, TheLoggerWorksWithoutAnInstance) {
    LogCapture log;
    // The type picks the colour of the tag and the level is carried over into the engine's own
    // log.
    DebugLogger::UpdateDebugText(DebugLogger::DebugLogType::Events, DebugLogger::LogLevel::ERROR, "Events",
                                 "broken");
    EXPECT_EQ(log.Lines().at(0), (LogCapture::Line{LogLevel::Error, "<color=green>[Events]</color> broken"}));
}

TEST(DebugLogs, TheScreenKeepsTheLatestMessagesAndShowsNoAids) {
    Assets::AddFile("templates/Line.json", R"({"name": "Line", "rect": {}, "components": {"Text": {}}})");
    Assets::AddFile("templates/Log.json", R"({"name": "Log", "rect": {}, "components": {
        "ScrollView": {"content": "Lines"}, "InGameDebugLogger": {"_loggerScrollRect": ".", "_lineTemplate": "template:Line"},
        "DebugText": {"_text": "Note"}, "DebugButton": {"_button": "Button"}},
        "children": [{"name": "Lines", "rect": {}}, {"name": "Note", "template": "Line"}, {"name": "Button", "rect": {}}]})");
    const SceneObject* log = Instantiate(*Assets::Template("Log"));
    // One message more than the screen keeps: the equal texts are numbered (1) to (31), and (1)
    // has to make room.
    for (int i = 1; i <= 31; i++) InGameDebugLogger::Instance()->PostMessage("hello");
    World::Step();

    const std::vector<Text*> lines = log->GetComponentsInChildren<Text>();
    // The 30 are lines only. Note also has a Text, so the count holds just because DebugText has
    // taken it away.
    ASSERT_EQ(lines.size(), 30u);
    EXPECT_EQ(lines.front()->GetText(), "(2) hello");
    EXPECT_EQ(lines.back()->GetText(), "(31) hello");
    EXPECT_EQ(World::FindObject("Button"), nullptr);
}

TEST(DebugLogs, TheViewSaysThatTheLoggerIsMissingAndTheDialogGoesAtOnce) {
    Assets::AddFile("templates/Aids.json", R"({"name": "Aids", "rect": {},
        "components": {"Text": {}, "DebugLoggerView": {"_debugText": "."}},
        "children": [{"name": "Dialog", "components": {"VandroDebugPrintDialog": {}}}]})");
    const SceneObject* aids = Instantiate(*Assets::Template("Aids"));
    World::Step();
    EXPECT_TRUE(aids->GetComponent<Text>()->GetText().starts_with("The instance of DebugLogger"));
    // The dialog's object is gone after a single step, without anyone closing it.
    EXPECT_EQ(aids->ChildCount(), 0);
}

TEST(DebugLogs, ASecondManagerOfButtonsTakesItsObjectAlong) {
    Assets::AddFile("templates/Trial.json", R"({"name": "Trial",
        "components": {"DebugButtonsManager": {}, "TestRunTutorial": {"_tutorialName": "Level1"}}})");
    const SceneObject* first = Instantiate(*Assets::Template("Trial"));
    Instantiate(*Assets::Template("Trial"));
    World::Step();
    // The first manager stays the instance; the second goes together with its whole object, not
    // just the component.
    EXPECT_EQ(&DebugButtonsManager::Instance()->Owner(), first);
    EXPECT_EQ(World::FindAll<DebugButtonsManager>().size(), 1u);
}

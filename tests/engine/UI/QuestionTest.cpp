/*
 * Plays each event against each of the three kinds of answer. A new asker poses a question, the
 * event happens, a step passes, and IsOver must then tell whether the answer is still wanted.
 */
#include "engine/UI/Question.h"

#include "engine/View/Screen.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

using QuestionTest = ScreenTest;

// What happens between a question and its answer, and who still wants the answer then.
TEST_F(QuestionTest, EndsWithWhatItWasAskedFor) {
    struct Case {
        const char* what;
        bool fills, leaves, opens;
        std::function<void()> happens;
    };
    const Vector2 middle = Screen::Size() / 2;
    // Both pages have their paper in the middle of the screen, so the dialog, with the higher
    // order, covers the asker's page when enabled.
    const auto page = [&](int order) {
        Canvas* sheet = SceneObject::Create("Page")->AddComponent<Canvas>();
        sheet->SetSortingOrder(order);
        Add("Paper", {middle.x - 50, middle.y - 50, 100, 100}, &sheet->Owner())->AddComponent<TouchArea>();
        return sheet;
    };
    Canvas* screen = page(0);
    Canvas* dialog = page(1);
    // Captured by reference: the cases are built once, while this is set anew before each event
    // runs.
    Component* asker = nullptr;
    const Case cases[] = {{"nothing", true, true, true, [] {}},
                          {"a dialog opens", true, true, false, [&] { dialog->SetEnabled(true); }},
                          {"his screen is closed", true, false, false, [&] { screen->SetEnabled(false); }},
                          {"his screen is closed and opened again", true, false, true,
                           [&] {
                               screen->SetEnabled(false);
                               // The question lives through a step with the screen closed. Opening
                               // the screen again doesn't bring back an answer that leaves it.
                               World::Step();
                               screen->SetEnabled(true);
                           }},
                          {"he asks again", false, false, false, [&] { Question again(*asker); }},
                          {"he is gone", false, false, false, [&] { asker->Owner().Destroy(); }}};
    for (const Case& c : cases) {
        for (const auto& [answer, isWanted] : {std::pair(Question::Fills, c.fills),
                                               {Question::Leaves, c.leaves},
                                               {Question::Opens, c.opens}}) {
            // Undoes what the event before has done to the pages.
            screen->SetEnabled(true);
            dialog->SetEnabled(false);
            asker = SceneObject::Create("Asker", &screen->Owner())->AddComponent<TouchArea>();
            World::Step();
            const Question asked(*asker, answer);
            c.happens();
            World::Step();
            EXPECT_EQ(!asked.IsOver(), isWanted) << c.what << ", answer " << answer;
        }
    }
}

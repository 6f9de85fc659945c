/*
 * Swipes and jumps through a four-page menu with made-up touches and checks which pages are
 * visible, which take input, and where the row and the slider end up. The fixture builds the menu
 * from TestMenu, Swipe() plays a whole gesture, and Shown() sums up the pages in one short string.
 * Page 2 is both the start and the home page.
 */
#include "common/Menu/BasePageController.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/Assets/Assets.h"
#include "tests/common/Menu/TestMenu.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Common;

namespace {

class PagerTest : public ScreenTest {
protected:
    PagerTest() {
        Assets::AddFile("templates/TestMenu.json", TestMenu);
        pager = Instantiate(*Assets::Template<HorizontalPageSwipingScrollRect>("TestMenu"));
        World::Steps(2);
    }
    // The way of the last step decides whether it is a flick.
    static void Swipe(float way, float lastStep) {
        // Swipes to the left start far right and the others far left, so that the finger stays
        // between 80 and 1000. Swipe(200, 30) goes 80, 120, 250, 280 and lifts there.
        const float start = way < 0 ? 1000 : 80;
        Press({start, 900});
        Move({start + std::copysign(40.0f, way), 900});
        Move({start + way - lastStep, 900});
        Move({start + way, 900});
        Lift({start + way, 900});
    }
    // For each page: x seen and touchable, o only seen, - neither.
    std::string Shown() const {
        std::string all;
        for (const BasePageController* page : pager->Pages())
            all += !page->GetComponent<Canvas>()->IsEnabled() ? '-' : page->IsInputEnabled() ? 'x' : 'o';
        return all;
    }
    float X(const char* part) const {
        return pager->Owner().FindChild(part)->GetRect()->AnchoredPosition().x;
    }

    Ref<HorizontalPageSwipingScrollRect> pager;
};

}

TEST_F(PagerTest, ASwipeTurnsOnePageWhenItIsLongOrQuick) {
    // Each swipe goes on from the page the last one left, beginning at 2: a slow 300 is too short,
    // a slow 700 turns to 1, a quick 200 to 0, where 900 finds no further page; a quick -200 turns
    // back to 1 and a slow -500 is too short.
    const struct {
        float way, lastStep;
        int page;
    } swipes[] = {{300, 2, 2}, {700, 2, 1}, {200, 30, 0}, {900, 30, 0}, {-200, -30, 1}, {-500, -2, 1}};
    for (const auto& swipe : swipes) {
        Swipe(swipe.way, swipe.lastStep);
        EXPECT_FALSE(pager->IsSwipeSettled());
        World::Steps(20);
        EXPECT_EQ(Shown(), std::string("----").replace(size_t(swipe.page), 1, "x")) << swipe.way;
        // The row rests at 0 with page 2 in view, so page 0 needs 2 * 1080 = 2160.
        EXPECT_FLOAT_EQ(X("Row"), 1080.0f * float(2 - swipe.page));
        EXPECT_FLOAT_EQ(X("Slider"), 200.0f * float(swipe.page));
    }
}

TEST_F(PagerTest, AJumpShowsThePagesItPasses) {
    pager->GoToPage(0);
    World::Step();
    EXPECT_EQ(Shown(), "xoo-");
    pager->GoToPageImmediate(2); // ends the slide
    // There is no page 7, so the menu stays on page 2.
    pager->GoToPageImmediate(7);
    World::Step();
    EXPECT_EQ(Shown(), "--x-");
    EXPECT_EQ(X("Row"), 0);
    EXPECT_TRUE(MainMenuInputController::Instance()->IsMainMenuOnHomePage());
}

TEST_F(PagerTest, SwipingCanBeSwitchedOffForGood) {
    pager->DisableSwipe();
    pager->DisableSwipeToggle();
    // The pager is one of the menu's input receivers, so this call reaches it and still must not
    // bring the swiping back.
    MainMenuInputController::Instance()->EnableMainMenuInput();
    Swipe(900, 30);
    World::Steps(20);
    EXPECT_EQ(Shown(), "--x-");
}

TEST_F(PagerTest, ADialogThatOpensDuringASwipeLeavesNoPageHalfShown) {
    Press({100, 900});
    Move({150, 900});
    // A way of 800 is enough to turn a page, but the input goes off before the finger lifts.
    Move({900, 900});
    MainMenuInputController::Instance()->DisableMainMenuInput();
    Lift({900, 900});
    World::Steps(20);
    EXPECT_EQ(Shown(), "--x-");
    EXPECT_EQ(X("Row"), 0);
}

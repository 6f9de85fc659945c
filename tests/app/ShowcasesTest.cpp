/*
 * Opens each named showcase as a test of its own and checks that the dialog on top, if there is
 * one, has at least one button within a finger's reach. A separate test asks the container to make
 * its services and expects an empty list back.
 */
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Journeys/Sight.h"
#include "engine/UI/Widgets/Button.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

class Showcases : public GameFixture, public testing::WithParamInterface<std::string> {};

TEST_P(Showcases, Open) {
    Showcase::Find(GetParam())->Open(game);
    const BasePopupDialogController* dialog = BasePopupDialogController::Top();
    // A showcase that leaves no popup on top passes by merely opening.
    if (dialog == nullptr) return;
    const auto canBeTouched = [](const Button* button) {
        return Sight::PlaceToTouch(button->Owner()).has_value();
    };
    EXPECT_TRUE(std::ranges::any_of(dialog->GetComponentsInChildren<Button>(), canBeTouched))
        << "nothing on " << dialog->Name() << " lies under a finger";
}

INSTANTIATE_TEST_SUITE_P(, Showcases, testing::ValuesIn(Showcase::Names()),
                         [](const auto& info) { return info.param; });

using Services = GameFixture;

TEST_F(Services, CanAllBeMade) {
    EnterMenu(game);
    EXPECT_EQ(Container::App().TryAll(), std::vector<std::string>());
}

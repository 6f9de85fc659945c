#include "app/Debug/MadeUpPlayer.h"
#include "tools/benchmark/Benchmark.h"

#include "engine/Input/Input.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Drawing.h"
#include "match3/Board/Board.h"

using namespace Match3;

namespace {

// Where the player can press a button now: nothing lies over it.
std::optional<Vector2> FindFreeButton() {
    for (const Button* button : World::FindAll<Button>()) {
        if (!button->IsActiveAndEnabled() || !button->IsInteractable() ||
            button->Owner().GetRect() == nullptr)
            continue;
        const Vector3 middle =
            button->Owner().ToWorld(Vector3(button->Owner().GetRect()->LocalRect().Center()));
        const Vector2 place = PointerEvents::ToScreen(button->Owner(), middle);
        const SceneObject* hit = PointerEvents::ObjectAt(place);
        if (hit != nullptr && hit->IsChildOf(button->Owner())) return place;
    }
    return std::nullopt;
}

// Steps until something holds, and answers the seconds that a player would see pass: a step begins when it is due, and
// when the drawing is late, steps are run without it. None when it takes longer than anybody waits.
template <class Condition>
std::optional<double> SecondsUntil(const Condition& holds) {
    double now = 0;
    for (int step = 0; now < 30; step++) {
        const double due = step * World::StepSeconds;
        Drawing::SetSkipped(now > due + World::StepSeconds);
        now = std::max(now, due) + BestMicroseconds(1, [] { World::Step(); }) / 1e6;
        if (holds()) return now;
    }
    return std::nullopt;
}

const Benchmark game("The game", [] {
    const double opening =
        BestMicroseconds(1,
                         [] {
                             Drawing::Start(
                                 {.width = 540, .height = 960, .surface = Window::Surface::Offscreen});
                             Snorb::MakePlayer(1);
                             Scenes::Load("Boot", LoadMode::Single);
                         }) /
        1e6;
    std::optional<Vector2> button;
    const std::optional<double> menu = SecondsUntil([&] { return (button = FindFreeButton()).has_value(); });
    if (!menu) return Print("There is no button to press", 0, "");
    Print("from the start to the first frame with a button (aim: below 1)", opening + *menu, "s");

    if (Board::Instance() == nullptr) { // a new player begins in a level at once
        Input::FeedTouch(0, TouchPhase::Began, *button);
        World::Steps(2);
        Input::FeedTouch(0, TouchPhase::Ended, *button);
        SecondsUntil([] { return Board::Instance() != nullptr; });
    }
    World::Steps(300);
    // Without a graphics card its driver keeps all textures here, too, and what it has not drawn yet.
    Print("most memory up to a level, with the driver's (aim: below 300)", Megabytes("VmHWM"), "MB");
    World::Shutdown();
});

}

/*
 * Turns tile coordinates into touches of finger 0 and runs the world so that the input code sees
 * them. Play has to come first, as it makes the camera, the board and the input that the touch
 * helpers rely on. Each helper then goes through Touch.
 */
#pragma once
#include "engine/Input/Input.h"
#include "engine/View/Camera.h"
#include "match3/Input/Match3HandlePlayerClicks.h"
#include "match3/Input/RaycastTile.h"
#include "tests/match3/BoardFixture.h"

namespace Match3 {

// A board that is touched as on the device.
class PlayedBoardTest : public BoardTest {
protected:
    void Play(const Map& map, const std::string& more = "") {
        Camera* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
        camera->SetSize(10);
        Load(map, more);
        Instantiate(Assets::RequireTemplate("Match3/Input"));
        World::Steps(120); // until the board has come to its place
        Input().OnBoardShown();
    }
    static Match3HandlePlayerClicks& Input() {
        return *static_cast<Match3HandlePlayerClicks*>(HandlePlayerClicks::Instance());
    }

    static Vector2 Place(int x, int y) { return ScreenPlaceOf(At(x, y)); }
    // A place over no tile, for leaving the board or letting go without hitting anything.
    static Vector2 Beside() { return Engine::Input::Nowhere; }

    // One step follows each phase. Tests that want several phases read together call FeedTouch
    // themselves and step afterwards.
    static void Touch(TouchPhase phase, Vector2 place) {
        Engine::Input::FeedTouch(0, phase, place);
        World::Step();
    }
    static void Press(int x, int y) { Touch(TouchPhase::Began, Place(x, y)); }
    static void MoveTo(int x, int y) { Touch(TouchPhase::Moved, Place(x, y)); }
    static void Release(int x, int y) { Touch(TouchPhase::Ended, Place(x, y)); }
    static void Tap(int x, int y) {
        Press(x, y);
        Release(x, y);
    }
    // The finger jumps to the target in one move, with no places in between.
    static void Drag(Vector2Int from, Vector2Int to) {
        Press(from.x, from.y);
        MoveTo(to.x, to.y);
        Release(to.x, to.y);
    }
};

}

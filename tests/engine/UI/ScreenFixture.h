/*
 * Gives the UI tests a canvas, widgets placed by screen coordinates, and input that takes effect
 * at once. Each touch or key is fed and followed by a step, so Press and Lift fall into different
 * steps; tests that need several touches in one step call Input::FeedTouch themselves.
 */
#pragma once
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/TouchArea.h"

#include <gtest/gtest.h>

namespace Engine {

// A screen with one canvas, which the player has seen, and a finger to touch it.
class ScreenTest : public testing::Test {
protected:
    ScreenTest() : canvas(&SceneObject::Create("Canvas")->AddComponent<Canvas>()->Owner()) {
        World::Steps(20);
    }

    // Places count from the lower left corner of the screen.
    SceneObject* Add(const char* name, Rect area, SceneObject* parent = nullptr) {
        // Without a parent the object goes directly onto the canvas.
        SceneObject* object = SceneObject::Create(name, parent != nullptr ? parent : canvas);
        UIRect& rect = object->MakeRect();
        rect.SetSizeDelta(area.Size());
        // Set in the world, so a child's area doesn't count from its parent. {100, 100, 200, 200}
        // is centred on (200, 200).
        object->SetPosition(area.Center());
        return object;
    }
    template <class T>
    T* AddWidget(const char* name, Rect area, SceneObject* parent = nullptr) {
        SceneObject* object = Add(name, area, parent);
        // Gives the widget a surface to be touched on.
        object->AddComponent<TouchArea>();
        return object->AddComponent<T>();
    }

    static void Touch(TouchPhase phase, Vector2 place, int id = 0) {
        Input::FeedTouch(id, phase, place);
        World::Step();
    }
    static void Press(Vector2 place, int id = 0) { Touch(TouchPhase::Began, place, id); }
    static void Move(Vector2 place, int id = 0) { Touch(TouchPhase::Moved, place, id); }
    static void Lift(Vector2 place, int id = 0) { Touch(TouchPhase::Ended, place, id); }
    static void Tap(Vector2 place) {
        Press(place);
        Lift(place);
    }
    static void Type(Key key) {
        Input::FeedKey(key);
        World::Step();
    }
    static void Type(std::string_view text) {
        Input::FeedText(text);
        World::Step();
    }

    SceneObject* canvas;
};

}

#pragma once
#include "engine/Input/Input.h"
#include "engine/Journeys/Sight.h"
#include "engine/Scene/World.h"
#include "engine/UI/UnderFinger.h"

#include <gtest/gtest.h>

namespace Engine {

// The driver's tap for tests that boot no game: waits until the object stands still and can really be touched, then
// touches it. Fails the test when it stays covered or disabled. Paths: engine/Journeys/Sight.h.
inline void TapOn(std::string_view path) {
    constexpr int Patience = 10 * 60; // steps
    constexpr float Still = 2;        // from one step to the next
    std::optional<Vector2> before;
    for (int steps = 0; steps < Patience; steps++) {
        std::optional<Vector2> place;
        for (const SceneObject* object : Sight::Find(path)) {
            if (!place) place = Sight::PlaceToTouch(*object);
        }
        if (before && place && Distance(*before, *place) <= Still && UnderFinger::WouldCount(*place)) {
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
                Input::FeedTouch(0, phase, *place);
                World::Step();
            }
            return;
        }
        before = place;
        World::Step();
    }
    FAIL() << path << " can't be touched. On the screen:\n" << Sight::Describe();
}

}

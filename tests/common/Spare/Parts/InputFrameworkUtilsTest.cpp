/*
 * Puts hit boxes under and beside a finger and checks that picking returns nothing without a touch
 * and the nearest box first with one. The boxes are placed through ScreenToWorld from the same
 * screen point that is later fed as the touch.
 */
#include "common/Spare/Parts/InputFrameworkUtils.h"

#include "engine/Input/Input.h"
#include "engine/Physics/Body.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(InputFrameworkUtils, PicksWhatLiesUnderTheFingerNearestFirst) {
    const Camera& camera = *SceneObject::Create()->AddComponent<Camera>();
    const Vector2 finger(300, 700), place = camera.ScreenToWorld(finger);
    const auto box = [](Vector2 where, float depth) {
        SceneObject* object = SceneObject::Create();
        object->SetPosition(Vector3(where, depth));
        HitBox* shape = object->AddComponent<HitBox>();
        shape->SetSize({1, 1});
        return shape;
    };
    HitBox *far = box(place, 5), *near = box(place, 1);
    // Nearest in depth, but three units aside and only one wide, so the finger misses it.
    box(place + Vector2(3, 0), 0);
    far->Owner().AddComponent<Body>();
    EXPECT_TRUE(InputFrameworkUtils::GetPickObjects<HitBox>(camera, ~0u).empty());

    // The touch is fed first and the world stepped once before it is queried.
    Input::FeedTouch(0, TouchPhase::Began, finger);
    World::Step();
    EXPECT_TRUE(InputFrameworkUtils::DidTap());
    EXPECT_EQ(InputFrameworkUtils::GetPickObjects<HitBox>(camera, ~0u), (std::vector{near, far}));
    EXPECT_EQ(InputFrameworkUtils::GetPickTopmostObject<HitBox>(camera, ~0u), near);
    EXPECT_EQ(InputFrameworkUtils::GetPickTopmostObject<Body>(camera, ~0u), nullptr); // it is covered
}

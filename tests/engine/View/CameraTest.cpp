/*
 * Checks a Camera's conversions between world, screen and viewport, and which camera Main() picks.
 * Add() makes a camera of a given depth on an object of its own. The expected numbers rest on a
 * screen of 1080 by 1920 until a test sets another size.
 */
#include "engine/View/Camera.h"

#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/View/RenderTexture.h"
#include "engine/View/Screen.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

void ExpectNear(Vector3 a, Vector3 b) {
    EXPECT_NEAR(a.x, b.x, 1e-3);
    EXPECT_NEAR(a.y, b.y, 1e-3);
    EXPECT_NEAR(a.z, b.z, 1e-3);
}

Camera& Add(const char* name, float depth = 0) {
    Camera* camera = SceneObject::Create(name)->AddComponent<Camera>();
    camera->SetDepth(depth);
    return *camera;
}

}

TEST(Camera, PlacesGoToTheScreenAndBack) {
    Camera& camera = Add("Camera");
    // The size is half the height of the view: 1920 / (2 * 9.6) = 100.
    camera.SetSize(9.6f); // 100 units of the screen are one of the world
    camera.Owner().SetPosition({1, 2, -10});
    ExpectNear(camera.WorldToScreen({1, 2, 0}), {540, 960, 10});
    // One unit right and one down from the camera: 540 + 100 and 960 - 100. The third number is
    // the distance along z, 5 + 10.
    ExpectNear(camera.WorldToScreen({2, 1, 5}), {640, 860, 15});
    ExpectNear(camera.WorldToViewport({1 + 5.4f, 2 + 9.6f, 0}), {1, 1, 10});
    for (const Vector3 place : {Vector3(0, 0, 0), Vector3(100, 1900, 10)}) {
        ExpectNear(camera.WorldToScreen(camera.ScreenToWorld(place)), place);
    }
    camera.Owner().SetLocalEulerAngles({0, 0, 90});
    // Turned by 90 degrees, the camera's right points up in the world, so one unit up lands 100 to
    // the right.
    ExpectNear(camera.WorldToScreen({1, 3, 0}), {640, 960, 10});

    Screen::SetSize({1440, 1920});
    // The height stays 2 * 9.6 = 19.2, and 19.2 * 1440 / 1920 = 14.4.
    EXPECT_FLOAT_EQ(camera.WorldView().width, 14.4f);
    const RenderTexture texture(256, 512);
    camera.SetTarget(const_cast<RenderTexture*>(&texture));
    EXPECT_EQ(camera.PixelSize(), Vector2(256, 512));
}

TEST(Camera, TheMainOneIsTaggedOrElseTheFirstToDraw) {
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera& late = Add("Late", 5);
    Camera& early = Add("Early", 1);
    EXPECT_EQ(Camera::Main(), &early);
    // As deep as "Late", so it is the tag that puts it before "Early".
    Assets::AddFile("templates/Tagged.json",
                    R"({ "tag": "MainCamera", "components": { "Camera": { "depth": 5 } } })");
    Camera& tagged = *Instantiate(*Assets::Template<Camera>("Tagged"));
    EXPECT_EQ(Camera::Main(), &tagged);
    tagged.Owner().SetActive(false);
    EXPECT_EQ(Camera::Main(), &early);
    early.Owner().Destroy();
    EXPECT_EQ(Camera::Main(), &late);
}

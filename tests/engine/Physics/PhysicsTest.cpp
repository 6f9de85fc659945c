/*
 * Checks the queries on hit shapes and the motion of bodies against worked numbers. Shapes are set
 * up through small helpers, then asked for by point, ray or swept circle, and the answers are
 * compared by object name so that a failure is easy to read. Bodies are moved by stepping the
 * world at a sixtieth of a second a step.
 */
#include "engine/Physics/Body.h"
#include "engine/Physics/Hits.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

HitBox* Box(const char* name, Vector2 position, Vector2 size, int layer = 0, float degrees = 0) {
    SceneObject* object = SceneObject::Create(name);
    object->SetPosition(position);
    object->SetLayer(layer);
    object->SetEulerAngles({0, 0, degrees});
    HitBox* box = object->AddComponent<HitBox>();
    box->SetSize(size);
    return box;
}

HitCircle* Circle(const char* name, Vector2 position, float radius) {
    SceneObject* object = SceneObject::Create(name);
    object->SetPosition(position);
    HitCircle* circle = object->AddComponent<HitCircle>();
    circle->SetRadius(radius);
    return circle;
}

// Turns a miss, which is a null shape, into "none", so that the tables below can hold hits and
// misses alike.
std::string Found(const HitShape* shape) {
    return shape != nullptr ? shape->Name() : "none";
}

std::string Names(std::span<const Hit> hits) {
    std::string names;
    for (const Hit& hit : hits) names += hit.shape->Name() + " ";
    return names;
}

}

TEST(Hits, FindTheShapeUnderAPoint) {
    Box("low", {0, 0}, {2, 2}, 3);
    // It overlaps "low" between x = 0 and 1. Its z of -1 puts it in front, so it wins there unless
    // the mask leaves out its layer.
    Box("high", {1, 0}, {2, 2})->Owner().SetLocalPosition({1, 0, -1});
    // Turned by 45 degrees, its corners reach 1.414 from the centre along the axes: 11.3 on the x
    // axis is inside, while (10.9, 0.9) is outside, though an unturned box would hold it.
    Box("turned", {10, 0}, {2, 2}, 0, 45);
    HitBox* moved = Box("moved", {20, 0}, {1, 1});
    // The scale acts on offset and size alike: the centre comes to (20, 6) and the sides to 2, so
    // the box covers 19 to 21 across and 5 to 7 up.
    moved->SetOffset({0, 3});
    moved->Owner().SetLocalScale(2);
    const struct {
        Vector2 point;
        uint32_t mask;
        const char* found;
    } cases[] = {
        {{-0.5f, 0}, Hits::AllLayers, "low"},
        {{0.5f, 0}, Hits::AllLayers, "high"},
        {{0.5f, 0}, 1 << 3, "low"},
        {{-1, 1}, Hits::AllLayers, "low"},
        {{-1.01f, 0}, Hits::AllLayers, "none"},
        {{11.3f, 0}, Hits::AllLayers, "turned"},
        {{10.9f, 0.9f}, Hits::AllLayers, "none"},
        {{20.9f, 6.9f}, Hits::AllLayers, "moved"},
        {{20, 3}, Hits::AllLayers, "none"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Found(Hits::At(c.point, c.mask)), c.found) << c.point.x << ", " << c.point.y;

    moved->Owner().SetPosition({30, 0}); // seen at once
    EXPECT_EQ(Found(Hits::At({30, 6})), "moved");
    moved->SetEnabled(false);
    EXPECT_EQ(Found(Hits::At({30, 6})), "none");
}

TEST(Hits, ARayEndsAtTheFirstShape) {
    Box("far", {0, 10}, {2, 2});
    Box("near", {0, 5}, {2, 2}, 4);
    Circle("round", {5, 0}, 1);
    // Distances are in world units even if the direction is not of unit length: {0, 7} still gives
    // 5 - 1 = 4. Mask 1 lets only layer 0 through, so the ray passes "near" on layer 4. A start
    // inside a shape gives 0, and so does a ray with neither direction nor length.
    const struct {
        Vector2 from, direction;
        float length;
        uint32_t mask;
        const char* found;
        float distance;
    } cases[] = {
        {{0, 0}, {0, 7}, 100, Hits::AllLayers, "near", 4},
        {{0, 0}, {0, 1}, INFINITY, 1, "far", 9},
        {{0, 0}, {0, 1}, 3.9f, Hits::AllLayers, "none", 0},
        {{0, 0}, {0, -1}, 100, Hits::AllLayers, "none", 0},
        {{0, 5}, {0, 1}, 100, Hits::AllLayers, "near", 0},
        {{0, 0}, {1, 0}, 100, Hits::AllLayers, "round", 4},
        {{0, 1.1f}, {1, 0}, 100, Hits::AllLayers, "none", 0},
        {{5, 0}, {0, 0}, 0, Hits::AllLayers, "round", 0},
    };
    for (const auto& c : cases) {
        const Hit hit = Hits::Ray(c.from, c.direction, c.length, c.mask);
        EXPECT_EQ(Found(hit.shape), c.found) << c.from.y << " to " << c.length;
        EXPECT_NEAR(hit.distance, c.distance, 1e-4);
    }
}

TEST(Hits, ASweptCircleMeetsShapesInTheOrderOfItsWay) {
    // Made out of order, so that the order of creation can't pass for the order along the way.
    for (const int x : {3, 1, 4, 2}) Box(std::to_string(x).c_str(), {float(x), 0}, {0.9f, 0.9f});
    std::array<Hit, 50> hits;
    const auto sweep = [&](Vector2 from, Vector2 to, float radius, size_t room = 50) {
        return Names(
            std::span(hits).first(size_t(Hits::Sweep(from, to, radius, 1, std::span(hits).first(room)))));
    };
    EXPECT_EQ(sweep({0, 0}, {10, 0}, 0.2f), "1 2 3 4 ");
    // Box 1 begins at 1 - 0.45 = 0.55, and the circle touches it 0.2 earlier.
    EXPECT_NEAR(hits[0].distance, 0.35f, 1e-4);
    EXPECT_EQ(sweep({10, 0}, {0, 0}, 0.2f), "4 3 2 1 ");
    EXPECT_EQ(sweep({0, 0}, {10, 0}, 0.2f, 2), "1 2 "); // the nearest have room
    // A sweep that goes nowhere still finds what the circle touches: the boxes' sides at 1.45 and
    // 1.55 are both 0.05 away.
    EXPECT_EQ(sweep({1.5f, 0}, {1.5f, 0}, 0.2f), "1 2 ");
    // The boxes end at y = 0.45, so 0.6 leaves a gap of 0.15, less than the radius; 0.7 leaves
    // 0.25 and misses.
    EXPECT_EQ(sweep({0, 0.6f}, {2, 0.6f}, 0.2f), "1 2 ");
    EXPECT_EQ(sweep({0, 0.7f}, {10, 0.7f}, 0.2f), "");
    // Past the corner of 1: the square round the circle would touch it, the circle does not.
    EXPECT_EQ(sweep({0, 0.3f}, {0.8f, 1.1f}, 0.2f), "");
    EXPECT_EQ(sweep({0.1f, 0}, {0.9f, 0.8f}, 0.2f), "1 ");
}

TEST(Body, IsPushedSpinsAndFalls) {
    SceneObject* object = SceneObject::Create("piece");
    Body* body = object->AddComponent<Body>();
    body->SetKinematic(true);
    // The push must be dropped, not saved up: the height expected further down has no share of
    // these 300.
    body->AddForce({0, 300});
    World::Steps(10);
    EXPECT_EQ(object->Position(), Vector3(0, 0, 0));

    body->SetKinematic(false);
    // A force acts for one step, so 60 gives a speed of 1 and 600 a speed of 10. Over the next
    // second gravity takes off 9.81 / 2. The torque gives 100 / 60 radians a second, about 95.5
    // degrees.
    body->AddForce({60, 600});
    body->AddTorque(100);
    World::Steps(60);
    EXPECT_NEAR(object->Position().x, 1, 0.01);
    EXPECT_NEAR(object->Position().y, 10 - 9.81 / 2, 0.1);
    EXPECT_NEAR(object->EulerAngles().z, 95.5, 0.2);

    body->SetKinematic(true);
    body->SetVelocity({});
    body->SetSpin(0);
    const Vector3 place = object->Position();
    World::Steps(10);
    EXPECT_EQ(object->Position(), place);
}

/*
 * Builds small scenes of sprite renderers and compares the whole list that Layered gives with a
 * string of object names, so that a missing, doubled or misplaced object fails alike. The first
 * test ranks single renderers and moves one about. The second lets a SortingGroup stand in for its
 * children and then take in, release and copy them.
 */
#include "engine/View/Layered.h"

#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

SpriteRenderer& Add(const char* name, const char* layer = "Default", int order = 0,
                    SceneObject* parent = nullptr) {
    SpriteRenderer* renderer = SceneObject::Create(name, parent)->AddComponent<SpriteRenderer>();
    renderer->SetSortingLayer(layer);
    renderer->SetSortingOrder(order);
    return *renderer;
}

// The default argument is evaluated at every call, so a plain Names() reads the order of that
// moment.
std::string Names(const Layered::List& list = Layered::InOrder()) {
    std::string names;
    for (const Layered::Entry& entry : list) names += (names.empty() ? "" : " ") + entry.item->Name();
    return names;
}

}

// The layer outranks all else: Top comes last in spite of its order of -5. Within Default, order 1
// puts Second behind the zeros; among those z 3 comes before 0 and 0 before -1, and Old stands
// before Young because it was made first.
TEST(Layered, StandsInOrderOfLayerOrderDistanceAndAge) {
    Add("Top", "ParticlesTop", -5);
    Add("Second", "Default", 1);
    Add("Near").Owner().SetPosition({0, 0, -1});
    Add("Old");
    Add("Young");
    Add("Far").Owner().SetPosition({0, 0, 3});
    SpriteRenderer& moving = Add("Moving", "GameElementMiddle");
    EXPECT_EQ(Names(), "Far Old Young Near Second Moving Top");
    moving.SetSortingLayerId(0);
    moving.SetSortingOrder(-1);
    EXPECT_EQ(Names(), "Moving Far Old Young Near Second Top");
    moving.Owner().SetActive(false);
    EXPECT_EQ(Names(), "Far Old Young Near Second Top");
    moving.Owner().SetActive(true);
    EXPECT_EQ(Names(), "Moving Far Old Young Near Second Top");

    LogCapture log;
    moving.SetSortingLayer("Nowhere");
    EXPECT_TRUE(log.Has("There is no sorting layer Nowhere"));
    EXPECT_EQ(moving.SortingLayer(), "Default");
}

TEST(Layered, AGroupHasOnePlaceAndLetsItsMembersGo) {
    // The using declaration makes the member reachable through Open, yet its pointer still belongs
    // to SortingGroup and so can be applied to a group that is no Open.
    struct Open : SortingGroup { // to look at its members
        using SortingGroup::Members;
    };
    SceneObject* piece = SceneObject::Create("Piece");
    Add("Body", "ParticlesTop", 3, piece);
    Add("Shadow", "Default", -3, piece);
    Add("Tile", "Default", 1);
    EXPECT_EQ(Names(), "Shadow Tile Body");

    SortingGroup* group = piece->AddComponent<SortingGroup>(); // later than its members
    // Order 2 puts the whole group behind Tile with its 1; the layers of Body and Shadow now count
    // only between those two.
    group->SetSortingOrder(2);
    EXPECT_EQ(Names(), "Tile Piece");
    EXPECT_EQ(Names(*(group->*&Open::Members)()), "Shadow Body");

    SceneObject* body = piece->FindChild("Body");
    body->SetParent(nullptr);
    EXPECT_EQ(Names(), "Tile Piece Body");
    body->SetParent(piece);
    EXPECT_EQ(Names(), "Tile Piece");
    group->SetEnabled(false);
    EXPECT_EQ(Names(), "Shadow Tile Body");
    group->SetEnabled(true);
    SceneObject* copy = Instantiate(*piece);
    EXPECT_EQ(Names(), "Tile Piece PieceClone");
    // The list must lose the piece at once, before any Step.
    piece->Destroy();
    EXPECT_EQ(Names(), "Tile PieceClone");
    copy->Destroy();
    World::Step();
    EXPECT_EQ(Names(), "Tile");
}

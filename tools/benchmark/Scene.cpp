/*
 * Measures the scene without opening a window: first copying, stepping and destroying 81 pieces
 * made of many small components, then stepping 1,000 animated objects. The pieces are copies of
 * one that MakePiece builds, and each number is the best of many rounds. The world is shut down
 * between the two parts, so the pieces don't weigh on the animators.
 */
#include "tools/benchmark/Benchmark.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorTable.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

using namespace Engine;

namespace {

// Stands for the parts of a piece: some fields, a reference, near-empty hooks.
class Part : public Component {
    DESCRIBED(Part, Component)
public:
    Ref<Part> other;
    Ref<SceneObject> object;
    Color color;
    Vector3 place;
    std::string label;
    int steps = 0;
    float speed = 1;
    std::vector<int> numbers;
};
class MovingPart : public Part {
    DESCRIBED(MovingPart, Part)
protected:
    // Just enough work for the hook not to be empty.
    void OnFrame() override { steps++; }
};
DESCRIBE(Part) {
    Field<&Self::other>();
    Field<&Self::object>();
    Field<&Self::color>();
    Field<&Self::place>();
    Field<&Self::label>();
    Field<&Self::steps>();
    Field<&Self::speed>();
    Field<&Self::numbers>();
}
DESCRIBE(MovingPart) {}

// 30 objects, 50 components, 40 references, of which 4 components step.
SceneObject* MakePiece() {
    SceneObject* root = SceneObject::Create("Piece");
    std::vector<Part*> parts;
    for (int i = 0; i < 30; i++) {
        // The first five after the root become its children, and the others are dealt out among
        // these five, so object 6 goes under Child(1).
        SceneObject* object = i == 0 ? root : SceneObject::Create("Part", i < 6 ? root : root->Child(i % 5));
        parts.push_back(i < 4 ? object->AddComponent<MovingPart>() : object->AddComponent<Part>());
        // Two parts on the first 20 objects and one on the last 10 make 50.
        if (i < 20) parts.push_back(object->AddComponent<Part>());
    }
    // The last index used is 46 of 50, so every reference stays within the piece. The first leads
    // from object 0 to the second part of object 3.
    for (size_t i = 0; i < 40; i++) parts[i]->other = parts[i + 7];
    return root;
}

const Benchmark scene("Scene", [] {
    const SceneObject* piece = MakePiece();
    std::vector<SceneObject*> copies(81);
    double copying = 1e9, destroying = 1e9, stepping = 1e9;
    for (int round = 0; round < 50; round++) {
        copying = std::min(copying, BestMicroseconds(1, [&] {
                               for (SceneObject*& copy : copies) copy = Instantiate(*piece);
                           }));
        // Untimed, to keep the first step of new copies out of the steps that follow.
        World::Step();
        stepping = std::min(stepping, BestMicroseconds(20, [] { World::Step(); }));
        destroying = std::min(destroying, BestMicroseconds(1, [&] {
                                  for (SceneObject* copy : copies) copy->Destroy();
                                  // Timed together with Destroy, so that freeing which is left to
                                  // the step counts too.
                                  World::Step();
                              }));
    }
    // For one piece, while the two below are for all 81.
    Print("copy a piece of 30 objects, 50 components, 40 references", copying / 81, "us");
    Print("a step of 81 such pieces", stepping, "us");
    Print("destroy and free 81 of them", destroying / 1000, "ms");
    World::Shutdown();

    // The tracks name the object itself and its children A and B, so the names below must match.
    // First and last keys are equal, as with scale going 1, 1.1, 1, so the loop has no jump.
    Assets::AddFile("animators/Bench.json",
                    R"({ "states": [{ "name": "Idle", "length": 1, "loop": true, "tracks": {
        ".scale": [[0, 1], [0.5, 1.1], [1, 1]], "A.rotation": [[0, 0], [0.5, 10], [1, 0]], "B.offset": [[0, [0, 0]], [0.5, [0, 5]], [1, [0, 0]]] } }] })");
    for (int i = 0; i < 1000; i++) {
        SceneObject* object = SceneObject::Create("object");
        SceneObject::Create("A", object);
        SceneObject::Create("B", object);
        object->AddComponent<Animator>()->SetTable(Assets::Load<AnimatorTable>("Bench"));
    }
    World::Step();
    Print("a step of 3,000 objects with 1,000 animators of 3 tracks",
          BestMicroseconds(100, [] { World::Step(); }) / 1000, "ms");
    World::Shutdown();
});

}

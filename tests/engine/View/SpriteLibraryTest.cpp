/*
 * Loads two tables that give different sprites for the same category and label, and follows what
 * one renderer shows. A template supplies a library with a resolver below it; the test changes
 * first the library's table, then the resolver's label, and reads the sprite's name after each.
 */
#include "engine/View/SpriteLibrary.h"

#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(SpriteLibrary, DressesEverythingBelowIt) {
    Assets::AddFile(
        "tables/Cold.json",
        R"({ "categories": { "Body": { "Idle": "Pieces/Blue", "Happy": "Pieces/Green" }, "Hat": {} } })");
    Assets::AddFile(
        "tables/Warm.json",
        R"({ "categories": { "Body": { "Idle": "Pieces/Red", "Happy": "Pieces/Yellow" }, "Hat": {} } })");
    Assets::AddFile("templates/Ball.json",
                    R"({ "components": { "SpriteLibrary": { "asset": "Cold" } }, "children": [
        { "name": "Body", "components": { "SpriteRenderer": {}, "SpriteResolver": { "category": "Body", "label": "Idle" } } } ] })");
    SpriteLibrary* library = Instantiate(*Assets::Template<SpriteLibrary>("Ball"));
    const SpriteRenderer* body = library->GetComponentInChildren<SpriteRenderer>();
    // Asks the renderer anew at every call and answers "none" where it has no sprite.
    const auto shown = [body] { return body->GetSprite() != nullptr ? body->GetSprite()->name : "none"; };
    EXPECT_EQ(shown(), "Pieces/Blue");

    // The resolver isn't touched here: a new table alone must turn Body and Idle from blue to red.
    library->SetAsset(Assets::Load<SpriteLibraryAsset>("Warm"));
    EXPECT_EQ(shown(), "Pieces/Red");
    library->GetComponentInChildren<SpriteResolver>()->Set("Body", "Happy");
    EXPECT_EQ(shown(), "Pieces/Yellow");
    EXPECT_EQ(library->GetAsset()->CategoryNames(), (std::vector<std::string>{"Body", "Hat"}));
    EXPECT_EQ(library->GetAsset()->LabelNames("Body"), (std::vector<std::string>{"Idle", "Happy"}));
    // A label that the table lacks must clear the sprite, not leave the yellow one standing.
    library->GetComponentInChildren<SpriteResolver>()->Set("Body", "Angry");
    EXPECT_EQ(shown(), "none");
}

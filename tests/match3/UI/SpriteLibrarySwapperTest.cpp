/*
 * Gives five small sprite libraries the keys 1 to 5 and asks one swapper for them in turn,
 * checking which library is shown and what is logged. A library whose names differ is refused, and
 * the one before it stays.
 */
#include "match3/UI/SpriteLibrarySwapper.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteLibrary.h"

#include <gtest/gtest.h>

using namespace Match3;

TEST(SpriteLibrarySwapper, TakesOnlyLibrariesWithTheSameNames) {
    const std::pair<const char*, const char*> tables[] = {
        {"One", R"({ "categories": { "Body": { "Idle": "Pieces/Blue" }, "Face": {} } })"},
        {"Two", R"({ "categories": { "Body": { "Idle": "Pieces/Red" }, "Face": {} } })"},
        {"Turned", R"({ "categories": { "Face": {}, "Body": { "Idle": "Pieces/Red" } } })"},
        {"Less", R"({ "categories": { "Body": { "Idle": "Pieces/Red" } } })"},
        {"Other", R"({ "categories": { "Body": { "Run": "Pieces/Red" }, "Face": {} } })"},
    };
    std::string pairs;
    int key = 0;
    for (const auto& [name, text] : tables) {
        // Keys start at 1, so the table of a key is found at key - 1.
        key++;
        pairs += (key > 1 ? ", " : "") + (R"({ "Key": )" + std::to_string(key)) +
                 R"(, "LibraryAsset": "Looks/Test)" + name + "\" }";
        // The libraries must be in place before the template that names them is instantiated.
        Assets::AddFile(std::string("tables/Looks/Test") + name + ".json", text);
    }
    Assets::AddFile("templates/Dressed.json",
                    R"({ "name": "Dressed", "components": { "SpriteLibrary": {}, "IntSpriteLibrarySwapper": {
                         "_library": ".", "_libraryAssets": [)" +
                        pairs + "] } } }");
    auto& swapper = *Instantiate(Assets::RequireTemplate("Dressed"))->GetComponent<IntSpriteLibrarySwapper>();
    const SpriteLibrary& library = *swapper.GetComponent<SpriteLibrary>();
    LogCapture log;
    const struct {
        int key, shown;
        const char* complaint;
    } cases[] = {{1, 1, ""},
                 {2, 2, ""},
                 {9, 2, ""},
                 {3, 2, "Category names do not match"},
                 {4, 2, "Sprite Libraries do not have same amount of Categories."},
                 {5, 2, "Label names do not match"}};
    // The order matters, since each case starts from what the last one left. After key 2 is taken,
    // the unknown key 9 changes nothing and logs nothing, and keys 3 to 5 are refused with 2 still
    // shown. Key 3 has the same categories in another order, which already counts as a mismatch.
    for (const auto& test : cases) {
        log.Clear();
        swapper.SetLibrary(test.key);
        EXPECT_EQ(library.GetAsset(),
                  Assets::Load<SpriteLibraryAsset>(std::string("Looks/Test") + tables[test.shown - 1].first))
            << test.key;
        EXPECT_EQ(log.Lines().empty() ? "" : log.Lines().front().text, test.complaint);
    }
}

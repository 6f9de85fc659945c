// Shows effects as a sheet: a row for each, with its copies at growing ages from left to right, on tiles of
// the board.
//   effects FILE.png UNITS[xSLOWER] NAME [NAME ...]
// UNITS is the room for each in tiles; 20x3 shows three times the ages. "RocketTrail@9" flies 9 units a
// second to the right. A name may begin with a colour, as pieces set it: "red:PieceBurst".
#include "engine/Assets/Assets.h"
#include "engine/Core/MathValues.h"
#include "engine/Effects/EffectRenderer.h"
#include "engine/Effects/ParticleEffect.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/SpriteRenderer.h"

#include <cstdio>

using namespace Engine;

namespace {

// Runs every effect several times over with staggered starts, so that one final frame shows all
// its ages at once. Each argument becomes a row with a template, a speed and perhaps a colour, and
// tiles are laid under every place. The loop then counts steps up to the oldest age, makes each
// copy when just its own age is left to run, and moves it along its path. Drawing is skipped until
// the last step, whose picture is written before the world shuts down. Ages are counted in steps.
constexpr int Ages[] = {2, 5, 9, 16, 27, 44};
constexpr int Columns = int(std::size(Ages));

struct Row {
    const SceneObject* source = nullptr;
    float speed = 0;
    std::optional<Color> color;
    Ref<SceneObject> copies[Columns];
};

Row ReadRow(std::string name) {
    Row row;
    // The speed is cut off the end before the colour is cut off the front, so "red:RocketTrail@9"
    // leaves "RocketTrail".
    if (const size_t at = name.find('@'); at != std::string::npos) {
        row.speed = std::stof(name.substr(at + 1));
        name.resize(at);
    }
    if (const size_t at = name.find(':'); at != std::string::npos) {
        row.color = ParseColor(name.substr(0, at));
        name = name.substr(at + 1);
    }
    row.source = Assets::Template("Effects/" + name);
    return row;
}

void AddTile(Vector2 place) {
    SpriteRenderer* tile = SceneObject::Create("Tile")->AddComponent<SpriteRenderer>();
    tile->SetSprite(Sprites::Game().Find("Board/Tile"));
    tile->Owner().SetPosition(place);
    tile->SetSortingLayer("Background");
}

}

int main(int argc, char** argv) {
    if (argc < 4) {
        std::fprintf(stderr, "effects FILE.png UNITS NAME [NAME ...]\n");
        return 2;
    }
    const std::string size = argv[2];
    const float room = std::stof(size);
    const int slower = size.find('x') != std::string::npos ? std::stoi(size.substr(size.find('x') + 1)) : 1;
    // The screen is never much wider than three quarters of its height. One effect alone gets two columns.
    const bool isAlone = argc == 4;
    // At least eight rows keep six columns in that shape, as 6 / 8 is 0.75. An effect alone has
    // its six ages folded into 2 by 3 cells of 1500 / 3 = 500 pixels.
    const int columnCount = isAlone ? 2 : Columns, rowCount = isAlone ? Columns / 2 : std::max(argc - 3, 8);
    const int pixels = 1500 / rowCount;
    if (!Drawing::Start({.width = pixels * columnCount,
                         .height = pixels * rowCount,
                         .surface = Window::Surface::Offscreen}))
        return 1;
    Camera* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->SetBackground(*ParseColor("board.edge"));
    camera->SetSize(room * float(rowCount) / 2);
    std::vector<Row> rows;
    for (int i = 3; i < argc; i++) rows.push_back(ReadRow(argv[i]));
    const auto place = [&](int row, int column) {
        row += column / columnCount;
        column %= columnCount;
        return Vector2((float(column) - float(columnCount - 1) / 2) * room,
                       (float(rowCount - 1) / 2 - float(row)) * room);
    };
    for (int row = 0; row < int(rows.size()); row++) {
        if (rows[size_t(row)].source == nullptr) return 2;
        for (int column = 0; column < Columns; column++) {
            for (int tile = 0; tile < 9; tile++)
                AddTile(place(row, column) + Vector2(float(tile % 3 - 1), float(tile / 3 - 1)));
        }
    }
    const int last = Ages[Columns - 1] * slower;
    Drawing::SetSkipped(true);
    for (int step = 0; step < last; step++) {
        for (int r = 0; r < int(rows.size()); r++) {
            Row& row = rows[size_t(r)];
            for (int column = 0; column < Columns; column++) {
                // With slower at 1, last is 44: the copy for age 5 is made at step 39 and has run
                // five steps when the loop ends. A negative age is a copy still to come.
                const int shown = Ages[column] * slower, age = shown + step - last;
                // Half the age is taken off to centre the flight on its cell: at speed 9 and age
                // 44 it goes from -3.3 to 3.15 units.
                const Vector2 at = place(r, column) + Vector2(row.speed * float(age - shown / 2) / 60, 0);
                if (age == 0) {
                    SceneObject* copy = Instantiate(*row.source);
                    row.copies[column] = copy;
                    if (row.speed != 0) copy->SetUp({1, 0, 0});
                    for (ParticleEffect* effect : copy->GetComponentsInChildren<ParticleEffect>()) {
                        // A fixed seed gives the copies of an effect the same chances, so that
                        // they differ by age alone.
                        effect->SetSeed(7);
                        if (row.color) effect->SetStartColor(*row.color);
                    }
                }
                if (SceneObject* copy = row.copies[column]) copy->SetPosition(at);
            }
        }
        Drawing::SetSkipped(step + 1 < last);
        World::Step();
    }
    const bool isWritten = Drawing::Screenshot(argv[1]);
    World::Shutdown();
    return isWritten ? 0 : 1;
}

// Shows effects as a sheet: a row for each, with its copies at growing ages from left to right, on tiles of the board.
//   effects FILE.png UNITS NAME [NAME ...]
// UNITS is the room for each in tiles. "RocketTrail@9" moves the copies 9 units a second to the right. A name may begin
// with a colour, as pieces set it: "red:PieceBurst".
#include "engine/Assets/Assets.h"
#include "engine/Core/MathValues.h"
#include "engine/Effects/EffectRenderer.h"
#include "engine/Effects/ParticleEffect.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/SpriteRenderer.h"

#include <cstdio>

using namespace Engine;

namespace {

constexpr int Ages[] = {1, 3, 6, 10, 15, 22, 32, 45, 65};
constexpr int Columns = int(std::size(Ages));

struct Row {
    const SceneObject* source = nullptr;
    float speed = 0;
    std::optional<Color> color;
    Ref<SceneObject> copies[Columns];
};

Row ReadRow(std::string name) {
    Row row;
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
    const float room = std::stof(argv[2]);
    const int rowCount = argc - 3, pixels = std::min(200, 1400 / rowCount);
    if (!Drawing::Start({.width = pixels * Columns, .height = pixels * rowCount, .surface = Window::Surface::Offscreen})) return 1;
    Camera* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->SetBackground(*ParseColor("board.edge"));
    camera->SetSize(room * float(rowCount) / 2);
    std::vector<Row> rows;
    for (int i = 3; i < argc; i++) rows.push_back(ReadRow(argv[i]));
    const auto place = [&](int row, int column) {
        return Vector2((float(column) - float(Columns - 1) / 2) * room, (float(rowCount - 1) / 2 - float(row)) * room);
    };
    for (int row = 0; row < rowCount; row++) {
        if (rows[size_t(row)].source == nullptr) return 2;
        for (int column = 0; column < Columns; column++) {
            for (int tile = 0; tile < 9; tile++) AddTile(place(row, column) + Vector2(float(tile % 3 - 1), float(tile / 3 - 1)));
        }
    }
    const int last = Ages[Columns - 1];
    Drawing::SetSkipped(true);
    for (int step = 0; step < last; step++) {
        for (int r = 0; r < rowCount; r++) {
            Row& row = rows[size_t(r)];
            for (int column = 0; column < Columns; column++) {
                const float age = float(Ages[column] + step - last) / 60;
                const Vector2 at = place(r, column) + Vector2(row.speed * (age - float(Ages[column]) / 120), 0);
                if (step == last - Ages[column]) {
                    SceneObject* copy = Instantiate(*row.source);
                    row.copies[column] = copy;
                    for (ParticleEffect* effect : copy->GetComponentsInChildren<ParticleEffect>()) {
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

/*
 * Turns level entries and single requests into obstacles on the board. All ways in lead to the
 * first CreateObstacle, which copies the template, applies the settings, works out the tiles,
 * registers and places the copy and only then gives it its type and colour. That order matters,
 * because a kind's SetObstacleType can already rely on its tiles and position, and may even remove
 * the obstacle. Helpers take the same path and get their parent at the end.
 */
#include "match3/Obstacles/ObstacleFactory.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Obstacles/PieceCollectObstacle.h"

namespace Match3 {

void ObstacleFactory::CreateInitialObstacles(const Board& board, const LevelConfigFile& config) {
    for (const Tile* tile : board.GetAllTiles()) {
        const Vector2Int pos = tile->BoardPos();
        for (const ObstacleInfo& info : config.GetObstacles(pos.x, pos.y)) CreateObstacle(info, pos.x, pos.y);
    }
}

Obstacle* ObstacleFactory::CreateObstacle(const ObstacleInfo& info, int x, int y, SceneObject* parent) {
    const Match3GameSettings& settings = GameModeBase::Instance()->GameSettings();
    const Obstacle* source = settings.GetObstacleTemplate(info.ObstacleType);
    if (source == nullptr) return nullptr;
    // Held by a Ref, so that the test after SetObstacleType can see whether the obstacle is gone.
    const Ref<Obstacle> obstacle = Instantiate(*source, parent != nullptr ? parent : _obstaclesParent.Get());
    // Must come before the tiles are worked out: width, height and direction are read from the
    // obstacle, where the template's size stands in for one not given.
    obstacle->SetSettings(info);

    std::vector<Vector2Int> positions = info.TilePositions;
    if (positions.empty()) {
        // The given cell comes first and so becomes the anchor. A width of 2 to the LEFT from x =
        // 5 covers columns 5 and 4; two by two from (3, 4) gives (3, 4), (3, 5), (4, 4), (4, 5).
        const int columnStep = obstacle->Direction == Directions::LEFT ? -1 : 1;
        const int rowStep = obstacle->Direction == Directions::DOWN ? -1 : 1;
        for (int column = 0; column < obstacle->Width(); column++) {
            for (int row = 0; row < obstacle->Height(); row++)
                positions.emplace_back(x + columnStep * column, y + rowStep * row);
        }
    }
    const Board& board = *Board::Instance();
    for (const Vector2Int pos : positions) {
        Tile* tile = board.GetTile(pos);
        if (tile != nullptr) {
            obstacle->Tiles.push_back(tile);
            continue;
        }
        Log::Error("Cannot find tile with position (" + std::to_string(x) + "," + std::to_string(y) +
                   ") to place the " + std::string(NameOf(info.ObstacleType)) + " Obstacle.");
        // No tile has been told of the obstacle yet, so destroying it is all there is to undo.
        obstacle->Owner().Destroy();
        return nullptr;
    }

    Vector2 sum;
    for (Tile* tile : obstacle->Tiles) {
        if (obstacle->HideTile) tile->HideImage();
        // The other tiles of an obstacle with helpers get a helper each, which registers itself
        // there. All of them still count for the centre below.
        if (!obstacle->UsesHelpers() || tile == obstacle->Tiles.front()) tile->AddObstacle(*obstacle);
        sum += board.GetBoardView().GetTileRestPos(tile->BoardPos());
    }
    const Vector2Int first = obstacle->Tiles.front()->BoardPos();
    obstacle->Owner().SetLocalPosition(obstacle->DoPositionInCenter()
                                           ? sum / float(obstacle->Tiles.size())
                                           : board.GetBoardView().GetTileRestPos(first));
    // HONEY with its anchor at (3, 4) is named "Honey_3_4".
    std::string name(NameOf(info.ObstacleType));
    std::transform(name.begin() + 1, name.end(), name.begin() + 1,
                   [](char c) { return char(std::tolower(c)); });
    obstacle->Owner().SetName(name + "_" + std::to_string(first.x) + "_" + std::to_string(first.y));
    obstacle->SetIgnoreColorTypes(info.IgnoreColorTypes);
    obstacle->SetObstacleType(info.ObstacleType);
    if (obstacle == nullptr) return nullptr; // it could not stay
    obstacle->SetColorType(info.ColorType);
    if (info.ObstacleType == ObstacleType::HONEY && settings.SmokeParticlesTemplate != nullptr) {
        board.GetBoardView().AddUniqueObjectToBoard(*settings.SmokeParticlesTemplate, "SmokeParticles");
    }
    PieceCollectionManager* hub = PieceCollectionManager::Instance();
    if (auto* collector = As<PieceCollectObstacle>(obstacle.Get()); collector != nullptr && hub != nullptr)
        hub->AddCollectObstacle(info.ObstacleType, *collector, info.Index);
    return obstacle;
}

// The rest stays at the defaults of ObstacleInfo: one hit, no direction and the template's size.
Obstacle* ObstacleFactory::CreateObstacle(ObstacleType type, PieceType color, int x, int y) {
    ObstacleInfo info;
    info.ObstacleType = type;
    info.ColorType = color;
    return CreateObstacle(info, x, y);
}

HelperObstacle* ObstacleFactory::CreateHelperObstacle(ObstacleType helperType, Obstacle& parentObstacle,
                                                      int x, int y, SceneObject* parent) {
    ObstacleInfo info;
    info.ObstacleType = helperType;
    HelperObstacle* helper = As<HelperObstacle>(CreateObstacle(info, x, y, parent));
    // Set only after CreateObstacle has returned, so until then the helper's forwarding getters
    // have no parent to ask. The result is null if the template is no HelperObstacle.
    if (helper != nullptr) helper->ParentObstacle = &parentObstacle;
    return helper;
}

DESCRIBE(ObstacleFactory) {
    Field<&Self::_obstaclesParent>();
}

}

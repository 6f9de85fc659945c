#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Core/Math.h"
#include "match3/Goals/GoalType.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceTypePairs.h"
#include "match3/Powerups/Consumable.h"

namespace Engine {
class Effect;
struct Sprite;
}

namespace Match3 {

class FlyingPieceUI;
class NormalMatchEffect;
class Obstacle;
class Piece;
class PowerupFormMatchEffect;
class Tile;

struct ObstacleTemplateDescription {
    RECORD(ObstacleTemplateDescription)
    Match3::ObstacleType ObstacleType = Match3::ObstacleType::NONE;
    Ref<Obstacle> Template;
};

// A goal's picture, for each colour that it may ask for.
struct GoalImage {
    RECORD(GoalImage)
    GoalType _goalType = GoalType::NONE;
    std::vector<PieceTypeSpritePair> _coloredSprites;
};

// What every level is made of and how it plays: content/tables/Match3GameSettings.json. Any template may be
// missing.
class Match3GameSettings : public DataAsset {
    DESCRIBED(Match3GameSettings, DataAsset)
public:
    using Template = Ref<SceneObject>;

    Ref<Tile> TileTemplate;
    Ref<Piece> PieceTemplate;
    Vector2Int MaxBoardSize{9, 11};
    std::vector<ObstacleTemplateDescription> ObstacleTemplates;

    // ---- powerups
    Template HorizontalRocketTemplate, VerticalRocketTemplate, BombTemplate, DoubleBombTemplate;
    Template HelicopterTemplate, DiscoBallTemplate, SuperDiscoBallTemplate, DiscoBombTemplate;
    Template SuperDiscoBombTemplate, RocketBombTemplate;
    int BombRadius = 0, BigBombRadius = 0; // rings round the bomb's own tile
    bool RotateHelicopter = false;         // it turns into its flight

    Template CoinTemplate, BalloonTemplate; // what these pieces become when they are hit

    bool HintSystemEnabled = false;
    // Once the goals are met, matches still wait for larger ones, and pieces stop against the one below.
    bool WaitForMatchesInPostGame = false;
    int TileLayer = 0; // mask of the layers on which tiles are touched

    std::vector<Ref<Consumable>> Consumables;
    Ref<FlyingPieceUI> FlyingPieceUITemplate;
    std::vector<GoalImage> GoalImages;

    Ref<SceneObject> SmokeParticlesTemplate;
    Ref<NormalMatchEffect> NormalMatchEffectTemplate;
    Ref<PowerupFormMatchEffect> PowerupMatchEffectTemplate;
    Ref<SceneObject> HelicopterExplosionEffectTemplate, HelicopterCrashEffectTemplate;
    Ref<SceneObject> DiscoExplosionEffectTemplate;
    Ref<Effect> PowerupGlowEffectTemplate;

    // A missing one is logged.
    Obstacle* GetObstacleTemplate(ObstacleType type) const;
    Consumable* GetConsumableTemplate(Consumable::ConsumableType type) const;
};

}

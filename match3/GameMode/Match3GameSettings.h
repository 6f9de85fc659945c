#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Core/Math.h"
#include "match3/Goals/GoalImage.h"
#include "match3/Levels/LevelDifficulty.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Powerups/Consumable.h"

namespace Common {
class PowerupShopPopup;
}
namespace Engine {
class Effect;
class RenderTexture;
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

struct LevelDifficultyValuePair {
    RECORD(LevelDifficultyValuePair)
    Match3::LevelDifficulty LevelDifficulty = Match3::LevelDifficulty::NONE;
    int Value = 0;
};

// What every level is made of and how it plays: content/tables/Match3GameSettings.json. Any template may be
// missing; who needs it does without.
class Match3GameSettings : public DataAsset {
    DESCRIBED(Match3GameSettings, DataAsset)
public:
    using Template = Ref<SceneObject>;

    // ---- the board
    Ref<Tile> TileTemplate;
    Ref<Piece> PieceTemplate;
    Vector2Int MaxBoardSize{9, 11};
    std::vector<ObstacleTemplateDescription> ObstacleTemplates;
    Template SmokeParticlesTemplate;
    bool HintSystemEnabled = false;
    // Once the goals are met, matches still wait for larger ones, and pieces stop against the one below.
    bool WaitForMatchesInPostGame = false;
    int TileLayer = 0; // mask of the layers on which tiles are touched

    // ---- powerups
    Template HorizontalRocketTemplate, VerticalRocketTemplate, BombTemplate, DoubleBombTemplate;
    Template HelicopterTemplate, DiscoBallTemplate, SuperDiscoBallTemplate, DiscoBombTemplate;
    Template SuperDiscoBombTemplate, RocketBombTemplate;
    int BombRadius = 0, BigBombRadius = 0; // rings round the bomb's own tile
    bool RotateHelicopter = false;         // it turns into its flight

    // ---- what flies
    Template CoinTemplate, BalloonTemplate, FlyingDuckTemplate, FlyingFrogTemplate;
    Ref<FlyingPieceUI> FlyingPieceUITemplate; // a matched piece on its way to its goal

    // ---- effects
    Ref<NormalMatchEffect> NormalMatchEffectTemplate;
    Ref<PowerupFormMatchEffect> PowerupMatchEffectTemplate;
    Ref<Effect> PowerupGlowEffectTemplate;
    Template HelicopterExplosionEffectTemplate, HelicopterCrashEffectTemplate, DiscoExplosionEffectTemplate;
    Template DuckExplodeAnimationSystemTemplate, PiggyBankExplodeAnimationSystemTemplate;
    Template FrogExplodeAnimationSystemTemplate, HoneyPotAnimationSystemTemplate;

    // ---- the screen
    std::vector<GoalImage> GoalImages;
    Template InGameSettingsTemplate, AnimatedCharacterUITemplate;
    Ref<Sprite> BackgroundImage; // none: the scene's own
    // Over that lies the area that the player restores, where the game draws it; with this off, the next one.
    bool UseGeneratedRenderTexture = true;
    Ref<RenderTexture> RenderTextureBackground;
    bool SkinUIForLevelDifficulty = false;
    int LowMovesValue = 5; // with so many left the character gets nervous
    bool EnableTutorials = true;

    // ---- the end of a level
    Template EndGameManagerTemplate, LevelCompleteDialogTemplate;
    Template WinStreakManagerTemplate, WinStreakAlternateManagerTemplate;
    int MinWinStreakLevel = 0; // levels to complete before streaks count
    std::vector<LevelDifficultyValuePair> LevelDifficultyCoinRewards;
    std::vector<PieceTypeValuePair> EndGameBurstCoinRewards; // for each powerup that fires after a win

    // ---- powerups that the player buys
    std::vector<Ref<Consumable>> Consumables;
    Ref<Common::PowerupShopPopup> PowerupShopPopup;
    Ref<Sprite> AddButtonGraphic;

    Match3GameSettings();
    // A missing one is logged.
    Obstacle* GetObstacleTemplate(ObstacleType type) const;
    Consumable* GetConsumableTemplate(Consumable::ConsumableType type) const;
    // None where there is none of that goal in that colour.
    Sprite* GetGoalSprite(GoalType type, PieceType color) const;
};

}

#include "match3/GameMode/Match3GameSettings.h"

#include "common/Items/ItemShopPopup.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/RenderTexture.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyingPieceUI.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

Match3GameSettings::Match3GameSettings()
    : LevelDifficultyCoinRewards{{LevelDifficulty::NONE, 0},
                                 {LevelDifficulty::BONUS, 0},
                                 {LevelDifficulty::EASY, 10},
                                 {LevelDifficulty::MEDIUM, 100},
                                 {LevelDifficulty::DIFFICULT, 150}},
      EndGameBurstCoinRewards{
          {PieceType::ROCKET_HORIZONTAL, 2}, {PieceType::ROCKET_VERTICAL, 2}, {PieceType::BOMB, 3},
          {PieceType::HELICOPTER, 1},        {PieceType::DISCO, 5},           {PieceType::SUPER_DISCO, 5}} {}

Obstacle* Match3GameSettings::GetObstacleTemplate(ObstacleType type) const {
    for (const ObstacleTemplateDescription& description : ObstacleTemplates) {
        if (description.ObstacleType == type) return description.Template;
    }
    Log::Error("There is no template for the obstacle " + std::string(NameOf(type)));
    return nullptr;
}

Consumable* Match3GameSettings::GetConsumableTemplate(Consumable::ConsumableType type) const {
    for (Consumable* consumable : Consumables) {
        if (consumable != nullptr && consumable->GetConsumableType() == type) return consumable;
    }
    Log::Error("There is no template for the consumable " + std::string(NameOf(type)));
    return nullptr;
}

Sprite* Match3GameSettings::GetGoalSprite(GoalType type, PieceType color) const {
    if (GoalsManager::IsAlwaysColorlessGoal(type)) color = PieceType::NONE;
    for (const GoalImage& image : GoalImages) {
        if (image._goalType != type) continue;
        const auto* pair = PieceTypeSpritePair::GetPairFromList(color, image._coloredSprites);
        return pair != nullptr ? pair->_sprite.Get() : nullptr;
    }
    return nullptr;
}

DESCRIBE(GoalImage) {
    Field("_goalType", &Self::_goalType);
    Field("_coloredSprites", &Self::_coloredSprites);
}
DESCRIBE(ObstacleTemplateDescription) {
    Field("ObstacleType", &Self::ObstacleType);
    Field("Template", &Self::Template);
}
DESCRIBE(LevelDifficultyValuePair) {
    Field("LevelDifficulty", &Self::LevelDifficulty);
    Field("Value", &Self::Value);
}

#define F(name) Field(#name, &Self::name)
DESCRIBE(Match3GameSettings) {
    F(TileTemplate);
    F(PieceTemplate);
    F(MaxBoardSize);
    F(HorizontalRocketTemplate);
    F(VerticalRocketTemplate);
    F(BombTemplate);
    F(DoubleBombTemplate);
    F(HelicopterTemplate);
    F(DiscoBallTemplate);
    F(SuperDiscoBallTemplate);
    F(DiscoBombTemplate);
    F(SuperDiscoBombTemplate);
    F(RocketBombTemplate);
    F(BombRadius);
    F(BigBombRadius);
    F(ObstacleTemplates);
    F(CoinTemplate);
    F(BalloonTemplate);
    F(FlyingDuckTemplate);
    F(FlyingFrogTemplate);
    F(SmokeParticlesTemplate);
    F(FlyingPieceUITemplate);
    F(Consumables);
    F(GoalImages);
    F(NormalMatchEffectTemplate);
    F(PowerupMatchEffectTemplate);
    F(HelicopterExplosionEffectTemplate);
    F(HelicopterCrashEffectTemplate);
    F(DiscoExplosionEffectTemplate);
    F(PowerupGlowEffectTemplate);
    F(DuckExplodeAnimationSystemTemplate);
    F(PiggyBankExplodeAnimationSystemTemplate);
    F(FrogExplodeAnimationSystemTemplate);
    F(HoneyPotAnimationSystemTemplate);
    F(InGameSettingsTemplate);
    F(LevelCompleteDialogTemplate);
    F(EndGameManagerTemplate);
    F(AnimatedCharacterUITemplate);
    F(WinStreakManagerTemplate);
    F(WinStreakAlternateManagerTemplate);
    F(MinWinStreakLevel);
    F(HintSystemEnabled);
    F(LowMovesValue);
    F(EnableTutorials);
    F(LevelDifficultyCoinRewards);
    F(EndGameBurstCoinRewards);
    F(PowerupShopPopup);
    F(AddButtonGraphic);
    F(WaitForMatchesInPostGame);
    F(TileLayer);
    F(BackgroundImage);
    F(UseGeneratedRenderTexture);
    F(RenderTextureBackground).isHidden = true; // made at run time
    F(RotateHelicopter);
    F(SkinUIForLevelDifficulty);
}
#undef F

}

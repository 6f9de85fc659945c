/*
 * Fills in the default coin rewards, finds templates and pictures by kind, and describes the
 * settings field by field. The lookups walk their lists from the front and take the first entry
 * that fits, so the order in the data decides between duplicates. They change nothing and hand out
 * plain pointers to what the settings refer to, and a caller must be ready for null.
 */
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

// Only the two reward tables are filled here; the other defaults stand beside their fields in the
// header. A level of MEDIUM difficulty is listed with 100 coins, while NONE and BONUS are listed
// with 0 and so have an entry too. In the burst table two rockets and a disco ball come to 2 + 2 +
// 5 = 9 coins.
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
        // The first entry of this kind ends the search even if its Template is empty. The caller
        // then gets null without a line in the log, since the error below is only for kinds that
        // have no entry.
        if (description.ObstacleType == type) return description.Template;
    }
    Log::Error("There is no template for the obstacle " + std::string(NameOf(type)));
    return nullptr;
}

Consumable* Match3GameSettings::GetConsumableTemplate(Consumable::ConsumableType type) const {
    for (Consumable* consumable : Consumables) {
        // The kind is asked of the consumable itself, not of a field beside it as with obstacles,
        // so empty entries have to be skipped before the call.
        if (consumable != nullptr && consumable->GetConsumableType() == type) return consumable;
    }
    Log::Error("There is no template for the consumable " + std::string(NameOf(type)));
    return nullptr;
}

Sprite* Match3GameSettings::GetGoalSprite(GoalType type, PieceType color) const {
    // Goals that ignore colour keep their picture under NONE. A red DUCK is therefore looked up as
    // DUCK with NONE; with its own colour it would miss that picture.
    if (GoalsManager::IsAlwaysColorlessGoal(type)) color = PieceType::NONE;
    for (const GoalImage& image : GoalImages) {
        if (image._goalType != type) continue;
        // The first image of this goal decides: if it lacks the colour, the search does not go on
        // to a later entry of the same goal. Unlike the template lookups this one logs nothing, so
        // a missing picture shows only as null.
        const auto* pair = PieceTypeSpritePair::GetPairFromList(color, image._coloredSprites);
        return pair != nullptr ? pair->_sprite.Get() : nullptr;
    }
    return nullptr;
}

DESCRIBE(GoalImage) {
    Field<&Self::_goalType>();
    Field<&Self::_coloredSprites>();
}
DESCRIBE(ObstacleTemplateDescription) {
    Field<&Self::ObstacleType>();
    Field<&Self::Template>();
}
// The member has the same name as its enum, so the header has to write the type with its
// namespace.
DESCRIBE(LevelDifficultyValuePair) {
    Field<&Self::LevelDifficulty>();
    Field<&Self::Value>();
}

// Fields are named one by one, so a setting added to the header is not described until it gets a
// line here as well.
DESCRIBE(Match3GameSettings) {
    Field<&Self::TileTemplate>();
    Field<&Self::PieceTemplate>();
    Field<&Self::MaxBoardSize>();
    Field<&Self::HorizontalRocketTemplate>();
    Field<&Self::VerticalRocketTemplate>();
    Field<&Self::BombTemplate>();
    Field<&Self::DoubleBombTemplate>();
    Field<&Self::HelicopterTemplate>();
    Field<&Self::DiscoBallTemplate>();
    Field<&Self::SuperDiscoBallTemplate>();
    Field<&Self::DiscoBombTemplate>();
    Field<&Self::SuperDiscoBombTemplate>();
    Field<&Self::RocketBombTemplate>();
    Field<&Self::BombRadius>();
    Field<&Self::BigBombRadius>();
    Field<&Self::ObstacleTemplates>();
    Field<&Self::CoinTemplate>();
    Field<&Self::BalloonTemplate>();
    Field<&Self::FlyingDuckTemplate>();
    Field<&Self::FlyingFrogTemplate>();
    Field<&Self::SmokeParticlesTemplate>();
    Field<&Self::FlyingPieceUITemplate>();
    Field<&Self::Consumables>();
    Field<&Self::GoalImages>();
    Field<&Self::NormalMatchEffectTemplate>();
    Field<&Self::PowerupMatchEffectTemplate>();
    Field<&Self::HelicopterExplosionEffectTemplate>();
    Field<&Self::HelicopterCrashEffectTemplate>();
    Field<&Self::DiscoExplosionEffectTemplate>();
    Field<&Self::PowerupGlowEffectTemplate>();
    Field<&Self::DuckExplodeAnimationSystemTemplate>();
    Field<&Self::PiggyBankExplodeAnimationSystemTemplate>();
    Field<&Self::FrogExplodeAnimationSystemTemplate>();
    Field<&Self::HoneyPotAnimationSystemTemplate>();
    Field<&Self::InGameSettingsTemplate>();
    Field<&Self::LevelCompleteDialogTemplate>();
    Field<&Self::EndGameManagerTemplate>();
    Field<&Self::AnimatedCharacterUITemplate>();
    Field<&Self::WinStreakManagerTemplate>();
    Field<&Self::WinStreakAlternateManagerTemplate>();
    Field<&Self::MinWinStreakLevel>();
    Field<&Self::HintSystemEnabled>();
    Field<&Self::LowMovesValue>();
    Field<&Self::EnableTutorials>();
    Field<&Self::LevelDifficultyCoinRewards>();
    Field<&Self::EndGameBurstCoinRewards>();
    Field<&Self::PowerupShopPopup>();
    Field<&Self::AddButtonGraphic>();
    Field<&Self::WaitForMatchesInPostGame>();
    Field<&Self::TileLayer>();
    Field<&Self::BackgroundImage>();
    Field<&Self::UseGeneratedRenderTexture>();
    Field<&Self::RenderTextureBackground>().isHidden = true; // made at run time
    Field<&Self::RotateHelicopter>();
    Field<&Self::SkinUIForLevelDifficulty>();
}

}

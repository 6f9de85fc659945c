/*
 * Keeps a cabinet of bulbs in one colour, moves it on after each move and pops bulbs on hits.
 * SetColorType builds the cycle of colours, sets the index and only then listens for moves.
 * OnMoveComplete merely leaves a note, which OnLateFrame acts on once a disco ball that has to be
 * waited for is done. The bulbs then fade, and the first to finish advances the index, so matches
 * count for the old colour until the fade ends.
 */
#include "match3/Obstacles/Blocks/LightbulbObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- one bulb

void LightbulbPiece::OnCreated() {
    _animator->SetEnabled(false);
}

std::optional<Color> LightbulbPiece::TintOf(PieceType colorType) const {
    for (const PieceTypeColorPair& pair : _pieceTypeColorPairs) {
        if (pair.PieceType == colorType) return pair.Color;
    }
    return {};
}

void LightbulbPiece::Tint(Color color) {
    _rend->SetColor(color);
    for (SpriteRenderer* renderer : _visualsToColorTransition) renderer->SetColor(color);
}

void LightbulbPiece::InitColor(PieceType colorType) {
    _currentColor = colorType;
    if (const std::optional<Color> tint = TintOf(colorType)) Tint(*tint);
}

void LightbulbPiece::AnimateChangeColor(PieceType colorType, std::function<void()> onChangeComplete) {
    // A popped bulb returns without calling back, so the caller must not count on one call from
    // each bulb.
    if (_matched) return;
    StopAllRoutines();
    StartRoutine(ChangeColor(colorType, std::move(onChangeComplete)));
}

// The arguments are taken by value because the coroutine outlives the call that starts it; the
// references in the lambda point into its own frame.
Routine LightbulbPiece::ChangeColor(PieceType colorType, std::function<void()> onChangeComplete) {
    // Without a tint for the new colour the bulb fades from its present tint to the same one, so
    // the time still passes and the callback still comes.
    const Color start = _rend->GetColor(), target = TintOf(colorType).value_or(start);
    co_await Tween(_colorTransitionDuration, Easing::Linear, [&](float t) { Tint(Lerp(start, target, t)); });
    InitColor(colorType);
    onChangeComplete();
}

void LightbulbPiece::Match() {
    // Ends a fade in progress together with its callback; the bulbs that still shine report the
    // change instead. _currentColor is set only at the end of a fade, so the effect below then has
    // the old colour.
    StopAllRoutines();
    ShowEffect(_onMatchedEffectTemplate, Owner().Position(), _currentColor);
    _animator->SetEnabled(true);
    _animator->SetTrigger(MATCH_TRIGGER);
    _matched = true;
}

// ---- the cabinet's colours

void LightbulbObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    HitsRemaining = int(_lightbulbs.size());
}

bool LightbulbObstacle::Ignores(PieceType color) const {
    return std::ranges::count(GetIgnoreColorTypes(), color) > 0;
}

void LightbulbObstacle::SetColorType(PieceType color) {
    const std::vector<PieceInfoPtr> gems = Board::Instance()->GetLevelConfigFile()->GetAvailableGems();
    _activeColorPattern.clear();
    // The cycle follows the fixed order and not that of the gems. With red, green and blue
    // available and no hat it is red, green, blue; a start at green gives index 1, then come blue
    // (2) and red (3 % 3 = 0).
    for (const PieceType type : DEFAULT_COLOR_PATTERN) {
        if (Ignores(type)) continue;
        for (const PieceInfoPtr& gem : gems) {
            if (gem->PieceType == type) _activeColorPattern.push_back(type);
        }
        if (type == PieceType::PURPLE && (color == type || GemSpawnObstacleManager::HasMagicHat()))
            _activeColorPattern.push_back(type);
    }
    const auto start = std::ranges::find(_activeColorPattern, color);
    // With an unknown start colour the index stays unset and no listener is added, so the cabinet
    // feels no match and never changes; powerups still pop its bulbs.
    if (start == _activeColorPattern.end()) {
        return Log::Error("Lightbulb cannot start with color of " + std::string(NameOf(color)) +
                          " as it is not an available gem color");
    }
    _index = size_t(start - _activeColorPattern.begin());
    for (LightbulbPiece* bulb : _lightbulbs) bulb->InitColor(color);
    ShowColor(*_sign, color, _signSprites);
    if (PieceCollectionManager* hub = PieceCollectionManager::Instance())
        hub->OnMoveComplete.Add(this, &LightbulbObstacle::OnMoveComplete);
}

PieceType LightbulbObstacle::CurrentColor() const {
    return _index ? _activeColorPattern[*_index] : PieceType::NONE;
}

// What a disco ball takes still meets the colour of its move.
void LightbulbObstacle::OnMoveComplete(Piece* movedPiece, Piece*, PieceType swappedPieceType) {
    // A move that ends during a fade is dropped, so the colour goes on by one step and not by two.
    if (_isChanging) return;
    _moveMade = true;
    // Only a move with a piece that is no disco combo waits; after the others the colour changes
    // in the next late frame, even while a disco ball is firing.
    _waitForDisco = movedPiece != nullptr && !BurstsDataManager::IsDiscoCombo(*movedPiece, swappedPieceType);
}

void LightbulbObstacle::OnLateFrame() {
    if (_moveMade && !(_waitForDisco && Board::Instance()->GetBoardView().FiringDiscoPowerups()))
        ChangeColor();
}

void LightbulbObstacle::ChangeColor() {
    // Both notes are cleared first, or the next late frame would start the change again. _index is
    // set by now, since _moveMade can only be raised by the listener that SetColorType adds after
    // it.
    _moveMade = _waitForDisco = false;
    _isChanging = true;
    // A hat may have been placed after the cabinet.
    if (GemSpawnObstacleManager::HasMagicHat() && !Ignores(PieceType::PURPLE) &&
        std::ranges::count(_activeColorPattern, PieceType::PURPLE) == 0)
        _activeColorPattern.push_back(PieceType::PURPLE);
    // Purple goes to the end, so the index keeps its meaning, and it goes in before this sum, so
    // it can come next: at index 2 of 3 the cabinet would return to 0, but with purple added it
    // goes to 3.
    const PieceType next = _activeColorPattern[(*_index + 1) % _activeColorPattern.size()];
    for (LightbulbPiece* bulb : _lightbulbs) bulb->AnimateChangeColor(next, [this] { SetNextIndex(); });
}

// The first bulb that is done says so for all.
void LightbulbObstacle::SetNextIndex() {
    // Each bulb calls this when its fade ends. The first finds the flag up and lowers it; the
    // others find it down and leave, or the index would advance once for each bulb.
    if (!std::exchange(_isChanging, false)) return;
    _index = (*_index + 1) % _activeColorPattern.size();
    ShowColor(*_sign, CurrentColor(), _signSprites);
}

// ---- hits

void LightbulbObstacle::OnHit(int numHits, PieceType color) {
    if (_lightbulbs.empty()) return Log::Error("Lightbulb Cabinet cannot be hit with zero lightbulbs");
    // With 5 bulbs left a powerup of 3 pops one and a powerup of 5 pops all. A match of the
    // current colour pops one, whatever numHits says.
    if (IsPowerup(color) && numHits >= HitsRemaining) {
        while (!_lightbulbs.empty()) PopBulb();
    } else if (IsPowerup(color) || FeelsMatchBeside(color)) {
        PopBulb();
    }
}

void LightbulbObstacle::PopBulb() {
    const auto bulb = _lightbulbs.begin() + Random::Range(0, int(_lightbulbs.size()));
    (*bulb)->Match();
    SoundManager::TryPlayRestart(SoundDictionary::LIGHTBULB_HIT);
    CountGoal();
    // The bulb leaves the list after its own Match, as the iterator is dead from here on. It gets
    // no later colour changes.
    _lightbulbs.erase(bulb);
    HitsRemaining--;
    _animator->SetTrigger(HIT_TRIGGER);
    if (_lightbulbs.empty()) OnMatch();
}

void LightbulbObstacle::OnMatch() {
    SoundManager::TryPlaySingle(SoundDictionary::LIGHTBULB_MATCH);
    Burst();
}

DESCRIBE(LightbulbPiece) {
    Field<&Self::_rend>();
    Field<&Self::_pieceTypeColorPairs>();
    Field<&Self::_visualsToColorTransition>();
    Field<&Self::_colorTransitionDuration>();
    Field<&Self::_animator>();
    Field<&Self::_onMatchedEffectTemplate>();
}
DESCRIBE(LightbulbObstacle) {
    Field<&Self::_lightbulbs>();
    Field<&Self::_animator>();
    Field<&Self::_sign>();
    Field<&Self::_signSprites>();
}

}

/*
 * Turns a win streak into powerups on the board and runs the animation that delivers them.
 * GiveStreakBonus picks the tier, prepares the pictures and chooses target tiles, then either
 * shows the gift or lets play go on until DoDelayedStreakBonus tries again. The animator's
 * SPAWNING state starts the flights, OnFrame asks for REMOVE once the last has finished, and the
 * DONE state leads to OnComplete. Play is paused meanwhile, and the ways out of this flow resume
 * it.
 */
#include "match3/WinStreak/Match3WinStreakManager.h"

#include "common/Flights/BezierCurve.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Values/Lists.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Board/Tile.h"
#include "match3/Dialogs/LevelCanvas.h"
#include "match3/Dialogs/LevelCompleteDialog.h"
#include "match3/GameMode/Match3AnalyticsManager.h"
#include "match3/GameMode/StartBonus.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Pieces/Piece.h"
#include "match3/UI/SpriteLibrarySwapper.h"

namespace Match3 {

using namespace StartBonus;

void Match3WinStreakManager::OnCreated() {
    // A second manager destroys its own object before it registers any listener.
    if (Instance() != nullptr) return Owner().Destroy();
    SetInstance();
    if (Canvas* canvas = GetComponent<Canvas>()) LevelCanvas::ShowInLevel(*canvas);
    _animatorStateHandler->AddListener(int(AnimationState::SPAWNING), this,
                                       &Match3WinStreakManager::DoSpawnBursts);
    _animatorStateHandler->AddListener(int(AnimationState::DONE), this, &Match3WinStreakManager::OnComplete);
}

bool Match3WinStreakManager::UseAlternateSystem() {
    const Match3WinStreakConfig* config = Match3WinStreakABTest::Current();
    // A remote config outranks the value set on the component.
    return config != nullptr ? config->use_alternate_system : _use_alternate_system;
}

void Match3WinStreakManager::NotifyGameContinued() {
    if (const Match3WinStreakABTest* test = Match3WinStreakABTest::Instance()) test->NotifyGameContinued();
}

void Match3WinStreakManager::CelebrateInGameStreakMax(SceneObject* flyingUIOrigin, float delaySeconds) {
    LevelCompleteDialog* dialog = LevelCompleteDialog::Instance();
    if (dialog != nullptr && flyingUIOrigin != nullptr && MultiplierActive())
        dialog->ShowStreakMax(*flyingUIOrigin, delaySeconds);
}

// ---- what is given, and when

void Match3WinStreakManager::GiveStreakBonus() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Play has not been paused yet here, so a locked streak leaves without OnComplete.
    if (player.IsBonusWinStreakLocked(false)) return ResumePlay();
    PausePlay();
    const int streak = player.GetTempCachedBonusWinStreak();
    const auto& tiers = Match3WinStreakABTest::AdjustWinStreakRewards(_rewards);
    // From here on play is paused, so an early exit goes through OnComplete, which resumes it.
    if (streak <= 0 || tiers.empty()) return OnComplete();

    // Streaks count from 1, tiers from 0: with three tiers a streak of 1 takes tier 0, while 3 and
    // 5 both take tier 2.
    const int tier = std::min(streak, int(tiers.size())) - 1;
    _currGiftList = GetPieceTypeRewards(tiers[size_t(tier)]);
    if (_currGiftList.empty()) return OnComplete();
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance())
        analytics->AddInitialWinstreakInfo(_currGiftList, streak >= int(tiers.size()));
    // The pictures are made before tiles are sought, so they are ready if the gift has to wait.
    PrepareVisuals(tier);
    // Who has waited for his boosts does not wait a second time.
    _waitForValidTile = !ChooseTiles() && !DidWaitForBoosters;
    // If no tile was found but the player has already waited, the gift is shown with no targets:
    // no flight starts, and OnComplete removes the pictures.
    _waitForValidTile ? ResumePlay() : Enter(AnimationState::SHOW);
}

std::vector<PieceType> Match3WinStreakManager::GetPieceTypeRewards(const Match3WinStreakRewards& tier) {
    std::vector<PieceType> types;
    for (const std::string& name : tier.reward_list)
        types.push_back(Upgraded(LevelConfigFile::GetPieceType(name)));
    return types;
}

// One tile is enough for success. With fewer tiles than gifts, those at the end of the list are
// not given. SpawnBursts pairs both lists by index, so there must never be more tiles than gifts.
bool Match3WinStreakManager::ChooseTiles() {
    const std::vector<Tile*> tiles =
        Board::Instance()->GetRandomTilesWithBasicPiece(int(_currGiftList.size()));
    _targetTiles.assign(tiles.begin(), tiles.end());
    return !tiles.empty();
}

void Match3WinStreakManager::DoDelayedStreakBonus() {
    // _waitForValidTile stays set until the routine has chosen tiles, so the running check keeps a
    // second call from starting another.
    if (!_waitForValidTile || _waiting.IsRunning()) return;
    PausePlay();
    _waiting = StartRoutine(ShowWhenAtRest());
}

Routine Match3WinStreakManager::ShowWhenAtRest() {
    co_await UntilBoardRests(*this);
    // Chosen after the rest, as pieces may have moved during the wait. If there is still no tile,
    // the flag stays set and a later call tries again.
    _waitForValidTile = !ChooseTiles();
    _waitForValidTile ? ResumePlay() : Enter(AnimationState::SHOW);
}

// Serves as the normal end and as the early exit, so it must cope with any stage. Pictures that no
// flight has taken are destroyed here.
void Match3WinStreakManager::OnComplete() {
    WinStreakManager::OnComplete();
    while (!_activeRewards.empty()) TakeVisual(_activeRewards.back().PieceType)->Destroy();
    _targetTiles.clear();
    _waitForValidTile = DidWaitForBoosters = false;
    _visualParent->SetActive(false);
    _animationState = AnimationState::NONE;
    ResumePlay();
}

// ---- the tray

void Match3WinStreakManager::PrepareVisuals(int tier) {
    // The tier's index is the key; one without a library leaves the tray or cloche as it is.
    _trayLibrarySwapper->SetLibrary(tier);
    _clocheLibrarySwapper->SetLibrary(tier);
    for (const PieceType type : _currGiftList) {
        const auto* burst = FindBy(_burstObjects, &PieceTypeTemplateParentSet::PieceType, type);
        // A type without a template gets no picture but stays in the gift list.
        if (burst != nullptr)
            _activeRewards.push_back({type, Instantiate(*burst->Template, burst->TargetParent.Get())});
    }
}

// Takes the last picture of the type out of the list and hands it to the caller, who must destroy
// it. Two gifts of one type thus get a picture each. Null means that none is left.
SceneObject* Match3WinStreakManager::TakeVisual(PieceType type) {
    for (size_t i = _activeRewards.size(); i-- > 0;) {
        if (_activeRewards[i].PieceType != type) continue;
        SceneObject* visual = _activeRewards[i].SceneObject;
        _activeRewards.erase(_activeRewards.begin() + ptrdiff_t(i));
        return visual;
    }
    return nullptr;
}

void Match3WinStreakManager::Enter(AnimationState state) {
    _animationState = state;
    _visualParent->SetActive(true);
    _animator->SetTrigger(NameOf(state));
}

void Match3WinStreakManager::OnFrame() {
    // Enter changes the state at once, so the trigger is set a single time.
    if (_animationState == AnimationState::SPAWNING && _spawningCount == 0) Enter(AnimationState::REMOVE);
}

// ---- the flights

void Match3WinStreakManager::DoSpawnBursts() {
    _animationState = AnimationState::SPAWNING;
    // All flights are counted before the first starts. If each were counted at its own start, a
    // short flight could bring the count to 0 while others were still to come, and REMOVE would
    // follow too early.
    _spawningCount = int(_targetTiles.size());
    // Out of the tray's layout, and over it.
    for (const auto& reward : _activeRewards)
        reward.SceneObject->SetParent(_visualParent, Placement::KeepWorld);
    StartRoutine(SpawnBursts());
}

Routine Match3WinStreakManager::SpawnBursts() {
    for (size_t i = 0; i < _targetTiles.size(); i++) {
        // The flights overlap, as none is awaited: with the default times three gifts set off at
        // 0, 0.25 and 0.5 seconds, and the last arrives at about 1.25.
        StartRoutine(Fly(_targetTiles[i], _currGiftList[i]));
        co_await Seconds(_delayBetweenSpawns);
    }
}

// A gift without a picture is given all the same.
Routine Match3WinStreakManager::Fly(Ref<Tile> tile, PieceType type) {
    const Ref<SceneObject> visual = TakeVisual(type);
    if (visual != nullptr && tile != nullptr) {
        const Vector3 from = visual->Position(), to = tile->Owner().Position();
        // The middle point lies halfway across and _arcAmount above the start: from (0, 0) to (4,
        // -6) with an arc of 5 it is (2, 5).
        const BezierCurve way(from, {(from.x + to.x) / 2, from.y + _arcAmount, 0}, to);
        co_await Tween(_flyDuration, Easing::Linear,
                       [&](float t) { visual->SetPosition(way.GetPosition(t)); });
    }
    if (visual != nullptr) visual->Destroy();
    // The count drops only after the powerup has been given, so the tray isn't removed before
    // that. A flight without a picture must reach this point too, or the count would never come to
    // 0.
    co_await GivePowerup(tile, type, *this, 0);
    _spawningCount--;
}

DESCRIBE(Match3WinStreakManager) {
    Field<&Self::_use_alternate_system>();
    Field<&Self::_rewards>();
    Field<&Self::_visualParent>();
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    Field<&Self::_trayLibrarySwapper>();
    Field<&Self::_clocheLibrarySwapper>();
    Field<&Self::_burstObjects>();
    Field<&Self::_delayBetweenSpawns>();
    Field<&Self::_arcAmount>();
    Field<&Self::_flyDuration>();
}

}

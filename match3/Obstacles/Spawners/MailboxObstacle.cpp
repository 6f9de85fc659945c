/*
 * Turns hits into items that fly to the goal, one animation cycle for each. OnHit books the item
 * with MailboxManager and either starts a cycle or adds to the local queue. The animator's
 * callbacks do the rest: OnGrowComplete sends the item, and OnShrinkComplete ends the cycle and
 * starts the next. The tally is shared by goal, so each frame also checks whether everything has
 * been sent, here or by another mailbox, and closes if so.
 */
#include "match3/Obstacles/Spawners/MailboxObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Spawners/MailboxManager.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void MailboxObstacle::OnCreated() {
    // Listeners are keyed by the state that is entered, which tells that the one before has ended.
    // So the end of growing is heard at SHRINKING and the end of shrinking at NONE.
    StatesOf(*_animator).AddListener(int(AnimationState::NONE), this, &MailboxObstacle::OnShrinkComplete);
    StatesOf(*_animator).AddListener(int(AnimationState::SHRINKING), this, &MailboxObstacle::OnGrowComplete);
    _onHitSfx = SoundDictionary::MAILBOX_HIT;
}

// ---- hits

bool MailboxObstacle::CanBeHit() const {
    // Promised items count here, so no more hits are taken once the goal is covered, even while
    // items still wait to be sent.
    return !_closed && MailboxManager::Instance()->GetRemaining(_goalType, false) > 0;
}

void MailboxObstacle::OnTileMatched(Object* source, int numHits) {
    if (!AcceptsTileHit(source)) return;
    _playSingle = As<IRocket>(source) == nullptr;
    OnHit(numHits);
}

void MailboxObstacle::OnAdjacentTileMatched(Match* match, int numHits) {
    if (!AcceptsSideHit(match)) return;
    _playSingle = true;
    OnHit(numHits);
}

void MailboxObstacle::OnHit(int) {
    if (_closed) return;
    // One item, whatever the number of hits. It is booked before the animation starts, so that
    // other mailboxes of this goal see it at once.
    MailboxManager::Instance()->AddToQueue(_goalType);
    if (_currentState == AnimationState::NONE) {
        ShowAnimation();
    } else {
        // Three quick hits on an idle mailbox start one cycle and leave two queued.
        _queuedItems++;
    }
}

// ---- sending

void MailboxObstacle::ShowAnimation() {
    _currentState = AnimationState::GROWING;
    SetAtWork(true); // a level must not be lost while its last items are still in here
    _animator->SetBool(ANIMATE_MAILBOX, true);
}

void MailboxObstacle::OnGrowComplete() {
    _currentState = AnimationState::SHRINKING;
    _animator->SetBool(ANIMATE_MAILBOX, false);
    _playSingle ? SoundManager::TryPlaySingle(_onHitSfx) : SoundManager::TryPlay(_onHitSfx);
    FlyToUIParent::Launch(_spawnItemTemplate, _goalType, _itemSpawnPos->Position());
    MailboxManager::Instance()->Spawn(_goalType);
}

// The animator also begins in this state, perhaps after the first hit.
void MailboxObstacle::OnShrinkComplete() {
    // An entry that comes while the state is GROWING is ignored; otherwise the cycle would end
    // before its item was sent.
    if (_currentState != AnimationState::SHRINKING) return;
    _currentState = AnimationState::NONE;
    SetAtWork(false);
    // This comes before the queue is read, because the item just sent may have been the last that
    // the goal needed.
    CheckForClose();
    if (_closed || _queuedItems == 0) return;
    _queuedItems--;
    ShowAnimation();
}

// ---- closing

void MailboxObstacle::OnFrame() {
    CheckForClose();
    // For the kind that stays: it counts as matched when the goal's current value reaches the
    // threshold, not when the items are sent, and _isMatched limits that to once. Kinds that can
    // be destroyed match in Close instead.
    if (!CanBeDestroyed() && !_isMatched && IsGoalComplete()) OnMatch();
}

void MailboxObstacle::CheckForClose() {
    // Promises are left out here, so an item that is still queued keeps the mailbox open.
    if (_closed || MailboxManager::Instance()->GetRemaining(_goalType, true) > 0) return;
    _closed = true;
    SetAtWork(false);
    Close();
}

void MailboxObstacle::Close() {
    _animator->SetBool(NameOf(AnimationState::CLOSE), true);
    SoundManager::TryPlaySingle(SoundDictionary::MAILBOX_CLOSE);
}

bool MailboxObstacle::IsGoalComplete() const {
    const LevelGoal* goal = GameModeMatch3::Instance()->GetGoal(_goalType);
    // If the level has no such goal, this is true and GetRemaining gives 0, so the mailbox closes
    // and matches in its first frame.
    return goal == nullptr ||
           GoalsManager::Instance()->GetCurrentVal(_goalType, goal->ColorPieceType()) >= goal->Threshold();
}

void MailboxObstacle::OnMatch() {
    _isMatched = true;
    CountObstacleMatched();
}

// ---- its kin

void CookieJarObstacle::OnCreated() {
    MailboxObstacle::OnCreated();
    // Set after the base call, which would otherwise overwrite it with the mailbox's sound.
    _onHitSfx = SoundDictionary::COOKIE_JAR_HIT;
    _onMatchSfx = SoundDictionary::COOKIE_JAR_MATCH;
}

void CookieJarObstacle::OnMatch() {
    SoundManager::TryPlaySingle(_onMatchSfx);
    Burst();
}

void UfoLauncherObstacle::OnCreated() {
    CookieJarObstacle::OnCreated();
    _onHitSfx = SoundDictionary::UFO_LAUNCHER_HIT;
    _onMatchSfx = SoundDictionary::UFO_LAUNCHER_MATCH;
}

DESCRIBE(MailboxObstacle) {
    Field<&Self::_animator>();
    Field<&Self::_spawnItemTemplate>();
    Field<&Self::_itemSpawnPos>();
}
DESCRIBE(CookieJarObstacle) {}
DESCRIBE(UfoLauncherObstacle) {}

}

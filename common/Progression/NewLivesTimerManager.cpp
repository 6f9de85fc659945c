/*
 * Keeps a copy of the lives state, which is refreshed on request, when the player's data arrives
 * and when a life is due. The frame check compares times with that copy, and the handler does the
 * actual giving of lives.
 */
#include "common/Progression/NewLivesTimerManager.h"

#include "common/Cloud/FollowsPlayer.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Common {

void NewLivesTimerManager::OnCreated() {
    // Only the instance that gets the slot listens for arrivals.
    if (!_instance.Take(*this)) return;
    FollowsPlayer::Arrived().Add(*this, [this] { UpdateState(); });
}

void NewLivesTimerManager::OnFrame() {
    if (_livesState.InfiniteLivesRunning && GetInfiniteLivesTimeRemaining() <= TimeSpan::Zero())
        _livesState.InfiniteLivesRunning = false;
    // With full lives in the copy, the regeneration time isn't asked for.
    if (!_livesState.LivesRegenRunning()) return;
    if (GetLivesRegenTimeRemaining() > TimeSpan::Zero()) return;
    ProgressionHandler::Instance()->RegenerateLives();
    // The copy is renewed before the event, so that listeners read the new count.
    UpdateNumLives();
    _onLivesRegen();
}

void NewLivesTimerManager::Refresh(bool flourish) {
    _livesState.Flourish = flourish;
    if (GetInfiniteLivesTimeRemaining() > TimeSpan::Zero()) {
        _livesState.InfiniteLivesRunning = true;
        // Infinite lives refill the others.
        ProgressionHandler& player = *ProgressionHandler::Instance();
        // This must come before UpdateNumLives, or the copy would show the count from before the
        // refill.
        player.AddLivesWithMaximum(player.GetMaxLives(), "infinite_lives_regen");
    }
    UpdateNumLives();
}

void NewLivesTimerManager::UpdateNumLives() {
    _livesState.NumLives = ProgressionHandler::Instance()->GetNumLives();
    _livesState.MaxLives = ProgressionHandler::Instance()->GetMaxLives();
}

TimeSpan NewLivesTimerManager::GetLivesRegenTimeRemaining() const {
    return ProgressionHandler::Instance()->GetLivesRegenerationTimeRemaining();
}

TimeSpan NewLivesTimerManager::GetInfiniteLivesTimeRemaining() const {
    return ProgressionHandler::Instance()->GetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME) -
           Clock::UtcNow();
}

DESCRIBE(NewLivesTimerManager) {}

}

/*
 * Remembers which characters, stickers and backgrounds the player has seen. Each set lives in
 * memory for quick reading and is written to its kept value whenever something is added.
 */
#include "player/Collection/SeenService.h"

#include "common/Values/Kept.h"
#include "player/Signals/Signals.h"

namespace Snorb {

using Names = Kept<std::set<std::string>>;
static const Names Characters{"SeenCharacters-", MergeRule::Joined},
    Stickers{"SeenStickers-", MergeRule::Joined}, Backgrounds{"SeenBackgrounds-", MergeRule::Joined};

// Loads at once, then again whenever Arrived fires, so that the sets belong to the present player.
SeenService::SeenService(SignalBus& signals) : _signals(signals) {
    LoadSave();
    FollowsPlayer::Arrived().Add(this, &SeenService::LoadSave);
}

SeenService::~SeenService() {
    FollowsPlayer::Arrived().Remove(this, &SeenService::LoadSave);
}

// Fires even when the character was in the set already; by then the set is stored.
void SeenService::AddSeenCharacter(const std::string& characterId) {
    _seenCharacters.insert(characterId);
    Characters.Set(_seenCharacters);
    _signals.TryFire(SeenCharactersUpdated{characterId});
}

void SeenService::AddSeenSticker(const std::string& stickerId) {
    _seenStickers.insert(stickerId);
    Stickers.Set(_seenStickers);
}

void SeenService::AddSeenBackground(const std::string& backgroundId) {
    _seenBackgrounds.insert(backgroundId);
    Backgrounds.Set(_seenBackgrounds);
}

// Replaces the sets in memory instead of adding to them.
void SeenService::LoadSave() {
    _seenCharacters = Characters.Get();
    _seenStickers = Stickers.Get();
    _seenBackgrounds = Backgrounds.Get();
}

// Deletes the kept values; the sets in memory stay until the next LoadSave.
void SeenService::ClearSave() {
    for (const Names* names : {&Characters, &Stickers, &Backgrounds}) names->Delete();
}

}

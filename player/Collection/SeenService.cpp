#include "player/Collection/SeenService.h"

#include "common/Cloud/FollowsPlayer.h"
#include "player/Signals/Signals.h"

namespace Snorb {

constexpr const char* SeenCharactersKey = "SeenCharacters-";
constexpr const char* SeenStickersKey = "SeenStickers-";
constexpr const char* SeenBackgroundsKey = "SeenBackgrounds-";

static const FollowsPlayer seen{MergeRule::Joined, {SeenCharactersKey, SeenStickersKey, SeenBackgroundsKey}};

SeenService::SeenService(SignalBus& signals) : _signals(signals) {
    LoadSave();
    FollowsPlayer::Arrived().Add(this, &SeenService::LoadSave);
}

SeenService::~SeenService() {
    FollowsPlayer::Arrived().Remove(this, &SeenService::LoadSave);
}

void SeenService::AddSeenCharacter(const std::string& characterId) {
    _seenCharacters.insert(characterId);
    Save();
    _signals.TryFire(SeenCharactersUpdated{characterId});
}

void SeenService::AddSeenSticker(const std::string& stickerId) {
    _seenStickers.insert(stickerId);
    Save();
}

void SeenService::AddSeenBackground(const std::string& backgroundId) {
    _seenBackgrounds.insert(backgroundId);
    Save();
}

void SeenService::LoadSave() {
    _seenCharacters = StoredNames::LoadSet(SeenCharactersKey);
    _seenStickers = StoredNames::LoadSet(SeenStickersKey);
    _seenBackgrounds = StoredNames::LoadSet(SeenBackgroundsKey);
}

void SeenService::Save() const {
    StoredNames::Save(SeenCharactersKey, _seenCharacters);
    StoredNames::Save(SeenStickersKey, _seenStickers);
    StoredNames::Save(SeenBackgroundsKey, _seenBackgrounds);
}

void SeenService::ClearSave() {
    for (const char* key : {SeenCharactersKey, SeenStickersKey, SeenBackgroundsKey}) DeviceStore::Delete(key);
}

}

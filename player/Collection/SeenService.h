#pragma once
#include "player/Save/ClearAction.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

// What the player has looked at already, so that cards can mark the rest as new.
class SeenService {
public:
    explicit SeenService(SignalBus& signals);
    ~SeenService();

    const std::set<std::string>& SeenCharacters() const { return _seenCharacters; }
    const std::set<std::string>& SeenStickers() const { return _seenStickers; }
    const std::set<std::string>& SeenBackgrounds() const { return _seenBackgrounds; }
    void AddSeenCharacter(const std::string& characterId); // fires SeenCharactersUpdated
    void AddSeenSticker(const std::string& stickerId);
    void AddSeenBackground(const std::string& backgroundId);

    void LoadSave();
    void ClearSave();

private:
    SignalBus& _signals;
    std::set<std::string> _seenCharacters, _seenStickers, _seenBackgrounds;
    ClearAction _onStoreCleared{[this] { LoadSave(); }};
};

}

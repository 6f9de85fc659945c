#pragma once
#include "common/Posts/PlacementType.h"
#include "engine/Core/Object.h"
#include "engine/Localisation/LocalisedText.h"
#include "player/Inventory/CharacterSource.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

// A kind of Snorbel, as the services and screens see it. ResourceService owns them all to the end of the run.
struct CharacterResource {
    std::string Name;
    Ref<Engine::Sprite> Sprite, MediumSprite, LargeSprite, ExtraLargeSprite;
    int SnorbBuckPrice = 0;
    int LevelUnlock = 0;
    LocalisedText Bio;
    int KeyCost = 0;
    int Weight = 0;
    std::string Source; // as its table words it: "Area Claw Machine", "VIP Pass"
    std::string CollectorNumber;

    bool IsBuyable() const { return SnorbBuckPrice > 0; }
    // Those that lie in their claw machine only once the player owns them.
    bool IsVipPrize() const { return Source.find("VIP") != std::string::npos; }
    bool IsLeaderboardPrize() const {
        return Source.find("Leaderboard") != std::string::npos || Source == "LB";
    }
    bool IsPreRegPrize() const { return Source == "Pre-registration"; }
    Ref<Engine::Sprite> GetSpriteBySize(PlacementType size) const {
        switch (size) {
        case PlacementType::Sticker:
            return {};
        case PlacementType::CharacterMedium:
            return MediumSprite;
        case PlacementType::CharacterLarge:
            return LargeSprite;
        case PlacementType::CharacterExtraLarge:
            return ExtraLargeSprite;
        default:
            return Sprite;
        }
    }
};

struct CharacterCollectionItem {
    const CharacterResource* Resource = nullptr;
    CharacterSource Source = CharacterSource::All;
};

}

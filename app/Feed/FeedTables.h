#pragma once
#include "common/Posts/PlacementType.h"
#include "engine/Assets/Asset.h"
#include "player/Inventory/CharacterSource.h"

namespace Snorb {

// A Snorbel in one of the posts that come with the game.
struct CuratedPlacedCharacter {
    RECORD(CuratedPlacedCharacter)
    PlacementType Type = PlacementType::CharacterSmall;
    std::string Id; // its name
    int PostId = 0;
    float X = 0, Y = 0;
    int Order = 0;
    float AngleZ = 0;
};

struct CuratedPlacedSticker {
    RECORD(CuratedPlacedSticker)
    static constexpr PlacementType Type = PlacementType::Sticker;
    std::string Id;
    int PostId = 0;
    float X = 0, Y = 0;
    int Order = 0;
    float AngleZ = 0;
    float Scale = 1;
};

// Once the feed has shown more than so many Snorbels of the source, a post with another one is next.
struct CharacterSourceFrequency {
    RECORD(CharacterSourceFrequency)
    Snorb::CharacterSource CharacterSource = Snorb::CharacterSource::All;
    int Frequency = 1;
};

}

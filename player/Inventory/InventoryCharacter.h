#pragma once
#include "common/Posts/PlacementType.h"
#include "engine/Core/Object.h"
#include "engine/Time/DateTime.h"
#include "player/Inventory/CharacterSource.h"

namespace Snorb {

// One copy of a Snorbel that the player owns, however it was come by.
struct InventoryCharacter {
    std::string CharacterName;
    PlacementType Size = PlacementType::CharacterSmall;
    int EpochTimestamp = 0;

    DateTime Timestamp() const { return DateTime::FromUnixSeconds(EpochTimestamp); }
    bool operator==(const InventoryCharacter&) const = default;
};

// A Snorbel from a claw machine: one that was won, or the one that will be won next.
struct PullResult : InventoryCharacter {
    RECORD(PullResult)

    PullResult() = default;
    // Pulled now.
    explicit PullResult(std::string characterName,
                        PlacementType placementType = PlacementType::CharacterSmall);

    bool Valid() const { return !CharacterName.empty() && EpochTimestamp > 0; }
    void RefreshTimestamp();
    // By time alone.
    auto operator<=>(const PullResult& other) const { return EpochTimestamp <=> other.EpochTimestamp; }

    // "Pim_1700000000_CharacterSmall"
    std::string Serialize() const;
    // What can't be read is logged and keeps its default.
    static PullResult DeSerialize(std::string_view text);
};

// A Snorbel from a store.
struct PurchasedCharacter : InventoryCharacter {
    RECORD(PurchasedCharacter)

    PurchasedCharacter() = default;
    // Bought now. What is no size of a Snorbel counts as the smallest.
    PurchasedCharacter(std::string characterName, PlacementType placementType);
};

// All that was bought in one store.
struct PurchasedCharactersCollection {
    RECORD(PurchasedCharactersCollection)

    CharacterSource Source = CharacterSource::All;
    std::vector<PurchasedCharacter> Characters;

    void Add(PurchasedCharacter character);
    std::vector<InventoryCharacter> Content() const { return {Characters.begin(), Characters.end()}; }
    // For after reading: old saves hold characters without a size.
    void RepairSizes();
};

}

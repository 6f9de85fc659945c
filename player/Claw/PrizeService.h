#pragma once
#include "player/Inventory/CharacterSource.h"

#include <string>
#include <vector>

namespace Snorb {

struct CharacterResource;
class InventoryService;
class LastChanceClawMachineService;
class PrizeClawMachine;
class ResourceService;
class SeasonClawMachineService;

// The prizes as the claw machines' screens want to see them. Where there is none, or no season, the answer is none.
class PrizeService {
public:
    using Names = std::vector<std::string>;

    PrizeService(InventoryService& inventory, ResourceService& resources,
                 SeasonClawMachineService& seasonClaw, LastChanceClawMachineService& lastChanceClaw);

    // Of the current area; the one after those that were won is the one that comes next.
    const CharacterResource* GetByAreaPrizeIndex(int areaPrizeIndex) const;
    const CharacterResource* LatestPrize() const;
    // What hangs in the claw: the latest prize, or the one that the magnet has just caught.
    const CharacterResource* NextSeasonPrize() const;
    const CharacterResource* NextLastChancePrize() const;

    Names CurrentSeasonPrizeNames() const;
    Names CurrentUniqueSeasonPrizeNames() const;
    bool IsCurrentSeasonPrizeOwned(std::string_view source) const;
    bool IsCurrentSeasonVipPrizeOwned() const {
        return IsCurrentSeasonPrizeOwned("VIP Pass") || IsCurrentSeasonPrizeOwned("VIP");
    }
    bool IsCurrentSeasonLeaderboardPrizeOwned() const {
        return IsCurrentSeasonPrizeOwned("Event Leaderboard") || IsCurrentSeasonPrizeOwned("Leaderboard") ||
               IsCurrentSeasonPrizeOwned("LB");
    }

private:
    const CharacterResource* InTheClaw(const PrizeClawMachine& claw, CharacterSource source,
                                       const Names& prizes) const;

    InventoryService& _inventory;
    ResourceService& _resources;
    const PrizeClawMachine &_seasonClaw, &_lastChanceClaw;
};

}

#pragma once
#include <string>
#include <vector>

namespace Snorb {

struct CharacterResource;
class InventoryService;
class NextLastChancePullService;
class NextPullService;
class NextSeasonPullService;
class ResourceService;

// The prizes as the claw machines' screens want to see them. Where there is none, or no season, the answer is none.
class PrizeService {
public:
    using Names = std::vector<std::string>;

    PrizeService(InventoryService& inventory, ResourceService& resources, NextSeasonPullService& seasonClaw,
                 NextLastChancePullService& lastChanceClaw);

    // Of the current area; the one after those that were won is the one that comes next.
    const CharacterResource* GetByAreaPrizeIndex(int areaPrizeIndex) const;
    const CharacterResource* LatestPrize() const;
    // What hangs in the claw: what its latest pull has brought.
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
    const CharacterResource* InTheClaw(const NextPullService& claw, const Names& prizes) const;

    InventoryService& _inventory;
    ResourceService& _resources;
    const NextPullService &_seasonClaw, &_lastChanceClaw;
};

}

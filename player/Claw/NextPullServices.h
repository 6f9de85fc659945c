#pragma once
#include "common/Values/Kept.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "player/Inventory/InventoryArgs.h"
#include "player/Inventory/InventoryCharacter.h"

namespace Snorb {

class AreaService;
struct CharacterResource;
class ResourceService;

// The prize that a claw machine gives next. It is rolled ahead and saved, so that quitting can't roll it anew; a magnet
// that succeeds puts its Snorbel in its place for one pull. The inventory loads, saves and rolls it; the machine only
// tells it how a pull was paid.
class NextPullService {
public:
    virtual ~NextPullService() = default;

    // Always of the smallest size. Not valid while nothing was rolled.
    PullResult GetPullResult() const;
    std::string Name() const { return GetPullResult().CharacterName; }
    const std::string& NameWithoutMagnet() const { return _value.CharacterName; }
    virtual bool PreRolled() const { return GetPullResult().Valid(); }
    bool MagnetPreRolled() const { return _magnetizedValue.Valid(); }
    bool OverridenByMagnet() const {
        return MagnetPreRolled() && _lastPullType == AreaPullType::MagnetSuccess;
    }

    void NormalPull();
    void MagnetizedPull(bool magnetSuccess);

    // What the latest pull on this computer has brought, whatever the player has got since. It outlasts a restart, and is
    // empty from a pull to its pick.
    std::string Brought() const { return _brought.Get(); }
    void SetBrought(std::string_view name) const { _brought.Set(name); }

    void Load();
    void Save() const;
    // Forgets the prizes, here and on the device.
    void ClearSave();

protected:
    struct Stored {
        Kept<std::string> prize, magnetizedPrize;
        Kept<AreaPullType> pullType;
    };
    NextPullService(const char* machine, Stored stored)
        : _machine(machine), _stored(std::move(stored)), _brought(_stored.prize.Key() + "Brought") {}

    // What stands under the prize's key.
    virtual PullResult StoredPrize() const { return GetPullResult(); }
    virtual void OnPulled(AreaPullType) {}

    PullResult _value, _magnetizedValue;

private:
    void Pulled(AreaPullType type, const char* magnet);

    const char* _machine; // for the log
    Stored _stored;
    Kept<std::string> _brought;
    AreaPullType _lastPullType = AreaPullType::Normal;
};

class NextAreaPullService : public NextPullService {
public:
    NextAreaPullService(AreaService& areas, ResourceService& resources);

    static Event<const NextAreaPullUpdatedArgs&>& OnNextAreaPullUpdated() { return *_updated; }

    bool PreRolled() const override { return _value.Valid(); }
    // The Snorbel that the magnet has caught, or else the one that it is aimed at.
    const CharacterResource* MagnetizedCharacter() const;
    // The level is the number of the first star that is not spent yet. An empty pool keeps the prize before.
    void Roll(int currentLevel, const std::vector<std::string>& uniquePrizeNames);

private:
    PullResult StoredPrize() const override { return _value; }
    void OnPulled(AreaPullType type) override { OnNextAreaPullUpdated()({type}); }

    static inline AppStatic<Event<const NextAreaPullUpdatedArgs&>> _updated;
    AreaService& _areas;
    ResourceService& _resources;
};

class NextSeasonPullService : public NextPullService {
public:
    explicit NextSeasonPullService(ResourceService& resources);

    bool PreRolledValidForSeason(int seasonId) const;
    void Roll(int seasonId, bool includeVipPrize, bool includeLeaderboardPrize);

private:
    ResourceService& _resources;
};

class NextLastChancePullService : public NextPullService {
public:
    explicit NextLastChancePullService(ResourceService& resources);

    void Roll(bool includePreReg);

private:
    ResourceService& _resources;
};

}

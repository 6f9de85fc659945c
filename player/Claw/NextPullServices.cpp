/*
 * Keeps two prizes for each claw, the rolled one and the magnet's, and lets the type of the last
 * pull choose which of them counts. Roll fills the first in memory, and only a pull or an explicit
 * Save writes it to the store; Load brings both prizes and the type back. A pull sets the type,
 * saves and then calls OnPulled, which the area claw turns into an event. The three claws share
 * this path and differ in how they roll, and the area claw also in what it stores and when it
 * counts as rolled.
 */
#include "player/Claw/NextPullServices.h"

#include "common/Values/TextUtility.h"
#include "player/Claw/AreaService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static std::string HuntedName() {
    return PKXProgressionHandler::Instance()->MagnetizedSnorbName();
}

PullResult NextPullService::GetPullResult() const {
    PullResult prize = OverridenByMagnet() ? _magnetizedValue : _value;
    prize.Size = PlacementType::CharacterSmall;
    return prize;
}

void NextPullService::NormalPull() {
    Pulled(AreaPullType::Normal, "inactive");
}

void NextPullService::MagnetizedPull(bool magnetSuccess) {
    if (!magnetSuccess) return Pulled(AreaPullType::MagnetFail, "active and failed");
    // The hunted name is copied here, so the catch stays the same when the hunt ends or the magnet
    // is aimed elsewhere.
    _magnetizedValue = PullResult(HuntedName());
    Pulled(AreaPullType::MagnetSuccess, "active and succeeded");
}

void NextPullService::Pulled(AreaPullType type, const char* magnet) {
    // Comes first, since Name, GetPullResult and Save below depend on the type to choose the
    // prize.
    _lastPullType = type;
    // The prize is owned from the time of its pull, not of its roll.
    if (type != AreaPullType::MagnetSuccess) _value.RefreshTimestamp();
    Log::Info(Format("Magnet is {0}, next {1} prize: '{2}' at '{3}'", magnet, _machine, Name(),
                     GetPullResult().Timestamp()));
    Save();
    OnPulled(type);
}

void NextPullService::Load() {
    const auto load = [](const Kept<std::string>& stored, PullResult& prize) {
        // A missing text leaves the prize in memory as it was.
        if (const std::string text = stored.Get(); !text.empty()) prize = PullResult::DeSerialize(text);
    };
    load(_stored.prize, _value);
    load(_stored.magnetizedPrize, _magnetizedValue);
    _lastPullType = _stored.pullType.Get();
}

void NextPullService::Save() const {
    // After a catch this is the magnet's Snorbel for the season and last-chance claws, but still
    // the rolled prize for the area claw. An invalid prize leaves the stored one untouched.
    if (const PullResult prize = StoredPrize(); prize.Valid()) _stored.prize.Set(prize.Serialize());
    if (MagnetPreRolled()) _stored.magnetizedPrize.Set(_magnetizedValue.Serialize());
    _stored.pullType.Set(_lastPullType);
}

void NextPullService::ClearSave() {
    _stored.prize.Delete();
    _stored.magnetizedPrize.Delete();
    _stored.pullType.Delete();
    _brought.Delete();
    _value = _magnetizedValue = {};
    _lastPullType = AreaPullType::Normal;
}

// ---- the area claw

NextAreaPullService::NextAreaPullService(AreaService& areas, ResourceService& resources)
    : NextPullService("area", {{"NextAreaPrize"}, {"NextMagnetizedAreaPrize"}, {"LastPullType"}}),
      _areas(areas), _resources(resources) {}

const CharacterResource* NextAreaPullService::MagnetizedCharacter() const {
    return _resources.GetCharacter(OverridenByMagnet() ? _magnetizedValue.CharacterName : HuntedName());
}

void NextAreaPullService::Roll(int currentLevel, const std::vector<std::string>& uniquePrizeNames) {
    const Area& area = _areas.GetByLevelNumber(currentLevel);
    const std::string where = Format("for area '{0}' at level '{1}'", area.Name, currentLevel);
    ResourceService::Names pool;
    if (area.TryHitGuaranteedNewPrizePool(int(uniquePrizeNames.size()))) {
        Log::Info("Pre-rolling guaranteed new area prize " + where +
                  ", removing owned prizes from pool: " + TextUtility::Join(uniquePrizeNames, ", "));
        pool = _resources.FormGuaranteedNewAreaPrizePool(currentLevel, uniquePrizeNames);
        if (pool.empty())
            Log::Warning("No guaranteed area prizes available " + where + ", rolling from full pool");
    } else {
        Log::Info("Pre-rolling normal area prize " + where);
    }
    // The pool is empty here both when no guarantee applies and when the guaranteed pool had
    // nothing to offer.
    if (pool.empty()) pool = _resources.FormNormalAreaPrizePool(currentLevel);
    if (pool.empty()) Log::Warning("Failed to form area prize pool " + where + ", reusing last prize.");
    _value = ResourceService::Draw(pool).value_or(_value);
    Log::Info(
        Format("Pre rolled new prize {0}: '{1}' at '{2}'", where, _value.CharacterName, _value.Timestamp()));
}

// ---- the season claw

NextSeasonPullService::NextSeasonPullService(ResourceService& resources)
    : NextPullService("season", {{"NextSeasonPrize"}, {"NextMagnetizedSeasonPrize"}, {"LastSeasonPullType"}}),
      _resources(resources) {}

bool NextSeasonPullService::PreRolledValidForSeason(int seasonId) const {
    // Name heeds the magnet, so after a catch it is the caught Snorbel whose season is compared.
    return PreRolled() && _resources.GetCharacterSeasonId(Name()) == seasonId;
}

void NextSeasonPullService::Roll(int seasonId, bool includeVipPrize, bool includeLeaderboardPrize) {
    // Without a prize to draw, the value becomes empty, where the area claw would keep the old
    // one. PreRolled is then false unless a magnet's catch still stands.
    _value =
        _resources.PullSeasonPrize(seasonId, includeVipPrize, includeLeaderboardPrize).value_or(PullResult());
    Log::Info(Format("Pre rolled next season prize: '{0}' at '{1}' for season ID: '{2}'",
                     _value.CharacterName, _value.Timestamp(), seasonId));
}

// ---- the last-chance claw

NextLastChancePullService::NextLastChancePullService(ResourceService& resources)
    : NextPullService(
          "last chance",
          {{"NextLastChancePrize"}, {"NextMagnetizedLastChancePrize"}, {"LastLastChancePullType"}}),
      _resources(resources) {}

void NextLastChancePullService::Roll(bool includePreReg) {
    // As for the season claw, a draw without a prize leaves an empty value.
    _value = (includePreReg ? _resources.PullLastChancePrizeWithPreReg() : _resources.PullLastChancePrize())
                 .value_or(PullResult());
    Log::Info(Format("Pre rolled next last chance prize: '{0}' at '{1}'", _value.CharacterName,
                     _value.Timestamp()));
}

}

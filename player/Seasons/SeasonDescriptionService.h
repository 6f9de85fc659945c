/*
 * Two thin front doors through which screens look up the art of a season or of the last-chance
 * machine. Both pass the question on to a table of descriptions, whose lookups answer null for
 * what is missing, so callers must test what they get.
 */
#pragma once
#include "player/Seasons/SeasonInfoDescriptions.h"

namespace Snorb {

// What screens take to dress themselves for a season.
class SeasonDescriptionService {
public:
    // Keeps a reference, not a copy: the descriptions must outlive this service.
    explicit SeasonDescriptionService(const SeasonInfoDescriptions& descriptions)
        : _descriptions(descriptions) {}

    const SeasonInfoDescriptions& GetSeasonInfoDescriptions() const { return _descriptions; }
    const SeasonArtDescription* GetSeasonArtDescription(int seasonId, SeasonArtID key) const {
        return _descriptions.GetSeasonArtDescription(seasonId, key);
    }

private:
    const SeasonInfoDescriptions& _descriptions;
};

// The same for the last-chance machine.
class LastChanceDescriptionService {
public:
    explicit LastChanceDescriptionService(const LastChanceInfoDescriptions& descriptions)
        : _descriptions(descriptions) {}

    const LastChanceInfoDescriptions& GetLastChanceInfoDescriptions() const { return _descriptions; }
    const SeasonArtDescription* GetLastChanceArtDescription(SeasonArtID key) const {
        return _descriptions.GetLastChanceArtDescription(key);
    }

private:
    const LastChanceInfoDescriptions& _descriptions;
};

}

/*
 * Looks up the rules for boards and cohorts by the beginning of an id, and lists the fields of the
 * population table's records for the engine's describing macros. Both lookups share one template,
 * so boards and cohorts obey the same rule of order.
 */
#include "local/Server/PopulationTable.h"

#include "engine/Core/Describe.h"
#include "local/Server/Realm.h"

namespace Local {

// Worked out from the name alone, so a player has the same id in every run and nothing needs to be
// stored for it. Another name means another id.
std::string MadeUpPlayer::Id() const {
    return Realm::IdOf("made-up " + name);
}

// Goes through the list in its own order, so a longer prefix must stand before a shorter one: with
// "a" before "ab", the id "abc" gets the rules of "a".
template <class Rules>
static const Rules* FirstFor(const std::vector<Rules>& list, std::string_view id) {
    const auto found =
        std::ranges::find_if(list, [id](const Rules& rules) { return id.starts_with(rules.prefix); });
    // Points into the list itself, so it holds only until the list is changed.
    return found != list.end() ? &*found : nullptr;
}

const BoardRules* PopulationTable::BoardOf(std::string_view id) const {
    return FirstFor(boards, id);
}

const CohortRules* PopulationTable::RulesOf(std::string_view id) const {
    return FirstFor(cohorts, id);
}

DESCRIBE(MadeUpPlayer) {
    Field<&Self::name>();
    Field<&Self::avatar>();
    Field<&Self::zeal>();
}

DESCRIBE(PostTheme) {
    Field<&Self::background>();
    Field<&Self::cast>();
    Field<&Self::hat>();
    Field<&Self::sky>();
    Field<&Self::ground>();
}

DESCRIBE(PostPlace) {
    Field<&Self::position>();
    Field<&Self::size>();
    Field<&Self::angle>();
    Field<&Self::isTwin>();
}

DESCRIBE(PostProp) {
    Field<&Self::sticker>();
    Field<&Self::position>();
    Field<&Self::scale>();
    Field<&Self::isBehind>();
    Field<&Self::angle>();
}

DESCRIBE(PostArrangement) {
    Field<&Self::name>();
    Field<&Self::places>();
    Field<&Self::props>();
    Field<&Self::mayBeMirrored>();
    Field<&Self::backgrounds>();
}

DESCRIBE(BoardRules) {
    Field<&Self::prefix>();
    Field<&Self::share>();
}

DESCRIBE(CohortRules) {
    Field<&Self::prefix>();
    Field<&Self::size>();
    Field<&Self::days>();
    Field<&Self::endHour>();
    Field<&Self::dailyScore>();
    Field<&Self::entryScore>();
    Field<&Self::scoresStreaks>();
}

DESCRIBE(PopulationTable) {
    Field<&Self::players>();
    Field<&Self::themes>();
    Field<&Self::hatWearers>();
    Field<&Self::arrangements>();
    Field<&Self::regular>();
    Field<&Self::boards>();
    Field<&Self::firstSquadPoints>();
    Field<&Self::dailySquadPoints>();
    Field<&Self::cohorts>();
    Field<&Self::massRewards>();
}

}

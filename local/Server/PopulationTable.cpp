#include "local/Server/PopulationTable.h"

#include "engine/Core/Describe.h"
#include "local/Server/Realm.h"

namespace Local {

std::string MadeUpPlayer::Id() const {
    return Realm::IdOf("made-up " + name);
}

template <class Rules>
static const Rules* FirstFor(const std::vector<Rules>& list, std::string_view id) {
    const auto found =
        std::ranges::find_if(list, [id](const Rules& rules) { return id.starts_with(rules.prefix); });
    return found != list.end() ? &*found : nullptr;
}

const BoardRules* PopulationTable::BoardOf(std::string_view id) const {
    return FirstFor(boards, id);
}

const CohortRules* PopulationTable::RulesOf(std::string_view id) const {
    return FirstFor(cohorts, id);
}

DESCRIBE(MadeUpPlayer) {
    Field("name", &Self::name);
    Field("avatar", &Self::avatar);
    Field("zeal", &Self::zeal);
}

DESCRIBE(PostTheme) {
    Field("background", &Self::background);
    Field("cast", &Self::cast);
    Field("hat", &Self::hat);
    Field("sky", &Self::sky);
    Field("ground", &Self::ground);
}

DESCRIBE(PostPlace) {
    Field("position", &Self::position);
    Field("size", &Self::size);
    Field("angle", &Self::angle);
    Field("isTwin", &Self::isTwin);
}

DESCRIBE(PostProp) {
    Field("sticker", &Self::sticker);
    Field("position", &Self::position);
    Field("scale", &Self::scale);
    Field("isBehind", &Self::isBehind);
    Field("angle", &Self::angle);
}

DESCRIBE(PostArrangement) {
    Field("name", &Self::name);
    Field("places", &Self::places);
    Field("props", &Self::props);
    Field("mayBeMirrored", &Self::mayBeMirrored);
    Field("backgrounds", &Self::backgrounds);
}

DESCRIBE(BoardRules) {
    Field("prefix", &Self::prefix);
    Field("share", &Self::share);
}

DESCRIBE(CohortRules) {
    Field("prefix", &Self::prefix);
    Field("size", &Self::size);
    Field("days", &Self::days);
    Field("dailyScore", &Self::dailyScore);
    Field("entryScore", &Self::entryScore);
    Field("scoresStreaks", &Self::scoresStreaks);
}

DESCRIBE(PopulationTable) {
    Field("players", &Self::players);
    Field("themes", &Self::themes);
    Field("arrangements", &Self::arrangements);
    Field("boards", &Self::boards);
    Field("firstSquadPoints", &Self::firstSquadPoints);
    Field("dailySquadPoints", &Self::dailySquadPoints);
    Field("cohorts", &Self::cohorts);
    Field("massRewards", &Self::massRewards);
}

}

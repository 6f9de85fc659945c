/*
 * Answers from lists that content fills in whether a type is excluded and by what name it goes,
 * with the type itself as the answer where no entry fits.
 */
#include "common/Analytics/AnalyticsContextResolverBase.h"

#include "engine/Core/Describe.h"

namespace Common {

bool AnalyticsContextResolverBase::ExcludesType(std::string_view type) const {
    return std::ranges::find(_excludedTypes, type) != _excludedTypes.end();
}

std::string AnalyticsContextResolverBase::GetAnalyticNameFromType(std::string_view type) const {
    // The match is exact, and the first of several entries with the same Type wins.
    const auto entry = std::ranges::find(_analyticTypeNameCodex, type, &AnalyticTypeNameInfo::Type);
    return entry != _analyticTypeNameCodex.end() ? entry->Name : std::string(type);
}

DESCRIBE(AnalyticTypeNameInfo) {
    Field<&Self::Type>();
    Field<&Self::Name>();
}

DESCRIBE(AnalyticsContextResolverBase) {
    Field<&Self::_excludedTypes>();
    Field<&Self::_analyticTypeNameCodex>();
}

}

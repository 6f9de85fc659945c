/*
 * Adjusts the moves and coin colours of levels by a remote test record, and works out which
 * balance version the player has. Any of the record's three layouts is turned into the newest when
 * read, so the rest handles only that one. UpdateTest fetches the record after a refresh was
 * requested, and the static queries look it up through the current instance, returning their
 * defaults when there is none.
 */
#include "common/RemoteConfig/ABTesting_LevelData.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/Sums.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Numbers.h"

#include <ranges>

namespace Common {

// The layout is told by ex_version: "1.1.0" is the newest, any other value the middle one, and
// none at all the first.
static LevelOverrideInfoEx_2 ReadAnyLayout(const Json& json, const RemoteRecordBase::Unknown& unknown) {
    LevelOverrideInfoEx_2 record;
    const Json* version = json.Find("ex_version");
    if (version != nullptr && version->AsText() == "1.1.0") {
        RemoteRecordBase::Read(record.StaticType, &record, json, unknown);
        return record;
    }
    // The older layouts carry no balance version; the default of 1 would claim one for them.
    record.balance_version = 0;
    if (version != nullptr) {
        RemoteRecordBase::Read(LevelOverrideInfoEx::StaticType, &record, json, unknown);
        return record;
    }
    LevelOverrideInfo first;
    RemoteRecordBase::Read(first.StaticType, &first, json, unknown);
    static_cast<ABTestCommonInfo&>(record) = first;
    record.ex_version = "1.0.0";
    // The first layout becomes a single entry without variant. Its range stays at -1 to -1, so an
    // empty level list matches no level.
    record._data = {{{.level = first.level}, first.move_percent, first.move_adjust}};
    return record;
}

static const RemoteRecord<LevelOverrideInfoEx_2> levelTest{"LevelAdjustment-AB-Test", &ReadAnyLayout};

bool LevelOverrideSelector::Lists(int levelNumber) const {
    return std::ranges::any_of(level, [&](int listed) { return listed == -1 || listed == levelNumber; });
}

void ABTesting_LevelData::UpdateTest() {
    // The flag is cleared before the search, so each request leads to one attempt. If nothing is
    // found, the former record is dropped and levels return to their files.
    if (!std::exchange(_refreshConfigData, false)) return;
    _levelOverrideData = levelTest.Find();
    if (_levelOverrideData) SendAB_Analytic(&*_levelOverrideData);
}

// The pointer leads into the instance's own record, which the next refresh replaces, so it must
// not be kept.
const LevelOverrideInfoEx_2* ABTesting_LevelData::Current() {
    const ABTesting_LevelData* test = _instance.Get();
    return test != nullptr && test->_levelOverrideData ? &*test->_levelOverrideData : nullptr;
}

int ABTesting_LevelData::AdjustMoveCount(int levelNumber, std::string_view variant, int defaultMoveCount) {
    if (Current() == nullptr) return defaultMoveCount;
    // Walked backwards so that the last matching entry decides. A level list, if there is one,
    // replaces the range here.
    for (const LevelOverrideDesc& entry : Current()->_data | std::views::reverse) {
        const bool isMeant =
            entry.level.empty() ? levelNumber >= 0 && entry.Spans(levelNumber) : entry.Lists(levelNumber);
        if (!isMeant || !entry.AppliesTo(variant)) continue;
        // Rounded up: 50 percent of 25 moves is 12.5 and gives 13; an adjustment of -2 then makes
        // 11.
        const float moves = std::ceil(float(entry.move_percent) / 100 * float(defaultMoveCount));
        // The clamp comes before the conversion, as a float outside the range of int has no
        // defined result. At least one move remains: 13 with an adjustment of -20 gives 1, not -7.
        return std::max(1, SaturatedSum(int(std::clamp(moves, -1e9f, 1e9f)), entry.move_adjust));
    }
    return defaultMoveCount;
}

std::string ABTesting_LevelData::AdjustCoinColor(int levelNumber, std::string_view variant,
                                                 std::string coinColorType) {
    if (Current() == nullptr) return coinColorType;
    for (const LevelOverrideCoinColorType& entry : Current()->coin_color_overrides) {
        // Unlike for moves, range and list both count here: with a range of 1 to 3 and a list of
        // 5, levels 1, 2, 3 and 5 all match.
        if (entry.AppliesTo(variant) && (entry.Spans(levelNumber) || entry.Lists(levelNumber)))
            return entry.coin_color_type;
    }
    return coinColorType;
}

int ABTesting_LevelData::GetBalanceVersion() {
    return Current() != nullptr ? Current()->balance_version : 0;
}

// A missing or unreadable file is only logged; the version then stays 0, which never outweighs a
// version from the test.
void BalanceVersionAnalyticsManager::OnCreated() {
    if (!_instance.TakeOrDestroy(*this)) return;
    Owner().KeepAcrossScenes();

    const std::optional<std::string> text = Assets::Text(_localBalanceVersionFile);
    if (!text) return Log::Warning("No local balance version file found. Defaulting balance version to 0");
    const std::optional<int> version = ParseNumber<int>(*text);
    if (!version)
        return Log::Warning("Could not parse local balance version file. Defaulting balance version to 0");
    _localBalanceVersion = *version;
}

int BalanceVersionAnalyticsManager::GetBalanceVersion() {
    // The higher one wins: 3 in the package and 1 in the test give 3. A missing side counts as 0.
    return std::max(ABTesting_LevelData::GetBalanceVersion(),
                    CurrentInstance() != nullptr ? CurrentInstance()->_localBalanceVersion : 0);
}

DESCRIBE(LevelOverrideSelector) {
    Field<&Self::from>();
    Field<&Self::to>();
    Field<&Self::level>();
    Field<&Self::variant>();
}

DESCRIBE(LevelOverrideDesc) {
    Field<&Self::move_percent>();
    Field<&Self::move_adjust>();
}

DESCRIBE(LevelOverrideCoinColorType) {
    Field<&Self::coin_color_type>();
}

DESCRIBE(LevelOverrideInfo) {
    Field<&Self::level>();
    Field<&Self::move_percent>();
    Field<&Self::move_adjust>();
}

DESCRIBE(LevelOverrideInfoEx) {
    Field<&Self::ex_version>();
    Field<&Self::_data>();
}

// Only what this layout adds is listed. Reading by the description of LevelOverrideInfoEx
// therefore leaves these two fields as they were.
DESCRIBE(LevelOverrideInfoEx_2) {
    Field<&Self::balance_version>();
    Field<&Self::coin_color_overrides>();
}

DESCRIBE(ABTesting_LevelData) {}

DESCRIBE(BalanceVersionAnalyticsManager) {
    Field<&Self::_localBalanceVersionFile>();
}

}

#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"
#include "engine/Time/DateTime.h"

namespace Snorb {

// Which group of a price test the player is in, for analytics. It comes from the remote configuration.
struct SeasonPassABTestData {
    RECORD(SeasonPassABTestData)
    static constexpr const char* DateTimeFormat = "dd.MM.yyyy HH:mm:ss";

    std::string ProductId;
    bool IsActive = false;
    std::string TestName, VariantGroup;
    std::string StartTimeText, EndTimeText;

    // A test without times never runs.
    DateTime StartTime() const {
        return DateTime::Parse(StartTimeText, DateTimeFormat).value_or(DateTime::MaxValue());
    }
    DateTime EndTime() const {
        return DateTime::Parse(EndTimeText, DateTimeFormat).value_or(DateTime::MinValue());
    }
};

}

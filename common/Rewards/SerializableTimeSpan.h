#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"
#include "engine/Time/TimeSpan.h"

namespace Common {

// A length of time as tables write it. The parts simply add up: 90 minutes are an hour and a half.
struct SerializableTimeSpan {
    RECORD(SerializableTimeSpan)

    int Hour = 0, Minute = 0, Second = 0;

    TimeSpan GetTimeSpan() const {
        return TimeSpan::FromHours(Hour) + TimeSpan::FromMinutes(Minute) + TimeSpan::FromSeconds(Second);
    }
    double GetTotalMinutes() const { return GetTimeSpan().TotalMinutes(); }
    int GetWholeMinutes() const {
        return int(std::clamp(GetTotalMinutes(), double(INT32_MIN), double(INT32_MAX)));
    }
    // Compares the parts: an hour is not the same as 60 minutes.
    bool SameAs(const SerializableTimeSpan& other) const {
        return Hour == other.Hour && Minute == other.Minute && Second == other.Second;
    }
};

}

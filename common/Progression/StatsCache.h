#pragma once
#include "common/Json/TypeName.h"
#include "common/Values/Sums.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"

#include <any>

namespace Common {

// What happened in the running or last level: values of any type by name. The level writes it, the main menu
// pays it out and clears it. Nothing of it is saved.
class StatsCache {
public:
    // Replaces a value of whatever type.
    template <class T>
    void Set(std::string_view key, T val) {
        if constexpr (std::is_convertible_v<T, std::string_view> && !std::is_same_v<T, std::string>) {
            Set(key, std::string(std::string_view(val)));
        } else {
            _stats.insert_or_assign(std::string(key), Stat{std::move(val), &Describe<T>});
        }
    }

    // The default where there is no such value; also, with an error, where it is of another type.
    template <class T>
    T Get(std::string_view key, T defaultVal = {}) const {
        const auto found = _stats.find(key);
        if (found == _stats.end()) return defaultVal;
        const Stat& stat = found->second;
        if (const T* value = std::any_cast<T>(&stat.value)) return *value;
        Log::Error(Format("Stats value is wrong type, cannot convert {0} to type {1}",
                          stat.describe(stat.value), TypeName<T>()));
        return defaultVal;
    }

    void Increment(std::string_view key, int val) { Set(key, SaturatedSum(Get<int>(key), val)); }
    // The count, which begins anew.
    int Take(std::string_view key) {
        const int count = Get<int>(key);
        Set(key, 0);
        return count;
    }
    void Clear() { _stats.clear(); }

private:
    struct Stat {
        std::any value;
        std::string (*describe)(const std::any& value);
    };

    template <class T>
    static std::string Describe(const std::any& value) {
        if constexpr (requires(const T& typed) { ToText(typed); }) {
            return ToText(*std::any_cast<T>(&value));
        } else {
            return TypeName<T>();
        }
    }

    std::map<std::string, Stat, std::less<>> _stats;
};

}

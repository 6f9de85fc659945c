#pragma once
#include "common/Progression/ProgressionHandler.h"
#include "common/Values/Kept.h"

namespace Common {

// Adds values that are read from the device store once and then served from memory:
//
//   int Keys() { return Get(_keys, 0, "Keys"); }
//   void SetKeys(int value) { Set(_keys, value, "Keys"); }
//   std::optional<int> _keys;
//
// Whole numbers, flags, floats and texts are stored as such, described records as JSON; sources that use
// records include engine/Core/Describe.h. Nobody else may write the key of such a value. ApplyChanges makes
// sure of all that was written.
class PropertyBasedProgressionHandler : public ProgressionHandler {
    DESCRIBED(PropertyBasedProgressionHandler, ProgressionHandler)
public:
    // 32 hexadecimal digits that stay the same for this device.
    const std::string& PlayerID();
    void SetPlayerID(std::string value) { Set(_playerID, std::move(value), "PlayerID"); }
    int RandomLevel();
    void SetRandomLevel(int value) { Set(_randomLevel, value, "RandomLevel"); }

    void SetRandomLevel(Text gameMode) override { SetRandomLevel(RollRandomLevel()); }
    int GetRandomLevel() override { return RandomLevel(); }

    // Nothing happens when nothing was written since the last time.
    virtual void ApplyChanges();

protected:
    virtual std::string GeneratePlayerID();
    virtual int RollRandomLevel();
    void OnStoreCleared() override;

    // A missing value reads as the default. A record's default is stored, a plain value's is not.
    template <class T>
    const T& Get(std::optional<T>& cache, T defaultValue, Text key) {
        if (cache) return *cache;
        if (std::optional<T> stored = Kept<T>(key).Find()) return *(cache = std::move(stored));
        if constexpr (IsPlain<T>) return *(cache = std::move(defaultValue));
        Set(cache, std::move(defaultValue), key);
        return *cache;
    }

    // A missing value is made and stored.
    template <class T, class Make>
    const T& GetOrSetLazy(std::optional<T>& cache, Make defaultValue, Text key) {
        if (!cache) cache = Kept<T>(key).Find();
        if (!cache) Set<T>(cache, defaultValue(), key);
        return *cache;
    }

    template <class T>
    void Set(std::optional<T>& cache, std::type_identity_t<T> value, Text key) {
        if constexpr (IsPlain<T>) {
            if (cache == value) return;
        }
        cache = std::move(value);
        Kept<T>(key).Set(*cache);
        _localChangesPresent = true;
    }

private:
    template <class T>
    static constexpr bool IsPlain = std::is_arithmetic_v<T> || std::is_same_v<T, std::string>;

    bool _localChangesPresent = false;
    std::optional<std::string> _playerID;
    std::optional<int> _randomLevel;
};

}

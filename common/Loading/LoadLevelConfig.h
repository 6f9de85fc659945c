#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Finds and reads level files: content/<game mode>[_<variant>]/Levels/Level<number>.qoconfig. What a level
// holds is known to the record that the caller names. Nothing is kept here.
class LoadLevelConfig {
public:
    static std::string GetLevelAddressableKey(std::string_view gameMode, int levelIndex,
                                              std::string_view gameModeVariant = {});

    // None where there is no such level, or none that can be read.
    template <class T>
    static std::unique_ptr<T> LoadLevel(std::string_view gameMode, int levelIndex,
                                        std::string_view gameModeVariant = {}) {
        return LoadLevelAddressable<T>(GetLevelAddressableKey(gameMode, levelIndex, gameModeVariant));
    }
    template <class T>
    static std::unique_ptr<T> LoadLevelAddressable(const std::string& key) {
        auto level = std::make_unique<T>();
        void* record = level.get();
        if constexpr (std::derived_from<T, Object>) record = static_cast<Object*>(level.get());
        return Read(key, T::StaticType, record) ? std::move(level) : nullptr;
    }
    // The same in a later frame, as a routine of the runner. The callback also hears of a level that there is
    // not.
    template <class T>
    static void LoadLevelRoutine(std::string_view gameMode, int levelIndex, std::string_view gameModeVariant,
                                 Component& runner, std::function<void(std::unique_ptr<T>)> callback) {
        const std::string key = GetLevelAddressableKey(gameMode, levelIndex, gameModeVariant);
        runner.StartRoutine([key, callback = std::move(callback)]() -> Routine {
            co_await NextFrame();
            callback(LoadLevelAddressable<T>(key));
        });
    }

    static bool HasLevel(std::string_view gameMode, int levelIndex);
    static bool HasPreviousLevel(std::string_view gameMode, int levelIndex) {
        return HasLevel(gameMode, levelIndex - 1);
    }
    static bool HasNextLevel(std::string_view gameMode, int levelIndex) {
        return HasLevel(gameMode, levelIndex + 1);
    }

private:
    static bool Read(const std::string& key, const Type& type, void* record);
};

}

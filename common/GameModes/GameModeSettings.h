#pragma once
#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "engine/Core/Type.h"

namespace Common {

// Finds the settings of a game mode by its name. Assets owns them.
class GameModeSettings {
public:
    // The table "<gameMode>GameSettings", kept for the whole run. None where it is missing or of another
    // type.
    template <class T>
    static T* GetSettings(const std::string& gameMode) {
        return static_cast<T*>(GetSettings(T::StaticType, gameMode));
    }

    // That of the variant, else that of the game mode without one, else none.
    static const BoosterAndPowerupGameModeLibrary*
    GetBoosterAndPowerupGameModeSettings(std::string_view gameMode, std::string_view variant = {});
    static const BoosterAndPowerupGameModeLibrary* GetFirstBoosterAndPowerupGameModeSettings();

private:
    static DataAsset* GetSettings(const Type& type, const std::string& gameMode);
};

}

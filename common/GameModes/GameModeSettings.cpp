/*
 * Looks up a game mode's settings by name and loads the assets when they are first asked for. The
 * tables of the modes sit in one shared map, while boosters and powerups come from a single asset
 * whose libraries are searched by mode and variant. A lookup that finds nothing gives null, so
 * callers have to check the result.
 */
#include "common/GameModes/GameModeSettings.h"

#include "common/Singletons/DataAssetExtensions.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"

namespace Common {

namespace {

AppStatic<std::map<std::string, Ref<DataAsset>>> settingsByMode;

const std::vector<BoosterAndPowerupGameModeLibrary>* Libraries() {
    static AppStatic<Ref<BoosterAndPowerupSettings>> settings;
    if (*settings == nullptr) *settings = DataAssetExtensions::LoadResource<BoosterAndPowerupSettings>();
    return *settings != nullptr ? &(*settings)->BoosterAndPowerupLibraries : nullptr;
}

}

DataAsset* GameModeSettings::GetSettings(const Type& type, const std::string& gameMode) {
    // An unknown mode gets an empty entry here, and the reference lets the next line fill it in
    // place. After a failed load the entry stays empty, so the next call tries again.
    Ref<DataAsset>& settings = (*settingsByMode)[gameMode];
    if (!settings) settings = DataAssetExtensions::LoadResource(type, gameMode + "GameSettings");
    // The map is keyed by the mode alone, so a kept table may be asked for as another type. This
    // check is what makes the cast in the public template valid.
    if (!settings || settings->GetType().IsA(type)) return settings;
    Log::Error("Error loading settings for " + gameMode + ": wrong type");
    return nullptr;
}

const BoosterAndPowerupGameModeLibrary*
GameModeSettings::GetBoosterAndPowerupGameModeSettings(std::string_view gameMode, std::string_view variant) {
    const auto* libraries = Libraries();
    if (libraries == nullptr) {
        Log::Error("No BoosterAndPowerupSettings exists.");
        return nullptr;
    }
    const BoosterAndPowerupGameModeLibrary* withoutVariant = nullptr;
    for (const BoosterAndPowerupGameModeLibrary& library : *libraries) {
        if (library.GameMode != gameMode) continue;
        if (library.Variant == variant) return &library;
        // Only remembered, because an exact match may still follow. With the variants "" and
        // "Bonus", asking for "Bonus" returns the second, and asking for "Hard" falls back to the
        // first.
        if (library.Variant.empty()) withoutVariant = &library;
    }
    if (withoutVariant == nullptr)
        Log::Error("Could not find settings for game mode: " + std::string(gameMode));
    return withoutVariant;
}

const BoosterAndPowerupGameModeLibrary* GameModeSettings::GetFirstBoosterAndPowerupGameModeSettings() {
    const auto* libraries = Libraries();
    if (libraries != nullptr && !libraries->empty()) return &libraries->front();
    Log::Error("No BoosterAndPowerupSettings exists.");
    return nullptr;
}

}

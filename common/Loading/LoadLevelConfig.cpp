/*
 * Builds the key of a level and reads its JSON text into a record described by the caller's type.
 */
#include "common/Loading/LoadLevelConfig.h"

#include "common/Json/ConfigFile.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/JsonForm.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"

namespace Common {

// Mode "race", level 3 and variant "night" give race_night/Levels/Level3.qoconfig; without a
// variant the folder is just race.
std::string LoadLevelConfig::GetLevelAddressableKey(std::string_view gameMode, int levelIndex,
                                                    std::string_view gameModeVariant) {
    const std::string folder =
        gameModeVariant.empty() ? std::string(gameMode) : Format("{0}_{1}", gameMode, gameModeVariant);
    return Format("{0}/Levels/Level{1}.qoconfig", folder, levelIndex);
}

// Reads the whole level, so one that cannot be parsed counts as absent.
bool LoadLevelConfig::HasLevel(std::string_view gameMode, int levelIndex) {
    return LoadLevel<ConfigFile>(gameMode, levelIndex) != nullptr;
}

// A missing text returns false silently, a JsonError is logged with its line.
bool LoadLevelConfig::Read(const std::string& key, const Type& type, void* record) {
    const std::optional<std::string> text = Assets::Text(key);
    if (!text) return false;
    try {
        ReadRecord(type, record, Json::Parse(*text));
        return true;
    } catch (const JsonError& error) {
        Log::Error(Format("{0}:{1}: {2}", key, error.line, error.what()));
        return false;
    }
}

}

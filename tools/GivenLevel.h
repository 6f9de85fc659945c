#pragma once
#include "common/GameModes/GameModeSettings.h"
#include "common/Loading/LoadLevelConfig.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Levels/LevelConfigFile.h"
#include "tools/Arguments.h"

#include <filesystem>
#include <fstream>
#include <sstream>

// A level that a tool is called with: a number, or the path of a level file.
struct GivenLevel {
    std::string name;
    int number = 1;
    std::string text; // of a file that is played in its place

    static GivenLevel Find(const std::string& argument) {
        if (const std::optional<int> number = Engine::ParseNumber<int>(argument))
            return {argument, *number, {}};
        std::ifstream file(argument, std::ios::binary);
        std::stringstream text;
        text << file.rdbuf();
        if (!file || std::filesystem::is_directory(argument))
            Refuse("Can't read the level file " + argument + ".");
        return {argument, 1, text.str().empty() ? " " : text.str()};
    }

    // Refuses one that nobody can play, and names what the game does not know in it.
    std::unique_ptr<Match3::LevelConfigFile> Read() const {
        using namespace Match3;
        const std::string key =
            text.empty() ? LoadLevelConfig::GetLevelAddressableKey("Match3", number) : name;
        if (!text.empty()) Assets::AddFile(key, text);
        LogCapture log;
        auto config = LoadLevelConfig::LoadLevelAddressable<LevelConfigFile>(key);
        if (config == nullptr) {
            const std::string why = log.Lines().empty() ? "there is no such level" : log.Lines().front().text;
            Refuse("Can't play the level " + name + ": " + why);
        }
        const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>("Match3");
        if (settings == nullptr) Refuse("Can't play: the content has no settings of the game.");
        const std::string mistake = config->FindMistake(settings->MaxBoardSize);
        if (!mistake.empty()) Refuse("Can't play the level " + name + ": " + mistake);
        for (const std::string& unknown : config->FindUnknownNames()) {
            std::fprintf(stderr, "%s: nobody knows \"%s\", so it is left out.\n", name.c_str(),
                         unknown.c_str());
        }
        return config;
    }
};

#pragma once
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"

namespace Common {

// The manager, made if need be, with a table of one tutorial: "Lesson", for a hook and not repeated, of these stages.
inline TutorialManager& MakeTutorials(const std::string& stages, std::string table = {}) {
    static int tables = 0;
    if (table.empty()) table = "Lessons" + std::to_string(tables++);
    Assets::AddFile("tables/" + table + ".json",
                    R"({ "asset": "TutorialDataAsset", "TutorialConfigData": { "CanvasSortOrder": 3000 },
        "Tutorials": [{ "Name": "Lesson",
        "TutorialStartType": "HOOK", "Repeateable": false, "StageInfos": [)" +
                        stages + "] }] }");
    if (TutorialManager::Instance() == nullptr) Instantiate(Assets::RequireTemplate("TutorialKit/Manager"));
    TutorialManager::Instance()->Initialize(table);
    return *TutorialManager::Instance();
}

}

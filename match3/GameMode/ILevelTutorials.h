#pragma once
#include "common/Services/OptionalService.h"

namespace Match3 {

// The runner of tutorials, as far as a level asks something of it.
class ILevelTutorials : public OptionalService<ILevelTutorials> {
public:
    // Names the table of the game mode's tutorials.
    virtual void Initialize(const std::string& descriptions) = 0;
    virtual bool Load(const std::string& name, bool useManagerForMouseOverChecks) = 0;
    virtual bool IsTutorialRunning() = 0;
    virtual int GetStageIndex() = 0; // of the running tutorial
    virtual void DoManualAdvance() = 0;
    // Each is called once.
    virtual void TutorialBeginAddListener(std::function<void()> callback) = 0;
    virtual void TutorialEndAddListener(std::function<void()> callback) = 0;
    virtual void TutorialStageStartAddListener(int stageIndex, std::function<void()> callback) = 0;
};

}

#include "app/Debug/Pupil.h"

#include "app/Tutorials/TutorialCanvas.h"
#include "app/Tutorials/TutorialService.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Journey.h"
#include "engine/Journeys/RestartHook.h"
#include "engine/Store/DeviceStore.h"

namespace Snorb {

namespace {

constexpr const char* WishKey = "MadeUpPlayerWantsTutorials";

AppStatic<std::vector<Ref<TutorialDefinition>>> putAside;

std::vector<Ref<TutorialDefinition>>& MenuTutorials() {
    return Assets::Load<TutorialConfiguration>("TutorialConfiguration")->TutorialDefinitions;
}

std::vector<std::string> DialogTutorials() {
    std::vector<std::string> names;
    for (const TutorialData& tutorial :
         Assets::Load<TutorialDataAsset>("Match3TutorialDescriptions")->Tutorials) {
        if (tutorial.TutorialStartType == TutorialStartType::HOOK) names.push_back(tutorial.Name);
    }
    return names;
}

bool IsSpared() {
    return DeviceStore::Has(WishKey) && !WantsTutorials();
}

void PutMenuTutorialsAside() {
    if (putAside->empty()) putAside->swap(MenuTutorials());
}

const RestartHook spareAgain([] {
    if (IsSpared()) PutMenuTutorialsAside();
});

TutorialService& Tutorials() {
    return Container::App().Get<TutorialService>();
}

}

void SpareTutorials() {
    PutMenuTutorialsAside();
    if (IsSpared()) return;
    DeviceStore::SetInt(WishKey, 0);
    for (const std::string& name : DialogTutorials()) TutorialManager::AddCompletedTutorial(name);
}

void WantTutorials() {
    if (IsSpared()) {
        for (const std::string& name : DialogTutorials()) TutorialManager::DebugResetSpecificTutorials(name);
    }
    DeviceStore::SetInt(WishKey, 1);
    if (!putAside->empty()) putAside->swap(MenuTutorials());
}

bool WantsTutorials() {
    return DeviceStore::GetInt(WishKey) == 1;
}

void ObeyTutorial(Driver& driver) {
    driver.Until("the tutorial wants a tap", [&driver] {
        return driver.Sees("MenuTutorial/Narrative") || driver.Sees("MenuTutorial/Guide");
    });
    driver.Steps(30);
    if (driver.Sees("MenuTutorial/Narrative")) return driver.Touch("MenuTutorial/Narrative/Speaker");
    driver.TapAt(World::Find<TutorialCanvas>()->GuideContainer->Target()->OnScreen().Center());
    driver.Steps(3);
}

JOURNEY_ORDER(tutorials) {
    WantTutorials();
    if (MainMenuInputController::Instance() != nullptr) Tutorials().OnPageChanged("HomePage");
}
JOURNEY_ORDER(lesson) {
    WantTutorials();
    Tutorials().PlayTutorial(words.Rest());
}
JOURNEY_ORDER(obey) {
    for (int left = words.Number(); left > 0; left--) ObeyTutorial(driver);
}
JOURNEY_ORDER(learnt) {
    const std::string id = words.Rest();
    driver.Until(id + " is complete", [&] {
        return TutorialService::IsTutorialComplete(id) || TutorialManager::IsTutorialCompleted(id);
    });
}

}

#pragma once
#include "common/Posts/PlacementData.h"
#include "common/Singletons/SingletonDataAsset.h"
#include "engine/Core/Math.h"
#include "player/Missions/MissionTypes.h"

// The main menu's tutorials are data: content/tables/Tutorials. Texts stand there themselves, or as "@Table/key".

namespace Engine {
class SceneObject;
struct Sprite;
}

namespace Snorb {

class TutorialStepDefinition : public Object {
    DESCRIBED(TutorialStepDefinition, Object)
public:
    ~TutorialStepDefinition() override = 0;

    Color BackgroundColor{0, 0, 0, 0};
    std::string AnalyticsStepName; // empty: not reported
    int AnalyticsStepNumber = 0;
};

// ---- steps with a control

// Points at a control until it is pressed.
class TutorialGuideDefinition : public TutorialStepDefinition {
    DESCRIBED(TutorialGuideDefinition, TutorialStepDefinition)
public:
    std::string TutorialButtonId;
    float TutorialButtonWaitTime = 2; // how long it is looked for
};

// Waits for the press and shows nothing.
class TutorialWaitForButtonDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialWaitForButtonDefinition, TutorialGuideDefinition)
};

// Presses it for the player.
class TutorialTriggerButtonDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialTriggerButtonDefinition, TutorialGuideDefinition)
};

class TutorialDailyMissionTaskDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialDailyMissionTaskDefinition, TutorialGuideDefinition)
public:
    DailyMissionTaskType TaskType{};
};

class TutorialSeasonRewardClaimDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialSeasonRewardClaimDefinition, TutorialGuideDefinition)
};

class TutorialPlayerFeedCharacterDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialPlayerFeedCharacterDefinition, TutorialGuideDefinition)
};

// ---- steps with a gesture

class TutorialCraftingCharacterDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialCraftingCharacterDefinition, TutorialGuideDefinition)
};

class TutorialSnorbFeedDragDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialSnorbFeedDragDefinition, TutorialGuideDefinition)
};

class TutorialPlayerFeedDragDefinition : public TutorialGuideDefinition {
    DESCRIBED(TutorialPlayerFeedDragDefinition, TutorialGuideDefinition)
public:
    std::string LocalizationKey;
};

// ---- steps that talk, give and open

// Words until a tap.
class TutorialNarrativeDefinition : public TutorialStepDefinition {
    DESCRIBED(TutorialNarrativeDefinition, TutorialStepDefinition)
public:
    Color HighlightBackgroundColor{0, 0, 0, 0};
    std::string LocalizationKey, HighlightTargetId;
    Ref<Sprite> SpriteToShow;
    Ref<SceneObject> ObjectToShow;
    bool LateDisable = false; // the panel stays for the next step's first frame
};

class TutorialNarrativeOfflineAlternateDefinition : public TutorialNarrativeDefinition {
    DESCRIBED(TutorialNarrativeOfflineAlternateDefinition, TutorialNarrativeDefinition)
public:
    std::string OfflineLocalizationKey; // while no data may be collected
};

class TutorialRewardWaitDefinition : public TutorialStepDefinition {
    DESCRIBED(TutorialRewardWaitDefinition, TutorialStepDefinition)
public:
    float WaitTime = 0; // unless a tap comes first
};

// As many as are missing for a craft.
class TutorialGiveSnorbelsDefinition : public TutorialStepDefinition {
    DESCRIBED(TutorialGiveSnorbelsDefinition, TutorialStepDefinition)
public:
    std::string CharacterName;
    PlacementType Size = PlacementType::CharacterSmall;
};

enum class TutorialPopups { None, Profile, SeasonPass, DailyMissions };

class TutorialOpenPopupDefinition : public TutorialStepDefinition {
    DESCRIBED(TutorialOpenPopupDefinition, TutorialStepDefinition)
public:
    Snorb::TutorialPopups TutorialPopups = Snorb::TutorialPopups::None;
};

class TutorialOpenProfilePopupDefinition : public TutorialStepDefinition {
    DESCRIBED(TutorialOpenProfilePopupDefinition, TutorialStepDefinition)
};

class TutorialSeasonPassOpenPurchasePopupDefinition : public TutorialStepDefinition {
    DESCRIBED(TutorialSeasonPassOpenPurchasePopupDefinition, TutorialStepDefinition)
};

// ---- a whole tutorial

class TutorialDefinition : public DataAsset {
    DESCRIBED(TutorialDefinition, DataAsset)
public:
    std::string Id, AnalyticsEventName;
    int TriggerLevel = 0, MaxTriggerLevel = 0; // levels won; a maximum below the minimum is none
    std::string TriggerMenu;                   // the page's name
    bool ManuallyTriggered = false;            // only while it is queued
    bool DisableInOfflineMode = false, DisableWithoutConnection = false;
    bool ForceDisable = false;     // only by PlayTutorial
    std::string TutorialCheckPath; // of a CommandWithBooleanResult
    std::vector<std::shared_ptr<TutorialStepDefinition>> Steps;

protected:
    void OnLoaded() override; // refuses a check that does not exist
};

class TutorialConfiguration : public SingletonDataAsset<TutorialConfiguration> {
    DESCRIBED(TutorialConfiguration, DataAsset)
public:
    std::vector<Ref<TutorialDefinition>> TutorialDefinitions; // the earlier one wins
};

}

#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"
#include "player/Seasons/Season.h"

namespace Engine {
class SceneObject;
}

namespace Snorb {

class InventoryService;
class OpenNewItemDialogCommand;
class SeasonPassService;
class ITutorials;
struct ChestRewardData;
struct SeasonRewardDescription;

// Claims a reward of the season pass and shows what it was. After the first claim of a season, and until the tutorial
// of the premium pass is complete after each, that tutorial plays.
class SeasonPassClaims : public Object {
public:
    static constexpr const char* SeasonPassActivateTutorial = "TUTORIAL_SEASON_PASS_ACTIVATE";

    SeasonPassClaims(SeasonPassService& seasonPass, InventoryService& inventory,
                     std::shared_ptr<OpenNewItemDialogCommand> openNewItemDialog, ITutorials& tutorials);

    // A plain reward flies from the position to the target; a chest or something to keep gets its dialog.
    bool Claim(int seasonId, SeasonPassRewardType rewardType, int rewardId, Vector3 position,
               SceneObject* target);

private:
    void Present(const SeasonRewardDescription& reward, const ChestRewardData* chest, Vector3 position,
                 SceneObject* target);
    void PlayActivateTutorialIfDue();

    SeasonPassService& _seasonPass;
    InventoryService& _inventory;
    std::shared_ptr<OpenNewItemDialogCommand> _openNewItemDialog;
    ITutorials& _tutorials;
    bool _waitForSeasonPassActivateTutorial = false;
};

}

#pragma once
#include "common/Progression/ProgressionSettings.h"
#include "engine/Container/Container.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Tasks/Task.h"

namespace Snorb {

class InventoryService;

// The level that is played after an area's last pull, before its chests open. A lost one can be tried again.
class BonusLevelService : public Disposable {
public:
    static constexpr const char* BonusLevelCompletedKey = "BonusLevelCompleted";

    explicit BonusLevelService(InventoryService& inventory);
    void Dispose() override;

    // True when one is entered, false on the return.
    static Event<bool>& OnBonusLevelStateChanged() { return *_stateChanged; }

    // The last area whose bonus level was won, or -1. It is saved with the win.
    int BonusLevelCompleted() const;
    // What that level has brought, for the bonus chest. It is saved with the win, too.
    std::pair<CurrencyType, int> CurrentBonusLevelReward() const;
    // How many of the current area's two chests the player has had.
    int ChestsOpened() const;
    void SetChestsOpened(int areaIndex, int chests);

    // Once the last level is paid out. A second call while the first is under way does nothing, and neither does one
    // that the player overtakes with another level.
    Task<void> EnterBonusLevel(int areaIndex);
    // From the entry until ResetBonusLevel. The main menu calls the other three in this order.
    bool ReturningFromBonusLevel() const;
    void UpdateBonusLevelStatus();
    void OnReturnFromBonusLevel();
    void ResetBonusLevel();

private:
    void RecordWin();

    static inline AppStatic<Event<bool>> _stateChanged;
    InventoryService& _inventory;
    bool _isEntering = false;
};

}

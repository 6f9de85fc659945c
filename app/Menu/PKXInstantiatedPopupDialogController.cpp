#include "app/Account/AccountDialogs.h"
#include "app/Claw/Screen/ClawDialogs.h"
#include "app/Collection/CollectionDialogs.h"
#include "app/Events/EventDialogs.h"
#include "app/Feed/Dialogs/FeedDialogs.h"
#include "app/Missions/MissionDialogs.h"
#include "app/RewardRoad/RewardRoadDialogs.h"
#include "app/Rewards/Dialogs/RewardDialogs.h"
#include "app/Seasons/SeasonDialogs.h"
#include "app/Shop/ShopDialogs.h"
#include "engine/Core/Describe.h"

namespace Snorb {

// All dialogs of the main menu, where it stands.
class PKXInstantiatedPopupDialogController : public MenuDialogs,
                                             public AccountDialogs,
                                             public ClawDialogs,
                                             public CollectionDialogs,
                                             public EventDialogs,
                                             public FeedDialogs,
                                             public MissionDialogs,
                                             public RewardDialogs,
                                             public RewardRoadDialogs,
                                             public SeasonDialogs,
                                             public ShopDialogs {
    DESCRIBED(PKXInstantiatedPopupDialogController, MenuDialogs)
};

DESCRIBE(PKXInstantiatedPopupDialogController) {}

}

#include "common/Namespaces.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Component.h"

// Components that only say what their object is for, so that a game's scenes and tools can find it. Only content names
// them.
namespace Common {

class MainGameCollectionManager : public Component {
    DESCRIBED(MainGameCollectionManager, Component)
};

class CollectionCardDisplays : public Component {
    DESCRIBED(CollectionCardDisplays, Component)
};

class WhereToGetEventSection : public Component {
    DESCRIBED(WhereToGetEventSection, Component)
};

class DebugAddRewardSource : public Component {
    DESCRIBED(DebugAddRewardSource, Component)
};

class DebugUnlockCollectionItems : public Component {
    DESCRIBED(DebugUnlockCollectionItems, Component)
};

class DebugKeepAcrossScenes : public Component {
    DESCRIBED(DebugKeepAcrossScenes, Component)
};

DESCRIBE(MainGameCollectionManager) {}
DESCRIBE(CollectionCardDisplays) {}
DESCRIBE(WhereToGetEventSection) {}
DESCRIBE(DebugAddRewardSource) {}
DESCRIBE(DebugUnlockCollectionItems) {}
DESCRIBE(DebugKeepAcrossScenes) {}

}

#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

// What a purchase has to say to the player, one small dialog each.
enum class IAPPageType {
    Connecting = 0,
    NoInternet = 1,
    NotInitialized = 2,
    Cancelled = 3,
    Failed = 4,
    NotAllowed = 5,
    Deferred = 6,
    Success = 7,
};

// The dialogs that tell how a purchase goes.
class IIAPDialogsController : public OptionalService<IIAPDialogsController> {
public:
    virtual bool CanDialogOverlap(IAPPageType pageType) = 0;
    // One shows that may give way to the next.
    virtual bool IsShowingReplaceableDialog() = 0;
    // False when it can't be shown now.
    virtual bool ShowDialog(IAPPageType pageType) = 0;
};

// Flies what was bought to where it belongs.
class IIAPPurchaseRewardAnimationManager : public OptionalService<IIAPPurchaseRewardAnimationManager> {
public:
    virtual bool IsAnimatingReward() = 0;
};

class IIAPManager : public OptionalService<IIAPManager> {
public:
    virtual bool HasTransactionInProgress() = 0;
};

}

#pragma once
#include "common/Namespaces.h"

namespace Common {

// What events need to know of the store.
class EventPurchases {
public:
    // One of the dialogs that tell how a purchase goes.
    static bool IsShowingIAPDialog();
    static bool IsOnValidDialogTargetScene();
};

}

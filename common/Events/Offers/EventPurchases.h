#pragma once
#include "common/Namespaces.h"

#include <functional>
#include <string>

namespace Engine {
class Object;
class SceneObject;
class Text;
}

namespace Common {

struct BaseEventStepData;
struct IAPEventStepData;

// What events need of the store and of adverts. All of it works without either.
class EventPurchases {
public:
    using Action = std::function<void()>;

    // One of the dialogs that tell how a purchase goes.
    static bool IsShowingIAPDialog();
    static bool IsOnValidDialogTargetScene();

    // Now, and again when the store has started.
    static void ShowPrice(Text& label, const std::string& productID);
    // One of the two follows, unless the caller is gone by then.
    static void Buy(const IAPEventStepData& step, const std::string& analyticsSubsource, const Object& caller,
                    Action onSuccess, Action onFailure);
    // For what was bought or watched while the event went on, and is settled after its end.
    static void PayWithoutEvent(const BaseEventStepData& step, const std::string& productID);
    // Of an advert that is skipped the caller hears nothing. That there is none is told over the button.
    static void ShowRewardedAd(const std::string& source, const SceneObject& button,
                               std::function<void()> onWatched);
};

}

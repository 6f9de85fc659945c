#pragma once
#include "common/Events/Screens/BaseEventDialog.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

class IAPShopItem;
class TimerView;

// Sells the premium pass, in the menu and within a level: there is one, and it outlives scenes. It grants nothing; the
// pass's organizer hears of the purchase from the event manager.
class PremiumPassUnlockDialog : public BaseEventDialog {
    DESCRIBED(PremiumPassUnlockDialog, BaseEventDialog)

public:
    enum class State { NONE, PRE_PURCHASE, POST_PURCHASE };

    struct Occasion {
        std::string analyticsItemType, analyticsItemName, analyticsSource, analyticsSubsource;
        bool showExtraMovesRibbon = false; // the pass is bought to go on with a level
        bool isNested = false;             // over another of the pass's dialogs, which keeps the menu locked
        int numExtraMoves = 5;
        Action onActivatePremium; // the player has bought it and goes on
        Action onCloseDefault;    // on every way out, after that
    };

    static PremiumPassUnlockDialog* Instance() { return _instance.Get(); }

    // Sets it up and opens it.
    void Offer(const std::string& eventID, Occasion occasion);
    void OpenDialog() override;
    void CloseDialog() override { HideDialog(); }
    void HideDialog() override;
    void OnContinueClicked();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void UpdateView();
    void OnPurchaseComplete();
    void OnSceneChanged();

    static inline InstanceSlot<PremiumPassUnlockDialog> _instance;

    Ref<IAPShopItem> _buyButton;
    Ref<SceneObject> _expiredBlurbParent, _extraMovesParent, _loopingStepsParent, _prePurchaseParent,
        _postPurchaseParents;
    Ref<Text> _extraMovesText, _upsellText;
    Ref<TimerView> _timeLeft; // unlike the base's timer, it closes nothing at its end
    LocalisedText _freePlayerContentString, _paidPlayerContentString;
    Occasion _occasion;
    State _dialogState = State::NONE;
};

// A few screens, one after the other, on what the premium pass would have brought by now.
class SeasonPassEventPurchaseReminderDialog : public BaseEventDialog {
    DESCRIBED(SeasonPassEventPurchaseReminderDialog, BaseEventDialog)

public:
    Action OnFinishReminder;

    void SetReminderIndex(int index);
    void ProgressDialog();
    void CloseDialog() override;

protected:
    void OnCreated() override;

private:
    std::vector<Ref<SceneObject>> _stepParents;
    std::string _stringTableName;
    Ref<Text> _screen1Text, _screen2Text;
    int _dialogStepIndex = -1;
};

}

#pragma once
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/Offers/IAPEventStepData.h"

namespace Common {

// A chain of offers, of which only the next can be bought or taken.
class IAPTreasureEventDataAsset : public IAPEventDataAsset {
    DESCRIBED(IAPTreasureEventDataAsset, IAPEventDataAsset)

public:
    IAPTreasureEventDataAsset();
    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
};

struct IAPTreasureEventSaveData : BaseEventSaveData {
    RECORD(IAPTreasureEventSaveData, BaseEventSaveData)
    int LastCompletedStepIndex = -1;
    std::vector<BaseEventStepSaveData> EventGoalProgress;

    bool operator==(const IAPTreasureEventSaveData&) const = default;
};

using IAPTreasureEvent = EventWith<IAPTreasureEventSaveData>;

// Its dialog shows the rewards itself.
class IAPTreasureEventOrganizer : public EventOrganizerOf<IAPTreasureEventDataAsset, IAPTreasureEvent> {
    DESCRIBED(IAPTreasureEventOrganizer, BaseEventOrganizer)

public:
    bool IsOrganizerValid() const override { return IsRunning() || IsExpired(); }
    bool IsStepCompleted(int stepIndex) const override {
        return EventInstance().Progress().LastCompletedStepIndex >= stepIndex;
    }
    bool UpdateEventProgress_Manual() override; // the player takes the next step's gift
    // Whatever was bought moves the chain on by one.
    bool IsForSale(std::string_view productID) const override;
    void OnIAPSuccess(const std::string& productID, bool onValidDialogTargetScene) override;
    void UpdateRunningEvent() override;
    void IconUpdateDone() override;

protected:
    EventRewardPresentationType UsualPresentation() const override {
        return EventRewardPresentationType::IMMEDIATE;
    }
    void PresentEventRewardsInternal(const EventRewardList& rewardsToGive) override;

private:
    bool TakeWaitingGifts(); // whether there were any
    void CompleteStep();

    bool _iapReturnedOnValidDialogTargetScene = false;
};

}

/*
 * Declares the objects that play tutorial steps, and the factory that picks one by the step's
 * type. For steps with a control, TutorialButtonHandler does the common part: it stores the canvas
 * and the step, looks for the button, and only then awaits the subclass's Run, which relies on
 * those fields. Subclasses adjust the search and the waiting through small overrides instead of
 * repeating them.
 */
#pragma once
#include "app/Tutorials/TutorialCanvas.h"
#include "app/Tutorials/TutorialDefinition.h"

// One handler for each kind of step. What goes wrong is logged and ends the step, and so does a control that goes away
// while it is waited for: a tutorial moves on rather than locking anybody in.

namespace Snorb {

class InventoryService;
class ResourceService;

// The routine works on the handler's own fields, so the handler has to stay alive until the
// routine ends.
class ITutorialHandler {
public:
    virtual ~ITutorialHandler() = default;
    // Ends when the step is over.
    virtual Routine StartTutorial(TutorialCanvas& tutorialCanvas, ResourceService& resourceService,
                                  const TutorialStepDefinition* tutorialStepDefinition) = 0;
};

struct TutorialHandlerFactory {
    // The caller owns the result. A TutorialGiveSnorbelHandler still needs its Initialize before
    // it is started.
    static std::unique_ptr<ITutorialHandler> GetTutorialHandler(const TutorialStepDefinition* stepDefinition);
};

// ---- presses

// Finds the step's control.
class TutorialButtonHandler : public ITutorialHandler {
public:
    Routine StartTutorial(TutorialCanvas& tutorialCanvas, ResourceService&,
                          const TutorialStepDefinition* tutorialStepDefinition) final;

protected:
    // In seconds, and used twice: as the search time of handlers that ignore the step's own, and
    // in WaitFor as the time a control may be out of reach.
    static constexpr float FixedWaitTime = 2;

    // How long the control is looked for. The default reads _step, which therefore has to be set
    // first.
    virtual float WaitTime() const { return _step->TutorialButtonWaitTime; }
    // Narrows the search where several controls may answer to the step's id.
    virtual bool Suits(const TutorialButton&) const { return true; }
    // Dereferences _button, so it may be asked only after a test for null.
    virtual bool IsReady() const { return _button->IsReady(); }
    virtual Routine Run() = 0; // with a control

    bool CanBePressed() const; // or the log says that it can't
    Routine WaitForPress();
    // Until that holds, or the control has been out of reach for a while.
    Routine WaitFor(std::function<bool()> isDone);

    TutorialCanvas* _canvas = nullptr;
    const TutorialGuideDefinition* _step = nullptr;
    // Can become null while a routine waits, so it is tested again afterwards.
    Ref<TutorialButton> _button;
};

class TutorialGuideHandler : public TutorialButtonHandler {
protected:
    // Asked once the control is found and before anything is shown. False ends the step without a
    // press.
    virtual bool IsWanted() const { return true; }
    Routine Run() override;
};

class TutorialWaitForButtonHandler : public TutorialButtonHandler {
    Routine Run() override;
};

class TutorialTriggerButtonHandler : public TutorialButtonHandler {
    Routine Run() override;
};

class TutorialDailyMissionTaskHandler : public TutorialGuideHandler {
    float WaitTime() const override { return FixedWaitTime; }
    bool IsWanted() const override;
};

class TutorialSeasonPassRewardClaimHandler : public TutorialGuideHandler {
    float WaitTime() const override { return FixedWaitTime; }
    bool IsWanted() const override;
};

class TutorialPlayerFeedCharacterHandler : public TutorialGuideHandler {
    static constexpr const char* TutorialCharacter = "Pim";
    static constexpr const char* TutorialPostId = "PIM_TUTORIAL_CURATED_POST";

    float WaitTime() const override { return FixedWaitTime; }
    bool Suits(const TutorialButton& button) const override;
    Routine Run() override;
};

// ---- gestures

class TutorialDragHandler : public TutorialButtonHandler {
protected:
    float WaitTime() const override { return FixedWaitTime; }
    // A gesture needs its control to be visible, not pressable. The search and WaitFor both follow
    // this, as they ask IsReady.
    bool IsReady() const override { return _button->IsShown(); }
};

class TutorialCraftingCreateHandler : public TutorialDragHandler {
    Routine Run() override;
};

class TutorialSnorbFeedDragHandler : public TutorialDragHandler {
    Routine Run() override;
};

class TutorialPlayerFeedDragHandler : public TutorialDragHandler {
    Routine Run() override;
};

// ---- words, gifts and screens

class TutorialNarrativeHandler : public ITutorialHandler {
    Routine StartTutorial(TutorialCanvas&, ResourceService&, const TutorialStepDefinition*) override;
};

class TutorialRewardWaitHandler : public ITutorialHandler {
    Routine StartTutorial(TutorialCanvas&, ResourceService&, const TutorialStepDefinition*) override;
};

class TutorialGiveSnorbelHandler : public ITutorialHandler {
public:
    // The number owned after the step, not the number given: a player who has 1 gets 2.
    static constexpr int RequiredSnorbels = 3;

    // Has to come before StartTutorial, which uses the pointer without a test. The service is not
    // owned and must outlive the step.
    void Initialize(InventoryService& inventoryService) { _inventoryService = &inventoryService; }

private:
    Routine StartTutorial(TutorialCanvas&, ResourceService&, const TutorialStepDefinition*) override;

    InventoryService* _inventoryService = nullptr;
};

class TutorialOpenPopupHandler : public ITutorialHandler {
    Routine StartTutorial(TutorialCanvas&, ResourceService&, const TutorialStepDefinition*) override;
};

class TutorialProfilePopupHandler : public ITutorialHandler {
    Routine StartTutorial(TutorialCanvas&, ResourceService&, const TutorialStepDefinition*) override;
};

class TutorialOpenSeasonPassPurchasePopupHandler : public ITutorialHandler {
    Routine StartTutorial(TutorialCanvas&, ResourceService&, const TutorialStepDefinition*) override;
};

}

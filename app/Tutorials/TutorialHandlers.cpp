/*
 * Chooses the handler that plays a tutorial step, and plays those steps that need no control:
 * words, gifts, timed waits and the opening of screens. The step's type picks the handler, whose
 * coroutine finishes when the step is over. Words, gifts and waits work through panels of the
 * canvas, which are enabled, waited on frame by frame and then disabled. canvas.Subject is shared
 * between steps: the gift step writes a character's name there, and later words are formatted with
 * it.
 */
#include "app/Tutorials/TutorialHandlers.h"

#include "app/Navigation/MissionDialogs.h"
#include "app/Profile/EditProfileDialog.h"
#include "app/Seasons/Pass/SeasonPassView.h"
#include "common/Cloud/Receipt.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/UnderFinger.h"
#include "player/Collection/CharacterResource.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

// The first type that matches wins, so a type must be tested before any type it derives from. A
// cast also accepts subclasses: a TutorialNarrativeOfflineAlternateDefinition is caught by the
// first test. A null step matches nothing and gets the guide handler, which logs an error and
// ends.
std::unique_ptr<ITutorialHandler>
TutorialHandlerFactory::GetTutorialHandler(const TutorialStepDefinition* step) {
    using std::make_unique;
    if (dynamic_cast<const TutorialNarrativeDefinition*>(step))
        return make_unique<TutorialNarrativeHandler>();
    if (dynamic_cast<const TutorialSnorbFeedDragDefinition*>(step))
        return make_unique<TutorialSnorbFeedDragHandler>();
    if (dynamic_cast<const TutorialPlayerFeedDragDefinition*>(step))
        return make_unique<TutorialPlayerFeedDragHandler>();
    if (dynamic_cast<const TutorialPlayerFeedCharacterDefinition*>(step))
        return make_unique<TutorialPlayerFeedCharacterHandler>();
    if (dynamic_cast<const TutorialOpenProfilePopupDefinition*>(step))
        return make_unique<TutorialProfilePopupHandler>();
    if (dynamic_cast<const TutorialDailyMissionTaskDefinition*>(step))
        return make_unique<TutorialDailyMissionTaskHandler>();
    if (dynamic_cast<const TutorialSeasonRewardClaimDefinition*>(step))
        return make_unique<TutorialSeasonPassRewardClaimHandler>();
    if (dynamic_cast<const TutorialRewardWaitDefinition*>(step))
        return make_unique<TutorialRewardWaitHandler>();
    if (dynamic_cast<const TutorialOpenPopupDefinition*>(step))
        return make_unique<TutorialOpenPopupHandler>();
    if (dynamic_cast<const TutorialSeasonPassOpenPurchasePopupDefinition*>(step))
        return make_unique<TutorialOpenSeasonPassPurchasePopupHandler>();
    if (dynamic_cast<const TutorialTriggerButtonDefinition*>(step))
        return make_unique<TutorialTriggerButtonHandler>();
    if (dynamic_cast<const TutorialWaitForButtonDefinition*>(step))
        return make_unique<TutorialWaitForButtonHandler>();
    if (dynamic_cast<const TutorialCraftingCharacterDefinition*>(step))
        return make_unique<TutorialCraftingCreateHandler>();
    if (dynamic_cast<const TutorialGiveSnorbelsDefinition*>(step))
        return make_unique<TutorialGiveSnorbelHandler>();
    return make_unique<TutorialGuideHandler>();
}

// ---- words

static Routine FindHighlight(TutorialNarrativeContainer& panel, const TutorialNarrativeDefinition& step) {
    // Runs beside the wait for the tap, so the words can already be read while their target is
    // looked for. For up to two seconds the panel simply stays without a highlight.
    Ref<TutorialHighlightTarget> target;
    for (float time = 0; time < 2; time += Clock::StepSeconds()) {
        target = TutorialHighlightTarget::Find<TutorialHighlightTarget>(step.HighlightTargetId,
                                                                        &TutorialHighlightTarget::IsOnScreen);
        if (target != nullptr && target->IsShown()) break;
        co_await NextFrame();
    }
    // A target that was found but is not shown passes this test and meets the second one below,
    // which logs it as information and not as an error.
    if (target == nullptr) co_return Log::Error("TutorialHighlightTarget is null after 2 seconds");
    // The target may be destroyed or hidden before the frame ends, hence the second look before it
    // is handed to the panel.
    co_await EndOfFrame();
    if (target == nullptr || !target->IsShown()) co_return Log::Info("TutorialHighlightTarget is null");
    panel.SetHighlight(step.HighlightBackgroundColor, target);
}

// Keeps the panel up for one more frame, so that the next step can put up its own before this one
// goes.
template <class Panel>
static Routine DisableLater(Panel& panel) {
    co_await NextFrame();
    panel.Disable();
}

Routine TutorialNarrativeHandler::StartTutorial(TutorialCanvas& canvas, ResourceService&,
                                                const TutorialStepDefinition* definition) {
    const auto& step = *dynamic_cast<const TutorialNarrativeDefinition*>(definition);
    const auto* alternate = dynamic_cast<const TutorialNarrativeOfflineAlternateDefinition*>(definition);
    // The offline text needs both: a step that has one, and data collection switched off.
    // Otherwise the ordinary LocalizationKey is used.
    const bool isAlternate = alternate != nullptr && !DataCollectionManager::IsDataCollectionEnabled();
    TutorialNarrativeContainer& panel = *canvas.NarrativeContainer;
    const std::string words =
        TextUtility::Localise(isAlternate ? alternate->OfflineLocalizationKey : step.LocalizationKey);
    panel.Enable(Format(words, canvas.Subject), step.BackgroundColor, step.SpriteToShow, step.ObjectToShow);
    // The background is set without a target first, because the search below may take a while or
    // find nothing.
    panel.SetHighlight(step.HighlightBackgroundColor, nullptr);
    if (!step.HighlightTargetId.empty()) panel.StartRoutine(FindHighlight(panel, step));
    // A frame passes before the first look, so the press that ended the previous step does not
    // dismiss these words too.
    do {
        co_await NextFrame();
    } while (!UnderFinger::WentDownOn(&panel.Owner()));
    // On the panel, so that it ends when the next words take it over.
    step.LateDisable ? void(panel.StartRoutine(DisableLater(panel))) : panel.Disable();
}

// ---- rewards

Routine TutorialRewardWaitHandler::StartTutorial(TutorialCanvas& canvas, ResourceService&,
                                                 const TutorialStepDefinition* definition) {
    const auto& step = *dynamic_cast<const TutorialRewardWaitDefinition*>(definition);
    canvas.RewardWaitContainer->Enable(step.BackgroundColor);
    // With a WaitTime of 3 the panel goes at the first frame where the added steps reach 3, or
    // earlier at a press on it. With 0 the loop is not entered and the panel is disabled at once.
    for (float time = 0; time < step.WaitTime; time += Clock::StepSeconds()) {
        co_await NextFrame();
        if (UnderFinger::WentDownOn(&canvas.RewardWaitContainer->Owner())) break;
    }
    canvas.RewardWaitContainer->Disable();
}

// Tops the player up to RequiredSnorbels of one character in one size, then waits until the panel
// reports through the callback.
Routine TutorialGiveSnorbelHandler::StartTutorial(TutorialCanvas& canvas, ResourceService& resources,
                                                  const TutorialStepDefinition* definition) {
    const auto& step = *dynamic_cast<const TutorialGiveSnorbelsDefinition*>(definition);
    // Set before the early return, so that later words can name the character even if nothing is
    // given.
    canvas.Subject = step.CharacterName;
    // A match of both name and size counts as 1, and other sizes do not count: with one owned in
    // the step's size and two in another, 3 - 1 leaves 2 to give.
    int missing = RequiredSnorbels;
    for (const InventoryCharacter& owned : _inventoryService->AllCharacters())
        missing -= owned.CharacterName == step.CharacterName && owned.Size == step.Size;
    if (missing <= 0)
        co_return Log::Info(
            "TutorialGiveSnorbelHandler player already has enough snorbels, skipping tutorial step");

    // Shared, since the panel holds the callback and may still call it after this routine has been
    // cut short. It starts as false.
    const auto hasLanded = std::make_shared<bool>();
    canvas.GiveSnorbels->Enable(step.BackgroundColor,
                                resources.GetCharacter(step.CharacterName)->GetSpriteBySize(step.Size),
                                missing, [hasLanded] { *hasLanded = true; });
    const CharacterSource source = resources.GetCharacterSource(step.CharacterName);
    {
        // The braces end the receipt right after the last addition, so it does not stay alive over
        // the frames waited for below.
        const Receipt receipt("Tutorial_" + step.CharacterName);
        for (; missing > 0; missing--)
            _inventoryService->AddPurchasedSnorb(step.CharacterName, source, step.Size, "", "", false, true);
    }
    while (!*hasLanded) co_await NextFrame();
    // Started on the panel, so this step can end now while the panel goes a frame later.
    canvas.GiveSnorbels->StartRoutine(DisableLater(*canvas.GiveSnorbels));
}

// ---- screens

Routine TutorialOpenPopupHandler::StartTutorial(TutorialCanvas&, ResourceService&,
                                                const TutorialStepDefinition* definition) {
    // Opens the screen and ends without waiting. The steps that follow look for their controls
    // themselves, within their own wait time. A screen that is not found is passed over.
    switch (dynamic_cast<const TutorialOpenPopupDefinition*>(definition)->TutorialPopups) {
    case TutorialPopups::DailyMissions:
        MissionDialogs::Instance()->InstantiateDailyMissionsDialog();
        break;
    case TutorialPopups::SeasonPass:
        if (auto* pass = World::Find<SeasonPassView>(true)) pass->OpenSeasonPass();
        break;
    case TutorialPopups::Profile:
        if (auto* profile = World::Find<EditProfileDialog>(true)) profile->OpenDialog();
        break;
    case TutorialPopups::None:
        break;
    }
    co_return;
}

// Unlike the Profile case above, this prepares the dialog for the lesson, with the confirm button
// shown and the close button hidden. It is left in that state when the step ends.
Routine TutorialProfilePopupHandler::StartTutorial(TutorialCanvas&, ResourceService&,
                                                   const TutorialStepDefinition*) {
    auto* profile = World::Find<EditProfileDialog>(true);
    if (profile == nullptr) co_return;
    profile->OpenDialog();
    profile->ConfirmAvatarButtonVisible(true);
    profile->SetCloseButtonVisible(false);
    profile->DisplayingTutorial();
}

Routine TutorialOpenSeasonPassPurchasePopupHandler::StartTutorial(TutorialCanvas&, ResourceService&,
                                                                  const TutorialStepDefinition*) {
    // The modal belongs to the same view, so without a SeasonPassView neither opens and the
    // tutorial goes on to its next step.
    auto* pass = World::Find<SeasonPassView>(true);
    if (pass == nullptr) co_return;
    pass->OpenSeasonPass();
    pass->OpenSeasonPassPurchaseModal();
}

}

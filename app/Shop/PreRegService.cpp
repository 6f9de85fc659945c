/*
 * Finds a welcome gift in the remote configuration, pays its rewards and then presents the first
 * Snorbel among them. GetPreRegConfig() keeps a copy of what it returns in _current, and
 * ClaimPreRegReward() takes that copy out again, so a claim needs a find before it and each find
 * is good for one claim at most. The saved flag IsPreRegClaimed closes both methods once a gift
 * was paid.
 */
#include "app/Shop/PreRegService.h"

#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/ShopDialogs.h"
#include "common/Cloud/Receipt.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Features/FeatureFlags.h"
#include "player/Inventory/ResourceService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Shop/PlayerSurveyService.h"

namespace Snorb {

static const RemoteRecord<PreRegConfig> gifts{"*PreReg*"};
// A gift that is switched off may leave its rewards empty; only an enabled one without any gets
// the message.
static const RemoteCheck<PreRegConfig> gift{[](const PreRegConfig& gift) -> std::string {
    return gift.Enabled && gift.Rewards.empty() ? "_rewards: expected one or more" : "";
}};
static const Kept<bool> IsPreRegClaimed{PreRegService::PreRegSaveKey, MergeRule::Higher};

bool PreRegConfig::CanBeShown() const {
    // The bound is included: with a LevelUnlock of 10, the gift can be shown from the 10th
    // completed level on.
    return FeatureFlags::PreRegistrationReward && Enabled &&
           PKXProgressionHandler::Instance()->Match3LevelsCompleted() >= LevelUnlock && IsOpen();
}

std::optional<PreRegConfig> PreRegService::GetPreRegConfig() {
    // The last find is dropped before the checks, so when this returns none there is also nothing
    // left to claim.
    _current.reset();
    if (IsPreRegClaimed.Has()) return std::nullopt;
    if (_lastChance.IsPreRegCharacterOwned()) {
        Log::Warning("Pre-reg character already owned. Skip fetching Pre-reg config!");
        return std::nullopt;
    }
    return _current = gifts.Find();
}

void PreRegService::ClaimPreRegReward(Action onDoneAction) {
    constexpr std::string_view Source = "preRegistrationReward";
    constexpr auto IsSnorbel = &EventRewardParameterExtensions::IsSnorbelsReward;
    // Emptying _current here makes a second call return at the next line, without its action. The
    // rewards are read from the local copy from now on.
    const std::optional<PreRegConfig> config = std::exchange(_current, {});
    if (!config || IsPreRegClaimed.Has()) return;
    // Set before the first reward is given, so that a call made during the payment already finds
    // the gift claimed.
    IsPreRegClaimed.Set(true);

    const Receipt receipt(PreRegSaveKey);
    const std::vector<EventRewardParameter>& rewards = config->Rewards;
    for (size_t i = 0; i < rewards.size(); i++) {
        // Of several Snorbels in a row, only the last tells the listeners.
        const bool moreFollow = IsSnorbel(rewards[i]) && i + 1 < rewards.size() && IsSnorbel(rewards[i + 1]);
        // For two Snorbels followed by coins, the last argument is false, true, true: the second
        // Snorbel has no other behind it, and coins are not held back.
        PKXGiveReward::Give(rewards[i], Source, IsSnorbel(rewards[i]) ? Source : "", true, !moreFollow);
    }

    const auto snorbel = std::ranges::find_if(rewards, IsSnorbel);
    // ShowSnorbel() takes over the action here, and the return keeps it from running twice.
    if (snorbel != rewards.end()) return ShowSnorbel(*snorbel, std::move(onDoneAction));
    if (onDoneAction) onDoneAction();
}

void PreRegService::ShowSnorbel(const EventRewardParameter& reward, Action onDoneAction) {
    // The caller's action comes first, then the way home, then perhaps the survey. The menu and
    // the dialogs are looked up when this runs, as they may have changed while the Snorbel was on
    // show. It holds a bare this, so the service must outlive the dialog.
    const Action onShown = [this, onDoneAction] {
        if (onDoneAction) onDoneAction();
        if (MainMenuInputController* menu = MainMenuInputController::Instance())
            menu->GoToHomePageImmediate();
        ShopDialogs* dialogs = ShopDialogs::Instance();
        if (dialogs != nullptr && _survey.CanShowPlayerSurvey()) dialogs->InstantiatePlayerSurveyDialog();
    };
    CollectionDialogs* dialogs = CollectionDialogs::Instance();
    const CharacterResource* character =
        _resources.GetCharacter(EventRewardParameterExtensions::CleanCustomId(reward));
    // Without a dialog to open or a character for the id, the rest still runs at once, so the
    // caller is not left waiting.
    if (dialogs == nullptr || character == nullptr) return onShown();
    const CharacterSource source = _resources.GetCharacterSource(character->Name);
    dialogs->InstantiateNewSnorbDialog(
        {.character = *character,
         .source = source,
         .sourceDescription = _sourceDescriptions.GetSourceDescription(source, -1),
         .owned = 0,
         .isPurchased = true},
        onShown);
}

DESCRIBE(PreRegConfig) {
    Field<&Self::Id>("_id");
    Field<&Self::Enabled>("_enabled");
    Field<&Self::LevelUnlock>("_levelUnlock");
    Field<&Self::Rewards>("_rewards");
}

}

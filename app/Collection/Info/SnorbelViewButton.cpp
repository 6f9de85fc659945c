/*
 * Ties a button to the info dialog of one Snorbel. Each Setup variant builds a
 * SnorbelsInfoSettings and ends in the overload that takes one, which stores it and refreshes the
 * optional view. A click later hands the stored settings to CollectionDialogs, and in the feed it
 * also reports the find to analytics and missions. The stored character pointer doubles as the
 * sign that the click handler is attached, so it must change only through Setup.
 */
#include "app/Collection/Info/SnorbelViewButton.h"

#include "app/Collection/Cards/CardBadges.h"
#include "app/Collection/Cards/SingleSnorbelView.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Collection/CharacterResource.h"
#include "player/Missions/DailyMissionCommands.h"
#include "player/Missions/DailyMissionsService.h"

namespace Snorb {

// Turns a state into button flags. The placement type survives only for MySquad: For(c, Feed,
// CharacterSmall) gives PlacementType None, which stands for all sizes together.
SnorbelsInfoSettings SnorbelsInfoSettings::For(const CharacterResource& character,
                                               Snorb::InfoDialogState state,
                                               Common::PlacementType placementType) {
    using enum Snorb::InfoDialogState;
    SnorbelsInfoSettings settings{.Character = &character, .InfoDialogState = state};
    if (state == MySquad) {
        settings.PlacementType = placementType;
        settings.DisableMagnetButton = settings.EnableFavorite = settings.EnableCraftButton = true;
    }
    // Both collection states take away the magnet and the wishlist button; for None, Locked, Feed
    // and SnorbGuide the flags keep their defaults.
    if (state == GoldenClawCollection || state == SeasonCollection)
        settings.DisableMagnetButton = settings.DisableWishlistButton = true;
    return settings;
}

void SnorbelViewButton::Setup(const CharacterCollectionItem& collectionItem, PlacementType placementType,
                              InfoDialogState state) {
    Setup(SnorbelsInfoSettings::For(*collectionItem.Resource, state, placementType));
}

void SnorbelViewButton::SetupOwned(const CharacterCollectionItem& collectionItem) {
    // Built by hand because For has no parameter for the source, which is passed on here from the
    // item.
    Setup({.Character = collectionItem.Resource,
           .DisableMagnetButton = true,
           .CharacterSource = collectionItem.Source,
           .DisableWishlistButton = true,
           .EnableCraftButton = true,
           .InfoDialogState = InfoDialogState::SnorbGuide});
}

void SnorbelViewButton::SetupLocked(const CharacterCollectionItem& collectionItem) {
    Setup(SnorbelsInfoSettings::For(*collectionItem.Resource, InfoDialogState::Locked));
}

void SnorbelViewButton::Setup(SnorbelsInfoSettings settings) {
    Button* button = GetComponent<Button>();
    if (button == nullptr) return;
    // A null character means that no set-up has happened yet, so the handler is added once however
    // often Setup runs. This test must stay above the assignment below, which would otherwise hide
    // the first time.
    if (_settings.Character == nullptr) button->click.Add(this, &Self::OnClicked);
    _settings = std::move(settings);
    SceneObjectUtility::SetSceneObjectActive(_engagementButton.Get(), _settings.EnableEngagement);
    if (_sizeIndicator != nullptr) _sizeIndicator->Setup(_settings.PlacementType);
    // A button without a view is complete here: its settings are stored and a click works. With a
    // view, the character is dereferenced next, so the settings must name one.
    if (_singleSnorbelView == nullptr) return;
    _singleSnorbelView->SetSprite(_settings.Character->GetSpriteBySize(_settings.PlacementType),
                                  _settings.PlacementType);
    _singleSnorbelView->SetIdleAnimation(int(_settings.CharacterSource));
}

void SnorbelViewButton::SetButtonActive(bool active) {
    if (Button* button = GetComponent<Button>()) button->SetEnabled(active);
}

void SnorbelViewButton::OnClicked() {
    CollectionDialogs* dialogs = CollectionDialogs::Instance();
    if (dialogs == nullptr) return;
    dialogs->InstantiateSnorbInfoDialog(_settings, _enableForFindSnorbTask);
    // The dialog opens in either case; only the counting stops here. A tap outside the feed, or on
    // a locked Snorbel, sends no analytics and does not advance a mission.
    if (!_enableForFindSnorbTask || _settings.InfoDialogState == InfoDialogState::Locked) return;
    const CharacterResource& character = *_settings.Character;
    AnalyticsEventService::UpdateFeedPostData(_settings.PostId, character.Name, "");
    AnalyticsEventService::SendFeedActionEvent("feedCharacterInfo", character.Name, "", _settings.PostId);
    DailyMissionSnorbelFoundCommand(*_missions).Execute(character, _settings.PlacementType);
}

void SnorbelViewButton::EngagementAction() {
    // Listeners are told while the object is still active, and only then is it hidden.
    OnCoinsTaken()(*_engagementButton);
    _engagementButton->SetActive(false);
}

DESCRIBE(SnorbelViewButton) {
    Inject(&Self::_missions);
    Field<&Self::_singleSnorbelView>("singleSnorbelView");
    Field<&Self::_sizeIndicator>("sizeIndicator");
    Field<&Self::_engagementButton>("engagementButton");
    Field<&Self::_enableForFindSnorbTask>();
    Operation<&Self::EngagementAction>();
}

}

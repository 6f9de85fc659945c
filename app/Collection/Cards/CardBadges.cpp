/*
 * Drives four small marks: a Snorbel's size, the amount owned, the locks of its claw machine and
 * the magnet count. The first three are pushed in through Setup by whoever owns the card or
 * dialog. The magnet button instead follows the progression handler's event while it is enabled.
 * The size and amount marks take themselves off the screen at start when crafting is off.
 */
#include "app/Collection/Cards/CardBadges.h"

#include "app/Navigation/ClawDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryArgs.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

// At most one indicator is lit; a type that is none of the four sizes, such as a sticker, hides
// them all.
void CharacterSizeIndicator::Setup(PlacementType type) {
    _smallIndicator->SetActive(type == PlacementType::CharacterSmall);
    _mediumIndicator->SetActive(type == PlacementType::CharacterMedium);
    _largeIndicator->SetActive(type == PlacementType::CharacterLarge);
    _extraLargeIndicator->SetActive(type == PlacementType::CharacterExtraLarge);
}

void CharacterSizeIndicator::OnStarted() {
    // Hides the whole object, not just its parts, so a Setup made before or after this does not
    // bring it back.
    if (!FeatureFlags::CraftingMode) Owner().SetActive(false);
}

void OwnedAmountComponent::Setup(int amount) {
    // An amount of 0 gets the inactive sprite but is still written out as 0.
    _sizeBackground->SetSprite(amount >= 1 ? _activeSprite.Get() : _inactiveSprite.Get());
    _characterOwnedAmountText->SetText(ToText(amount));
}

void OwnedAmountComponent::OnStarted() {
    if (!FeatureFlags::CraftingMode) Owner().SetActive(false);
}

void CharacterSourceFeatureLockedComponent::Setup(CharacterSource source) {
    _source = source;
    // Sets a whole list at once, and switches it off too when the source is another one, so a
    // reused card keeps no lock from its last Snorbel. The lock service is asked only for the
    // source that matches.
    const auto show = [source](const auto& elements, CharacterSource of, const char* feature) {
        const bool isLocked = source == of && FeatureLockService().IsFeatureLocked(feature);
        for (SceneObject* element : elements) element->SetActive(isLocked);
    };
    show(_seasonElements, CharacterSource::SeasonClaw, Feature::SeasonPass);
    show(_goldenClawElements, CharacterSource::LastChance, Feature::GoldenClaw);
}

// Answers for the source last given to Setup, whether or not its feature is still locked.
int CharacterSourceFeatureLockedComponent::UnlockLevel() const {
    if (_source == CharacterSource::LastChance)
        return FeatureLockService().GetFeatureUnlockLevel(Feature::GoldenClaw);
    return _source == CharacterSource::SeasonClaw
               ? FeatureLockService().GetFeatureUnlockLevel(Feature::SeasonPass)
               : 0;
}

void ShowMagnetInfoButton::OnEnabled() {
    // Changes made while the button was disabled were not heard, so the current numbers are read
    // again on each enabling.
    PKXProgressionHandler::OnMagnetAmountChanged().Add(this, &Self::OnMagnetsChanged);
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    Setup(player.GetNumMagnets(), player.MaxMagnets());
}

void ShowMagnetInfoButton::OnDisabled() {
    // Must name the same object and method as the Add in OnEnabled, or the button would go on
    // listening while disabled.
    PKXProgressionHandler::OnMagnetAmountChanged().Remove(this, &Self::OnMagnetsChanged);
}

void ShowMagnetInfoButton::OnMagnetsChanged(const MagnetsChangedArgs& args) {
    Setup(args.CurrentAmount, args.MaxAmount);
}

void ShowMagnetInfoButton::Setup(int currentMagnetCount, int maxMagnets) {
    // With 3 magnets of at most 5 this reads "3 / 5" and the badge shows; at 0 the text stays and
    // the badge goes.
    _magnetsCountText->SetText(Format("{0} / {1}", currentMagnetCount, maxMagnets));
    _badge->SetActive(currentMagnetCount > 0);
}

void ShowMagnetInfoButton::OpenMagnetInfo() {
    if (auto* dialogs = ClawDialogs::Instance()) dialogs->InstantiateMagnetInfoDialog();
}

DESCRIBE(CharacterSizeIndicator) {
    Field<&Self::_smallIndicator>();
    Field<&Self::_mediumIndicator>();
    Field<&Self::_largeIndicator>();
    Field<&Self::_extraLargeIndicator>();
}
DESCRIBE(OwnedAmountComponent) {
    Field<&Self::_activeSprite>();
    Field<&Self::_inactiveSprite>();
    Field<&Self::_sizeBackground>();
    Field<&Self::_characterOwnedAmountText>();
}
DESCRIBE(CharacterSourceFeatureLockedComponent) {
    Field<&Self::_seasonElements>();
    Field<&Self::_goldenClawElements>();
}
DESCRIBE(ShowMagnetInfoButton) {
    Field<&Self::_badge>();
    Field<&Self::_magnetsCountText>();
    Operation<&Self::OpenMagnetInfo>();
}

}

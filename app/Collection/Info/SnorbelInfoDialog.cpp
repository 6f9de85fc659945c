/*
 * Runs the popup about one character: its looks, where it comes from, its price, how many are
 * owned and what can be done with it. The settings given to OpenDialog are stored and, together
 * with the dialog's state, decide which rows and buttons appear. ShowCharacter runs once for each
 * opening. Refresh runs then and after events that can change an offer, asks the services anew and
 * fits the height at the end. CanBuy is the common rule behind the purchase button, the purchase
 * itself and the tutorial's hold on the close buttons.
 */
#include "app/Collection/Info/SnorbelInfoDialog.h"

#include "app/Collection/Cards/CardBadges.h"
#include "app/Collection/Cards/SingleSnorbelView.h"
#include "app/Collection/Info/CharacterButtons.h"
#include "app/Collection/Info/CraftButton.h"
#include "app/Collection/Info/InfoPanels.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/NavigationCommands.h"
#include "common/Purchases/IAPManager.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Collection/SeenService.h"
#include "player/Crafting/CraftingService.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "player/Signals/Signals.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

namespace {

using State = InfoDialogState;

bool IsUnlocked(const char* feature) {
    // Asks through a temporary service, which is why none is injected for this.
    return FeatureLockService().IsFeatureUnlocked(feature);
}

}

void CollectionDialogs::InstantiateSnorbInfoDialog(const SnorbelsInfoSettings& settings, bool openFromFeed) {
    Dialog<SnorbelInfoDialog>("Collection/SnorbelInfo").OpenDialog(settings, openFromFeed);
}

void SnorbelInfoDialog::OnCreated() {
    BasePopupDialogController::OnCreated();
    // Takes any arguments, so that one handler fits events of different types. A hidden dialog can
    // skip them, since opening it refreshes it anyway.
    const auto refresh = [this](auto...) {
        if (IsDialogShowing()) Refresh();
    };
    PKXProgressionHandler::OnGreenCashChanged().Add(*this, refresh);
    SeasonPassService::OnSeasonPassVipPurchased().Add(*this, refresh);
    SeasonProgressService::OnSeasonRemoteConfigRead().Add(*this, refresh);
    InventoryService::OnSnorbelsAdded().Add(*this, refresh); // by a wish, or a claw
    _signals->On<LimitedTimeStoreUpdatedSignal>().Add(*this, refresh);
}

void SnorbelInfoDialog::OnFrame() {
    const bool isOver = SeasonProgressService::IsOver();
    // The exchange stores the new value and yields the old one, so the dialog refreshes only in
    // the frame in which the answer flips, not in each frame. The value is stored even while the
    // dialog is hidden.
    if (std::exchange(_isSeasonOver, isOver) != isOver && IsDialogShowing()) Refresh();
    // Only releases the buttons. OpenDialog is where this class locks them, so a dialog that was
    // opened free to close is not locked by a later change.
    if (!MustBuy()) EnableCloseButtons(); // a tutorial gives way where a dialog covers what it shows
}

void SnorbelInfoDialog::OpenDialog(const SnorbelsInfoSettings& settings, bool openFromFeed) {
    // Stored before the other OpenDialog is called, since that one draws from these settings. The
    // change below touches this copy, not the caller's settings.
    _settings = settings;
    // In a post it may have grown. Whoever gets one from here gets it small.
    if (Is(State::Feed)) _settings.PlacementType = PlacementType::None;
    _openFromFeed = openFromFeed;
    OpenDialog();
}

void SnorbelInfoDialog::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    // The close buttons are locked only if the purchase can really be made. With the tutorial
    // running but too little cash they stay enabled, or the player could neither buy nor leave.
    MustBuy() ? DisableCloseButtons() : EnableCloseButtons();
    ShowCharacter();
    Refresh();
}

// ---- what holds of the Snorbel

CharacterSource SnorbelInfoDialog::Source() const {
    return _resources->GetCharacterSource(Character().Name);
}

int SnorbelInfoDialog::Owned() const {
    // Asks with the placement type of the settings, so the count depends on what the dialog was
    // opened with; from a post that is None.
    return _inventory->GetOwnedCharacterAmount(Character().Name, _settings.PlacementType);
}

bool SnorbelInfoDialog::IsLevelLocked() const {
    // With a LevelUnlock of 10, 9 completed levels are locked and 10 are not. A running tutorial
    // lifts the lock, so that it can have the player buy early.
    return PKXProgressionHandler::Instance()->Match3LevelsCompleted() < Character().LevelUnlock &&
           !TutorialManager::IsRunning();
}

bool SnorbelInfoDialog::CanBuy() const {
    // Cash equal to the price is enough. A character of the LtsPool must also be on offer at this
    // moment; for other sources the store is not asked.
    return Character().IsBuyable() && !IsLevelLocked() &&
           PKXProgressionHandler::Instance()->GetNumGreenCash() >= Character().SnorbBuckPrice &&
           (Source() != CharacterSource::LtsPool || _limitedTimeStore->IsOnOffer(Character()));
}

// The tutorial has the player buy, if that can be done.
bool SnorbelInfoDialog::MustBuy() const {
    return IsFeedTutorialPlaying() && CanBuy();
}

bool SnorbelInfoDialog::IsFeedTutorialPlaying() const {
    return EqualsIgnoreCase(_tutorials->CurrentTutorialId(), TutorialIDs::FeedId);
}

// ---- showing it

void SnorbelInfoDialog::ShowCharacter() {
    const CharacterResource& character = Character();
    _infoPanel->Setup(character);
    // A locked character is a plain image tinted with one colour, any other the animated view.
    // Both are filled, but only one is active.
    _characterImage->Owner().SetActive(Is(State::Locked));
    _characterImage->SetSprite(character.Sprite.Get());
    _characterImage->SetColor(_characterLockedColor);
    _characterView->Owner().SetActive(!Is(State::Locked));
    _characterView->SetSprite(character.GetSpriteBySize(_settings.PlacementType), _settings.PlacementType);
    // The number of the source picks the animation, so renumbering CharacterSource would change
    // which one plays.
    _characterView->SetIdleAnimation(int(Source()));
    _sizeIndicator->Setup(_settings.PlacementType);

    const bool isOwned = Owned() >= 1;
    // Must be read before the character is added to the seen ones below; the other way round the
    // mark would never show. The feed shows no mark, yet an owned character counts as seen there
    // too.
    _newIndicator->SetActive(isOwned && !Is(State::Feed) &&
                             !_seen->SeenCharacters().contains(character.Name));
    if (isOwned) _seen->AddSeenCharacter(character.Name);
}

void SnorbelInfoDialog::Refresh() {
    ShowSource();
    ShowClawOffers();
    ShowPurchase();
    ShowOwned();
    ShowCrafting();
    // Comes after the Show methods, which switch the buttons on and off. It reads each child's own
    // flag, so the container having been hidden by the last refresh does not count.
    _buttons->SetActive(std::ranges::any_of(_buttons->Children(), &SceneObject::ActiveSelf));
    // The layout has to be brought up to date before the rows are measured, or the height would
    // fit the previous content. With 400 for the rest and rows of 250, the dialog becomes 650
    // high.
    Canvas::UpdateAll();
    _dialogContainer->GetRect()->SetHeight(_heightWithoutRows + _rows->GetRect()->Size().y);
}

// The welcome gift is found nowhere.
void SnorbelInfoDialog::ShowSource() {
    const CharacterResource& character = Character();
    // A pre-registration prize is out of reach when locked, or in a post while none is owned. Its
    // own source row then replaces the source panel; otherwise the banner marks it, so at most one
    // of the two is active.
    const bool isOutOfReach =
        character.IsPreRegPrize() && (Is(State::Locked) || (Is(State::Feed) && Owned() < 1));
    _preRegSource->SetActive(isOutOfReach);
    _preRegBanner->SetActive(character.IsPreRegPrize() && !isOutOfReach);
    const CharacterSourceDescription* description =
        _sourceDescriptions->DescriptionOf(character.Name, *_resources);
    _sourcePanel->Owner().SetActive(!isOutOfReach && description != nullptr);
    // The panel is hidden already, and the gradient and pattern keep their last colours.
    if (description == nullptr) return;
    // A young player has no visitors in his shop yet: only posts sell them to him.
    const bool isThere =
        _limitedTimeStore->IsOnOffer(character) && (Is(State::Feed) || IsUnlocked(Feature::LimitedTimeStore));
    // The last argument starts the panel's countdown, which it shows only for an LtsPool source.
    _sourcePanel->Setup(*description, character.IsVipPrize(), character.IsLeaderboardPrize(), isThere);
    _topGradient->SetGradient(GradientKind::Vertical, description->characterInfoTintTop,
                              description->characterInfoTintBottom);
    _topPattern->SetColor(description->gradientTintPattern);
}

void SnorbelInfoDialog::ShowClawOffers() {
    const CharacterResource& character = Character();
    const CharacterSource source = Source();
    // Three steps that narrow down: a season claw character with seasons unlocked, then one of the
    // running season, then one that is not a leaderboard prize.
    const bool isOfOpenSeasons = source == CharacterSource::SeasonClaw && IsUnlocked(Feature::SeasonPass);
    const bool isOfThisSeason =
        isOfOpenSeasons && !SeasonProgressService::IsOver() &&
        _resources->GetCharacterSeasonId(character.Name) == SeasonProgressService::SeasonIndexCache();
    const bool isInSeasonClaw = isOfThisSeason && !character.IsLeaderboardPrize();
    // Kept apart from isInSeasonClaw on purpose. A VIP prize of this season without the pass is in
    // the claw but not to be pulled: it gets no magnet button, yet the offer of the pass below can
    // still appear.
    const bool needsPass = character.IsVipPrize() && !_inventory->IsSeasonPassVipActive();
    // The area claw has no further condition. The last chance claw needs its feature, and a
    // pre-registration prize counts there only once one is owned.
    const bool isInAClaw = source == CharacterSource::AreaClaw || (isInSeasonClaw && !needsPass) ||
                           (source == CharacterSource::LastChance && IsUnlocked(Feature::GoldenClaw) &&
                            (!character.IsPreRegPrize() || Owned() >= 1));

    _magnetButton->Owner().SetActive(isInAClaw && !_settings.DisableMagnetButton && !Is(State::Locked));
    // Set up even while hidden. The callback captures its own copy of the source, as the local one
    // is gone by the time of the click.
    _magnetButton->Setup(character, source,
                         [this, source] { ShowMagnetActivatedCommand().Execute(source, this); });
    // HasPull goes by the source given in Setup, so this has to follow it.
    _noPullText->SetActive(_magnetButton->Owner().ActiveSelf() && !_magnetButton->HasPull());
    // Said of a season claw character whose season is not the running one, except in the states
    // that only look at the collection or hide the character.
    _seasonNotAvailable->SetActive(isOfOpenSeasons && !isOfThisSeason && !Is(State::Locked) &&
                                   !Is(State::SnorbGuide) && !Is(State::MySquad));
    _sourceLock->Setup(character.IsPreRegPrize() || Is(State::Locked) ? CharacterSource::All
                                                                      : _settings.CharacterSource);
    // Read after the Setup of the lock, so that the level belongs to the source just given to it.
    for (Text* text : _sourceLockTexts) text->SetArguments({_sourceLock->UnlockLevel()});

    // The product is looked up only for a VIP prize in the current season's claw while the pass is
    // on sale. If there is no product, the button stays hidden and no price is set.
    const Product* pass = isInSeasonClaw && SeasonProgressService::IsPassForSale() && character.IsVipPrize()
                              ? IAPManager::Instance()->GetProduct(SeasonPassService::SeasonPassProductId())
                              : nullptr;
    _vipPassButton->SetActive(pass != nullptr);
    if (pass != nullptr) _vipPriceText->SetArguments({pass->metadata.localizedPriceString});
}

void SnorbelInfoDialog::ShowPurchase() {
    const bool isLimited = Source() == CharacterSource::LtsPool;
    const bool isOnOffer = _limitedTimeStore->IsOnOffer(Character());
    const bool sells = !Is(State::Locked) && !Is(State::MySquad) && !Is(State::SnorbGuide);
    const bool isForSale = sells && Character().IsBuyable() && (!isLimited || isOnOffer);
    // Visible and usable are decided apart: at a price of 1200 and with 800 in cash the button
    // shows but cannot be pressed.
    _purchaseButton->Owner().SetActive(isForSale);
    _purchaseButton->SetInteractable(CanBuy());
    _priceText->SetText(Format("{0:n0}", Character().SnorbBuckPrice));
    _levelLockText->Owner().SetActive(isForSale && IsLevelLocked());
    _levelLockText->SetArguments({Character().LevelUnlock});

    // Where this holds, exactly one of the two lines below shows; otherwise neither does.
    const bool tellsOfOffer = isLimited && !_settings.EnableCraftButton && !Is(State::Locked);
    _availableNowText->SetActive(tellsOfOffer && isOnOffer);
    _limitedTimeNotAvailable->SetActive(tellsOfOffer && !isOnOffer);
}

void SnorbelInfoDialog::ShowOwned() {
    const CharacterResource& character = Character();
    _ownedAmountContainer->SetActive(Is(State::Feed) || Is(State::MySquad));
    _ownedText->SetArguments({Owned()});
    _sizeInventory->SetActive(Is(State::SnorbGuide) && FeatureFlags::CraftingMode);
    // Amounts and sizes are matched by position, so there must be no more amount views than
    // CharacterSizes has entries, and they must stand in the same order.
    for (size_t i = 0; i < _ownedAmounts.size(); i++)
        _ownedAmounts[i]->Setup(
            _inventory->GetOwnedCharacterAmount(character.Name, PlacementTypeExtensions::CharacterSizes[i]));

    _wishlistButton->Owner().SetActive(Is(State::Feed) && (!character.IsPreRegPrize() || Owned() >= 1));
    _wishlistButton->Setup(character);
    // In MySquad the favourite button always shows. Elsewhere the settings must turn off the
    // wishlist and allow favourites, and at least one must be owned.
    const bool mayBeFavorite = _settings.DisableWishlistButton && _settings.EnableFavorite && Owned() >= 1;
    _favoriteButton->Owner().SetActive(Is(State::MySquad) || (mayBeFavorite && !Is(State::Locked)));
    _favoriteButton->Setup(character);
}

void SnorbelInfoDialog::ShowCrafting() {
    // The large button serves MySquad, and the plain state when the settings ask for it; the small
    // one serves SnorbGuide. While sizing is locked, a text with its unlock level stands in for
    // either.
    const bool offersLarge = FeatureFlags::CraftingMode &&
                             (Is(State::MySquad) || (Is(State::None) && _settings.EnableCraftButton));
    const bool offersSmall = FeatureFlags::CraftingMode && Is(State::SnorbGuide);
    const bool isOpen = IsUnlocked(Feature::Sizing);
    _craftButton->Owner().SetActive(offersLarge && isOpen);
    _craftButtonSmall->Owner().SetActive(offersSmall && isOpen);
    _craftButton->Setup(Character().Name);
    _craftButtonSmall->Setup(Character().Name);
    _craftingNotAvailable->Owner().SetActive((offersLarge || offersSmall) && !isOpen);
    _craftingNotAvailable->SetArguments({FeatureLockService().GetFeatureUnlockLevel(Feature::Sizing)});

    // With 5 needed and 3 owned, 2 are missing; with 7 owned it is -2, which counts as ready.
    const int missing = _crafting->GetCraftingSettings().CharactersNeededToCraft() - Owned();
    const PlacementType size = _settings.PlacementType;
    const bool isGrown = size > PlacementType::CharacterSmall; // those are only made, never found
    _craftText->Owner().SetActive(Is(State::MySquad) && isOpen);
    // The largest size is tested first, since no number of them leads any further. The two texts
    // that ask for more are reached only when missing is above 0, so they do not get a negative
    // number.
    _craftText->SetText(LocalisedText("Collection", size == PlacementType::CharacterExtraLarge ? "largest"
                                                    : missing <= 0 ? "ready_to_craft"
                                                    : isGrown      ? "more_of_size"
                                                                   : "more_to_craft"));
    _craftText->SetArguments({missing});
}

// ---- its buttons

void SnorbelInfoDialog::Purchase() {
    // Checked again at the click, as the offer or the cash may have changed since the button was
    // last refreshed.
    if (!CanBuy()) return;
    if (IsFeedTutorialPlaying()) HideDialog(); // it goes on in the feed
    // StepAside runs now, before the purchase, and what it returns is called later to bring the
    // dialog back. The caller's action is copied along, so a later change of _settings does not
    // affect it; it may be empty.
    const auto comeBack = [back = StepAside(), done = _settings.PurchaseDoneAction] {
        back();
        if (done) done();
    };
    // The last argument tells the command whether the dialog was opened from the feed.
    Container::App().Share<PurchaseCharacterCommand>()->Execute(Character(), comeBack, _openFromFeed);
}

void SnorbelInfoDialog::OpenCrafting() {
    // Has to close before Top() is asked, which would otherwise yield this dialog instead of the
    // one below. The character and the craft button are still used afterwards, so closing must
    // leave this object alive.
    CloseDialog();
    // The dialog from which this one was opened goes, too.
    if (BasePopupDialogController* below = BasePopupDialogController::Top()) below->CloseDialog();
    _craftButton->OpenFilteredCraftingPage(Character().Name);
}

void SnorbelInfoDialog::OpenVipPassPromo() {
    // Made on first use and kept for later ones. It is placed beside this dialog, under the same
    // parent, not inside it.
    if (_vipPromo == nullptr) _vipPromo = Instantiate(*_vipPromoTemplate, Owner().Parent());
    _vipPromo->OpenDialog();
}

DESCRIBE(SnorbelInfoDialog) {
    Inject(&Self::_tutorials, &Self::_inventory, &Self::_resources, &Self::_sourceDescriptions,
           &Self::_limitedTimeStore, &Self::_seen, &Self::_crafting, &Self::_signals);
    Field<&Self::_characterImage>();
    Field<&Self::_topGradient>();
    Field<&Self::_topPattern>();
    Field<&Self::_characterLockedColor>();
    Field<&Self::_characterView>();
    Field<&Self::_sizeIndicator>();
    Field<&Self::_infoPanel>();
    Field<&Self::_sourcePanel>();
    Field<&Self::_sourceLock>();
    Field<&Self::_magnetButton>();
    Field<&Self::_craftButton>();
    Field<&Self::_craftButtonSmall>();
    Field<&Self::_wishlistButton>();
    Field<&Self::_favoriteButton>();
    Field<&Self::_purchaseButton>();
    Field<&Self::_priceText>();
    Field<&Self::_levelLockText>();
    Field<&Self::_sourceLockTexts>();
    Field<&Self::_ownedText>();
    Field<&Self::_craftText>();
    Field<&Self::_craftingNotAvailable>();
    Field<&Self::_vipPriceText>();
    Field<&Self::_newIndicator>();
    Field<&Self::_limitedTimeNotAvailable>();
    Field<&Self::_seasonNotAvailable>();
    Field<&Self::_availableNowText>();
    Field<&Self::_vipPassButton>();
    Field<&Self::_noPullText>();
    Field<&Self::_sizeInventory>();
    Field<&Self::_ownedAmountContainer>();
    Field<&Self::_preRegBanner>();
    Field<&Self::_preRegSource>();
    Field<&Self::_ownedAmounts>();
    Field<&Self::_dialogContainer>();
    Field<&Self::_vipPromoTemplate>();
    Field<&Self::_rows>();
    Field<&Self::_buttons>();
    // Set in content: the height of everything but the rows, to which Refresh adds theirs. It has
    // to be adjusted when the fixed parts of the layout change.
    Field<&Self::_heightWithoutRows>();
    Operation<&Self::OpenCrafting>();
    Operation<&Self::OpenVipPassPromo>();
    Operation<&Self::Purchase>();
}

}

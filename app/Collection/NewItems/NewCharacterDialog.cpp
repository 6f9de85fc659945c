/*
 * Presents a Snorbel that the player has just got, then sends it to where it belongs. SetUpDialog
 * sorts the case into crafted, new or from a capsule, and those flags steer the labels, the
 * animator and the way out. CloseDialog either finishes at once or prepares the index card and
 * starts the closing animation; Fly then carries the Snorbel to its card, to the claw machine, or
 * to both in turn. Every way out ends in Finish, which restores the card, destroys the dialog and
 * tells those who wait. Finish may also come early, when another Snorbel needs the dialog.
 */
#include "app/Collection/NewItems/NewCharacterDialog.h"

#include "app/Claw/Screen/PrizeSlots.h"
#include "app/Collection/Cards/CardBadges.h"
#include "app/Collection/Cards/SingleSnorbelView.h"
#include "app/Collection/Index/SnorbdexCollection.h"
#include "app/Collection/Info/InfoPanels.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/MenuPages.h"
#include "app/Rewards/Icons/PKXRewardIcon.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "common/Flights/FlyToTargetUI.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Sound/SoundManager.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Collection/CharacterResource.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

// How long the card takes to settle to its normal size after the Snorbel has landed on it.
constexpr float SecondsOnSnorbdex = 0.6f;

void CollectionDialogs::InstantiateNewSnorbDialog(const NewSnorbel& snorbel, Action onDoneAction) {
    // Looks the dialog up anew on each call, because Finish destroys it and a kept reference could
    // dangle. The loop below repeats because the action run by Finish may itself present another
    // Snorbel.
    const auto dialog = [this]() -> auto& { return Dialog<NewCharacterDialog>("Collection/NewCharacter"); };
    while (dialog().IsInUse()) dialog().Finish(); // the one before ends now
    dialog().SetUpDialog(snorbel, std::move(onDoneAction));
    dialog().OpenDialog();
}

void NewCharacterDialog::SetUpDialog(const NewSnorbel& snorbel, Action onDoneAction) {
    const CharacterResource& character = snorbel.character;
    const PlacementType size = snorbel.size;
    _characterResource = &character;
    _onDoneAction = std::move(onDoneAction);
    _characterSource = snorbel.source;
    _characterSourceDescription = snorbel.sourceDescription;
    // Only sizes other than None and CharacterSmall count as crafted.
    _crafted = size != PlacementType::None && size != PlacementType::CharacterSmall;
    // The amount is taken to include this one: owned 1 is new, owned 2 is a duplicate.
    _new = snorbel.owned < 2;
    _isFromCapsule = snorbel.source == CharacterSource::AreaClaw && !snorbel.isPurchased;

    _characterView->SetSprite(character.GetSpriteBySize(size), size);
    _infoPanel->Setup(character);
    _sizeIndicator->Setup(size);
    _magnetContainer->SetActive(snorbel.isCaught);
    // Counts this size alone, while _new goes by the amount passed in. With 5 owned but 1 of this
    // size, a crafted Snorbel shows the new size label.
    _newSizeContainer->SetActive(_crafted && _inventory->GetOwnedCharacterAmount(character.Name, size) < 2);
    _newLabel->SetActive(_new && !_crafted);
    // Reads the container set two lines above, so the order matters. In the example of 5 owned the
    // duplicate label stays hidden; with 2 of this size it appears.
    _duplicateLabel->SetActive(!_new && !_newSizeContainer->ActiveSelf());
    _duplicateCountText->SetArguments({snorbel.owned});
    _preRegLabel->SetActive(_new && character.IsPreRegPrize());
    SceneObjectUtility::SetSceneObjectsActive(_objectsToShowWhenNew, _new);
    _namePlate->SetActive(!_new);
    // A source of All names no particular pool, and null makes ShowSource hide that part.
    ShowSource(snorbel.source != CharacterSource::All ? snorbel.sourceDescription : nullptr);

    // The flags go in before START, so that the animation begins with the values of this Snorbel.
    _animator->SetBool("MAGNET_ACTIVE", snorbel.wasHunted);
    _animator->SetBool("MAGNET_SUCCESS", snorbel.isCaught);
    _animator->SetBool("NEW_CHARACTER", _new);
    _animator->SetBool("PURCHASED", snorbel.isPurchased || _crafted);
    _animator->SetTrigger("START");
}

void NewCharacterDialog::ShowSource(const CharacterSourceDescription* description) {
    _characterPool->SetActive(description != nullptr);
    if (description == nullptr) return;
    _backgroundGradient->SetGradient(GradientKind::Vertical, description->gradientTintTop,
                                     description->gradientTintBottom);
    _bottomBackground->SetColor(description->darkTint);
    _bottomBackground->SetShine(description->enableBottomShineEffect ? 3 : 0);
    _separator->SetColor(description->characterSeparatorColor);
    _tileBackground->SetColor(description->gradientTintPattern);
    // Needs both the flag and a sprite; if either is missing, the image keeps the sprite it has.
    // The brand logo below follows the same rule.
    if (description->overridePattern && description->patternSprite)
        _tileBackground->SetSprite(description->patternSprite.Get());
    if (description->overrideLogo && description->logoSprite)
        _brandLogo->SetSprite(description->logoSprite.Get());
    _characterPoolLogo->SetSprite(description->logo.Get());
    _characterPoolLogo->SetEnabled(description->logo != nullptr);
    _characterPoolText->SetText(description->sourceName);
    _characterPoolIcon->SetSprite(description->sourceIcon.Get());
}

void NewCharacterDialog::TriggerIdleAnimation() {
    _characterView->SetIdleAnimation(int(_characterSource));
}

void NewCharacterDialog::NewCharacterParticles() {
    SoundManager::TryPlay("new_snorbel");
    SceneObjectUtility::SetSceneObjectsActive(_newObjectParticles, _new || _crafted);
}

// ---- leaving

void NewCharacterDialog::CloseDialog() {
    // The exchange lets only the first call through. While the dialog is not showing, the test
    // stops before it, so a call that comes too early does not use up the one chance.
    if (!IsDialogShowing() || std::exchange(_isLeaving, true)) return;
    // These have nowhere to fly: a crafted Snorbel, or a duplicate that did not come from a
    // capsule. A duplicate from a capsule goes on, because it still flies to the claw machine.
    if (_crafted || (!_new && !_isFromCapsule)) {
        ScreenFader::Dissolve();
        return Finish();
    }
    // Only a new Snorbel goes to the index. The page is opened and its full tab shown before the
    // card is scrolled to and looked up.
    if (SnorbdexPage* page = _new ? World::Find<SnorbdexPage>() : nullptr) {
        MainMenuInputController::Instance()->GoToPageImmediate(MenuPage::Collection);
        page->ShowAllTab();
        page->GetSnorbdexCollection().ScrollToTargetCard(_characterResource->Name);
        _card = page->GetSnorbdexCollection().GetCardTransform(_characterResource->Name);
        if (_card == nullptr) Log::Error("Character card not found in the Snorbdex cards.");
        // The card stays invisible until the flying tag reaches it; FlyIntoIndex shows it again,
        // or Finish if the flight is cut short.
        if (_card != nullptr) _card->GetComponent<CanvasGroup>()->SetAlpha(0);
    }
    _animator->SetTrigger("CLOSE");
}

Routine NewCharacterDialog::Fly() {
    // Both flights can happen: a new Snorbel from a capsule goes to its card first and then home
    // to the machine. With neither, only Finish is left.
    if (_card != nullptr) co_await FlyIntoIndex(_card);
    if (_isFromCapsule) {
        MainMenuInputController::Instance()->GoToHomePageImmediate();
        FlyToTargetUI& flier = *Instantiate(*_flyToTargetUISnorbel, _rewardParent.Get());
        flier.GetComponent<Image>()->SetSprite(_characterResource->Sprite.Get());
        // Without a current prize in the machine, the flight goes to the dialog's own target
        // instead.
        const ClawMachinePrizeHider* place = ClawMachinePrizeHider::ClawMachineCurrentPrize();
        co_await FlyTo(flier, place != nullptr ? place->Owner() : *_newCharacterTarget);
    }
    Finish();
}

Routine NewCharacterDialog::FlyIntoIndex(Ref<SceneObject> card) {
    ScreenFader::Dissolve(); // the Snorbel becomes a card
    SnorbelsRewardItemUI& tag = *Instantiate(*_flyToTargetUISnorbelTag, _rewardParent.Get());
    tag.SetupSnorbel(_characterResource->Sprite, true, _characterSource, _characterSourceDescription);
    co_await FlyTo(*tag.GetComponent<FlyToTargetUI>(), *card);
    // Tested again after the wait, since the card may have gone during the flight. The tween below
    // tests it at each step for the same reason.
    if (card != nullptr) card->GetComponent<CanvasGroup>()->SetAlpha(1);
    // Shrinks the card from 1.3 times its size to normal: 1.3 at t 0, 1.15 at t 0.5 and 1 at t 1.
    co_await Tween(SecondsOnSnorbdex, Easing::OutElastic, [card](float t) {
        if (card != nullptr) card->SetLocalScale(Lerp(1.3f, 1.f, t));
    });
}

Routine NewCharacterDialog::FlyTo(FlyToTargetUI& flier, SceneObject& target) {
    // Kept as a Ref because the flier may be destroyed during the wait; the plain reference could
    // not show that.
    const Ref<FlyToTargetUI> flying = &flier;
    // Converts the target's size into the scale of the reward parent. A target 100 wide at world
    // scale 2, under a parent at scale 1, gives 200. The x scale serves for both axes.
    flier.InitAndControlScale(&target, target.GetRect()->Size() *
                                           (target.WorldScale().x / _rewardParent->WorldScale().x));
    flier.StartAnimation();
    // A flier that has vanished also ends the wait, so the routine cannot hang on it. The null
    // test must come before the state is read.
    co_await Until([flying] {
        return flying == nullptr || flying->CurrentState() == FlyToTargetUI::AnimationState::DONE;
    });
    SoundManager::TryPlay("place");
}

// It goes first, so that who is told can present the next one.
void NewCharacterDialog::Finish() {
    // Needed when Finish cuts a flight short: the card could otherwise stay invisible or at a size
    // between 1.3 and 1.
    if (_card != nullptr) {
        _card->GetComponent<CanvasGroup>()->SetAlpha(1);
        _card->SetLocalScale(1);
    }
    // Moved into a local, so that it outlives the dialog and cannot run twice.
    const Action done = std::exchange(_onDoneAction, {});
    DestroyDialog(true);
    if (done) done();
    // Raised after the action, so a next dialog may already be open when listeners hear of this
    // closing.
    OnNewCharacterDialogClosed()();
}

DESCRIBE(NewCharacterDialog) {
    Inject(&Self::_inventory);
    Field<&Self::_animator>("animator");
    Field<&Self::_characterView>("characterView");
    Field<&Self::_infoPanel>("infoPanel");
    Field<&Self::_sizeIndicator>("sizeIndicator");
    Field<&Self::_magnetContainer>("magnetContainer");
    Field<&Self::_newLabel>("newLabel");
    Field<&Self::_newSizeContainer>("newSizeContainer");
    Field<&Self::_duplicateLabel>("duplicateLabel");
    Field<&Self::_duplicateCountText>("duplicateCountText");
    Field<&Self::_namePlate>("namePlate");
    Field<&Self::_preRegLabel>("preRegLabel");
    Field<&Self::_objectsToShowWhenNew>("objectsToShowWhenNew");
    Field<&Self::_newObjectParticles>("newObjectParticles");
    Field<&Self::_characterPool>("characterPool");
    Field<&Self::_characterPoolText>("characterPoolText");
    Field<&Self::_characterPoolIcon>("characterPoolIcon");
    Field<&Self::_characterPoolLogo>("characterPoolLogo");
    Field<&Self::_brandLogo>("brandLogo");
    Field<&Self::_backgroundGradient>("backgroundGradient");
    Field<&Self::_tileBackground>("tileBackground");
    Field<&Self::_bottomBackground>("bottomBackground");
    Field<&Self::_separator>("separator");
    Field<&Self::_rewardParent>("rewardParent");
    Field<&Self::_newCharacterTarget>("newCharacterTarget");
    Field<&Self::_flyToTargetUISnorbelTag>("flyToTargetUISnorbelTag");
    Field<&Self::_flyToTargetUISnorbel>("flyToTargetUISnorbel");
    Operation<&Self::BeginFlyTo>();
    Operation<&Self::TriggerIdleAnimation>();
    Operation<&Self::NewCharacterParticles>();
}

}

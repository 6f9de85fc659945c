/*
 * Holds two kinds of popups for stickers and backgrounds: one presents an item just received, the
 * other describes an item and its price. The CollectionDialogs methods at the end are the way in;
 * they fetch a dialog by its path, set it up, and then open it. A presentation hides its icon
 * during set-up, reveals it when the rewards animate in, and calls its hide action after it has
 * been destroyed. The describing dialog may refuse an item, in which case it is not opened.
 */
#include "app/Navigation/CollectionDialogs.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Rewards/PKXReward.h"

// The dialogs about stickers and backgrounds. All others reach them through CollectionDialogs.
namespace Snorb {

// Presents one item that has been paid. Its hide action runs once, when it is over.
class NewItemDialog : public EventRewardDialog {
    DESCRIBED(NewItemDialog, EventRewardDialog)
public:
    void SetupDialog(const EventRewardParameter& rewardParameter) {
        _rewardIcon->SetIcon(rewardParameter, false);
        // Hidden at once, without animation, so that OnPopulateAnimateInRewards can bring it in
        // later.
        _rewardIcon->ImmediatelyHideIcon();
        _nameText->SetText(
            LocalisedText("Decorations", EventRewardParameterExtensions::CleanCustomId(rewardParameter)));
    }
    void AcceptRewards() override {
        // Goes on only if BeginAccepting agrees; otherwise neither the icon nor the animator is
        // touched.
        if (!BeginAccepting()) return;
        _rewardIcon->HideIcon(true);
        _eventRewardDialogAnimator->SetTrigger(_exitRewardDialogTrigger);
    }
    // Skips the exit animation that AcceptRewards starts, and ends the dialog directly.
    void CloseDialog() override { OnDoneDestroyDialog(); }

protected:
    void OnPopulateAnimateInRewards() override {
        _rewardIcon->ShowIcon(true);
        _eventRewardDialogAnimator->SetTrigger(_allowRewardClaimTrigger);
    }
    // It goes first, so that who is told can present the next one.
    void OnDoneDestroyDialog() override {
        // Copied to a local first, because the dialog's own members must not be relied on once
        // DestroyDialog has run.
        const Action onClose = OnHideDialog();
        DestroyDialog(true);
        if (onClose) onClose();
    }

private:
    Ref<BaseEventRewardIcon> _rewardIcon;
    Ref<Text> _nameText;
};

class NewStickerDialog : public NewItemDialog {
    DESCRIBED(NewStickerDialog, NewItemDialog)
public:
    using NewItemDialog::SetupDialog;
    // Builds a custom reward for one piece: "Star" becomes "Sticker-Star" with amount 1. The using
    // line above is needed, since this overload would otherwise hide the inherited one that it
    // calls.
    void SetupDialog(const std::string& stickerName) {
        SetupDialog(EventRewardParameter::OfCustom("Sticker-" + stickerName, 1));
    }
};

class NewBackgroundDialog : public NewItemDialog {
    DESCRIBED(NewBackgroundDialog, NewItemDialog)
public:
    using NewItemDialog::SetupDialog;
    // Works as for stickers, with the other prefix: "Beach" becomes "Background-Beach".
    void SetupDialog(const std::string& backgroundId) {
        SetupDialog(EventRewardParameter::OfCustom("Background-" + backgroundId, 1));
    }
};

// What an item is called, where it comes from, and what it costs.
class StickerAndBackgroundInfoDialog : public BasePopupDialogController {
    DESCRIBED(StickerAndBackgroundInfoDialog, BasePopupDialogController)
public:
    // False for an item of the reward road, which tells of its own.
    bool SetupDialog(const BackgroundData& background) {
        return Show(background, *_backgroundImage, background.backgroundSprite,
                    _inventory->OwnedBackgrounds());
    }
    bool SetupDialog(const StickerData& sticker) {
        return Show(sticker, *_stickerImage, sticker.stickerSprite, _inventory->OwnedStickers());
    }

private:
    bool Show(const ItemData& item, Image& image, const Sprite* sprite, const std::set<std::string>& owned) {
        // Leaves before any widget is changed, so after false the dialog still shows what it
        // showed before.
        if (item.GetItemSource() == ItemSource::RewardRoad) return false;
        // Both kinds share this dialog. Comparing addresses leaves only the picture that was
        // passed in active and switches the other off.
        for (const Image* picture : {_stickerImage, _backgroundImage})
            picture->Owner().SetActive(picture == &image);
        image.SetSprite(sprite);
        _itemNameText->SetText(item.DisplayName);
        // The text key is put together from "from" and the name of the source, so each source that
        // can get here needs its own entry in the Collection texts.
        _sourceText->SetText(LocalisedText("Collection", "from" + ToText(item.GetItemSource())));
        // Ownership is looked up by sprite path, not by display name, so the owned sets must hold
        // those paths.
        _characterOwnedText->SetActive(owned.contains(item.SpritePath));
        _priceText->SetText(Format("{0:n0}", item.SnorbbuckCost));
        // Switches the parent, so whatever stands around the price goes with it. An item that
        // costs 0 or is already owned shows no price.
        _priceText->Owner().Parent()->SetActive(item.SnorbbuckCost > 0 && !owned.contains(item.SpritePath));
        return true;
    }

    Ref<Image> _stickerImage, _backgroundImage;
    Ref<Text> _itemNameText, _priceText, _sourceText;
    Ref<SceneObject> _characterOwnedText;
    InventoryService* _inventory = nullptr;
};

void CollectionDialogs::InstantiateNewStickerDialog(const EventRewardParameter& rewardParameter,
                                                    Action onClose) {
    auto& dialog = Dialog<NewStickerDialog>("Collection/NewSticker");
    dialog.SetupDialog(rewardParameter);
    // Attached before opening, so the action is in place however soon the dialog ends.
    MenuDialogs::AddOnHide(dialog, std::move(onClose));
    dialog.OpenDialog();
}

void CollectionDialogs::InstantiateNewStickerDialog(const std::string& rewardName) {
    // This variant takes no closing action. The path in both lines must match, or one dialog would
    // be set up and another opened.
    Dialog<NewStickerDialog>("Collection/NewSticker").SetupDialog(rewardName);
    Open("Collection/NewSticker");
}

void CollectionDialogs::InstantiateNewBackgroundDialog(const EventRewardParameter& rewardParameter,
                                                       Action onClose) {
    auto& dialog = Dialog<NewBackgroundDialog>("Collection/NewBackground");
    dialog.SetupDialog(rewardParameter);
    MenuDialogs::AddOnHide(dialog, std::move(onClose));
    dialog.OpenDialog();
}

void CollectionDialogs::InstantiateNewBackgroundDialog(const std::string& rewardId) {
    Dialog<NewBackgroundDialog>("Collection/NewBackground").SetupDialog(rewardId);
    Open("Collection/NewBackground");
}

void CollectionDialogs::InstantiateBackgroundInfoDialog(const BackgroundData& backgroundData) {
    // The result of the set-up decides: a background from the reward road opens nothing.
    if (Dialog<StickerAndBackgroundInfoDialog>("Collection/ItemInfo").SetupDialog(backgroundData))
        Open("Collection/ItemInfo");
}

void CollectionDialogs::InstantiateStickerInfoDialog(const StickerData& stickerData) {
    if (Dialog<StickerAndBackgroundInfoDialog>("Collection/ItemInfo").SetupDialog(stickerData))
        Open("Collection/ItemInfo");
}

DESCRIBE(NewItemDialog) {
    Field<&Self::_rewardIcon>("rewardIcon");
    Field<&Self::_nameText>("nameText");
}
DESCRIBE(NewStickerDialog) {}
DESCRIBE(NewBackgroundDialog) {}

DESCRIBE(StickerAndBackgroundInfoDialog) {
    Inject(&Self::_inventory);
    Field<&Self::_stickerImage>("stickerImage");
    Field<&Self::_backgroundImage>("backgroundImage");
    Field<&Self::_itemNameText>("itemNameText");
    Field<&Self::_characterOwnedText>();
    Field<&Self::_priceText>("priceText");
    Field<&Self::_sourceText>("sourceText");
}

}

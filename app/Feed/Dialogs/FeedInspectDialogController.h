/*
 * Declares the dialog that lists a post's Snorbels and the row it repeats for them. The dialog
 * keeps the post, so it can be opened again without being given one, and each opening sets the
 * rows up from it. A row remembers its character for the refreshes and purchases that come after
 * Setup.
 */
#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Posts/FeedPost.h"
#include "engine/UI/TemplateList.h"

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

struct CharacterResource;
class CharacterSizeIndicator;
class CharacterSourceDescriptionService;
class InventoryService;
class LimitedTimeStoreService;
class MagnetizeSnorbButton;
class PurchaseCharacterCommand;
class ResourceService;
class WishlistSnorbButton;

// One Snorbel of a post: where it is found, how many the player has, and the ways to get it.
class FeedSearchListItem : public Component {
    DESCRIBED(FeedSearchListItem, Component)
public:
    // Must run before a purchase, which dereferences the character set here.
    void Setup(const CharacterResource& character, PlacementType placementType, bool disableMagnetButton,
               BasePopupDialogController* dialog);

protected:
    void OnCreated() override;

private:
    void ShowOwned();
    // True when the character is on offer and the player can pay for it now.
    bool IsForSale() const;
    void Purchase();

    Ref<Image> _characterImage, _sourceIcon, _sourceBackground;
    Ref<Text> _characterNameText, _characterOwnedAmountText, _characterPooltext, _prizeText;
    Ref<Button> _characterPurchaseButton;
    Ref<MagnetizeSnorbButton> _magnetizeCharacterButton;
    Ref<WishlistSnorbButton> _wishlistCharacterButton;
    Ref<CharacterSizeIndicator> _characterSizeIndicator;
    Ref<SceneObject> _noPullText;

    InventoryService* _inventoryService = nullptr;
    ResourceService* _resourceService = nullptr;
    LimitedTimeStoreService* _limitedTimeStoreService = nullptr;
    CharacterSourceDescriptionService* _characterSourceDescriptionService = nullptr;
    std::shared_ptr<PurchaseCharacterCommand> _purchaseCharacterCommand;

    // Not owned; null until Setup, and the resource must live as long as the row shows it.
    const CharacterResource* _character = nullptr;
};

// Lists who is in a post.
class FeedInspectDialogController : public BasePopupDialogController {
    DESCRIBED(FeedInspectDialogController, BasePopupDialogController)
public:
    void OpenDialog(const FeedPost& feedPost);
    // Shows the post stored last; before the first one that is an empty post.
    void OpenDialog() override;

private:
    Ref<FeedSearchListItem> _listItemTemplate;
    Ref<SceneObject> _listItemParent;
    ResourceService* _resourceService = nullptr;

    // A copy, so the caller's post may go while the dialog is open.
    FeedPost _currentPost;
    TemplateList<FeedSearchListItem> _rows;
};

}

#pragma once
#include "common/Posts/PlacementData.h"
#include "engine/Scene/Component.h"
#include "engine/UI/TemplateList.h"

namespace Engine {
class Image;
struct Sprite;
}

namespace Snorb {

class BackgroundRegistryService;
class ResourceService;
class SingleSnorbelView;
class StickerRegistryService;

// The Snorbels of a picture. Their slots are made as they are needed; a slot's template may make them buttons.
class PlayerFeedCharacterContainer : public Component {
    DESCRIBED(PlayerFeedCharacterContainer, Component)
public:
    static constexpr size_t Slots = 24;
    static constexpr float CharacterDefaultScale = 0.65f, EngagementChance = 0.05f;

    // For each Snorbel that is shown, its object and where that belongs.
    std::vector<std::pair<SceneObject*, const PlacedCharacter*>>
    SetupImages(const std::vector<PlacedCharacter>& characters, bool disableEngagement,
                const std::string& postId);
    void SetButtonsActive(bool active);

private:
    Ref<SingleSnorbelView> _characterTemplate;
    ResourceService* _resourceService = nullptr;
    TemplateList<SingleSnorbelView> _views;
};

class PlayerFeedStickerContainer : public Component {
    DESCRIBED(PlayerFeedStickerContainer, Component)
public:
    static constexpr size_t Slots = 48;

    std::vector<std::pair<SceneObject*, const PlacedSticker*>>
    Setup(const std::vector<PlacedSticker>& stickers);

private:
    Ref<Image> _stickerTemplate;
    StickerRegistryService* _stickerRegistryService = nullptr;
    TemplateList<Image> _stickerImages;
};

// The picture of a post, wherever one is seen. Posts come from strangers: what it does not know it leaves out, absurd
// numbers it brings within bounds, and nothing shows outside its frame. Template: Feed/Picture, 1080 x 1200; scale it.
class PostPicture : public Component {
    DESCRIBED(PostPicture, Component)
public:
    // Answers how many things are to be seen in it.
    size_t Show(const PlacementData& picture, bool disableEngagement = true, const std::string& postId = {});
    const Sprite* Background() const;
    void SetCharacterButtonsActive(bool active) { _snorbContainer->SetButtonsActive(active); }

    // Higher ones lie in front. An item without an order lies the further back the higher it stands.
    static int DrawingOrder(const IPlaceable& item);

private:
    Ref<Image> _backgroundImage;
    Ref<Sprite> _plainBackground;                      // in place of an unknown one
    Ref<PlayerFeedCharacterContainer> _snorbContainer; // both on one object, so that their items can be mixed
    Ref<PlayerFeedStickerContainer> _stickerContainer;
    BackgroundRegistryService* _backgroundRegistryService = nullptr;
};

}

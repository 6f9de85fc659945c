/*
 * Builds the picture of a post from its placement data. Show sets the background, then has the two
 * containers turn the Snorbels and stickers they know into objects, each paired with the data it
 * came from. It then places and turns these objects and stacks both kinds together by their
 * drawing order. Position, angle and scale pass through Within on the way, so that no wild number
 * reaches the scene.
 */
#include "app/Feed/Post/PostPicture.h"

#include "app/Collection/Cards/SingleSnorbelView.h"
#include "app/Collection/Info/SnorbelViewButton.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

namespace {

constexpr float FarthestPlace = 1000, SmallestSticker = 0.1f, LargestSticker = 5;

// Infinity and NaN count as 0 before the bounds apply: a scale of NaN ends as 0.1, and a position
// of 5000 as 1000.
float Within(float value, float low, float high) {
    return Clamp(std::isfinite(value) ? value : 0, low, high);
}

Vector2 PlaceOf(const IPlaceable& item) {
    return {Within(item.X, -FarthestPlace, FarthestPlace), Within(item.Y, -FarthestPlace, FarthestPlace)};
}

}

// The answered pairs point into the given list, so they are good only while it lives. Show uses
// them up before it returns.
std::vector<std::pair<SceneObject*, const PlacedCharacter*>>
PlayerFeedCharacterContainer::SetupImages(const std::vector<PlacedCharacter>& characters,
                                          bool disableEngagement, const std::string& postId) {
    std::vector<const PlacedCharacter*> known;
    // The cut comes before the lookup, so unknown Snorbels use up slots too: of 30 with 2 unknown
    // among the first 24, 22 are shown.
    for (const PlacedCharacter& placed : std::span(characters).first(std::min(characters.size(), Slots))) {
        if (_resourceService->GetCharacter(placed.Id) != nullptr) {
            known.push_back(&placed);
        } else {
            Log::Error("Character not found: " + placed.Id);
        }
    }

    std::vector<std::pair<SceneObject*, const PlacedCharacter*>> shown;
    _views.Fill(
        *_characterTemplate, Owner(), known, [&](SingleSnorbelView& view, const PlacedCharacter* placed) {
            // Can be dereferenced because the loop above kept only those that the service found.
            const CharacterResource& character = *_resourceService->GetCharacter(placed->Id);
            const PlacementType size = placed->ExtraLarge ? PlacementType::CharacterExtraLarge : placed->Type;
            const CharacterSource source = _resourceService->GetCharacterSource(character.Name);
            if (auto* button = view.GetComponent<SnorbelViewButton>()) {
                // Engagement is drawn only while shown is empty, and shown grows at the end of
                // this callback. So the first Snorbel alone can hold out coins, with a chance of
                // about 5 in 100.
                button->Setup({.Character = &character,
                               .PlacementType = size,
                               .DisableMagnetButton = !CharacterSourceExtensions::CanBeMagnetized(source),
                               .EnableEngagement =
                                   shown.empty() && !disableEngagement && Random::Value() <= EngagementChance,
                               .CharacterSource = source,
                               .DisableWishlistButton = character.KeyCost < 1,
                               .PostId = postId,
                               .InfoDialogState = InfoDialogState::Feed});
            }
            view.SetSprite(character.GetSpriteBySize(size), size);
            view.SetIdleAnimation(int(source));
            view.Owner().SetName(character.Name);
            view.Owner().SetLocalScale(CharacterDefaultScale);
            shown.emplace_back(&view.Owner(), placed);
        });
    return shown;
}

void PlayerFeedCharacterContainer::SetButtonsActive(bool active) {
    for (const SingleSnorbelView* view : _views) {
        if (Button* button = view->GetComponent<Button>()) button->SetEnabled(active);
    }
}

std::vector<std::pair<SceneObject*, const PlacedSticker*>>
PlayerFeedStickerContainer::Setup(const std::vector<PlacedSticker>& stickers) {
    // The sprite is kept beside its sticker, so that Fill gets only stickers that have one and
    // needs no second lookup.
    std::vector<std::pair<const PlacedSticker*, Ref<Sprite>>> known;
    for (const PlacedSticker& placed : std::span(stickers).first(std::min(stickers.size(), Slots))) {
        if (const Ref<Sprite> sprite = _stickerRegistryService->GetSprite(placed.Id)) {
            known.emplace_back(&placed, sprite);
        } else {
            Log::Warning("PlayerFeedStickerContainer: Setup: sprite is null for sticker id: " + placed.Id);
        }
    }

    std::vector<std::pair<SceneObject*, const PlacedSticker*>> shown;
    _stickerImages.Fill(*_stickerTemplate, Owner(), known, [&](Image& image, const auto& sticker) {
        const auto& [placed, sprite] = sticker;
        image.SetSprite(sprite);
        image.Owner().SetName(placed->Id);
        image.Owner().SetLocalScale(Within(placed->Scale, SmallestSticker, LargestSticker));
        shown.emplace_back(&image.Owner(), placed);
    });
    return shown;
}

size_t PostPicture::Show(const PlacementData& picture, bool disableEngagement, const std::string& postId) {
    const Ref<Sprite> background = _backgroundRegistryService->GetSprite(picture.SafeBackgroundId());
    if (background == nullptr)
        Log::Warning("Failed to get sprite for background id: '" + picture.SafeBackgroundId() + "'");
    _backgroundImage->SetSprite(background != nullptr ? background : _plainBackground);

    // Sorted by drawing order. Items with equal order keep the order of insertion, and as Snorbels
    // are placed first, a sticker of the same order lies in front of them.
    std::multimap<int, SceneObject*> layers;
    const auto place = [&](const auto& items) {
        for (const auto& [object, placed] : items) {
            object->GetRect()->SetAnchoredPosition(PlaceOf(*placed));
            // Whole turns are dropped first, so 725 degrees become 5 and the bounds don't distort
            // the angle. An infinite angle makes fmod answer NaN, which Within turns into 0.
            object->SetLocalEulerAngles({0, 0, Within(std::fmod(placed->AngleZ, 360.f), -360, 360)});
            layers.emplace(DrawingOrder(*placed), object);
        }
    };
    place(_snorbContainer->SetupImages(picture.Characters, disableEngagement, postId));
    place(_stickerContainer->Setup(picture.Stickers));
    // Each object moves to the end in turn, so the one with the highest order comes last and is
    // drawn on top.
    for (const auto& [order, object] : layers) object->SetAsLastSibling();
    // Counts only what was shown; unknown items and those beyond the slots are left out.
    return layers.size();
}

const Sprite* PostPicture::Background() const {
    return _backgroundImage->GetSprite();
}

// Without an order, the height decides: y 200 gives 4800 and y -300 gives 5300, so the lower item
// lies in front. As PlaceOf keeps y within 1000 either way, the result stays between 4000 and
// 6000, and an item with an explicit order of 3 lies behind all of these.
int PostPicture::DrawingOrder(const IPlaceable& item) {
    return item.Order != 0 ? item.Order : int(std::nearbyint(5000 - PlaceOf(item).y));
}

DESCRIBE(PlayerFeedCharacterContainer) {
    Inject(&Self::_resourceService);
    Field<&Self::_characterTemplate>();
}

DESCRIBE(PlayerFeedStickerContainer) {
    Inject(&Self::_stickerRegistryService);
    Field<&Self::_stickerTemplate>();
}

DESCRIBE(PostPicture) {
    Inject(&Self::_backgroundRegistryService);
    Field<&Self::_backgroundImage>();
    Field<&Self::_plainBackground>();
    Field<&Self::_snorbContainer>();
    Field<&Self::_stickerContainer>();
}

}

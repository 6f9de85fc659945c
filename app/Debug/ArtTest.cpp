/*
 * Steps the scene's pieces through numbered sets of pictures. The base class walks the pieces and
 * applies an index, while its subclasses map the name of a view to a list of sprites. The overlays
 * print that index, but a swap does not refresh them, so Refresh has to be called after it. Apart
 * from these, a button for a test exception is released by a countdown.
 */
#include "app/Debug/ArtTest.h"

#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/SpriteMask.h"
#include "engine/View/SpriteRenderer.h"

namespace Snorb {

namespace {

// People count from one, so index 7 reads as "Test 8". The overlay's own object must carry a Text.
void NameSet(const Component& overlay, const char* title, const SpriteHotSwapper& swapper) {
    overlay.GetComponent<Text>()->SetText(Format("{0}\n\"Test {1}\"", title, swapper.Index() + 1));
}

}

// Shows a set without storing its index, so after a direct call Index() still gives the old one;
// SwapNext and SwapPrevious store it first. They also wrap round: for the gems 12 is followed by
// 7, for the boosts 2 by 0.
void SpriteHotSwapper::SwapAll(int index) {
    if (index < 0 || index > _maxIndex) return;
    for (const SceneObject* piece : Owner().Children()) {
        const SceneObject* views =
            piece->Name().starts_with("Piece") ? piece->FindChild("ViewsParent") : nullptr;
        if (views == nullptr) continue;
        for (const SceneObject* view : views->Children()) {
            const Sprites* sprites = SpritesOf(view->Name());
            // No list means a view of an unknown name, and a short list means a set that lacks
            // this kind. Both keep their present picture, as does an empty entry below.
            if (sprites == nullptr || size_t(index) >= sprites->size()) continue;
            const Sprite* sprite = (*sprites)[size_t(index)];
            if (sprite == nullptr) continue;
            if (auto* renderer = view->GetComponent<SpriteRenderer>()) renderer->SetSprite(sprite);
            // The highlight is cut out by a mask, which needs the same picture as the view to keep
            // its outline. Views without one are fine.
            const SceneObject* highlight = view->FindChild("HighlightMask");
            if (auto* mask = highlight != nullptr ? highlight->GetComponent<SpriteMask>() : nullptr)
                mask->SetSprite(sprite);
        }
    }
}

// The names are those of the view objects in the scene and must match exactly. Two differ from
// their lists: "DiscoBall" uses rainbowSprites and "Helicopter" uses propellerSprites.
const SpriteHotSwapper::Sprites* BoostSpriteHotSwapper::SpritesOf(const std::string& view) const {
    if (view == "RocketVertical") return &rocketVerticalSprites;
    if (view == "RocketHorizontal") return &rocketHorizontalSprites;
    if (view == "Bomb") return &bombSprites;
    if (view == "DiscoBall") return &rainbowSprites;
    return view == "Helicopter" ? &propellerSprites : nullptr;
}

const SpriteHotSwapper::Sprites* GemSpriteHotSwapper::SpritesOf(const std::string& view) const {
    if (view == "Blue") return &blueSprites;
    if (view == "Green") return &greenSprites;
    if (view == "Yellow") return &yellowSprites;
    if (view == "Red") return &redSprites;
    return view == "Purple" ? &purpleSprites : nullptr;
}

void CurrentBoostSpriteSetOverlay::Refresh() {
    NameSet(*this, "Boost set", *boostSpriteHotSwapper);
}

void CurrentGemSpriteSetOverlay::Refresh() {
    NameSet(*this, "Piece set", *gemSpriteHotSwapper);
}

void SendExceptionForReporting::OnCreated() {
    // With a wait of zero or less the button is not locked at all.
    if (_buttonToEnable != nullptr && _enableAfterSeconds > 0) _buttonToEnable->SetInteractable(false);
}

// The remaining time is also the mark for being finished: once below zero, the first line ends
// every later frame, so the button is released only once.
void SendExceptionForReporting::OnFrame() {
    if (_enableAfterSeconds < 0) return;
    _enableAfterSeconds -= float(Clock::StepSeconds());
    if (_enableAfterSeconds < 0 && _buttonToEnable != nullptr) _buttonToEnable->SetInteractable(true);
}

void SendExceptionForReporting::SendException() {
    Log::Info(_message);
    Log::Exception(_message);
}

DESCRIBE(SpriteHotSwapper) {
    Operation<&Self::SwapNext>();
    Operation<&Self::SwapPrevious>();
}

DESCRIBE(BoostSpriteHotSwapper) {
    Field<&Self::rocketVerticalSprites>();
    Field<&Self::rocketHorizontalSprites>();
    Field<&Self::bombSprites>();
    Field<&Self::rainbowSprites>();
    Field<&Self::propellerSprites>();
}

DESCRIBE(GemSpriteHotSwapper) {
    Field<&Self::blueSprites>();
    Field<&Self::greenSprites>();
    Field<&Self::yellowSprites>();
    Field<&Self::redSprites>();
    Field<&Self::purpleSprites>();
}

DESCRIBE(CurrentBoostSpriteSetOverlay) {
    Field<&Self::boostSpriteHotSwapper>();
    Operation<&Self::Refresh>();
}

DESCRIBE(CurrentGemSpriteSetOverlay) {
    Field<&Self::gemSpriteHotSwapper>();
    Operation<&Self::Refresh>();
}

DESCRIBE(SendExceptionForReporting) {
    Field<&Self::_message>();
    Field<&Self::_enableAfterSeconds>();
    Field<&Self::_buttonToEnable>();
    Operation<&Self::SendException>();
}

}

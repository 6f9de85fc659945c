/*
 * Swaps an image's picture by name and keeps the count at the AddressableReferenceManager in step
 * with what is shown. Both load methods look the name up through Find and end in Show, which
 * counts the new sprite, gives back the old one and sets the picture. A load started later stops
 * one that still waits.
 */
#include "common/Spare/Parts/AddressableUIImage.h"

#include "common/Assets/AddressableReferenceManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprites.h"

namespace Common {

const Sprite* AddressableUIImage::Find(std::string_view name) const {
    const Sprite* sprite = Sprites::Game().Find(name);
    if (sprite == nullptr) Log::Error("[AddressableUIImage] Addressable Sprite load failed");
    return sprite;
}

void AddressableUIImage::LoadAddressableSpriteAsync(std::string_view name) {
    const Sprite* sprite = Find(name);
    if (sprite == nullptr) return;
    // An older request that still waits for its frame would otherwise replace this newer picture.
    // A name that was not found has returned by now and leaves that request running.
    _loading.Stop();
    if (sprite->page != nullptr) sprite->page->Load();
    _loading = StartRoutine([this, sprite]() -> Routine {
        co_await NextFrame();
        Show(*sprite);
    });
}

void AddressableUIImage::LoadAddressableSpriteSync(std::string_view name) {
    _loading.Stop();
    if (const Sprite* sprite = Find(name)) Show(*sprite);
}

void AddressableUIImage::Show(const Sprite& sprite) {
    // Showing the same sprite again must not count it twice, as it is given back only once.
    if (_loadedSpriteReference == &sprite) return;
    // The new one is counted first: both may lie on the same page.
    if (auto* manager = AddressableReferenceManager::Instance()) manager->IncrementReference(sprite);
    // False keeps the old picture on the image until SetSprite replaces it below.
    ReleaseAssetReference(false);
    _loadedSpriteReference = &sprite;
    SetSprite(&sprite);
}

void AddressableUIImage::ReleaseAssetReference(bool clearSprite) {
    if (clearSprite) SetSprite(nullptr);
    const Sprite* sprite = _loadedSpriteReference;
    _loadedSpriteReference = nullptr;
    auto* manager = AddressableReferenceManager::Instance();
    if (sprite != nullptr && manager != nullptr) manager->DecrementReference(*sprite);
}

DESCRIBE(AddressableUIImage) {}

}

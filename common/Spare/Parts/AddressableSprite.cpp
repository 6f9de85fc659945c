/*
 * Keeps its renderer off from creation, asks the sprite's page to load, and shows the sprite a
 * frame later, or logs an error and stays hidden when no sprite is set.
 */
#include "common/Spare/Parts/AddressableSprite.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprites.h"
#include "engine/View/SpriteRenderer.h"

namespace Common {

void AddressableSprite::OnCreated() {
    _spriteRenderer->SetEnabled(false);
    StartRoutine(Load());
}

Routine AddressableSprite::Load() {
    // A sprite without a page skips the load and is still shown.
    if (_sprite != nullptr && _sprite->page != nullptr) _sprite->page->Load();
    co_await NextFrame();
    if (_sprite == nullptr) {
        Log::Error("Failed to load AddressableSprite for: " + Name());
        co_return;
    }
    _spriteRenderer->SetSprite(_sprite);
    _spriteRenderer->SetEnabled(true);
}

DESCRIBE(AddressableSprite) {
    Field<&Self::_sprite>();
    Field<&Self::_spriteRenderer>();
}

}

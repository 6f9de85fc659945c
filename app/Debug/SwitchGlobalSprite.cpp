/*
 * Steps through a list of sprites and puts the next one on the SpriteRenderer or, failing that,
 * the Image registered under globalReferenceName.
 */
#include "app/Debug/SwitchGlobalSprite.h"

#include "app/Debug/GlobalReference.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/View/SpriteRenderer.h"

namespace Snorb {

void SwitchGlobalSprite::SwitchBackground() {
    if (sprites.empty()) return;
    // With three sprites, index 0 goes to 1, then 2, then back to 0.
    currentIndex = (currentIndex + 1) % int(sprites.size());
    const Sprite* sprite = sprites[size_t(currentIndex)];
    if (auto* renderer = GlobalReference::Get<SpriteRenderer>(globalReferenceName)) {
        renderer->SetSprite(sprite);
    } else if (auto* image = GlobalReference::Get<Image>(globalReferenceName)) {
        image->SetSprite(sprite);
    }
}

DESCRIBE(SwitchGlobalSprite) {
    Field<&Self::globalReferenceName>();
    Field<&Self::sprites>();
    Field<&Self::currentIndex>();
    Operation<&Self::SwitchBackground>();
}

}

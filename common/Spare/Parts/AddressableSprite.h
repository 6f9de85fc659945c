#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
struct Sprite;
class SpriteRenderer;
}

namespace Common {

// Keeps its renderer dark until the picture is in memory, for large pictures that nothing should wait for.
class AddressableSprite : public Component {
    DESCRIBED(AddressableSprite, Component)
protected:
    void OnCreated() override;

private:
    Routine Load();

    Ref<Sprite> _sprite;
    Ref<SpriteRenderer> _spriteRenderer;
};

}

#pragma once
#include "common/Namespaces.h"
#include "engine/UI/Image.h"

namespace Common {

// An image whose picture is in memory only while somebody shows it. It counts itself at the
// AddressableReferenceManager.
class AddressableUIImage : public Image {
    DESCRIBED(AddressableUIImage, Image)
public:
    // Shows the picture of this name from the next frame on, and reads it meanwhile. Until then the old one
    // stays; so it does when there is no such picture.
    void LoadAddressableSpriteAsync(std::string_view name);
    void LoadAddressableSpriteSync(std::string_view name); // at once
    void ReleaseAssetReference(bool clearSprite);

protected:
    void OnDestroyed() override { ReleaseAssetReference(true); }

private:
    const Sprite* Find(std::string_view name) const;
    void Show(const Sprite& sprite);

    Ref<Sprite> _loadedSpriteReference;
    RoutineHandle _loading;
};

}

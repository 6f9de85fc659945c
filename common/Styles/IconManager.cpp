/*
 * Finds sprites by key in a tree of icon libraries and puts them on images. GetIcon is the entry
 * that reports a miss, while Search does the walking.
 */
#include "common/Styles/IconManager.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"

namespace Common {

const Sprite* IconLibrary::GetIcon(std::string_view key) const {
    const Sprite* icon = Search(key);
    if (icon == nullptr) Log::Error("Cannot find icon for: " + std::string(key));
    return icon;
}

// Goes depth first, children in their order, and logs nothing, because a miss in one child may
// still be a hit in the next. No library may stand below itself, or an unknown key would recurse
// without end.
const Sprite* IconLibrary::Search(std::string_view key) const {
    // An entry of its own with the key ends the search even if its icon is empty; the children are
    // not asked then.
    if (const auto own = std::ranges::find(Icons, key, &IconInfo::Key); own != Icons.end()) return own->Icon;
    for (const IconLibrary* child : ChildLibraries) {
        if (const Sprite* icon = child != nullptr ? child->Search(key) : nullptr) return icon;
    }
    return nullptr;
}

void IconManager::TrySetIcon(Image* image, std::string_view key) {
    if (!Exists() || image == nullptr) return;
    if (const Sprite* icon = Instance()->GetIcon(key)) image->SetSprite(icon);
}

DESCRIBE(IconInfo) {
    Field<&Self::Icon>();
    Field<&Self::Key>();
}
DESCRIBE(IconLibrary) {
    Field<&Self::Icons>();
    Field<&Self::ChildLibraries>();
}
DESCRIBE(IconManager) {
    Field<&Self::_iconLibrary>();
}

}

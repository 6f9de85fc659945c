/*
 * Turns a category and a label into a sprite and puts it on the renderer and image of the
 * resolver's object. A resolver looks up its library each time it resolves, so a new asset shows
 * only when Resolve runs again; SetAsset sees to that for those below it.
 */
#include "engine/View/SpriteLibrary.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/View/SpriteRenderer.h"

namespace Engine {

// Goes through the pairs in order, so the first of equal names wins. The end of the list means not
// found.
template <class List>
static auto FindPair(List& list, std::string_view name) {
    return std::find_if(list.begin(), list.end(), [name](const auto& pair) { return pair.first == name; });
}

template <class List>
static std::vector<std::string> Names(const List& list) {
    std::vector<std::string> names;
    for (const auto& [name, value] : list) names.push_back(name);
    return names;
}

Sprite* SpriteLibraryAsset::Find(std::string_view category, std::string_view label) const {
    const auto labels = FindPair(_categories, category);
    if (labels == _categories.end()) return nullptr;
    const auto sprite = FindPair(labels->second, label);
    return sprite != labels->second.end() ? sprite->second.Get() : nullptr;
}

std::vector<std::string> SpriteLibraryAsset::CategoryNames() const {
    return Names(_categories);
}

std::vector<std::string> SpriteLibraryAsset::LabelNames(std::string_view category) const {
    const auto labels = FindPair(_categories, category);
    return labels != _categories.end() ? Names(labels->second) : std::vector<std::string>();
}

void SpriteLibrary::SetAsset(SpriteLibraryAsset* asset) {
    // Must come first, since the resolvers read the asset back from the library.
    _asset = asset;
    for (SpriteResolver* resolver : GetComponentsInChildren<SpriteResolver>(true)) resolver->Resolve();
}

void SpriteResolver::Set(std::string category, std::string label) {
    // Both names change before the one Resolve, so no mix of old and new is looked up.
    _category = std::move(category);
    _label = std::move(label);
    Resolve();
}

void SpriteResolver::Resolve() {
    const SpriteLibrary* library = GetComponentInParent<SpriteLibrary>();
    // Without a table the picture stays as it was. With a table that lacks the name, the sprite is
    // null and the picture is taken away.
    if (library == nullptr || library->GetAsset() == nullptr) return;
    const Sprite* sprite = library->GetAsset()->Find(_category, _label);
    if (auto* renderer = GetComponent<SpriteRenderer>()) renderer->SetSprite(sprite);
    if (auto* image = GetComponent<Image>()) image->SetSprite(sprite);
}

DESCRIBE(SpriteLibraryAsset) {
    Field<&Self::_categories>("categories");
}
DESCRIBE(SpriteLibrary) {
    FoundOnOwnObject();
    Field<&Self::_asset>("asset");
}
DESCRIBE(SpriteResolver) {
    Field<&Self::_category>("category");
    Field<&Self::_label>("label");
}

}

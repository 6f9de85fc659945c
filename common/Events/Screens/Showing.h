#pragma once
#include "common/Namespaces.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

// Every event dresses the same widgets in templates of its own, and leaves out what it has no use for. These do
// nothing for a part that is not there.

inline void Show(SceneObject* part, bool shown) {
    if (part != nullptr) part->SetActive(shown);
}

inline void Show(const Component* part, bool shown) {
    if (part != nullptr) part->Owner().SetActive(shown);
}

inline void Write(Text* label, std::string text) {
    if (label != nullptr) label->SetText(std::move(text));
}

inline void Write(Text* label, LocalisedText text, std::vector<TextArgument> arguments = {}) {
    if (label == nullptr || text.IsEmpty()) return;
    text.SetArguments(std::move(arguments));
    label->SetText(std::move(text));
}

// Without a picture the image keeps the one it has.
inline void Picture(Image* image, const Sprite* sprite) {
    if (image != nullptr && sprite != nullptr) image->SetSprite(sprite);
}

}

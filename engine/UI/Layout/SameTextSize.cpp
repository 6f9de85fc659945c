/*
 * Each late frame, compares the texts and their widths with those last seen and, on a change,
 * finds a common size. It lets all texts grow to _maximumSize, updates the canvases so that each
 * settles on its own size, and then makes the smallest of these the maximum for all.
 */
#include "engine/UI/Layout/SameTextSize.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"

namespace Engine {

void SameTextSize::OnLateFrame() {
    std::vector<Text*> texts = Owner().GetComponentsInChildren<Text>();
    std::erase_if(texts, [this](const Text* text) { return text->Name() != _on; });
    const auto seen = [&] {
        std::vector<std::pair<std::string, float>> all;
        for (const Text* text : texts) all.emplace_back(text->GetText(), text->Owner().GetRect()->Size().x);
        return all;
    };
    const bool areSame =
        std::ranges::all_of(texts, [this](const Text* text) { return text->MaximumSize() == _size; });
    // The first test also catches a new text that still has another maximum.
    if (areSame && seen() == _shown) return;

    _size = _maximumSize;
    for (Text* text : texts) text->SetSizes(text->MinimumSize(), _maximumSize);
    Canvas::UpdateAll(); // new rows have no room yet
    _shown = seen();
    for (const Text* text : texts) _size = std::min(_size, text->CurrentSize());
    for (Text* text : texts) text->SetSizes(text->MinimumSize(), _size);
}

DESCRIBE(SameTextSize) {
    Field<&Self::_on>("on");
    Field<&Self::_maximumSize>("maximumSize");
}

}

/*
 * Gives labels a look that is chosen by a key. FontsManager loads the table of descriptions when
 * it is created, and a QuorText looks up its key there when it starts or when SetFont is called.
 * Each step of the lookup may yield nothing, and the label then keeps the look it has.
 */
#include "common/Styles/FontsManager.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/UI/Text.h"

namespace Common {

const FontDescription* FontDescriptions::GetFont(std::string_view key) const {
    if (key.empty()) return nullptr;
    // The first entry wins if an id occurs twice. The pointer handed out goes into the vector, so
    // it holds only as long as Descriptions is not changed.
    const auto found = std::ranges::find(Descriptions, key, &FontDescription::id);
    if (found != Descriptions.end()) return &*found;
    Log::Error("Cannot find font description: " + std::string(key));
    return nullptr;
}

void FontsManager::OnCreated() {
    _instance.Replace(*this);
    _fontDescriptions = Assets::Load<FontDescriptions>(_fontDescriptionsName);
    // A failed load is only a warning: from then on each key yields no font, with no further
    // message.
    if (_fontDescriptions == nullptr)
        Log::Warning("Error loading font descriptions from resources: " + _fontDescriptionsName);
}

const FontDescription* FontsManager::GetFont(std::string_view key) const {
    return _fontDescriptions != nullptr ? _fontDescriptions->GetFont(key) : nullptr;
}

Text* QuorText::GetText() const {
    return GetComponent<Text>();
}

void QuorText::SetFont(std::string_view fontKey) {
    const FontsManager* fonts = FontsManager::Instance();
    const FontDescription* font = fonts != nullptr ? fonts->GetFont(fontKey) : nullptr;
    if (font == nullptr) return;
    Text& label = *GetText();
    label.SetStyle(font->Font);
    // The outline is optional, but the label's own colour is part of every description and
    // replaces what the label had.
    if (font->Material) label.SetOutlineColor(*font->Material);
    label.SetColor(font->Color);
}

DESCRIBE(FontDescription) {
    Field<&Self::id>();
    Field<&Self::Font>();
    Field<&Self::Material>();
    Field<&Self::Color>();
}
DESCRIBE(FontDescriptions) {
    Field<&Self::Descriptions>();
}
DESCRIBE(FontsManager) {
    Field<&Self::_fontDescriptionsName>();
}
DESCRIBE(QuorText) {
    Field<&Self::_fontKey>();
}

}

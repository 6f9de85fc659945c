/*
 * Small components that keep labels and their buttons up to date. Some write a text when they are
 * enabled or created, one copies a text to the clipboard, and one watches a button each frame to
 * swap the style of its labels. The value for a text written on enabling comes from a virtual
 * method, so a subclass supplies only that.
 */
#include "common/TextEffects/Labels.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/App/Clipboard.h"
#include "engine/App/Device.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void SetTextOnEnable::OnEnabled() {
    if (std::optional<std::string> value = GetTextValue()) _text->SetText(std::move(*value));
}

std::optional<std::string> SetStarCountOnEnable::GetTextValue() {
    return std::to_string(ProgressionHandler::Instance()->GetNumStars());
}

void SetLocalizationVariableOnEnable::OnEnabled() {
    const std::optional<std::string> value = GetTextValue();
    if (!value) return;
    // The pattern is kept from the first time there is a value, since the text loses its place
    // once it is filled. With the variable "stars", "You have {stars}" becomes "You have 12", and
    // the next enabling fills the pattern again instead of searching the finished text. Only the
    // first such place is filled.
    if (_pattern.empty()) _pattern = _locString->GetText(); // a place that nothing fills stays in the text
    std::string text = _pattern;
    const std::string place = "{" + _variableName + "}";
    if (const size_t found = text.find(place); found != text.npos) text.replace(found, place.size(), *value);
    _locString->SetText(std::move(text));
}

void VersionNumberUI::OnCreated() {
    // No name and no such content both give "--".
    std::string build = _buildNumberAsset.empty() ? "--" : Assets::Text(_buildNumberAsset).value_or("--");
    // Takes out the line break that a text file may end with. The letter is unsigned because
    // std::isspace is undefined for negative values.
    std::erase_if(build, [](unsigned char letter) { return std::isspace(letter); });
    _versionText->SetText(Format("{0} ({1})", Device::AppVersion, build));
}

void CopyTextButton::OnPress_CopyTextToClipboard() {
    // An empty text is not copied, so the clipboard keeps what it holds.
    if (_textToCopy != nullptr && !_textToCopy->GetText().empty()) Clipboard::SetText(_textToCopy->GetText());
}

void GrayscaleButtonTextOnDisable::OnCreated() {
    if (_mainButton == nullptr) _mainButton = GetComponent<Button>();
    // With the empty entries gone, the loop in OnFrame can use each label unchecked.
    std::erase(_buttonTexts, nullptr);
}

void GrayscaleButtonTextOnDisable::OnFrame() {
    const bool isGrey = !_cachedFontMaterials.empty();
    // The cached styles double as the flag for being grey. Work is left only when grey labels
    // belong to a button that can be pressed, or normal ones to a button that can't; otherwise it
    // returns. No grey style turns the whole effect off.
    if (_grayFontMaterial.empty() || isGrey != _mainButton->IsInteractable()) return;
    for (size_t i = 0; i < _buttonTexts.size(); i++) {
        // Styles are kept by index, so the list of labels must not change while they are grey.
        if (!isGrey) _cachedFontMaterials.push_back(_buttonTexts[i]->Style());
        _buttonTexts[i]->SetStyle(isGrey ? _cachedFontMaterials[i] : _grayFontMaterial);
    }
    // Emptying the cache marks the labels as normal again and makes room for the styles of the
    // next time.
    if (isGrey) _cachedFontMaterials.clear();
}

DESCRIBE(SetTextOnEnable) {
    Field<&Self::_text>();
}
DESCRIBE(SetStarCountOnEnable) {}
DESCRIBE(SetLocalizationVariableOnEnable) {
    Field<&Self::_locString>();
    Field<&Self::_variableName>();
}
DESCRIBE(VersionNumberUI) {
    Field<&Self::_versionText>();
    Field<&Self::_buildNumberAsset>();
}
DESCRIBE(CopyTextButton) {
    Field<&Self::_textToCopy>();
    Operation<&Self::OnPress_CopyTextToClipboard>();
}
DESCRIBE(GrayscaleButtonTextOnDisable) {
    Field<&Self::_mainButton>();
    Field<&Self::_buttonTexts>();
    Field<&Self::_grayFontMaterial>();
}

}

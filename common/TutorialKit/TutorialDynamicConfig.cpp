/*
 * Keeps the words for a stage's placeholders, by stage and for targets also by kind and index of
 * the element, and puts them into a copy of the stage. The setters and adders come first; Fill
 * then reads through the getters and changes nothing here, so the same stage can be filled again.
 * The graphics lie beside the words, and Fill does not use them.
 */
#include "common/TutorialKit/TutorialDynamicConfig.h"

#include "common/Values/TextUtility.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"

namespace Common {

using Words = TutorialDynamicConfig::Words;

// Null means that no words were given, and Fill then checks nothing; an empty list still makes it
// look for leftover braces.
static const Words* Find(const TutorialDynamicConfig::WordsByStage& all, int stageIndex) {
    const auto found = all.find(stageIndex);
    return found != all.end() ? &found->second : nullptr;
}

void TutorialDynamicConfig::SetConfigurableGraphics(const Graphics& graphics) {
    _graphics.clear();
    // Keys that differ only in case fall together and the last in the map's order wins: "Key"
    // sorts before "key", so the sprite of "key" stays.
    for (const auto& [key, sprite] : graphics) _graphics[ToUpper(key)] = sprite;
}

void TutorialDynamicConfig::AddReplaceablePopupText(int stageIndex, const Words& words) {
    // New words take the next numbers: after "Red", an added "Blue" fills "{1}".
    std::ranges::copy(words, std::back_inserter(_popupText[stageIndex]));
}

void TutorialDynamicConfig::AddReplaceableTargetTriggerText(int stageIndex, const Words& words) {
    std::ranges::copy(words, std::back_inserter(_triggerText[stageIndex]));
}

void TutorialDynamicConfig::AddReplaceableUIElementTargetWords(TutorialUIElementType configType,
                                                               const Targets& configurables) {
    if (configType != TutorialUIElementType::NONE)
        std::ranges::copy(configurables, std::back_inserter(_targets[configType]));
}

const Words* TutorialDynamicConfig::GetCurrentReplaceablePopupText(int stageIndex) const {
    return Find(_popupText, stageIndex);
}

const Words* TutorialDynamicConfig::GetCurrentReplaceableTargetTriggerText(int stageIndex) const {
    return Find(_triggerText, stageIndex);
}

const Words*
TutorialDynamicConfig::GetCurrentReplaceableUIElementTargetWords(int stageIndex, int elementIndex,
                                                                 TutorialUIElementType configType) const {
    const auto targets = _targets.find(configType);
    if (targets == _targets.end()) return nullptr;
    for (const TutorialUIElementTargetConfig& target : targets->second) {
        // The first match wins, so a second entry for the same element is not reached.
        if (target.StageIndex == stageIndex && target.ElementIndex == elementIndex)
            return &target.ReplaceableWords;
    }
    return nullptr;
}

std::optional<TutorialStageData> TutorialDynamicConfig::Fill(TutorialStageData stage, int stageIndex) const {
    bool isWhole = true;
    const auto fill = [&isWhole](std::string& text, const Words* words) {
        if (words == nullptr) return;
        for (size_t i = 0; i < words->size(); i++) {
            const std::string mark = "{" + ToText(i) + "}";
            // Goes on behind the inserted word; a word that holds its own mark would otherwise be
            // replaced forever.
            for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += (*words)[i].size())
                text.replace(at, mark.size(), (*words)[i]);
        }
        // With "A" as the only word, "{0} and {1}" becomes "A and {1}" and the stage is withheld.
        isWhole &= text.find('{') == text.npos;
    };
    const auto fillTargets = [&](auto& elements, TutorialUIElementType type) {
        for (size_t i = 0; i < elements.size(); i++) {
            const Words* words = GetCurrentReplaceableUIElementTargetWords(stageIndex, int(i), type);
            fill(elements[i].TargetName, words);
            if constexpr (requires { elements[i].DestinationName; }) fill(elements[i].DestinationName, words);
        }
    };
    fillTargets(stage.HighlightInfos, TutorialUIElementType::HIGHLIGHT);
    fillTargets(stage.ArrowInfos, TutorialUIElementType::ARROW);
    fillTargets(stage.PopupInfos, TutorialUIElementType::POPUP);
    fillTargets(stage.GestureInfos, TutorialUIElementType::GESTURE);
    for (TutorialPopupData& popup : stage.PopupInfos) {
        // Localised first, since the marks may stand in the table's text.
        popup.Text = TextUtility::Localise(popup.Text);
        fill(popup.Text, GetCurrentReplaceablePopupText(stageIndex));
    }
    fill(stage.TriggerNextStageAction.TargetTriggerName, GetCurrentReplaceableTargetTriggerText(stageIndex));
    return isWhole ? std::optional(std::move(stage)) : std::nullopt;
}

}

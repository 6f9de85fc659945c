/*
 * Finds an event's icon by its name and refuses data in which two entries share a name or an icon.
 * One pairwise search gathers all such mistakes into a text; loading throws that text as a
 * JsonError, while Validate returns it, or a message that all is well.
 */
#include "common/Events/Screens/EventIconDictionaryDataAsset.h"

#include "common/Events/Screens/BaseEventIcon.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

BaseEventIcon* EventIconDictionaryDataAsset::GetIcon(std::string_view iconName) const {
    // Gives null for an unknown name, and also for a listed name whose icon is not set.
    const auto found = std::ranges::find(_eventIconDictionary, iconName, &EventIconParameter::IconName);
    return found != _eventIconDictionary.end() ? found->Icon.Get() : nullptr;
}

std::string EventIconDictionaryDataAsset::Mistakes() const {
    std::string text;
    const auto findTwins = [&](std::string_view what, auto member) {
        for (size_t i = 0; i < _eventIconDictionary.size(); i++) {
            // Starting at i + 1 compares each pair once and never an entry with itself. Three
            // equal names give three lines: 0 and 1, 0 and 2, 1 and 2.
            for (size_t j = i + 1; j < _eventIconDictionary.size(); j++) {
                if (_eventIconDictionary[i].*member != _eventIconDictionary[j].*member) continue;
                text += Format(
                    "{0}[{1}] The {2} at Element {3} and Element {4} are identical, this is not allowed!",
                    text.empty() ? "" : "\n", Path(), what, i, j);
            }
        }
    };
    findTwins("Icon Names", &EventIconParameter::IconName);
    findTwins("Icons", &EventIconParameter::Icon);
    return text;
}

std::string EventIconDictionaryDataAsset::Validate() const {
    const std::string mistakes = Mistakes();
    return mistakes.empty() ? "Dictionary is valid, no duplicate items found." : mistakes;
}

void EventIconDictionaryDataAsset::OnLoaded() {
    if (const std::string mistakes = Mistakes(); !mistakes.empty()) throw JsonError(mistakes);
}

DESCRIBE(EventIconParameter) {
    Field<&Self::IconName>();
    Field<&Self::Icon>();
}

DESCRIBE(EventIconDictionaryDataAsset) {
    Field<&Self::_eventIconDictionary>();
}

}

/*
 * Finds dialogs by popup key and keys by dialog, by searching one authored list from the front. A
 * key may be known without having a dialog: HasKey asks only for the entry, HasDialog also for a
 * dialog in it. Validate reports on the list and changes nothing.
 */
#include "common/Popups/PopupDialogDictionaryDataAsset.h"

#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

BasePopupDialogController* PopupDialogDictionaryDataAsset::GetDialog(std::string_view dialogName) const {
    for (const PopupDialogParameter& entry : _popupDialogDictionary) {
        // Ends at the first entry of that name even if its dialog is empty, while HasDialog goes
        // on to later ones.
        if (entry.DialogName == dialogName) return entry.Dialog;
    }
    return nullptr;
}

bool PopupDialogDictionaryDataAsset::HasDialog(std::string_view dialogName) const {
    return std::any_of(
        _popupDialogDictionary.begin(), _popupDialogDictionary.end(),
        [&](const PopupDialogParameter& entry) { return entry.DialogName == dialogName && entry.Dialog; });
}

bool PopupDialogDictionaryDataAsset::HasKey(std::string_view dialogName) const {
    return std::any_of(_popupDialogDictionary.begin(), _popupDialogDictionary.end(),
                       [&](const PopupDialogParameter& entry) { return entry.DialogName == dialogName; });
}

std::string PopupDialogDictionaryDataAsset::GetKey(const BasePopupDialogController* dialog) const {
    // Entries may lack a dialog, so a search for null would otherwise find the first of those.
    if (dialog == nullptr) return {};
    for (const PopupDialogParameter& entry : _popupDialogDictionary) {
        if (entry.Dialog == dialog) return entry.DialogName;
    }
    return {};
}

std::string PopupDialogDictionaryDataAsset::Validate() const {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, which keeps the whole path.
    const std::string name = "[" + Path().substr(Path().rfind('/') + 1) + "]";
    const int count = int(_popupDialogDictionary.size());
    const auto entry = [this](int index) -> const PopupDialogParameter& {
        return _popupDialogDictionary[size_t(index)];
    };
    std::string report;
    const auto comparePairs = [&](const char* what, const auto& areSame) {
        for (int i = 0; i < count; i++) {
            // Starting after i names each pair once: equal names at 0, 1 and 2 give 0-1, 0-2 and
            // 1-2.
            for (int j = i + 1; j < count; j++) {
                if (!areSame(entry(i), entry(j))) continue;
                report +=
                    name +
                    Format(" The {0} at Element {1} and Element {2} are identical, this is not allowed!\n",
                           what, i, j);
            }
        }
    };
    comparePairs("Dialog Names", [](const auto& a, const auto& b) { return a.DialogName == b.DialogName; });
    // Two empty dialogs count as identical, so the search for blanks below, which needs an empty
    // report, meets at most one.
    comparePairs("Dialogs", [](const auto& a, const auto& b) { return a.Dialog == b.Dialog; });
    if (report.empty()) {
        for (int i = 0; i < count; i++) {
            if (entry(i).DialogName.empty())
                report += name + Format(" The Dialog Name at Element {0} is blank!\n", i);
            if (entry(i).Dialog == nullptr)
                report += name + Format(" The Dialog at Element {0} is empty!\n", i);
        }
    }
    if (report.empty()) return "Dictionary is valid!";
    report.pop_back();
    return report;
}

DESCRIBE(PopupDialogDictionaryDataAsset::PopupDialogParameter) {
    Field<&Self::DialogName>();
    Field<&Self::Dialog>();
}
DESCRIBE(PopupDialogDictionaryDataAsset) {
    Field<&Self::_popupDialogDictionary>();
}

}

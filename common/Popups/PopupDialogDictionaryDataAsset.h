#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"

namespace Common {

class BasePopupDialogController;

// The dialogs of the main menu's popup queue by their popup keys.
class PopupDialogDictionaryDataAsset : public DataAsset {
    DESCRIBED(PopupDialogDictionaryDataAsset, DataAsset)
public:
    struct PopupDialogParameter {
        RECORD(PopupDialogParameter)
        std::string DialogName;                // the popup key
        Ref<BasePopupDialogController> Dialog; // none for those that whoever queues them opens by himself
    };

    const std::vector<PopupDialogParameter>& PopupDialogDictionary() const { return _popupDialogDictionary; }
    BasePopupDialogController* GetDialog(std::string_view dialogName) const; // none without one
    bool HasDialog(std::string_view dialogName) const;
    bool HasKey(std::string_view dialogName) const;
    // The first key of that dialog; empty for none.
    std::string GetKey(const BasePopupDialogController* dialog) const;

    // For authors: what is wrong with it, a line each. It wants a dialog in every entry; the game does not.
    std::string Validate() const;

private:
    std::vector<PopupDialogParameter> _popupDialogDictionary;
};

}

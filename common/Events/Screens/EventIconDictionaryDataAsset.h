/*
 * Holds pairs of a name and an icon and looks them up by name. Names and icons must each be
 * unique, which OnLoaded enforces by throwing.
 */
#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"

#include <vector>

namespace Common {

class BaseEventIcon;

struct EventIconParameter {
    RECORD(EventIconParameter)
    std::string IconName;
    Ref<BaseEventIcon> Icon;
};

// The main menu's event icons by the keys that definitions name.
class EventIconDictionaryDataAsset : public DataAsset {
    DESCRIBED(EventIconDictionaryDataAsset, DataAsset)

public:
    BaseEventIcon* GetIcon(std::string_view iconName) const; // none without one
    // Also false for a name that is listed without an icon.
    bool HasIcon(std::string_view iconName) const { return GetIcon(iconName) != nullptr; }
    std::string Validate() const;

protected:
    void OnLoaded() override;

private:
    std::string Mistakes() const;

    std::vector<EventIconParameter> _eventIconDictionary;
};

}

/*
 * Keeps an on/off state, shows one of two objects for it, and tells listeners whenever
 * SetFilterEnabled runs.
 */
#include "app/Collection/Lists/FavoriteFilterButton.h"

#include "engine/Core/Describe.h"

namespace Snorb {

void FavoriteFilterButton::OnCreated() {
    // Sets the state without raising the event, so a listener has to assume the default by itself
    // at the start.
    _isOn = _isEnabledByDefault;
    Refresh();
}

void FavoriteFilterButton::SetFilterEnabled(bool isEnabled) {
    _isOn = isEnabled;
    Refresh();
    // Raised even if the value stays the same. A button of type All sends false whether it is on
    // or off.
    OnFavoriteFiltersChanged()(_filterType == FavoriteFilterType::Favorites && _isOn, _filterSource);
}

void FavoriteFilterButton::Refresh() {
    _enabledObject->SetActive(_isOn);
    _disabledObject->SetActive(!_isOn);
}

DESCRIBE(FavoriteFilterButton) {
    Field<&Self::_filterType>("filterType");
    Field<&Self::_filterSource>("filterSource");
    Field<&Self::_isEnabledByDefault>("isEnabledByDefault");
    Field<&Self::_enabledObject>("enabledObject");
    Field<&Self::_disabledObject>("disabledObject");
    Operation<&Self::SetFilterEnabled>("SetEnabled");
    Operation<&Self::Toggle>();
}

}

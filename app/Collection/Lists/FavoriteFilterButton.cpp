#include "app/Collection/Lists/FavoriteFilterButton.h"

#include "engine/Core/Describe.h"

namespace Snorb {

void FavoriteFilterButton::OnCreated() {
    _isOn = _isEnabledByDefault;
    Refresh();
}

void FavoriteFilterButton::SetFilterEnabled(bool isEnabled) {
    _isOn = isEnabled;
    Refresh();
    OnFavoriteFiltersChanged()(_filterType == FavoriteFilterType::Favorites && _isOn, _filterSource);
}

void FavoriteFilterButton::Refresh() {
    _enabledObject->SetActive(_isOn);
    _disabledObject->SetActive(!_isOn);
}

DESCRIBE(FavoriteFilterButton) {
    Field("filterType", &Self::_filterType);
    Field("filterSource", &Self::_filterSource);
    Field("isEnabledByDefault", &Self::_isEnabledByDefault);
    Field("enabledObject", &Self::_enabledObject);
    Field("disabledObject", &Self::_disabledObject);
    Operation("SetEnabled", &Self::SetFilterEnabled);
    Operation("Toggle", &Self::Toggle);
}

}

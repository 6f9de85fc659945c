#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Narrows a list of Snorbels to the favourites. Each list listens for its own source. Template: Collection/FavoriteFilter.
class FavoriteFilterButton : public Component {
    DESCRIBED(FavoriteFilterButton, Component)
public:
    enum class FavoriteFilterType { All, Favorites };
    enum class FavoriteFilterSource { Collection, EditScene };

    // With whether only favourites are wanted.
    static Event<bool, FavoriteFilterSource>& OnFavoriteFiltersChanged() { return *_filtersChanged; }

    void SetFilterEnabled(bool isEnabled);
    void Toggle() { SetFilterEnabled(!_isOn); }
    void ResetToDefault() { SetFilterEnabled(_isEnabledByDefault); }
    void Refresh();

protected:
    void OnCreated() override;

private:
    static inline AppStatic<Event<bool, FavoriteFilterSource>> _filtersChanged;

    FavoriteFilterType _filterType = FavoriteFilterType::Favorites;
    FavoriteFilterSource _filterSource = FavoriteFilterSource::Collection;
    bool _isEnabledByDefault = false, _isOn = false;
    Ref<SceneObject> _enabledObject, _disabledObject;
};

}

#pragma once
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "player/Inventory/PostEditorFilters.h"

namespace Engine {
class Image;
}

namespace Snorb {

class SortingDirectionButton;
class SortingTypeButton;

class FilterCheckbox : public Component {
    DESCRIBED(FilterCheckbox, Component)
public:
    bool IsChecked() const { return isChecked; }
    void SetChecked(bool checked);
    void Toggle() { SetChecked(!isChecked); }

protected:
    void OnCreated() override { SetChecked(isChecked); }

private:
    bool isChecked = false;
    Ref<Image> filledImage;
};

// The panel where the order of the editor's Snorbels is chosen. Its boxes travel with the next change of the order.
// They hide nothing from the strip: they say who comes first in the editor's index.
class PostEditorFilterDialog : public Component {
    DESCRIBED(PostEditorFilterDialog, Component)
public:
    static Event<const PostEditorFilters&>& OnFiltersChanged() { return *_onFiltersChanged; }

    PostEditorFilters Filters() const;
    void OnNextSortingType();
    void OnNextSortingDirection(bool descending);
    void CloseDialog() { Owner().SetActive(false); }

protected:
    void OnCreated() override;

private:
    static inline AppStatic<Event<const PostEditorFilters&>> _onFiltersChanged;

    Ref<SortingTypeButton> sortingTypeButton;
    Ref<SortingDirectionButton> sortingDirectionButton;
    Ref<FilterCheckbox> wishlistedCheckbox, forSaleCheckbox, craftableCheckbox, ownedCheckbox, smallCheckbox,
        mediumCheckbox, largeCheckbox;
};

}

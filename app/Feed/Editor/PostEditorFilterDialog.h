#pragma once
#include "app/Feed/PostEditorFilters.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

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

// The panel where the order of the editor's Snorbels is chosen. Boxes that its template has travel with the next
// change of the order; no strip reads them.
class PostEditorFilterDialog : public Component {
    DESCRIBED(PostEditorFilterDialog, Component)
public:
    static Event<const PostEditorFilters&>& OnFiltersChanged() { return *_onFiltersChanged; }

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

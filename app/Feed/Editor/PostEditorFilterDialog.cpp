/*
 * Turns the sort buttons and the checkboxes into one PostEditorFilters value and sends it to the
 * listeners of OnFiltersChanged. Both ways of changing the order end in OnNextSortingDirection,
 * which raises the event. A checkbox only changes its own state and image, and is read when
 * Filters is called.
 */
#include "app/Feed/Editor/PostEditorFilterDialog.h"

#include "app/Collection/Cards/SortingButtons.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"

namespace Snorb {

void FilterCheckbox::SetChecked(bool checked) {
    isChecked = checked;
    filledImage->SetEnabled(checked);
}

void PostEditorFilterDialog::OnCreated() {
    sortingDirectionButton->OnToggled.Add(this, &PostEditorFilterDialog::OnNextSortingDirection);
}

void PostEditorFilterDialog::OnNextSortingType() {
    sortingTypeButton->NextCategory();
    const SortingType type = sortingTypeButton->Type();
    // Newest and Size start descending, the other types ascending; this replaces the direction
    // chosen for the previous type.
    sortingDirectionButton->SetDescending(type == SortingType::Newest || type == SortingType::Size);
    OnNextSortingDirection(sortingDirectionButton->Descending());
}

void PostEditorFilterDialog::OnNextSortingDirection(bool) {
    // The argument is not needed, as Filters asks the direction button itself.
    OnFiltersChanged()(Filters());
}

PostEditorFilters PostEditorFilterDialog::Filters() const {
    // The values are matched by position, so they must follow the member order of
    // PostEditorFilters. Two swapped checkboxes would still compile.
    return {
        sortingTypeButton->Type(),    sortingDirectionButton->Descending(), wishlistedCheckbox->IsChecked(),
        forSaleCheckbox->IsChecked(), craftableCheckbox->IsChecked(),       ownedCheckbox->IsChecked(),
        smallCheckbox->IsChecked(),   mediumCheckbox->IsChecked(),          largeCheckbox->IsChecked()};
}

DESCRIBE(FilterCheckbox) {
    Field<&Self::isChecked>();
    Field<&Self::filledImage>();
    Operation<&Self::Toggle>();
}

DESCRIBE(PostEditorFilterDialog) {
    Field<&Self::sortingTypeButton>();
    Field<&Self::sortingDirectionButton>();
    Field<&Self::wishlistedCheckbox>();
    Field<&Self::forSaleCheckbox>();
    Field<&Self::craftableCheckbox>();
    Field<&Self::ownedCheckbox>();
    Field<&Self::smallCheckbox>();
    Field<&Self::mediumCheckbox>();
    Field<&Self::largeCheckbox>();
    Operation<&Self::OnNextSortingType>();
    Operation<&Self::CloseDialog>();
}

}

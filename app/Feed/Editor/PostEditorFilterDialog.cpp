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
    sortingDirectionButton->SetDescending(type == SortingType::Newest || type == SortingType::Size);
    OnNextSortingDirection(sortingDirectionButton->Descending());
}

void PostEditorFilterDialog::OnNextSortingDirection(bool) {
    OnFiltersChanged()(Filters());
}

PostEditorFilters PostEditorFilterDialog::Filters() const {
    return {
        sortingTypeButton->Type(),    sortingDirectionButton->Descending(), wishlistedCheckbox->IsChecked(),
        forSaleCheckbox->IsChecked(), craftableCheckbox->IsChecked(),       ownedCheckbox->IsChecked(),
        smallCheckbox->IsChecked(),   mediumCheckbox->IsChecked(),          largeCheckbox->IsChecked()};
}

DESCRIBE(FilterCheckbox) {
    Field("isChecked", &Self::isChecked);
    Field("filledImage", &Self::filledImage);
    Operation("Toggle", &Self::Toggle);
}

DESCRIBE(PostEditorFilterDialog) {
    Field("sortingTypeButton", &Self::sortingTypeButton);
    Field("sortingDirectionButton", &Self::sortingDirectionButton);
    Field("wishlistedCheckbox", &Self::wishlistedCheckbox);
    Field("forSaleCheckbox", &Self::forSaleCheckbox);
    Field("craftableCheckbox", &Self::craftableCheckbox);
    Field("ownedCheckbox", &Self::ownedCheckbox);
    Field("smallCheckbox", &Self::smallCheckbox);
    Field("mediumCheckbox", &Self::mediumCheckbox);
    Field("largeCheckbox", &Self::largeCheckbox);
    Operation("OnNextSortingType", &Self::OnNextSortingType);
    Operation("CloseDialog", &Self::CloseDialog);
}

}

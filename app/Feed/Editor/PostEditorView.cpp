/*
 * Lays out the post editor for its two modes and drives the parts around the picture.
 * SetBottomMenuStickerMode picks one Mode, moves and resizes the menu, title panel, card grid and
 * picture frame by it, and tells AspectRatioScaler which range to use; the scaler then applies its
 * factor in each late frame. The frame height stored on the way is what the picture's offset is
 * computed from. The background switcher works apart from all this.
 */
#include "app/Feed/Editor/PostEditorView.h"

#include "app/Feed/Editor/PostEditorFilterDialog.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/GridLayout.h"
#include "engine/View/Screen.h"
#include "player/Collection/ItemServices.h"

namespace Snorb {

namespace {

struct Mode {
    float bottomMenuY, titlePanelHeight;
    int rows;
    float postLayoutBottom, postLayoutHeight, safeAreaShare;
};

constexpr Mode CharacterMode{250, 144, 2, 980, 674, 0.5f}, StickerMode{-10, 8, 1, 580, 1200, 1};
constexpr float PostLayoutTopPosition = 150;
constexpr float FloorShare = 0.6f; // a picture that is cut loses more sky than floor

}

// Blends two scales by where the screen's height-to-width ratio lies between two references. In
// square mode 1920/1080 gives 1.2 and 1920/945 gives 1.6; otherwise the range starts at 1 and
// reaches 1.6 at 1920/781.9, so a ratio of about 2.117, halfway, gives 1.3.
float AspectRatioScaler::ScaleFactor() const {
    const float tallest = _isSquareAspectRatio ? SquareMaxReferenceAspectRatio : MaxReferenceAspectRatio;
    const float share =
        (Screen::Size().y / Screen::Size().x - MinReferenceAspectRatio) / (tallest - MinReferenceAspectRatio);
    return Lerp(_isSquareAspectRatio ? SquareMinScale : MinScale, MaxScale, share);
}

void AspectRatioScaler::OnLateFrame() {
    Owner().SetLocalScale({ScaleFactor(), ScaleFactor(), 1});
}

void PlayerFeedBackgroundSwitcher::SwitchBackground(int index) {
    // A negative index becomes a huge size_t and falls back to 0, as does one past the end: with
    // three backgrounds, the step after 2 asks for 3 and gets 0.
    currentBackgroundIndex = size_t(index) < backgrounds.size() ? index : 0;
    if (!backgrounds.empty()) backgroundImage->SetSprite(backgrounds[size_t(currentBackgroundIndex)]);
}

// Leaves currentBackgroundIndex alone, so the next step through the list goes on from the last
// listed background.
void PlayerFeedBackgroundSwitcher::SwitchBackground(const std::string& id) {
    const Ref<Sprite> sprite = _backgroundRegistryService->GetSprite(id);
    if (sprite == nullptr)
        return Log::Warning("PlayerFeedBackgroundSwitcher: SwitchBackground: sprite is null for id: " + id);
    backgroundImage->SetSprite(sprite);
}

void PostEditorView::SetBottomMenuStickerMode(bool isEnabled) {
    const Mode& mode = isEnabled ? StickerMode : CharacterMode;
    const float safeAreaHeight =
        Clamp((1 - Screen::SafeArea().Top()) * Screen::Size().y, 0, SafeAreaHeightMax);
    Log::Info(Format("Safe Area Height: {0}", safeAreaHeight));

    bottomMenuContainer->GetRect()->SetAnchoredPosition({0, mode.bottomMenuY});
    titlePanel->GetRect()->SetHeight(mode.titlePanelHeight);
    titlePanelBottomBar->SetActive(!isEnabled);
    gridLayoutGroup->SetConstraint(GridConstraint::Rows, mode.rows);
    _strip->GetRect()->SetHeight(float(mode.rows) *
                                 (gridLayoutGroup->CellSize().y + gridLayoutGroup->Spacing().y));

    UIRect& layout = *postLayout->GetRect();
    layout.SetOffsets({layout.OffsetMin().x, mode.postLayoutBottom},
                      {layout.OffsetMax().x, -PostLayoutTopPosition});
    // The offset two lines down is computed from this height, so it must be set first. With a
    // safeAreaHeight of 60, Snorbel mode gives 674 - 30 = 644, an offset of (1200 - 644) / 2 = 278
    // and a shift of 166.8; sticker mode gives 1140, 30 and 18.
    _currentPostLayoutHeight = mode.postLayoutHeight - safeAreaHeight * mode.safeAreaShare;
    backgroundMask->GetRect()->SetHeight(_currentPostLayoutHeight);
    _picture->GetRect()->SetAnchoredPosition({0, GetCurrentPostLayoutVerticalOffset() * FloorShare});
    aspectRatioScaler->SetScaleMode(!isEnabled);
}

void PostEditorView::OpenFilterDialog() {
    filterDialog->Owner().SetActive(true);
}

void PostEditorView::OnDisabled() {
    if (filterDialog != nullptr) filterDialog->CloseDialog();
    if (snorbdexModal != nullptr) CloseSnorbdexModal();
}

DESCRIBE(AspectRatioScaler) {}

DESCRIBE(PlayerFeedBackgroundSwitcher) {
    Inject(&Self::_backgroundRegistryService);
    Field<&Self::backgrounds>();
    Field<&Self::backgroundImage>();
}

DESCRIBE(PostEditorView) {
    Field<&Self::filterDialog>();
    Field<&Self::snorbdexModal>();
    Field<&Self::bottomMenuContainer>();
    Field<&Self::titlePanel>();
    Field<&Self::titlePanelBottomBar>();
    Field<&Self::postLayout>();
    Field<&Self::backgroundMask>();
    Field<&Self::closeButton>();
    Field<&Self::_picture>();
    Field<&Self::_strip>();
    Field<&Self::gridLayoutGroup>();
    Field<&Self::aspectRatioScaler>();
    Operation<&Self::OpenFilterDialog>();
    Operation<&Self::OpenSnorbdexModal>();
    Operation<&Self::CloseSnorbdexModal>();
}

}

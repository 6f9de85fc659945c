/*
 * Dresses images in the art of a season or of the last chance claw. Each swapper finds its art
 * entry in Initialize, passes it through SetImage, which logs a missing one, and Dress puts it on
 * the image. Creation runs Initialize once, and the season's swapper runs it again whenever the
 * season config is read. Season swappers share the last season number and descriptions, so one
 * without services can use what another has stored.
 */
#include "app/Seasons/Widgets/ArtSwappers.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "player/Seasons/SeasonDescriptionService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

// At once, so that a copy is never seen in the dress of its template.
void ArtSwapper::OnCreated() {
    // Kept before the first dressing, because Dress adds the offset to this place and not to the
    // current one. With x at 10 and an offset of 5, each dressing gives 15, however often it is
    // repeated.
    _originalPosition = Owner().LocalPosition();
    Initialize();
}

void ArtSwapper::Dress(const SeasonArtDescription& art, bool keepsAlpha) {
    Image& image = *GetComponent<Image>();
    // An entry without a sprite keeps the present picture and still changes its colour. Height,
    // width and place likewise stay as they are unless their override flag is set.
    if (art.Sprite != nullptr) image.SetSprite(art.Sprite);
    Color color = art.Color;
    if (keepsAlpha) color.a = image.GetColor().a;
    image.SetColor(color);
    if (art.OverrideHeight) Owner().GetRect()->SetHeight(art.Height);
    if (art.OverrideWidth) Owner().GetRect()->SetWidth(art.Width);
    if (art.OverrideOffset)
        Owner().SetLocalPosition({_originalPosition.x + art.Offset.x, _originalPosition.y + art.Offset.y, 0});
    // The top and bottom colours count for these two kinds alone; on other entries they are
    // ignored.
    if (art.Id == SeasonArtID::VerticalGradient || art.Id == SeasonArtID::ColorGradient)
        image.SetGradient(GradientKind::Vertical, art.TopColor, art.BottomColor);
}

void SeasonImageByIdSwapper::OnCreated() {
    // Must come before ArtSwapper::OnCreated, which calls Initialize at once, and that reads the
    // shared descriptions.
    if (_seasonDescriptionService != nullptr)
        *_cachedSeasonInfoDescriptions = &_seasonDescriptionService->GetSeasonInfoDescriptions();
    SeasonProgressService::OnSeasonRemoteConfigRead().Add(*this, [this](const auto&) { Initialize(); });
    ArtSwapper::OnCreated();
}

void SeasonImageByIdSwapper::Initialize() {
    // A known season replaces the shared number; without one, the number stored last still holds.
    if (_seasonProgressService != nullptr && _seasonProgressService->CurrentSeasonType() != SeasonType::None)
        *_cachedSeasonId = int(_seasonProgressService->CurrentSeasonType());
    // Still -1: no swapper has found a season yet, so the image keeps its template's look and no
    // error is logged.
    if (*_cachedSeasonId < 0) return;
    const SeasonInfoDescriptions* looks = *_cachedSeasonInfoDescriptions;
    if (looks == nullptr)
        return Log::Error("Cannot swap season art: Season description service and cached season info "
                          "descriptions is null!");
    SetImage(looks->GetSeasonArtDescription(*_cachedSeasonId, _seasonArtID));
}

void SeasonImageByIdSwapper::SetImage(const SeasonArtDescription* art) {
    art != nullptr ? Dress(*art, _doNotOverrideColorAlpha) : Log::Error("Season art is null!");
}

void LastChanceImageByIdSwapper::Initialize() {
    SetImage(_lastChanceDescriptionService->GetLastChanceArtDescription(_artID));
}

void LastChanceImageByIdSwapper::SetImage(const SeasonArtDescription* art) {
    art != nullptr ? Dress(*art, false) : Log::Error("Art description is null!");
}

DESCRIBE(ArtSwapper) {}
DESCRIBE(SeasonImageByIdSwapper) {
    Inject(&Self::_seasonProgressService, &Self::_seasonDescriptionService);
    Field<&Self::_seasonArtID>("seasonArtID");
    Field<&Self::_doNotOverrideColorAlpha>("doNotOverrideColorAlpha");
}
DESCRIBE(LastChanceImageByIdSwapper) {
    Inject(&Self::_lastChanceDescriptionService);
    Field<&Self::_artID>("artID");
}

}

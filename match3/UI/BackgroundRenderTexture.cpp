/*
 * Picks a texture for the background image as the component starts and only then enables the
 * image. Without settings or a generated texture, the image stays as it was.
 */
#include "match3/UI/BackgroundRenderTexture.h"

#include "common/GameModes/GameModeSettings.h"
#include "common/ScreenFit/GeneratedRenderTexture.h"
#include "engine/Core/Describe.h"
#include "engine/UI/RawImage.h"
#include "engine/View/RenderTexture.h"
#include "match3/GameMode/Match3GameSettings.h"

namespace Match3 {

void BackgroundRenderTexture::OnStarted() {
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>("Match3");
    if (settings == nullptr) return;
    if (!settings->UseGeneratedRenderTexture) {
        _rawImage->SetTexture(settings->RenderTextureBackground);
        // Keeps the part's origin but widens it to the full 1 by 1.
        _rawImage->SetPart({_rawImage->Part().x, _rawImage->Part().y, 1, 1});
        // The zero size delta leaves the rect's size to its anchors.
        Owner().GetRect()->SetSizeDelta({});
    } else if (RenderTexture* generated = GeneratedRenderTexture::GameBackground()) {
        _rawImage->SetTexture(generated);
    } else {
        return;
    }
    _rawImage->SetEnabled(true);
}

DESCRIBE(BackgroundRenderTexture) {
    Field<&Self::_rawImage>();
}

}

/*
 * Shows a picture and passes its proportions to the fitter, so that both change together.
 */
#include "common/Widgets/BackgroundImage.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/SizeFitter.h"

namespace Common {

void BackgroundImage::OnCreated() {
    // The picture already set in the scene goes the same way, which gives the fitter its ratio
    // from the start.
    SetImage(_image->GetSprite());
}

void BackgroundImage::SetImage(const Sprite* sprite) {
    if (sprite == nullptr) return;
    _image->SetSprite(sprite);
    // Width over height: 1080 x 1920 gives 0.5625.
    _fitter->SetRatio(sprite->size.x / sprite->size.y);
}

DESCRIBE(BackgroundImage) {
    Field<&Self::_image>();
    Field<&Self::_fitter>();
}

}

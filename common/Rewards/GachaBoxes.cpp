/*
 * Looks up how chests are drawn and dresses a chest's view accordingly. A set gives the components
 * for a chest type, these give a sprite for each piece, and GachaBoxUI puts such sprites into the
 * images of its swap targets. The lookups are linear, take the first match and answer with null
 * where there is none.
 */
#include "common/Rewards/GachaBoxes.h"

#include "engine/Animation/AnimatorTable.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"

namespace Common {

static const Sprite* FindVisual(const std::vector<GachaBoxVisualPieceInfo>& visuals,
                                GachaBoxVisualPieceType pieceType) {
    const auto found = std::find_if(visuals.begin(), visuals.end(), [pieceType](const auto& visual) {
        return visual.VisualPieceType == pieceType;
    });
    return found != visuals.end() ? found->Sprite.Get() : nullptr;
}

const Sprite* GachaBoxComponents::GetPieceVisual(GachaBoxVisualPieceType pieceType) const {
    return FindVisual(Visuals, pieceType);
}

const GachaBoxComponents* GachaBoxComponentSet::GetGachaComponents(ChestRewardType type) const {
    const auto found = std::find_if(GachaBoxData.begin(), GachaBoxData.end(),
                                    [type](const auto& box) { return box.Type == type; });
    // Points into GachaBoxData, so the result is valid only as long as that vector is neither
    // changed nor destroyed.
    return found != GachaBoxData.end() ? &*found : nullptr;
}

void GachaBoxVisualUISwapTarget::SetImage(const Sprite* sprite) const {
    // A null sprite here usually means that FindVisual had no entry for the piece; the image then
    // keeps the one it has.
    if (Image != nullptr && sprite != nullptr) Image->SetSprite(sprite);
}

void GachaBoxUI::Init(const std::vector<GachaBoxVisualPieceInfo>& chestVisuals, const std::string& name) {
    if (!name.empty()) Owner().SetName(name);
    // Goes by targets and not by visuals: several targets may share one piece type, and visuals
    // without a target are ignored.
    for (const GachaBoxVisualUISwapTarget& target : _swapTargets)
        target.SetImage(FindVisual(chestVisuals, target.VisualPieceType));
}

DESCRIBE(GachaBoxVisualPieceInfo) {
    Field<&Self::VisualPieceType>();
    Field<&Self::Sprite>();
}
DESCRIBE(GachaBoxComponents) {
    Field<&Self::Type>();
    Field<&Self::Visuals>();
    Field<&Self::Template>();
    Field<&Self::AnimationOverrides>();
    Field<&Self::ClosedIcon>();
}
DESCRIBE(GachaBoxComponentSet) {
    Field<&Self::SetKey>();
    Field<&Self::GachaBoxData>();
}
DESCRIBE(GachaBoxComponentLibraryDataAsset) {
    Field<&Self::GachaBoxComponentSets>();
}
DESCRIBE(GachaBoxVisualUISwapTarget) {
    Field<&Self::VisualPieceType>();
    Field<&Self::Image>();
}
DESCRIBE(GachaBoxUI) {
    Field<&Self::_swapTargets>();
}

}

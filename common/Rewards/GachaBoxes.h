#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"
#include "engine/Scene/Component.h"

namespace Engine {
class AnimatorTable;
class Image;
struct Sprite;
}

namespace Common {

enum class ChestRewardType { None = 0, Free = 1, Bronze = 2, Silver = 3, Gold = 4, Legendary = 5 };

// The parts that a chest is drawn from.
enum class GachaBoxVisualPieceType {
    OPEN = 0,
    CLOSED = 1,
    TOP_CLOSED = 2,
    TOP_OPEN_INSIDE = 3,
    TOP_OPEN_OUTSIDE = 4,
    BOT_INSIDE = 5,
    BOT_OUTSIDE = 6,
};

struct GachaBoxVisualPieceInfo {
    RECORD(GachaBoxVisualPieceInfo)
    GachaBoxVisualPieceType VisualPieceType = GachaBoxVisualPieceType::OPEN;
    Ref<Engine::Sprite> Sprite;
};

// How one type of chest looks and moves.
struct GachaBoxComponents {
    RECORD(GachaBoxComponents)
    ChestRewardType Type = ChestRewardType::None;
    std::vector<GachaBoxVisualPieceInfo> Visuals;
    Ref<SceneObject> Template;
    Ref<AnimatorTable> AnimationOverrides;
    Ref<Sprite> ClosedIcon;

    const Sprite* GetPieceVisual(GachaBoxVisualPieceType pieceType) const; // none where there is none
};

struct GachaBoxComponentSet {
    RECORD(GachaBoxComponentSet)
    std::string SetKey; // in any letter case
    std::vector<GachaBoxComponents> GachaBoxData;

    const GachaBoxComponents* GetGachaComponents(ChestRewardType type) const;
};

// The looks of all chests, one set for each place that shows them.
class GachaBoxComponentLibraryDataAsset : public DataAsset {
    DESCRIBED(GachaBoxComponentLibraryDataAsset, DataAsset)
public:
    std::vector<GachaBoxComponentSet> GachaBoxComponentSets;
};

// A part of a chest's view that another set can dress anew.
struct GachaBoxVisualUISwapTarget {
    RECORD(GachaBoxVisualUISwapTarget)
    GachaBoxVisualPieceType VisualPieceType = GachaBoxVisualPieceType::OPEN;
    Ref<Engine::Image> Image;

    void SetImage(const Sprite* sprite) const; // nothing happens without a sprite or an image
};

// A chest on a canvas.
class GachaBoxUI : public Component {
    DESCRIBED(GachaBoxUI, Component)
public:
    // Parts that are not listed keep their look. An empty name changes none.
    void Init(const std::vector<GachaBoxVisualPieceInfo>& chestVisuals, const std::string& name);

private:
    std::vector<GachaBoxVisualUISwapTarget> _swapTargets;
};

}

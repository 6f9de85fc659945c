#pragma once
#include "common/Posts/PlacementType.h"
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"

namespace Engine {
class SceneObject;
}

namespace Common {

// Something that stands in a post. Places count in the post's canvas from its middle, y up.
struct IPlaceable {
    virtual ~IPlaceable() = default;
    virtual PlacementType GetType() const = 0;

    std::string Id;
    int PostId = 0; // the index of the card that it came from
    float X = 0, Y = 0;
    int Order = 0; // higher is drawn later; 0 leaves it to the height
};

struct IRotatable {
    float AngleZ = 0; // degrees, from 0 to below 360
};

struct IScalable {
    float Scale = 0;
};

struct PlacedCharacter : IPlaceable, IRotatable {
    RECORD(PlacedCharacter)

    PlacedCharacter() = default;
    PlacedCharacter(std::string id, int postId, Vector3 position, Quaternion rotation, int order,
                    PlacementType type, bool extraLarge);
    PlacementType GetType() const override { return Type; }

    PlacementType Type = PlacementType::None;
    bool ExtraLarge = false;
};

struct PlacedSticker : IPlaceable, IRotatable, IScalable {
    RECORD(PlacedSticker)

    PlacedSticker() = default;
    PlacedSticker(std::string id, int postId, int order, Vector3 position, Quaternion rotation, float scale);
    PlacedSticker(std::string id, int postId, const SceneObject& placed, int order);
    PlacementType GetType() const override { return PlacementType::Sticker; }

private:
    std::string TypeName() const { return "Sticker"; }
};

// The picture of a post, as it travels to the server and back.
struct PlacementData {
    RECORD(PlacementData)

    // The only version that this game builds and shows.
    static constexpr int CurrentDataVersion = 1;

    std::vector<PlacedCharacter> Characters;
    std::vector<PlacedSticker> Stickers;
    std::optional<std::string> BackgroundId;
    bool ExtraLarge = false;
    int DataVersion = 0; // until something is put in

    std::string SafeBackgroundId() const { return BackgroundId.value_or(""); }
    // Characters first. They last until the next change.
    std::vector<const IPlaceable*> All() const;
    bool IsEmpty() const { return Characters.empty() && Stickers.empty(); }
    bool DataVersionMismatch() const { return DataVersion != CurrentDataVersion; }
    std::string PrintCharacters() const;
    std::string ToJsonText() const;

    void SetBackground(std::string backgroundId);
    void Add(const IPlaceable& item);
    void RefreshDataVersion() { DataVersion = CurrentDataVersion; }
};

}

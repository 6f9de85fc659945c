/*
 * Builds the picture of a post and maps it to JSON. The constructors turn a position, a rotation
 * and a scale from the scene into plain numbers, and Add sorts a finished item by its real type
 * into one of two lists. Add and SetBackground also stamp the current data version, so a new
 * picture that nothing was put into stays at 0 and counts as a mismatch.
 */
#include "common/Posts/PlacementData.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/SceneObject.h"
#include "engine/Text/Format.h"

namespace Common {

// Fills what both kinds share. IPlaceable has no constructor that takes these values, so the
// constructors call this from their bodies. The position's z is dropped.
static void Place(IPlaceable& item, std::string id, int postId, Vector3 position, int order) {
    item.Id = std::move(id);
    item.PostId = postId;
    item.X = position.x;
    item.Y = position.y;
    item.Order = order;
}

static float AngleOf(Quaternion rotation) {
    // Since fmod keeps the sign, 360 is added first: -90 becomes 270, and 360 becomes 720 and then
    // 0. This holds for angles down to -360.
    return std::fmod(rotation.ToEuler().z + 360, 360.0f);
}

PlacedCharacter::PlacedCharacter(std::string id, int postId, Vector3 position, Quaternion rotation, int order,
                                 PlacementType type, bool extraLarge)
    : IRotatable{AngleOf(rotation)}, Type(type), ExtraLarge(extraLarge) {
    Place(*this, std::move(id), postId, position, order);
}

PlacedSticker::PlacedSticker(std::string id, int postId, int order, Vector3 position, Quaternion rotation,
                             float scale)
    : IRotatable{AngleOf(rotation)}, IScalable{scale} {
    Place(*this, std::move(id), postId, position, order);
}

// Only the scale along x is kept, so an uneven scale is lost.
PlacedSticker::PlacedSticker(std::string id, int postId, const SceneObject& placed, int order)
    : PlacedSticker(std::move(id), postId, order, placed.LocalPosition(), placed.Rotation(),
                    placed.LocalScale().x) {}

std::vector<const IPlaceable*> PlacementData::All() const {
    // The pointers lead into the two vectors themselves, and a push_back in Add may move the items
    // elsewhere.
    std::vector<const IPlaceable*> all;
    for (const PlacedCharacter& character : Characters) all.push_back(&character);
    for (const PlacedSticker& sticker : Stickers) all.push_back(&sticker);
    return all;
}

std::string PlacementData::PrintCharacters() const {
    std::string text;
    for (const PlacedCharacter& character : Characters) text += ToJson(character) + ",";
    return text;
}

std::string PlacementData::ToJsonText() const {
    return ToJson(*this, {.general = true});
}

void PlacementData::SetBackground(std::string backgroundId) {
    BackgroundId = std::move(backgroundId);
    RefreshDataVersion();
}

void PlacementData::Add(const IPlaceable& item) {
    const auto* character = dynamic_cast<const PlacedCharacter*>(&item);
    if (character != nullptr) {
        // Stores a copy, so the change of Type below leaves the caller's item as it was. The flag
        // alone decides: with ExtraLarge set, the copy becomes CharacterLarge whatever its Type
        // was.
        Characters.push_back(*character);
        // The largest size travels as a large one with a flag.
        if (character->ExtraLarge) Characters.back().Type = PlacementType::CharacterLarge;
    } else if (const auto* sticker = dynamic_cast<const PlacedSticker*>(&item)) {
        Stickers.push_back(*sticker);
    } else {
        // Returns before the version is stamped, as nothing was stored.
        return Log::Warning(
            Format("Failed to add unknown placeable type: '{0}' id: '{1}'", item.GetType(), item.Id));
    }
    Log::Info(
        Format("Added {0} '{1}' to PlacementData", character ? "PlacedCharacter" : "PlacedSticker", item.Id));
    RefreshDataVersion();
}

DESCRIBE(PlacedCharacter) {
    Field<&Self::Type>("type").namesEnumerations = true;
    Field<&Self::ExtraLarge>("extra_large");
    Field<&Self::Id>("id");
    Field<&Self::PostId>("post_id");
    Field<&Self::X>("x");
    Field<&Self::Y>("y");
    Field<&Self::Order>("order");
    Field<&Self::AngleZ>("angle_z");
}

DESCRIBE(PlacedSticker) {
    // A sticker has no Type field, so this key takes its fixed text from a getter.
    Property<&Self::TypeName>("type");
    Field<&Self::Id>("id");
    Field<&Self::PostId>("post_id");
    Field<&Self::X>("x");
    Field<&Self::Y>("y");
    Field<&Self::Order>("order");
    Field<&Self::AngleZ>("angle_z");
    Field<&Self::Scale>("scale");
}

DESCRIBE(PlacementData) {
    Field<&Self::Characters>("characters");
    Field<&Self::Stickers>("stickers");
    Field<&Self::BackgroundId>("background");
    Field<&Self::ExtraLarge>("extra_large");
    Field<&Self::DataVersion>("data_version");
}

}

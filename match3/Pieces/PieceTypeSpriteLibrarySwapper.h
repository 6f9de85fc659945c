#pragma once
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceType.h"

namespace Engine {
class SpriteLibrary;
class SpriteLibraryAsset;
}

namespace Match3 {

struct PieceTypeSpriteLibraryPair {
    RECORD(PieceTypeSpriteLibraryPair)
    PieceType Key = PieceType::NONE;
    Ref<SpriteLibraryAsset> LibraryAsset;
};

// Dresses everything below it in the pictures of one colour.
class PieceTypeSpriteLibrarySwapper : public Component {
    DESCRIBED(PieceTypeSpriteLibrarySwapper, Component)
public:
    // Nothing changes for a colour that it has no library of. Only libraries with the same names fit.
    void SetLibrary(PieceType key);
    static bool AreSwappableLibraries(const SpriteLibraryAsset& current, const SpriteLibraryAsset& target);

private:
    std::vector<PieceTypeSpriteLibraryPair> _libraryAssets;
    Ref<SpriteLibrary> _library;
};

}

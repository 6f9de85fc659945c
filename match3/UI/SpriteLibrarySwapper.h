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

struct IntSpriteLibraryPair {
    RECORD(IntSpriteLibraryPair)
    int Key = 0;
    Ref<SpriteLibraryAsset> LibraryAsset;
};

// Dresses everything below it in other pictures. The subclasses say by what key they are chosen.
class SpriteLibrarySwapper : public Component {
    DESCRIBED(SpriteLibrarySwapper, Component)
public:
    // Only libraries with the same names fit.
    static bool AreSwappableLibraries(const SpriteLibraryAsset& current, const SpriteLibraryAsset& target);

protected:
    void SwapTo(SpriteLibraryAsset* target); // none changes nothing

private:
    Ref<SpriteLibrary> _library;
};

// By colour.
class PieceTypeSpriteLibrarySwapper : public SpriteLibrarySwapper {
    DESCRIBED(PieceTypeSpriteLibrarySwapper, SpriteLibrarySwapper)
public:
    void SetLibrary(PieceType key); // nothing changes for one that it has no library of
    PieceType GetRandomKey() const; // of its libraries; NONE without any

private:
    std::vector<PieceTypeSpriteLibraryPair> _libraryAssets;
};

// By number, such as that of a tier.
class IntSpriteLibrarySwapper : public SpriteLibrarySwapper {
    DESCRIBED(IntSpriteLibrarySwapper, SpriteLibrarySwapper)
public:
    void SetLibrary(int key);
    int GetRandomKey() const; // 0 without any

private:
    std::vector<IntSpriteLibraryPair> _libraryAssets;
};

}

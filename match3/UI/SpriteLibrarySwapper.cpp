/*
 * Exchanges the asset of a sprite library for one chosen by key, after checking that both have the
 * same structure. A subclass's SetLibrary looks up the key in its list through LibraryOf and hands
 * the result to SwapTo. SwapTo ignores null, refuses an asset whose names differ, and otherwise
 * sets it. GetRandomKey just picks a key; the caller must still pass it to SetLibrary.
 */
#include "match3/UI/SpriteLibrarySwapper.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/View/SpriteLibrary.h"

namespace Match3 {

namespace {

// The first pair with the key wins, so a later duplicate is never reached. An unknown key gives
// null, which SwapTo takes as no change.
template <class Pair, class Key>
SpriteLibraryAsset* LibraryOf(const std::vector<Pair>& pairs, Key key) {
    const auto found =
        std::find_if(pairs.begin(), pairs.end(), [key](const Pair& pair) { return pair.Key == key; });
    return found != pairs.end() ? found->LibraryAsset.Get() : nullptr;
}

template <class Pair>
auto RandomKeyOf(const std::vector<Pair>& pairs) {
    // An empty list yields the key of a default pair, that is NONE or 0, and no random number is
    // drawn.
    return pairs.empty() ? Pair().Key : pairs[size_t(Random::Range(0, int(pairs.size())))].Key;
}

}

void SpriteLibrarySwapper::SwapTo(SpriteLibraryAsset* target) {
    if (target == nullptr) return;
    const SpriteLibraryAsset* current = _library->GetAsset();
    // With no current asset there is nothing to compare, so the target is set unchecked.
    if (current != nullptr && !AreSwappableLibraries(*current, *target))
        return Log::Error("Sprite Libraries are not swappable");
    _library->SetAsset(target);
}

bool SpriteLibrarySwapper::AreSwappableLibraries(const SpriteLibraryAsset& current,
                                                 const SpriteLibraryAsset& target) {
    const auto fail = [](const char* reason) {
        Log::Error(reason);
        return false;
    };
    // The vectors are compared in order, so the same names in another order don't match either.
    // Sizes are tested first just to log a more exact reason.
    const std::vector<std::string> categories = current.CategoryNames(), others = target.CategoryNames();
    if (categories.size() != others.size())
        return fail("Sprite Libraries do not have same amount of Categories.");
    if (categories != others) return fail("Category names do not match");
    for (const std::string& category : categories) {
        // Both lookups can use the same category name, since the categories have been found equal
        // by now.
        const std::vector<std::string> labels = current.LabelNames(category),
                                       more = target.LabelNames(category);
        if (labels.size() != more.size()) return fail("Categories do not have same amount of Labels");
        if (labels != more) return fail("Label names do not match");
    }
    return true;
}

void PieceTypeSpriteLibrarySwapper::SetLibrary(PieceType key) {
    SwapTo(LibraryOf(_libraryAssets, key));
}
PieceType PieceTypeSpriteLibrarySwapper::GetRandomKey() const {
    return RandomKeyOf(_libraryAssets);
}

void IntSpriteLibrarySwapper::SetLibrary(int key) {
    SwapTo(LibraryOf(_libraryAssets, key));
}
int IntSpriteLibrarySwapper::GetRandomKey() const {
    return RandomKeyOf(_libraryAssets);
}

DESCRIBE(PieceTypeSpriteLibraryPair) {
    Field<&Self::Key>();
    Field<&Self::LibraryAsset>();
}
DESCRIBE(IntSpriteLibraryPair) {
    Field<&Self::Key>();
    Field<&Self::LibraryAsset>();
}
DESCRIBE(SpriteLibrarySwapper) {
    Field<&Self::_library>();
}
DESCRIBE(PieceTypeSpriteLibrarySwapper) {
    Field<&Self::_libraryAssets>();
}
DESCRIBE(IntSpriteLibrarySwapper) {
    Field<&Self::_libraryAssets>();
}

}

/*
 * Exchanges the sprite library of a view for the one listed under a piece type. Before the
 * exchange it compares category and label names, so that names used with the old library are also
 * found in the new one. If they differ, the old library stays and the reasons are logged.
 */
#include "match3/Pieces/PieceTypeSpriteLibrarySwapper.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/View/SpriteLibrary.h"

namespace Match3 {

void PieceTypeSpriteLibrarySwapper::SetLibrary(PieceType key) {
    const auto found = std::find_if(_libraryAssets.begin(), _libraryAssets.end(),
                                    [key](const auto& pair) { return pair.Key == key; });
    // A type without a row, or with an empty one, leaves the current library in place and logs
    // nothing.
    if (found == _libraryAssets.end() || found->LibraryAsset == nullptr) return;
    const SpriteLibraryAsset* current = _library->GetAsset();
    // The first library is set without a comparison, as there is nothing yet to compare it with.
    if (current != nullptr && !AreSwappableLibraries(*current, *found->LibraryAsset))
        return Log::Error("Sprite Libraries are not swappable");
    _library->SetAsset(found->LibraryAsset);
}

bool PieceTypeSpriteLibrarySwapper::AreSwappableLibraries(const SpriteLibraryAsset& current,
                                                          const SpriteLibraryAsset& target) {
    const auto fail = [](const char* reason) {
        Log::Error(reason);
        return false;
    };
    const std::vector<std::string> categories = current.CategoryNames(), others = target.CategoryNames();
    if (categories.size() != others.size())
        return fail("Sprite Libraries do not have same amount of Categories.");
    // The lists are compared entry by entry, so the order in which the names are returned counts
    // as well. The size check before this only gives a clearer message.
    if (categories != others) return fail("Category names do not match");
    for (const std::string& category : categories) {
        // The categories are equal by now, so each name taken from the current library exists in
        // the target too.
        const std::vector<std::string> labels = current.LabelNames(category),
                                       more = target.LabelNames(category);
        if (labels.size() != more.size()) return fail("Categories do not have same amount of Labels");
        if (labels != more) return fail("Label names do not match");
    }
    return true;
}

DESCRIBE(PieceTypeSpriteLibraryPair) {
    Field("Key", &Self::Key);
    Field("LibraryAsset", &Self::LibraryAsset);
}
DESCRIBE(PieceTypeSpriteLibrarySwapper) {
    Field("_libraryAssets", &Self::_libraryAssets);
    Field("_library", &Self::_library);
}

}

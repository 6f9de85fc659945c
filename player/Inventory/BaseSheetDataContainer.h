#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Assets.h"

namespace Snorb {

// A table of the collecting game, whose rows are written as in a spreadsheet. It looks over its rows when it is loaded,
// so that a mistake in them stops the build.
class BaseSheetDataContainer : public DataAsset {
    DESCRIBED(BaseSheetDataContainer, DataAsset)
protected:
    // Throws ContentError: "AreaDataContainer: Area 3: it has no pulls".
    void Require(bool holds, std::string_view row, std::string_view mistake) const;
};

// The table that the build has packed under this path. Throws ContentError where there is none.
template <class T>
T& RequireTable(std::string_view path) {
    return static_cast<T&>(Assets::Require(T::StaticType, path));
}

}

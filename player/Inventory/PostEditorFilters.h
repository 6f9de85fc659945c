#pragma once
#include "common/Namespaces.h"

namespace Snorb {

enum class SortingType { Newest, Name, Source, Size };

// Which cards a strip of Snorbels shows, and in which order.
struct PostEditorFilters {
    Snorb::SortingType SortingType = Snorb::SortingType::Name;
    bool Descending = false;
    bool IncludeWishlisted = false, IncludeForSale = false, IncludeCraftable = false, IncludeOwned = true;
    bool SizeSmall = true, SizeMedium = false, SizeLarge = false;

    bool operator==(const PostEditorFilters&) const = default;
};

}

/*
 * Translates the names of sorting layers into numbers and back by their place in a table. Ids
 * count from "Default", so they shift when layers are put in below another, while content keeps
 * names and stays valid.
 */
#include "engine/View/DrawLayer.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"

namespace Engine {

namespace {

class SortingLayers : public DataAsset {
    DESCRIBED(SortingLayers, DataAsset)
public:
    std::vector<std::string> layers;
};

DESCRIBE(SortingLayers) {
    Field<&Self::layers>();
}

const std::vector<std::string>& Layers() {
    static const std::vector<std::string> Plain{"Default"};
    const SortingLayers* table = Assets::Load<SortingLayers>("SortingLayers");
    return table != nullptr ? table->layers : Plain;
}

int Index(std::string_view name) {
    const std::vector<std::string>& layers = Layers();
    const auto found = std::find(layers.begin(), layers.end(), name);
    return found != layers.end() ? int(found - layers.begin()) : -1;
}

}

int DrawLayer::Find(std::string_view name) {
    const int index = Index(name);
    // For Back, Default, Front the ids are -1, 0 and 1. As -1 is a real id, an unknown name needs
    // NotSet.
    return index >= 0 ? index - Index("Default") : NotSet;
}

const std::string& DrawLayer::Name(int id) {
    static const std::string None;
    // Added in 64 bits, since an id near the ends of int could overflow; NotSet ends up negative
    // and gives the empty name.
    const int64_t index = int64_t(id) + Index("Default");
    return index >= 0 && index < int64_t(Layers().size()) ? Layers()[size_t(index)] : None;
}

Json CustomValue<DrawLayer>::ToJson(const DrawLayer& value) {
    return DrawLayer::Name(value.id);
}

void CustomValue<DrawLayer>::FromJson(DrawLayer& value, const Json& json) {
    value.id = DrawLayer::Find(json.AsText());
    if (value.id != DrawLayer::NotSet) return;
    std::string known;
    for (const std::string& name : Layers()) known += (known.empty() ? "" : ", ") + name;
    throw JsonError("expected a sorting layer of: " + known, json.Line());
}

}

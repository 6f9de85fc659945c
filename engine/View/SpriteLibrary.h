#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Scene/Component.h"

namespace Engine {

struct Sprite;

// Pictures by category and label, from a table: { "categories": { "Body": { "Idle": "Pieces/Blue" } } }.
// Tables with the same names dress the same object in different ways.
class SpriteLibraryAsset : public DataAsset {
    DESCRIBED(SpriteLibraryAsset, DataAsset)
public:
    // None for names that it does not have.
    Sprite* Find(std::string_view category, std::string_view label) const;
    std::vector<std::string> CategoryNames() const; // in the table's order
    std::vector<std::string> LabelNames(std::string_view category) const;

private:
    using Labels = std::vector<std::pair<std::string, Ref<Sprite>>>;
    std::vector<std::pair<std::string, Labels>> _categories;
};

// Holds the library for everything on its object and below it.
class SpriteLibrary : public Component {
    DESCRIBED(SpriteLibrary, Component)
public:
    SpriteLibraryAsset* GetAsset() const { return _asset; }
    // Everything below shows the new pictures at once.
    void SetAsset(SpriteLibraryAsset* asset);

private:
    Ref<SpriteLibraryAsset> _asset;
};

// Shows one picture of the library above on the renderer or image of its object.
class SpriteResolver : public Component {
    DESCRIBED(SpriteResolver, Component)
public:
    const std::string& Category() const { return _category; }
    const std::string& Label() const { return _label; }
    void Set(std::string category, std::string label);
    void Resolve();

protected:
    void OnCreated() override { Resolve(); }

private:
    std::string _category, _label;
};

}

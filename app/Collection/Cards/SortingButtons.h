#pragma once
#include "common/Namespaces.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/Component.h"
#include "player/Inventory/PostEditorFilters.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Snorb {

// Names the order of a strip. Its screen hears its click and moves it on. Template: Collection/SortingType.
class SortingTypeButton : public Component {
    DESCRIBED(SortingTypeButton, Component)
public:
    SortingType Type() const { return SortingTypes()[_typeIndex]; }
    void SetType(SortingType type);
    void NextCategory();
    void Refresh();

protected:
    void OnCreated() override { Refresh(); }
    virtual std::vector<SortingType> SortingTypes() const {
        return {SortingType::Name, SortingType::Size, SortingType::Newest, SortingType::Source};
    }

private:
    Ref<Text> text;
    LocalisedText _localizedNameString, _localizedSizeString, _localizedNewestString, _localizedSourceString;
    size_t _typeIndex = 0;
};

// Turns that order round. Template: Collection/SortingDirection.
class SortingDirectionButton : public Component {
    DESCRIBED(SortingDirectionButton, Component)
public:
    Event<bool> OnToggled; // with the new direction, only when the player did it

    bool Descending() const { return descending; }
    void SetDescending(bool defaultsDescending);
    void Toggle();

protected:
    void OnCreated() override { SetDescending(descending); }

private:
    bool descending = false;
    Ref<Image> icon;
    Ref<Sprite> ascendingSprite, descendingSprite;
};

}

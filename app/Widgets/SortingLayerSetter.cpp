#include "common/Namespaces.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Component.h"
#include "engine/UI/Canvas.h"

namespace Snorb {

// Puts a canvas into a sorting layer by its name. Only content names it.
class SortingLayerSetter : public Component {
    DESCRIBED(SortingLayerSetter, Component)
protected:
    void OnCreated() override {
        if (_canvas) _canvas->SetSortingLayer(_sortingLayerName);
    }

private:
    Ref<Canvas> _canvas;
    std::string _sortingLayerName = "UI";
};

DESCRIBE(SortingLayerSetter) {
    Field<&Self::_canvas>();
    Field<&Self::_sortingLayerName>();
}

}

#include "common/Namespaces.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Component.h"
#include "engine/UI/Canvas.h"

// Components that only content names, and that each set one thing.
namespace Snorb {

// Puts a canvas into a sorting layer by its name.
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

// Lets its object outlive the scene that it came with.
class KeepAcrossScenes : public Component {
    DESCRIBED(KeepAcrossScenes, Component)
protected:
    void OnCreated() override { Owner().KeepAcrossScenes(); }
};

// Stays above or below another widget of the same parent.
class UiFollowOnXAxis : public Component {
    DESCRIBED(UiFollowOnXAxis, Component)
protected:
    void OnFrame() override {
        UIRect* rect = Owner().GetRect();
        if (rect == nullptr || _targetToFollow == nullptr) return;
        rect->SetAnchoredPosition(
            {_targetToFollow->GetRect()->AnchoredPosition().x, rect->AnchoredPosition().y});
    }

private:
    Ref<SceneObject> _targetToFollow;
};

DESCRIBE(UiFollowOnXAxis) {
    Field("targetToFollow", &Self::_targetToFollow);
}

DESCRIBE(SortingLayerSetter) {
    Field("_canvas", &Self::_canvas);
    Field("_sortingLayerName", &Self::_sortingLayerName);
}

DESCRIBE(KeepAcrossScenes) {}

}

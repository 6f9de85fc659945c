#include "common/Namespaces.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Stays above or below another widget of the same parent. Only content names it.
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
    Field<&Self::_targetToFollow>("targetToFollow");
}

}

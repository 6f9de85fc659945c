#pragma once
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"
#include "local/Namespaces.h"

namespace Local {

// A question that a stand-in puts to the player in the device's place, over everything else.
class PracticePrompt : public Component {
    DESCRIBED(PracticePrompt, Component)
public:
    // Shows a copy of the template until it is answered. One that is destroyed first counts as refused.
    static Task<bool> Ask(const PracticePrompt& source);

protected:
    void OnDestroyed() override { _answer.SetResult(_isAgreed); }

private:
    void Answer(bool agrees);

    TaskSource<bool> _answer;
    bool _isAgreed = false;
};

}

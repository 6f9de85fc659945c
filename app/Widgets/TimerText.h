#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Snorb {

// Writes the time until a moment, to the minute, into the text of its own object: "2d 3h", "5h 12m", "0h 0m".
class TimerText : public Component {
    DESCRIBED(TimerText, Component)
public:
    // The label stands before the time.
    void Init(std::string label, int targetTimestamp);
    void SetText(bool force); // else only when the minutes have changed

protected:
    void OnFrame() override;

private:
    Ref<Text> _text;
    std::string _label;
    std::optional<int> _targetTimestamp;
    int _minutes = 0; // that are shown
};

}

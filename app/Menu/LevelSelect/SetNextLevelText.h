#pragma once
#include "common/Namespaces.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Snorb {

// Writes which level comes next, as soon as it is there.
class SetNextLevelText : public Component {
    DESCRIBED(SetNextLevelText, Component)
public:
    void SetLevelText();

protected:
    void OnCreated() override { SetLevelText(); }

private:
    Ref<Text> _levelNumber;
    LocalisedText _levelPrefix; // with a place for the number
    LocalisedText _randomMode;  // once the player is through all levels
};

}

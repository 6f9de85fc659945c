#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "match3/Goals/LevelGoal.h"

namespace Engine {
class Image;
class Text;
}
namespace Match3 {
class Match3GameSettings;
}

namespace Snorb {

// One goal of a level that has not begun yet: its picture and how much of it.
class LevelSelectGoal : public Component {
    DESCRIBED(LevelSelectGoal, Component)
public:
    void Init(const LevelGoal& goal, const Match3GameSettings& settings);

private:
    Ref<Image> _image;
    Ref<Text> _text;
};

}

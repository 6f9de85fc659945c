#pragma once
#include "engine/Core/Math.h"

namespace Engine {

// How a value gets from one key to the next. In and Out tell at which end it is slow; Back swings a little beyond,
// Bounce falls and hops, Elastic rings out, Hold jumps at the end.
enum class Easing { Linear, Smooth, In, Out, InBack, OutBack, OutBounce, OutElastic, Hold };

// From 0 to 1 for a time from 0 to 1.
float Ease(Easing easing, float t);

}

#pragma once
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"

namespace Engine {

enum class ReviewErrorCode { NoError, ErrorRequestingFlow, ErrorLaunchingFlow };

// The store's prompt for a rating. What the player makes of it, and whether it shows at all, the app never learns.
class ReviewService : public Component {
    DESCRIBED(ReviewService, Component)
public:
    // The first gets the ticket that the second spends. That one ends when the prompt has gone.
    virtual Task<ReviewErrorCode> RequestReviewFlow() = 0;
    virtual Task<ReviewErrorCode> LaunchReviewFlow() = 0;
};

}

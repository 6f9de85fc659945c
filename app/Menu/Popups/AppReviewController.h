#pragma once
#include "common/Loading/InitializationTemplate.h"
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class ReviewService;
}

namespace Snorb {

// Lets the store ask for a rating after a won level, once the player has come far enough, until it has done so
// once. It lives as long as the game, with the store's service on its object.
class AppReviewController : public Component {
    DESCRIBED(AppReviewController, Component)
public:
    static constexpr std::string_view HAS_SEEN_REVIEW_PLAYERPREF_KEY = "HasSeenReview";

    static AppReviewController* Instance() { return _instance.Get(); }

    void CheckReview();
    void TryShowReviewPopup(bool forceShowPopup);

protected:
    void OnCreated() override;

private:
    Routine RequestAndLaunch(ReviewService& reviewManager);

    static inline InstanceSlot<AppReviewController> _instance;
    RoutineHandle _flow;
};

class InitializeAppReview : public InitializationTemplate {
    DESCRIBED(InitializeAppReview, InitializationTemplate)
protected:
    Task<Result> InitializeInternal() override;
};

}

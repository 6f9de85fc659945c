#pragma once
#include "engine/App/Settings.h"
#include "engine/Platform/ReviewService.h"
#include "local/Namespaces.h"

namespace Local {

class PracticePrompt;

// "local.review"
struct PracticeReviewSettings {
    RECORD(PracticeReviewSettings)
    ReviewErrorCode error = ReviewErrorCode::NoError; // of the step that it names
};
extern SettingsSection<PracticeReviewSettings> practiceReviewSettings;

// Stands in for the store's prompt. It takes no rating; who wants to give one is led to the store's page, where the
// settings name one.
class PracticeReviewService : public ReviewService {
    DESCRIBED(PracticeReviewService, ReviewService)
public:
    Task<ReviewErrorCode> RequestReviewFlow() override;
    Task<ReviewErrorCode> LaunchReviewFlow() override;

private:
    Ref<PracticePrompt> _promptTemplate;
};

}

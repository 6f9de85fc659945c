/*
 * Goes through the two steps of asking for a review: the first checks only the connection and the
 * setting, the second puts the question and may open the store's link.
 */
#include "local/Prompts/PracticeReviewService.h"

#include "engine/App/Device.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "local/Prompts/PracticePrompt.h"

namespace Local {

using enum ReviewErrorCode;

Task<ReviewErrorCode> PracticeReviewService::RequestReviewFlow() {
    co_await Delay(400);
    const bool fails = !Device::IsInternetReachable() || practiceReviewSettings->error == ErrorRequestingFlow;
    co_return fails ? ErrorRequestingFlow : NoError;
}

Task<ReviewErrorCode> PracticeReviewService::LaunchReviewFlow() {
    if (practiceReviewSettings->error == ErrorLaunchingFlow) co_return ErrorLaunchingFlow;
    const bool likesIt = co_await PracticePrompt::Ask(*_promptTemplate);
    // A refusal or a link that can't be opened still ends in NoError, so the caller can't tell
    // whether the page was opened.
    if (likesIt && Links::CanOpen(linkSettings->store)) Links::Open(linkSettings->store);
    co_return NoError;
}

DESCRIBE(PracticeReviewSettings) {
    Field<&Self::error>();
}
SETTINGS_SECTION(PracticeReviewSettings, practiceReviewSettings, "local.review");

DESCRIBE(PracticeReviewService) {
    Field<&Self::_promptTemplate>();
}

}

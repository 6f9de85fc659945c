/*
 * Shows a copy of a question's template and returns a task that is completed when the copy is
 * destroyed.
 */
#include "local/Prompts/PracticePrompt.h"

#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"

namespace Local {

Task<bool> PracticePrompt::Ask(const PracticePrompt& source) {
    PracticePrompt* prompt = Instantiate(source);
    prompt->Owner().KeepAcrossScenes();
    return prompt->_answer.GetTask();
}

void PracticePrompt::Answer(bool agrees) {
    // Set before Destroy, because OnDestroyed hands this flag to the waiting task.
    _isAgreed = agrees;
    ScreenFader::Dissolve();
    Owner().Destroy();
}

DESCRIBE(PracticePrompt) {
    Operation<&Self::Answer>();
}

}

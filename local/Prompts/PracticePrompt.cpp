#include "local/Prompts/PracticePrompt.h"

#include "engine/Core/Describe.h"

namespace Local {

Task<bool> PracticePrompt::Ask(const PracticePrompt& source) {
    PracticePrompt* prompt = Instantiate(source);
    prompt->Owner().KeepAcrossScenes();
    return prompt->_answer.GetTask();
}

void PracticePrompt::Answer(bool agrees) {
    _isAgreed = agrees;
    Owner().Destroy();
}

DESCRIBE(PracticePrompt) {
    Operation<&Self::Answer>();
}

}

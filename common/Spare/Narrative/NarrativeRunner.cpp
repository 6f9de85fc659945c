/*
 * Carries out the steps of one narrative on its parts, while the states decide when each step is
 * due. A step that takes an order acts on the parts of that order, and its result lets the caller
 * count upwards until none is left. The stage index picks the dialogue; SetUpStage gathers the
 * animated parts of that stage, and the begin, trigger and end steps then work on this list.
 */
#include "common/Spare/Narrative/NarrativeRunner.h"

#include "common/Sound/SoundManager.h"
#include "common/Spare/Narrative/NarrativeManager.h"
#include "engine/UI/Canvas.h"

namespace Common {

namespace {

void PlayOnce(NarrativeSoundData::SoundTypes type) {
    const NarrativeManager* manager = NarrativeManager::Instance();
    const std::string sound = manager != nullptr ? manager->GetSoundName(type) : "";
    if (!sound.empty()) SoundManager::TryPlaySingle(sound);
}

}

void NarrativeRunner::Init(Camera* camera) {
    // Needs a manager with its meta set; Load has tested the meta before it calls this.
    const NarrativeDataAsset& meta = *NarrativeManager::Instance()->NarrativeMeta();
    Canvas& canvas = *GetComponent<Canvas>();
    canvas.SetWorldCamera(camera);
    canvas.SetSortingLayer(meta.CameraLayer);
    if (meta.SkipButton != nullptr) Instantiate(*meta.SkipButton, {.parent = _skipButtonParent});
    if (_flowTextFromTop && _dialogueViewConfig != nullptr) _dialogueViewConfig->FlowFromTop();
    for (NarrativeDialogue* dialogue : _dialogues) dialogue->Hide();
    // Set last, because the entering state waits for it and must find the canvas, the skip button
    // and the hidden dialogues ready.
    _isSetup = true;
}

bool NarrativeRunner::CanAdvance() const {
    return std::ranges::none_of(_backgrounds, [](const auto& part) { return part->IsFading(); }) &&
           std::ranges::none_of(_animated, [](const auto& part) { return part->IsAnimating(); });
}

void NarrativeRunner::SetGraphicParent(NarrativeGraphic& graphic, bool pushToForeground) {
    SceneObject* parent = pushToForeground ? _foregroundGraphicParent : _backgroundGraphicParent;
    // The local placement is kept, so the graphic stands in the same place relative to its new
    // parent.
    if (graphic.Owner().Parent() != parent) graphic.Owner().SetParent(parent, Placement::KeepLocal);
}

void NarrativeRunner::Enter() {
    entered();
    PlayOnce(NarrativeSoundData::SoundTypes::ENTER);
}

bool NarrativeRunner::SetUpStage(int order) {
    bool found = false;
    for (NarrativeBackground* background : _backgrounds) {
        if (background->Order() != order) continue;
        background->SetUp(_stageIndex, {});
        found = true;
    }
    // Dialogue and graphics are set up once, in the pass for order 0, while backgrounds follow
    // their own orders. With backgrounds at 0 and 1, pass 0 handles the first and all animated
    // parts, pass 1 the second, and pass 2 returns false. The IsOver test also guards the index
    // into _dialogues.
    if (order > 0 || IsOver()) return found;

    NarrativeDialogue* dialogue = _dialogues[size_t(_stageIndex)];
    _animated.clear();
    _animated.push_back(dialogue);
    for (NarrativeGraphic* graphic : _graphics) _animated.push_back(graphic);
    for (NarrativeAnimatedComponent* part : _animated) {
        // The action holds the view by itself and tests it when it runs, so it does not reach back
        // into the runner.
        part->SetUp(_stageIndex, [view = _dialogueViewConfig, flows = _flowTextFromTop] {
            if (flows && view != nullptr) view->SnapToBottom();
        });
    }
    // True even when no background had order 0, so that the caller goes on to order 1.
    return true;
}

bool NarrativeRunner::RunAnimated(int order, bool begins) {
    bool found = false;
    for (NarrativeAnimatedComponent* part : _animated) {
        if (part->GetPriorityOrder(begins) != order) continue;
        begins ? part->Begin() : part->TriggerNext();
        found = true;
    }
    return found;
}

void NarrativeRunner::EndStage() {
    // Counted up first, so IsOver already speaks of the stage to come. With three dialogues,
    // ending stage 2 makes the index 3: dialogues and graphics are hidden, and the backgrounds are
    // left to Exit.
    _stageIndex++;
    for (NarrativeAnimatedComponent* part : _animated) part->End();
    if (IsOver()) {
        for (NarrativeDialogue* dialogue : _dialogues) dialogue->Hide();
        for (NarrativeGraphic* graphic : _graphics) graphic->Hide();
    } else {
        for (NarrativeBackground* background : _backgrounds) background->End();
    }
}

bool NarrativeRunner::Exit(int order) {
    bool found = false;
    for (NarrativeBackground* background : _backgrounds) {
        if (background->Order() != order) continue;
        background->Exit();
        found = true;
    }
    return found;
}

void NarrativeRunner::CompleteExit() {
    // A listener of exited may destroy the narrative, so the object is held in a Ref and tested
    // afterwards. Nothing after exited() may touch a member of the runner.
    const Ref<SceneObject> root = &Owner();
    exited();
    PlayOnce(NarrativeSoundData::SoundTypes::EXIT);
    if (root != nullptr) root->Destroy();
}

DESCRIBE(NarrativeRunner) {
    Field<&Self::_backgroundGraphicParent>();
    Field<&Self::_foregroundGraphicParent>();
    Field<&Self::_skipButtonParent>();
    Field<&Self::_backgrounds>();
    Field<&Self::_dialogues>();
    Field<&Self::_graphics>();
    Field<&Self::_dialogueViewConfig>();
    Field<&Self::_flowTextFromTop>();
}

}

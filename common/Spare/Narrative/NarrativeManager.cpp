/*
 * Keeps one manager across scenes and uses it to find narratives by name, start them and end them.
 * Load makes a runner from the matching entry, attaches the listeners and hands it the camera;
 * after that the runner's own states carry it on, and the manager holds no more than a reference.
 * The skip button and the test keys at the end work through the same instance.
 */
#include "common/Spare/Narrative/NarrativeManager.h"

#include "engine/View/Camera.h"

#include <cctype>

namespace Common {

namespace {

constexpr int NarrativeLayer = 30;

std::string Line(const char* text) {
    return std::string("<color=#FD6CFD>[Narrative Manager] </color>") + text;
}

}

void NarrativeManager::OnCreated() {
    // A second manager destroys its own object and returns before it reaches the slot, so the
    // first one stays in charge.
    if (Instance() != nullptr) {
        Log::Warning(Line("Instance already exists. Destroying extra instance."));
        return Owner().Destroy();
    }
    _instance.Replace(*this);
    Owner().KeepAcrossScenes();
    _camera = GetComponentInChildren<Camera>();
    if (_camera == nullptr) {
        // Made only when no child brings a camera. The mask 1u << 30 has a single bit set, so this
        // camera draws one layer, and without clearing and at depth 100 it draws over what cameras
        // of lower depth have left.
        _camera = SceneObject::Create("Narrative Camera", &Owner())->AddComponent<Camera>();
        _camera->SetClearsColor(false);
        _camera->SetLayerMask(1u << NarrativeLayer);
        _camera->SetDepth(100);
    }
    if (_narrativeMeta == nullptr) Log::Error(Line("Narrative meta is missing"));
}

const NarrativeData* NarrativeManager::Find(std::string_view name) const {
    if (_narrativeMeta == nullptr) return nullptr;
    // The parameters are unsigned because std::tolower is undefined for the negative values a
    // plain char can hold.
    const auto alike = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    const NarrativeData* last = nullptr;
    for (const NarrativeData& data : _narrativeMeta->NarrativeDatas) {
        // The loop goes on after a match, so the last of several equal names wins: with entries
        // "Intro" and "INTRO", either spelling finds the second.
        if (std::ranges::equal(data.Name, name, alike)) last = &data;
    }
    return last;
}

bool NarrativeManager::Load(std::string_view name, std::function<void()> enterEvent,
                            std::function<void()> exitEvent) {
    if (_narrativeMeta == nullptr || _narrativeMeta->NarrativeDatas.empty()) {
        Log::Error(Line(_narrativeMeta == nullptr ? "Narrative meta is missing" : "No narrative datas set"));
        return false;
    }
    const NarrativeData* data = Find(name);
    if (data == nullptr) return false;
    NarrativeRunner* runner = Instantiate(*data->Runner);
    runner->Owner().SetName("NarrativeRunner_" + data->Name);
    // Listeners are added before Init, because Init sets the flag on which the runner's first
    // state raises entered.
    if (enterEvent) runner->entered.Add(std::move(enterEvent));
    if (exitEvent) runner->exited.Add(std::move(exitEvent));
    runner->Init(_camera);
    _activeNarrative = runner;
    return true;
}

void NarrativeManager::Skip() {
    // Goes through the runner's exit, so the exited listeners and the exit sound still get their
    // turn.
    if (IsRunning()) _activeNarrative->CompleteExit();
}

void NarrativeManager::ForceEndNarrative() {
    if (IsRunning()) _activeNarrative->Owner().Destroy();
}

std::string NarrativeManager::GetSoundName(NarrativeSoundData::SoundTypes soundType) const {
    if (_narrativeMeta == nullptr) return "";
    // Here the first entry of a type wins, unlike in Find.
    for (const NarrativeSoundData& sound : _narrativeMeta->DefaultSoundData) {
        if (sound.SoundType == soundType) return sound.SfxName;
    }
    return "";
}

void NarrativeSkipButton::Skip() {
    if (NarrativeManager* manager = NarrativeManager::Instance()) manager->Skip();
}

void TestRunNarrative::OnFrame() {
    NarrativeManager* manager = NarrativeManager::Instance();
    if (manager == nullptr) return;
    const bool restarts = Input::WentDown(_restartKey);
    if (restarts || Input::WentDown(_forceEndKey)) manager->ForceEndNarrative();
    // The restart key passes both tests: it ends the running narrative and then loads one,
    // provided the manager no longer counts as running. The run key alone does nothing during a
    // narrative.
    if ((restarts || Input::WentDown(_runKey)) && !manager->IsRunning()) manager->Load(_narrativeName);
}

DESCRIBE(NarrativeSoundData) {
    Field<&Self::SoundType>();
    Field<&Self::SfxName>();
}

DESCRIBE(NarrativeData) {
    Field<&Self::Name>();
    Field<&Self::Runner>();
}

DESCRIBE(NarrativeDataAsset) {
    Field<&Self::CameraLayer>();
    Field<&Self::SkipButton>();
    Field<&Self::DefaultSoundData>();
    Field<&Self::NarrativeDatas>();
}

DESCRIBE(NarrativeManager) {
    Field<&Self::_narrativeMeta>();
}

DESCRIBE(NarrativeSkipButton) {
    Operation<&Self::Skip>();
}

DESCRIBE(TestRunNarrative) {
    Field<&Self::_runKey>();
    Field<&Self::_forceEndKey>();
    Field<&Self::_restartKey>();
    Field<&Self::_narrativeName>();
}

}

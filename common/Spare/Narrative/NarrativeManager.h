/*
 * Declares the asset that lists narratives and default sounds, and the manager that turns a name
 * from it into a running narrative. The manager refers to one active runner, and that reference
 * alone answers whether something is running. A button and a key-driven component give players and
 * writers access to it.
 */
#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "common/Spare/Narrative/NarrativeRunner.h"
#include "engine/Assets/Asset.h"
#include "engine/Input/Input.h"

namespace Common {

struct NarrativeSoundData {
    RECORD(NarrativeSoundData)
    enum class SoundTypes { ENTER = 0, EXIT = 1, DIALOGUE_SHOW = 2, DIALOGUE_HIDE = 3 };
    SoundTypes SoundType{};
    std::string SfxName;
};

struct NarrativeData {
    RECORD(NarrativeData)
    std::string Name; // in any letter case
    // Load instantiates this and dereferences it to do so, so an entry needs one.
    Ref<NarrativeRunner> Runner;
};

class NarrativeDataAsset : public DataAsset {
    DESCRIBED(NarrativeDataAsset, DataAsset)
public:
    // The runner gives this to its canvas as the sorting layer; the layer mask of the manager's
    // own camera does not come from here.
    std::string CameraLayer = "Lessons";
    // May be left empty, and the narrative then gets no skip button.
    Ref<SceneObject> SkipButton;
    std::vector<NarrativeSoundData> DefaultSoundData;
    std::vector<NarrativeData> NarrativeDatas;
};

// Plays short story scenes by name, one at a time. Nothing of them is saved.
class NarrativeManager : public Component {
    DESCRIBED(NarrativeManager, Component)
public:
    static NarrativeManager* Instance() { return _instance.Get(); }

    bool Load(std::string_view name, std::function<void()> enterEvent = {},
              std::function<void()> exitEvent = {});
    // Also false when the meta is not set, since Find then returns null.
    bool HasNarrative(std::string_view name) const { return Find(name) != nullptr; }
    void Skip();
    void ForceEndNarrative(); // tells no listener

    NarrativeRunner* ActiveNarrative() const { return _activeNarrative; }
    bool IsRunning() const { return _activeNarrative != nullptr; }
    const NarrativeDataAsset* NarrativeMeta() const { return _narrativeMeta; }
    std::string GetSoundName(NarrativeSoundData::SoundTypes soundType) const; // empty for none

protected:
    void OnCreated() override;

private:
    const NarrativeData* Find(std::string_view name) const;

    Ref<NarrativeDataAsset> _narrativeMeta;
    Ref<NarrativeRunner> _activeNarrative;
    Ref<Camera> _camera;

    // Filled by the first manager in OnCreated, so Instance can be null before that.
    static inline InstanceSlot<NarrativeManager> _instance;
};

class NarrativeSkipButton : public Component {
    DESCRIBED(NarrativeSkipButton, Component)
public:
    void Skip();
};

// For whoever writes a narrative: keys that run it, end it and begin it anew.
class TestRunNarrative : public Component {
    DESCRIBED(TestRunNarrative, Component)
protected:
    void OnFrame() override;

private:
    Key _runKey = Key::Space, _forceEndKey = Key::Back, _restartKey = Key::Backspace;
    std::string _narrativeName;
};

}

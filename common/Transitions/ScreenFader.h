#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "common/Transitions/Entrance.h"
#include "engine/Core/Math.h"

namespace Engine {
class Image;
class RawImage;
class RenderTexture;
}

namespace Common {

// Hides the whole app behind a colour or a frozen picture of itself, and shows it again. It stands in the
// first scene with its overlay, a canvas above all others, and lives to the end of the run. Without one
// nothing is ever hidden.
class ScreenFader : public Component {
    DESCRIBED(ScreenFader, Component)
public:
    // What the overlay does, not the app.
    enum class eFadeStates { HIDDEN, FADING_IN, VISIBLE, FADING_OUT, SCREEN_CAPTURE };

    ScreenFader();
    ~ScreenFader() override;

    // All take a time of 0 as one second.
    static void FadeOutApplication_Coloured(Color colour, float seconds = 0.5f);
    static void FadeOutApplication_ScreenCaptured(float seconds = 0) {
        FadeOutApplication_ScreenCaptured({}, seconds);
    }
    static void FadeOutApplication_ScreenCaptured(Color tint, float seconds = 0);
    static void FadeInApplication(float seconds = 0.5f);
    // Lets the next screen come through a picture of this one. Does nothing while the app is hidden. The first in a step
    // counts.
    static void Dissolve(float seconds = 0.15f);

    static bool IsApplicationVisible();
    static bool IsApplicationHidden();
    static bool IsApplicationFadingOut();
    static bool IsApplicationFadingIn();

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void Begin(eFadeStates state, float seconds, float alpha);
    Routine CaptureScreen();
    void MoveTo(float alpha);
    void Hide();

    static inline InstanceSlot<ScreenFader> _instance;

    Ref<SceneObject> _overlay;
    Ref<Image> _plainColour;
    Ref<RawImage> _screenshot;

    eFadeStates _CurrentState = eFadeStates::HIDDEN;
    float _FadeSpeed = 2;      // of the opacity, a second
    uint64_t _dissolvedAt = 0; // step
    Entrance _entrance;
    Color _FadeColour{0, 0, 0, 0};
    bool _showsScreenshot = false;
    bool _RequestScreenCapture = false;
    std::unique_ptr<RenderTexture> _ScreenCapturedTexture;
};

}

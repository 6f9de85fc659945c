#include "app/Widgets/SceneObjectUtility.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Claw/PluskModeService.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/RemoteFeatureToggles.h"
#include "player/Save/PKXProgressionHandler.h"

// Small parts of the home page that follow the area claw's state. Only content names them.
namespace Snorb {

using enum ClawMachineState;

// Draws nearer when a pull is offered, and nearer still while the claw works. The magnet's panel stays below the top bar.
class ClawMachineZoom : public Component {
    DESCRIBED(ClawMachineZoom, Component)
protected:
    void OnFrame() override {
        constexpr float ZoomSpeed = 5;
        const float now = Owner().LocalScale().x, target = TargetScale();
        if (now == target) return;
        const float next = Lerp(now, target, Clamp01(float(Clock::StepSeconds()) * ZoomSpeed));
        const float scale = std::abs(next - target) < 0.001f ? target : next;
        Owner().SetLocalScale({scale, scale, 1});
        _magnetPanel->GetRect()->SetAnchoredPosition({0, std::min(530.f, 800 / scale)});
    }

private:
    float TargetScale() const {
        const ClawMachineState state = _clawMachine->State();
        return state == PendingPull ? 1.42f : ClawMachineStateExtensions::ClawVisible(state) ? 1.9f : 1;
    }

    Ref<SceneObject> _magnetPanel;
    ClawMachineService* _clawMachine = nullptr;
};

// Clears the stage: its group fades in the listed states, and while a new magnet is shown. Between two pulls it stays
// away.
class OnClawMachineStateHider : public Component {
    DESCRIBED(OnClawMachineStateHider, Component)
protected:
    void OnStarted() override {
        PKXProgressionHandler::OnMagnetActivated().Add(*this, [this](const MagnetActivatedArgs& args) {
            _magnetActivated = args.CharacterSource == CharacterSource::AreaClaw;
        });
        ClawMachineService::OnMagnetActivatedComplete().Add(*this, [this] { _magnetActivated = false; });
        _canvasGroup->SetAlpha(IsHidden() ? 0 : 1);
    }

    void OnFrame() override {
        constexpr float FadeSeconds = 0.2f;
        const float way = float(Clock::StepSeconds()) / FadeSeconds;
        _canvasGroup->SetAlpha(Clamp01(_canvasGroup->Alpha() + (IsHidden() ? -way : way)));
        _canvasGroup->SetBlocksTouches(!IsHidden());
    }

private:
    bool IsHidden() const {
        const ClawMachineState state = _clawMachine->State();
        const bool isBetweenPulls = state == StarAnimations && _canvasGroup->Alpha() == 0;
        return _magnetActivated || isBetweenPulls || std::ranges::count(_hideUiStates, state) > 0;
    }

    Ref<CanvasGroup> _canvasGroup;
    std::vector<ClawMachineState> _hideUiStates;
    ClawMachineService* _clawMachine = nullptr;
    bool _magnetActivated = false;
};

// Keeps a player who comes to the menu with a pull to make on the home page until he has made it.
class PullAvailableButtonDisabler : public Component {
    DESCRIBED(PullAvailableButtonDisabler, Component)
protected:
    void OnStarted() override { StartRoutine(Watch()); }

private:
    Routine Watch() {
        co_await NextFrame(); // the claw counts the new stars first
        co_await Until([] { return RemoteFeatureToggles::GetRemoteConfig() != nullptr; });
        if (!FeatureFlags::ClawMachineMenuNavigationToggle ||
            !RemoteFeatureToggles::GetRemoteConfig()->ClawMachineMenuNavigationToggle ||
            !ClawMachineService::AnyPullAvailableStatic())
            co_return;
        SetButtons(false);
        // It may also be made on another computer, before it is offered here.
        co_await Until(
            [this] { return _clawMachine->IsPulling() || !ClawMachineService::AnyPullAvailableStatic(); });
        SetButtons(true);
    }

    void SetButtons(bool interactable) {
        for (Button* button : _navigationButtons) {
            if (button == nullptr) {
                Log::Warning(
                    "Navigation button is null in PullAvailableButtonDisabler. Skipping this button...");
            } else {
                button->SetInteractable(interactable);
            }
        }
    }

    ClawMachineService* _clawMachine = nullptr;
    std::vector<Ref<Button>> _navigationButtons;
};

// Shows its elements in the Plusk mode, or outside it.
class IsPluskModeActiveElementEnabledToggle : public Component {
    DESCRIBED(IsPluskModeActiveElementEnabledToggle, Component)
protected:
    void OnCreated() override {
        ClawMachineService::OnStateChanged().Add(*this, [this](const StateChangeArgs&) { OnEnabled(); });
    }
    void OnEnabled() override {
        SceneObjectUtility::SetSceneObjectsActive(_elements,
                                                  PluskModeService::IsPluskModeActive() != _negate);
    }

private:
    bool _negate = false;
    std::vector<Ref<SceneObject>> _elements;
};

// Rises into its place whenever it is switched on. It needs a CanvasGroup.
class RiseWhenEnabled : public Component {
    DESCRIBED(RiseWhenEnabled, Component)
protected:
    void OnCreated() override { _place = Owner().GetRect()->AnchoredPosition(); }
    void OnEnabled() override {
        StartRoutine(Tween(0.35f, Easing::OutBack, [this](float t) {
            Owner().GetRect()->SetAnchoredPosition(_place - Vector2(0, 90 * (1 - t)));
            GetComponent<CanvasGroup>()->SetAlpha(Clamp01(t));
        }));
    }

private:
    Vector2 _place;
};

DESCRIBE(ClawMachineZoom) {
    Field<&Self::_magnetPanel>();
    Inject(&Self::_clawMachine);
}

DESCRIBE(OnClawMachineStateHider) {
    Inject(&Self::_clawMachine);
    Field<&Self::_canvasGroup>();
    Field<&Self::_hideUiStates>();
}

DESCRIBE(PullAvailableButtonDisabler) {
    Inject(&Self::_clawMachine);
    Field<&Self::_navigationButtons>();
}

DESCRIBE(IsPluskModeActiveElementEnabledToggle) {
    Field<&Self::_negate>();
    Field<&Self::_elements>();
}

DESCRIBE(RiseWhenEnabled) {}

}

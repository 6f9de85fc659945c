/*
 * Turns changes of a dialog's canvas into sounds and animation, and lets a closed dialog linger as
 * an afterimage. Follow compares the canvas with the state it saw last, so it can be called
 * several times a frame and acts once for each change. The afterimage copies the canvas's camera
 * and sorting, then draws it and takes its touches.
 */
#include "common/Dialogs/DialogMotion.h"

#include "common/Sound/SoundManager.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Common {

void DialogMotion::Follow() {
    if (_canvas == nullptr || std::exchange(_isOpen, _canvas->IsEnabled()) == _canvas->IsEnabled()) return;
    if (_isOpen) {
        // Reopened while it still fades, the dialog would otherwise be seen twice.
        OnClosed();
        SoundManager::TryPlayIfSet(_openSound);
        if (_animator != nullptr) _animator->SetTrigger("OPEN");
        return;
    }
    SoundManager::TryPlayIfSet(_closeSound);
    // Without an animator nothing would end the fading, so the dialog vanishes at once.
    if (_animator == nullptr) return;
    _afterimage = SceneObject::Create("Closing" + Name());
    _afterimage->AddComponent<Afterimage>()->Show(*_canvas);
    _animator->SetTrigger("CLOSE");
}

void DialogMotion::OnClosed() {
    if (_afterimage != nullptr) _afterimage->Destroy();
}

void Afterimage::Show(Canvas& closed) {
    _closed = &closed;
    SetKind(closed.Kind());
    SetWorldCamera(closed.WorldCamera());
    SetSortingLayerId(closed.SortingLayerId());
    SetSortingOrder(closed.SortingOrder());
    Follow();
}

SceneObject* Afterimage::TouchedAt(Vector3 world) const {
    // Once the closed canvas is gone its shape is unknown, so every touch is taken.
    return _closed == nullptr || _closed->TouchedAt(world) != nullptr ? &Owner() : nullptr;
}

void Afterimage::OnFrame() {
    Canvas::OnFrame();
    _isInPicture |= ScreenFader::IsApplicationFadingIn();
    if (_closed != nullptr) _closed->Follow(); // the window may change its size
    if (_closed != nullptr && _closed->Owner().IsActive()) return;
    // Only the first frame alone raises it, for instance from 10 to 11.
    if (_aloneSeconds == 0) SetSortingOrder(SortingOrder() + 1); // also over the dialog that takes its place
    if ((_aloneSeconds += float(Clock::StepSeconds())) > Longest) Owner().Destroy();
}

void Afterimage::Draw(Painter& painter, const Engine::Camera* camera) {
    if (_closed != nullptr && !_isInPicture) _closed->Draw(painter, camera);
}

DESCRIBE(DialogMotion) {
    Field<&Self::_canvas>();
    Field<&Self::_animator>();
    Field<&Self::_openSound>();
    Field<&Self::_closeSound>();
    Operation<&Self::OnClosed>();
}
DESCRIBE(Afterimage) {}

}

#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"

namespace Match3 {

class Piece;

// A developer's tool for boards that freeze: takes a piece's object away behind the board's back and lets a
// powerup hit the piece all the same, as a fault would.
class DebugMatch3Freeze : public Component {
    DESCRIBED(DebugMatch3Freeze, Component)
public:
    static DebugMatch3Freeze* Instance() { return _instance.Get(); }

    void Run();
    void SetDestroy(bool destroy) { _destroy = destroy; } // else the piece is only hit

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    enum class State { NONE, DESTROYED };

    void FindPiece();
    void RunInternal();
    static void Report(const std::string& msg);

    static inline InstanceSlot<DebugMatch3Freeze> _instance;
    bool _run = false, _destroy = true;
    Ref<Piece> _piece;
    std::shared_ptr<Event<>> _destroyEvent = std::make_shared<Event<>>();
    State _state = State::NONE;
};

}

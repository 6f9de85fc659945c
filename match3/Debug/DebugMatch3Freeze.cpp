/*
 * Provokes a hit on a piece whose object is being destroyed, spread over two passes. Run looks for
 * a piece, hits it and by default destroys its object; the next frame raises the destroy event
 * handed over with the hit and ends the run. The state tells RunInternal which pass it is in.
 */
#include "match3/Debug/DebugMatch3Freeze.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "match3/Debug/Match3InGameDebugController.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void DebugMatch3Freeze::OnCreated() {
    _instance.Replace(*this);
    // Only an object without a parent asks to be kept across scenes.
    if (Owner().Parent() == nullptr) Owner().KeepAcrossScenes();
}

void DebugMatch3Freeze::Run() {
    _run = true;
    FindPiece();
    RunInternal();
}

void DebugMatch3Freeze::OnFrame() {
    if (_run) RunInternal();
}

// Tries the names Piece0 to Piece999 and takes the lowest number whose object has a Piece
// component.
void DebugMatch3Freeze::FindPiece() {
    Report("Searching for piece");
    for (int i = 0; i < 1000; i++) {
        const SceneObject* object = World::FindObject("Piece" + std::to_string(i));
        Piece* piece = object != nullptr ? object->GetComponent<Piece>() : nullptr;
        if (piece == nullptr) continue;
        _piece = piece;
        Report("Found piece: " + piece->Name());
        return;
    }
    Report("Cannot find piece");
}

void DebugMatch3Freeze::RunInternal() {
    if (_state == State::DESTROYED) {
        Report("Invoking destroy event");
        (*_destroyEvent)();
        Report("Setting state to NONE");
        _state = State::NONE;
        // Stops OnFrame from starting another hit until Run is called again.
        _run = false;
        return;
    }
    if (_destroy) Report("Destroying piece");
    Report("Exploding powerup");
    if (_piece != nullptr) _piece->OnExplodedByPowerup({0, 0}, this, _destroyEvent, 1, false);
    // Not before: nothing that is gone can be hit. The board sees no difference.
    if (_destroy && _piece != nullptr) _piece->Owner().Destroy();
    Report("Changing state to DESTROYED");
    _state = State::DESTROYED;
}

void DebugMatch3Freeze::Report(const std::string& msg) {
    if (Match3InGameDebugController* panel = Match3InGameDebugController::Instance()) {
        panel->LogMessage("", msg, MessageType::NONE);
        panel->OpenLogView();
    }
    // Progress is logged as an error too, and reaches the log even without the debug panel.
    Log::Error("[DebugMatch3Freeze] " + msg);
}

DESCRIBE(DebugMatch3Freeze) {
    Field<&Self::_destroy>();
    Operation<&Self::Run>();
}

}

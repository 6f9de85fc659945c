#pragma once

namespace Common {

// How far a tutorial that is laid over the game has come.
enum class TutorialState { NONE, LOADING, BEGIN, ADVANCING, WAIT_FOR_INPUT, COMPLETED, FAILED, EXITED };

}

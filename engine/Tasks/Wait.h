#pragma once

namespace Engine {

// What a routine waits for. All waits are of one type, so that an expression may choose between them:
//   co_await (isFast ? NextFrame() : Seconds(0.5f));
struct Wait {
    enum class For : std::uint8_t { Nothing, Frame, GameTime, RealTime, Condition, EndOfFrame, Completion };

    For what = For::Nothing;
    double seconds = 0;
    std::function<bool()> condition;
};

// Its own type because tasks can wait for the next frame too, but for nothing else here.
struct FrameWait : Wait {};

// Until the next step.
inline FrameWait NextFrame() {
    return {{Wait::For::Frame}};
}
// Seconds of game time; 0 is the next step.
inline Wait Seconds(float seconds) {
    return {Wait::For::GameTime, seconds};
}
// Seconds on the player's clock; 0 is the next step.
inline Wait RealSeconds(float seconds) {
    return {Wait::For::RealTime, seconds};
}
// Until the condition holds. It is asked at once, so one that holds already costs no frame, and then every
// step.
inline Wait Until(std::function<bool()> condition) {
    return {Wait::For::Condition, 0, std::move(condition)};
}
// Until this step has been drawn.
inline Wait EndOfFrame() {
    return {Wait::For::EndOfFrame};
}

}

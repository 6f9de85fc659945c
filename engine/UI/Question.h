#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class Canvas;

// Goes with whatever a screen asks of a server, a store or a provider, whose answer may come when the player has long gone
// on. What the answer does for him counts all the same; what it does to the screen is nobody's wish by then.
//
//     const Question asked(*this, Question::Leaves);
//     const auto post = co_await server.Share(picture);
//     missions.Count(post);
//     if (!asked.IsOver()) CloseDialog();
//
// A callback takes it along. With a new question, what the same component has asked before is over.
class Question {
public:
    // What the answer does to the screen, and so when nobody wants it any more:
    enum Answer {
        Fills,  // something in the asker: once he is gone
        Leaves, // the screen on which it was asked: once that was closed, be it open again by now
        Opens,  // another screen: once the player looks at another one anyway
    };

    explicit Question(const Component& asker, Answer answer = Fills);

    bool IsOver() const;

private:
    Ref<const Component> _asker;
    std::shared_ptr<const uint64_t> _askedAt; // the step
    std::vector<Ref<Canvas>> _screens;        // that must stay open
    Ref<Canvas> _foremost;
    Answer _answer;
};

}

/*
 * Checks the order in which two state machines enter, update and leave their states. Each state
 * appends to the string told, with "+" for entering, "-" for leaving and a bare name for an
 * update, and Told hands over that record and clears it. Make builds a StateMachine with its
 * states from JSON, while the AStateMachine test keeps plain objects on the stack.
 */
#include "common/States/StateMachine.h"
#include "common/Spare/Parts/AStateMachine.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// Shared by all tests here, so each must drain it through Told or its leftovers would show up in
// the next one.
std::string told;

class Teller : public State {
    DESCRIBED(Teller, State)
public:
    void OnEnter() override { told += "+" + Name() + " "; }
    void OnExit() override { told += "-" + Name() + " "; }
    void OnStateUpdate() override {
        told += Name() + " ";
        // The switch happens in the middle of the state's own update.
        if (next != nullptr) _stateMachine->SetState(next);
    }
    Ref<State> next;
};
// Adds no behaviour, only a type by which GetState and SetState can pick it out.
class Special : public Teller {
    DESCRIBED(Special, Teller)
};
class Unknown : public Teller {
    DESCRIBED(Unknown, Teller)
};
DESCRIBE(Teller) {
    Field<&Self::next>();
}
DESCRIBE(Special) {}
DESCRIBE(Unknown) {}

std::string Told() {
    return std::exchange(told, {});
}

StateMachine* Make(const char* machine) {
    const std::string text =
        std::string(R"({ "name": "Machine", "components": { "StateMachine": )") + machine + R"( },
        "children": [
            { "name": "a", "components": { "Special": { "_stateMachine": "Machine" } } },
            { "name": "b", "components": { "Teller": { "_stateMachine": "Machine" } } },
            { "name": "off", "active": false, "components": { "Unknown": {} } } ] })";
    SceneObject* source = ObjectLoader::ReadTemplate(text, "test");
    StateMachine* made = Instantiate(*source)->GetComponent<StateMachine>();
    // Instantiate makes a copy, so the template is deleted here.
    delete source;
    return made;
}

}

TEST(StateMachine, UpdatesOnlyTheCurrentState) {
    StateMachine* machine = Make(R"({ "_allStates": ["a", "b"], "_initialState": "a" })");
    // The initial state is entered on the first step, not on creation.
    EXPECT_EQ(machine->CurrentState(), nullptr);
    World::Step();
    EXPECT_EQ(Told(), "+a a ");
    machine->GetState<Special>()->next = machine->Owner().FindChild("b")->GetComponent<State>();
    // In the first step a updates and switches to b; b gets its first update in the second step,
    // not in the one that entered it.
    World::Steps(2);
    EXPECT_EQ(Told(), "a -a +b b ");
    // Setting the current state again is not ignored: it is left and entered anew, without waiting
    // for a step.
    machine->SetState(machine->CurrentState());
    EXPECT_EQ(Told(), "-b +b ");
    machine->SetState(nullptr);
    World::Step();
    EXPECT_EQ(Told(), "-b ");
    EXPECT_EQ(machine->CurrentState(), nullptr);
}

TEST(StateMachine, SwitchesByTypeAmongItsActiveStates) {
    StateMachine* machine = Make(R"({ "_findStatesAtCreation": true, "_initialState": "b" })");
    machine->SetState<Teller>(); // a subclass counts
    World::Step();               // and the initial state is not entered any more
    EXPECT_EQ(Told(), "+a a ");
    LogCapture log;
    // The only Unknown sits on an inactive child, so it is not found. The call logs one line and a
    // stays current.
    machine->SetState<Unknown>();
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Lines()[0].text.starts_with("StateMachine cannot find state: "));
    World::Step();
    EXPECT_EQ(Told(), "a ");
}

TEST(AStateMachine, GoesThroughAllStatesOfAType) {
    struct Plain : AState {
        Plain(std::string name, AState* next = nullptr) : name(std::move(name)), next(next) {}
        AState* DefaultNextState() const override { return next; }
        void OnEnter() override { told += "+" + name + " "; }
        void OnExit() override { told += "-" + name + " "; }
        void OnUpdate() override { Exit(); }
        std::string name;
        AState* next;
    };
    struct Other : Plain {
        using Plain::Plain;
    };
    Other end("end");
    Plain a("a", &end), b("b", &end);
    AStateMachine machine({&a, &b}, end);
    // Each listed match is entered in turn, so a is left at once and b remains. The state end is
    // an Other, and thus also a Plain, but it is only the default and not in the list.
    machine.SetState<Plain>();
    EXPECT_EQ(Told(), "+end -end +a -a +b ");
    machine.SetState<Other>(); // not in the list
    // The failed switch changed nothing, so b is still current; its update calls Exit and leads to
    // end.
    machine.OnUpdate();
    EXPECT_EQ(Told(), "-b +end ");
}

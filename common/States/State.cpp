/*
 * Lets content name the StateMachine that a State refers to.
 */
#include "common/States/StateMachine.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(State) {
    Field<&Self::_stateMachine>();
}

}

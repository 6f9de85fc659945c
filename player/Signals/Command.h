#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"

namespace Snorb {

// One step across screens: open a dialog, jump to a page, pay a reward. Screens do not call each other: they make
// the command on the spot, or are given it like a service.
template <class... Values>
class Command {
public:
    virtual ~Command() = default;
    virtual void Execute(Values... values) = 0;
};

template <class Value>
class CommandAsync {
public:
    virtual ~CommandAsync() = default;
    virtual Task<void> Execute(Value value) = 0;
};

// A question that a table can name, such as what a tutorial requires.
class CommandWithBooleanResult : public DataAsset {
    DESCRIBED(CommandWithBooleanResult, DataAsset)
public:
    virtual bool Execute() = 0;
};

// Stands on a button and hands its press to a command. A subclass has only to describe itself:
//   DESCRIBE(OpenShopAction) { Inject(&Self::_command); Operation<&Self::Execute>(); }
template <class CommandType, class... Values>
class BaseAction : public Component {
public:
    void Execute(Values... values) { _command->Execute(values...); }

protected:
    std::shared_ptr<CommandType> _command;
};

}

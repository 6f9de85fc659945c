#pragma once
#include "player/Inventory/CharacterSource.h"
#include "player/Signals/Command.h"

namespace Common {
class BasePopupDialogController;
}

// Ways to the main menu's pages and whole screens. Outside the menu they lead nowhere, and StepAside must not be called.
// Here nothing knows the screens: the ways are walked in app/Menu/NavigationCommands.cpp.
namespace Snorb {

// The shop page only with a connection. The pages' numbers are in MenuPage.
class GoToPageCommand : public Command<int> {
public:
    void Execute(int value) override;
};

class GoToStoreCommand : public Command<> {
public:
    void Execute() override;
};

class GoToPermanentStoreCommand : public Command<> {
public:
    void Execute() override;
};

class GoToSeasonPassCommand : public Command<> {
public:
    static constexpr const char* SeasonPassCanvasObjectName = "SeasonPassModal";
    void Execute() override;
};

class HideSeasonPassCommand : public Command<> {
public:
    void Execute() override;
};

class GoToSeasonPassClawCommand : public Command<> {
public:
    static constexpr const char* SeasonCanvasObjectName = "SeasonCollectionModal";
    void Execute() override;
};

class GoToLastChanceClawCommand : public Command<> {
public:
    static constexpr const char* LastChanceCanvasObjectName = "LastChanceModal";
    void Execute() override;
};

// The feed steps aside and comes back as it was.
class ShowPlayerFeedCommand : public Command<> {
public:
    void Execute() override;
};

class HidePlayerFeedCommand : public Command<> {
public:
    void Execute() override;
};

// Clears the way to the pages, for a Snorbel that flies into the index or a magnet at its claw: all dialogs and the feed
// step aside. The answer brings the player back to them, on the page where he was.
std::function<void()> StepAside();

class GoToCraftingCommand : public Command<> {
public:
    void Execute() override;
};

// Opens the crafting screen over whatever shows, with that Snorbel's cards alone; with all for an empty name.
class OpenCraftingCommand : public Command<std::string_view> {
public:
    void Execute(std::string_view characterName) override;
};

class HideCraftingCommand : public Command<> {
public:
    void Execute() override;
};

// Shows the claw machine whose magnet was just switched on from a dialog, and then returns to that dialog.
class ShowMagnetActivatedCommand : public Command<CharacterSource, BasePopupDialogController*> {
public:
    void Execute(CharacterSource value, BasePopupDialogController* popupDialogController) override;
};

class OpenLinkCommand : public Command<std::string> {
public:
    void Execute(std::string value) override;
};

// ---- Where a mission's button leads. Each takes the source for analytics; the first two need the server.

class GoToPlayerFeedCommand : public Command<std::string_view> {
public:
    void Execute(std::string_view source) override;
};

class GoToPostEditorCommand : public Command<std::string_view> {
public:
    void Execute(std::string_view source) override { Execute(source, {}); }
    void Execute(std::string_view source, std::string wish); // the mission's
};

class OpenLevelMenuCommand : public Command<std::string_view> {
public:
    void Execute(std::string_view source) override;
};

// ---- for buttons: "click": { "call": "GoToPageAction.Execute", "argument": 3 }

class GoToPageAction : public BaseAction<GoToPageCommand, int> {
    DESCRIBED(GoToPageAction, Component)
};

class GoToPermanentStoreAction : public BaseAction<GoToPermanentStoreCommand> {
    DESCRIBED(GoToPermanentStoreAction, Component)
};

class GoToCreatePostAction : public BaseAction<GoToPostEditorCommand, std::string> {
    DESCRIBED(GoToCreatePostAction, Component)
};

class OpenLinkAction : public BaseAction<OpenLinkCommand, std::string> {
    DESCRIBED(OpenLinkAction, Component)
};

}

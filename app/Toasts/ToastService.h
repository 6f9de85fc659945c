/*
 * Puts short messages, daily missions and score gains on screen as toasts. ShowToast has one
 * overload for each of these, and three small commands pass their argument to the matching
 * overload, so code that deals in commands can raise a toast. The service and its commands keep
 * references and own nothing behind them: the overlay template has to outlive the service, and the
 * service has to outlive the commands.
 */
#pragma once
#include "player/Signals/Command.h"

namespace Snorb {

class DailyMission;
struct CollectionScoreEvent;
class ToastOverlay;

// Short notices that slide over the main menu and stop nobody. What happens elsewhere waits until the menu is up.
class ToastService {
public:
    explicit ToastService(const ToastOverlay& overlayTemplate) : _overlayTemplate(overlayTemplate) {}

    void ShowToast(const std::string& message);
    void ShowToast(const DailyMission& dailyMission);
    void ShowToast(const CollectionScoreEvent& collectionScoreEvent);

private:
    ToastOverlay& Overlay();

    // Bound once in the constructor and never reseated, unlike _overlay, which starts out unset.
    const ToastOverlay& _overlayTemplate;
    Ref<ToastOverlay> _overlay;
};

class ShowTextToastCommand : public Command<std::string> {
public:
    explicit ShowTextToastCommand(ToastService& toastService) : _toastService(toastService) {}
    void Execute(std::string value) override { _toastService.ShowToast(value); }

private:
    ToastService& _toastService;
};

class ShowDailyMissionToastCommand : public Command<const DailyMission&> {
public:
    explicit ShowDailyMissionToastCommand(ToastService& toastService) : _toastService(toastService) {}
    void Execute(const DailyMission& value) override { _toastService.ShowToast(value); }

private:
    ToastService& _toastService;
};

class ShowCollectionScoreToastCommand : public Command<const CollectionScoreEvent&> {
public:
    explicit ShowCollectionScoreToastCommand(ToastService& toastService) : _toastService(toastService) {}
    void Execute(const CollectionScoreEvent& value) override { _toastService.ShowToast(value); }

private:
    ToastService& _toastService;
};

}

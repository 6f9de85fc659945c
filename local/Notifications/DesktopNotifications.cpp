/*
 * Keeps reminders in a list that is stored in the profile, and passes on those that fall due.
 * Schedule, CancelAll and OnLateFrame change _pending and set _isChanged, and OnLateFrame then
 * writes the list at most once a frame. A due reminder leaves the list whether or not it is shown.
 * Show has a worker call the desktop, because that call blocks until a child process ends, and
 * raises Shown without waiting for it.
 */
#include "local/Notifications/DesktopNotifications.h"

#include "common/Values/Kept.h"
#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/Tasks/Workers.h"
#include "engine/Time/Clock.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Local {

SETTINGS_SECTION(DeviceNotifications::Permission, notificationPermission, "local.notifications");

namespace {

const Common::Kept<std::vector<LocalNotification>> Reminders{"PENDING_REMINDERS"};

// Without a shell, and without a word where the program or the service is missing.
void RunQuietly(std::vector<std::string> words) {
    // These pointers lead into the strings of words, which must stay unchanged until the process
    // is spawned. The list has to end with a null pointer.
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_WRONLY, 0);
    pid_t process = 0;
    // Waiting collects the child, which would otherwise remain as a zombie.
    if (posix_spawnp(&process, arguments[0], &files, nullptr, arguments.data(), environ) == 0)
        waitpid(process, nullptr, 0);
    posix_spawn_file_actions_destroy(&files);
}

void NotifyDesktop(const std::string& title, const std::string& text) {
    // gdbus parses its parameters as typed values, so the quotes keep a title such as 42 a string.
    const auto quoted = [](std::string_view word) { return Json(word).ToText(); };
    RunQuietly({"gdbus", "call", "--session", "--timeout", "2", "--dest", "org.freedesktop.Notifications",
                "--object-path", "/org/freedesktop/Notifications", "--method",
                "org.freedesktop.Notifications.Notify", quoted(Device::AppName), "0", quoted(""),
                quoted(title), quoted(text), "[]", "{}", "8000"});
}

}

void DesktopNotifications::OnCreated() {
    DeviceNotifications::OnCreated();
    // Reminders from an earlier run. Those that fell due long ago are dropped at the first late
    // frame.
    _pending = Reminders.Get();
}

Task<DeviceNotifications::Permission> DesktopNotifications::RequestPermission() {
    const Ref self = this;
    co_await Delay(100);
    // The object may be gone after the delay; the task still returns the answer.
    if (self != nullptr) _hasPermission = *notificationPermission == Permission::Granted;
    co_return *notificationPermission;
}

void DesktopNotifications::Schedule(LocalNotification notification, const std::string& channelId) {
    // A notification for a channel that was not registered is dropped without a word.
    if (!_channels.contains(channelId)) return;
    _pending.push_back(std::move(notification));
    _isChanged = true;
}

void DesktopNotifications::CancelAll() {
    _pending.clear();
    _isChanged = true;
}

// What fell due while the computer slept is no longer said.
void DesktopNotifications::OnLateFrame() {
    static const TimeSpan LongestDelay = TimeSpan::FromMinutes(1);
    const DateTime now = Clock::UtcNow();
    const auto isDue = [now](const LocalNotification& notification) { return notification.fireTime <= now; };
    // The search starts afresh each time, because erasing invalidates iterators and a listener to
    // Shown may change the list.
    for (auto due = std::ranges::find_if(_pending, isDue); due != _pending.end();
         due = std::ranges::find_if(_pending, isDue)) {
        const LocalNotification notification = std::move(*due);
        _pending.erase(due);
        _isChanged = true;
        // A reminder for 12:00:00 is still shown at 12:00:40, but at 12:02:00 it is only removed.
        const bool isTimely = now - notification.fireTime <= LongestDelay;
        if (isTimely && _hasPermission && !_hasFocus) Show(notification);
    }
    if (std::exchange(_isChanged, false)) Reminders.Set(_pending);
}

void DesktopNotifications::Show(const LocalNotification& notification) const {
    // The worker gets its own copies of the words, as the notification is a local of OnLateFrame
    // and may be gone before the worker runs.
    if (Device::IsOnDesktop())
        RunOnWorker([title = notification.title, text = notification.text] { NotifyDesktop(title, text); });
    Shown(notification);
}

DESCRIBE(DesktopNotifications) {}

}

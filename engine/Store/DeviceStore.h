#pragma once
#include "engine/Tasks/Task.h"

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Small values that outlive the run: whole numbers, floats and texts by key. They are served from memory, so
// that a write is visible at once; the frame loop calls Commit at the end of each frame, which writes all
// changes in one transaction. A killed game therefore finds the state after one of its frames, never half of
// one. A copy of the last good state is kept at each start and clean end.
//
// A few keys are the computer's own (ComputersOwn). All others belong to the account that plays: each account has a
// drawer of them, and one drawer is open. Who reads and writes a key need not know of that.
class DeviceStore {
public:
    // What Open had to put right.
    enum class Mishap {
        None,
        Restored, // it went back to an earlier state
        Lost,     // there was no good one
    };
    struct Failure {
        std::string reason;
        bool isDiskFull = false;
    };

    // Reads the store of the profile's folder. One that is damaged, empty or gone is set aside, and its copy
    // takes its place. False, with nothing touched, if another run has it open or the disk refuses to read it.
    // Without Open all values last as long as the run.
    static bool Open();
    // Writes what changed since the last time; costs nothing if nothing did. False if it could not: the
    // changes then wait for the next call.
    static bool Commit();
    // Commits for good: a mere commit outlasts a kill, but no power cut. For what must be kept before a server is told of
    // it. The disk takes some frames' time, and the game goes on meanwhile.
    static Task<bool> Secure();
    // Commits and lets go of the file.
    static void Close();
    // Why Open or the last Commit failed; none while all is well.
    static const std::optional<Failure>& CurrentFailure();
    // Answers it once.
    static Mishap TakeMishap();

    // The open drawer was empty when the app started: nobody has played here under that account.
    static bool IsNew();
    // Grows with every change.
    static int64_t Changes();

    static bool Has(std::string_view key);
    // Those there are in the open drawer: the key itself, or all that begin like one that ends with *.
    static std::vector<std::string> KeysLike(std::string_view pattern);
    // None also for a value of another kind, which stays.
    static std::optional<int> FindInt(std::string_view key);
    // The value given is the answer when there is none under the key, or one of another kind: that is logged
    // and set aside.
    static int GetInt(std::string_view key, int otherwise = 0);
    // As GetInt, but a number below 0 is damaged, too, and one at the very end of the integers reads as a little less,
    // so that whoever counts on stays within them.
    static int GetCount(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = {});

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);
    // For a value that turned out to be damaged: moves it to "<key>.damaged", so that the new one does not
    // destroy it.
    static void SetAside(std::string_view key);

    // Whose drawer is open; empty for a player who has no account yet.
    static std::string Account();
    static bool HasDrawer(std::string_view account);
    // The player who is here has got this account, or another one in its place: the open drawer is its own from now on.
    static void NameDrawer(std::string_view account);
    // Puts the open drawer away as it is, and takes out that of another account, or an empty one. It is written together
    // with all that changes in this frame. Whoever holds stored values in memory must begin anew: App::BeginAnew.
    static void OpenDrawer(std::string_view account);
    // The account that an emptied computer goes back to at its next start, if that has a drawer here.
    static void SetHome(std::string_view account);

    // Forgets the open drawer, the computer's own keys and all copies, then calls the registered actions, which reset
    // what their owners hold in memory. The drawers of other accounts stay.
    static void DeleteAll();
    static void AddClearAction(std::function<void()> action);
};

// Says which keys belong to the computer, whoever plays on it. It stands beside the code that uses them:
//   static const ComputersOwn own{AUTH_TOKEN_KEY, REFRESH_TOKEN_KEY};
struct ComputersOwn {
    ComputersOwn(std::initializer_list<std::string_view> keys);
};

}

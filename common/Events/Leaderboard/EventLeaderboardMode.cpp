/*
 * Keeps the player's event score on the device and sends the server the difference to its board.
 * Load must succeed first, because it sets the organizer, the record and the definition that the
 * rest reads. Points enter through UpdateEventProgress; PostMissingScore then waits for its turn,
 * reads the board through JoinedBoard and sends the rest through AddToBoard. Both hand the answer
 * to TakeBoard, which marks the player as joined. The object may be gone after a wait, so the
 * coroutines hold a Ref to it and test that before they touch members again.
 */
#include "common/Events/Leaderboard/EventLeaderboardMode.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/Sums.h"
#include "engine/Assets/Assets.h"
#include "engine/Text/Compare.h"

namespace Common {

using namespace EventBoards;

namespace {

// One count for the whole app, so that posts of different events wait for each other too.
AppStatic<std::shared_ptr<int>> postingHolders{[] { return std::make_shared<int>(0); }};

}

// Taking the lock does not wait and does not fail; it only counts. Whoever wants to be alone must
// first wait until IsHeld is false, as PostMissingScore does. Each lock keeps its own share of the
// counter, so the destructor lowers the same number that was raised here.
ScorePostingLock::ScorePostingLock() : _holders(*postingHolders) {
    ++*_holders;
}

ScorePostingLock::~ScorePostingLock() {
    --*_holders;
}

bool ScorePostingLock::IsHeld() {
    return **postingHolders > 0;
}

void EventLeaderboardMode::Note(std::string_view text) const {
    Log::Info(EventLogLine("LeaderboardCollectionEvent",
                           Format("For {0}: {1}", _baseEventOrganizer->EventID(), text)));
}

// ---- the record

bool EventLeaderboardMode::Load(BaseEventOrganizer& organizer, std::string leaderboardEventId,
                                bool autoJoin) {
    // Organizer and id are set before anything is read: the id gives the storage key, and IsToCome
    // compares with the organizer's end.
    _baseEventOrganizer = &organizer;
    _leaderboardEventId = std::move(leaderboardEventId);
    _autoJoin = autoJoin;
    if (const auto stored = GetRunningData(); stored && IsToCome(stored->SaveData))
        DeleteData(_leaderboardEventId);
    _runningData = GetRunningData().value_or(LeaderboardModeRunningData());
    // For a run from day 8 to day 10, a stored record that starts on day 10 or later was deleted
    // above, one that ended on day 8 or earlier is emptied below, and one in between is carried on
    // with its score.
    LeaderboardModeSaveData& record = _runningData.SaveData;
    // It may be of an earlier run.
    if (EventTime::IsRecorded(record.EndTimeUTC) &&
        EventTime::FromRecord(record.EndTimeUTC) <= organizer.StartTime())
        record = {};
    // A result that is paid is not shown again.
    if (record.DidClaimRewardsRemote) record.DidClaimRewardsLocal = true;
    // Only now, since the test above needs the times the record was stored with.
    record.StartTimeUTC = EventTime::ToRecord(organizer.StartTime());
    record.EndTimeUTC = EventTime::ToRecord(organizer.EndTime());
    if (!FindDefinition()) {
        Log::Warning(organizer.EventID() + " could not load leaderboard definition");
        return false;
    }
    // Chosen once and kept in the record, so a player whose level count passes the division during
    // the run stays on his board. It needs the definition found just above.
    if (record.FormattedLeaderboardID.empty()) record.FormattedLeaderboardID = FormattedLeaderboardID();
    return Boards() != nullptr;
}

// The remote one of this id, else the stored one, else the remote default, else the packaged one.
bool EventLeaderboardMode::FindDefinition() {
    // May already hold the stored definition. A remote one replaces it only when its id matches,
    // regardless of case.
    std::optional<LeaderboardModeCollectionEventData>& definition = _runningData.LeaderboardDefinition;
    const auto takeRemote = [&](std::string_view id, std::string_view which) {
        for (const LeaderboardModeCollectionEventData& remote :
             EventManager::Instance()->EventLeaderboardDatas()) {
            if (!EqualsIgnoreCase(remote.EventID, id)) continue;
            definition = remote;
            return Note(Format("Loaded {0} leaderboard definition for {1}", which, _leaderboardEventId));
        }
    };
    takeRemote(_leaderboardEventId, "REMOTE");
    if (!definition) takeRemote(DEFAULT_LEADERBOARD_ID, "REMOTE DEFAULT");
    // A stored definition also ends the search here, so the packaged file is read only when there
    // is neither a stored nor a remote one.
    if (definition) return true;
    if (const std::optional<std::string> packaged = Assets::Text("events/DefaultLeaderboardModeData.json"))
        definition = ParseEventRecord<LeaderboardModeCollectionEventData>(*packaged);
    if (definition) Note("Loaded LOCAL DEFAULT leaderboard definition for " + _leaderboardEventId);
    return definition.has_value();
}

std::string LevelFormattedEventLeaderboardMode::FormattedLeaderboardID() const {
    // With the division at 200, 199 completed levels give the "down" board and 200 give the "up"
    // board. The tag follows the ID without a separator.
    const int levels = ProgressionHandler::Instance()->GetLevelsCompleted("Match3");
    return Format("{0}{1}", Definition().LeaderboardID,
                  levels < LevelDivision ? BELOW_LEVEL_TAG : ABOVE_LEVEL_TAG);
}

std::string EventLeaderboardMode::DataKeyOf(std::string_view leaderboardEventId) {
    // The id "Spring" gives "Spring_SaveData". An empty id gives an empty key instead of a bare
    // "_SaveData" that several events would share.
    return leaderboardEventId.empty() ? "" : Format(FORMATTED_SAVE_KEY, leaderboardEventId);
}

std::optional<LeaderboardModeRunningData> EventLeaderboardMode::GetRunningData() const {
    const std::string text = DeviceStore::GetText(GetDataKey());
    std::optional<LeaderboardModeRunningData> data = LeaderboardModeRunningData::Parse(text);
    // Text that cannot be parsed is set aside before a later Save writes over the key. The caller
    // gets none, just as when nothing was stored.
    if (!data && !text.empty()) DeviceStore::SetAside(GetDataKey());
    return data;
}

std::string EventLeaderboardMode::GetSaveData() const {
    // Reads the device and not _runningData, so a change reaches the server only after Save.
    const std::optional<LeaderboardModeRunningData> stored = GetRunningData();
    return stored ? ToJson(stored->SaveData) : "";
}

void EventLeaderboardMode::UpdateSaveData(std::string_view json) {
    const std::optional<LeaderboardModeSaveData> record = ParseEventRecord<LeaderboardModeSaveData>(json);
    // Text that does not parse, or a record of a later run, changes nothing. Otherwise the
    // server's record replaces the whole local one, score included; the two are not merged.
    if (!record || IsToCome(*record)) return;
    _runningData.SaveData = *record;
    Save();
}

// Of a run after the organizer's.
bool EventLeaderboardMode::IsToCome(const LeaderboardModeSaveData& record) const {
    // A start exactly at this run's end already belongs to the next run.
    return EventTime::IsRecorded(record.StartTimeUTC) &&
           EventTime::FromRecord(record.StartTimeUTC) >= _baseEventOrganizer->EndTime();
}

void EventLeaderboardMode::Save() const {
    DeviceStore::SetText(GetDataKey(), ToJson(_runningData));
}

void EventLeaderboardMode::DeleteData(std::string_view leaderboardEventId) {
    if (!leaderboardEventId.empty()) DeviceStore::Delete(DataKeyOf(leaderboardEventId));
}

std::string EventLeaderboardMode::GetLeaderboardID() const {
    return _runningData.LeaderboardDefinition ? _runningData.GetLeaderboardID() : "name is missing";
}

// ---- prizes

int EventLeaderboardMode::GetRewardTier(int rank) const {
    const LeaderboardPrizeEventStepData* band = GetRankPrizeStep(rank);
    // The tier is the band's index, taken from its address within the definition's own vector.
    // With bands 1 to 1 and 2 to 3, rank 3 gives 1 and rank 4 gives -1.
    return band != nullptr ? int(band - RankBands().data()) : -1;
}

const LeaderboardPrizeEventStepData* EventLeaderboardMode::GetRankPrizeStep(int rank) const {
    for (const LeaderboardPrizeEventStepData& band : RankBands()) {
        // Both ends belong to the band; where bands overlap, the earlier one wins.
        if (band.MinRank <= rank && rank <= band.MaxRank) return &band;
    }
    return nullptr;
}

const EventRewardParameter* EventLeaderboardMode::GetTopPrizeChaseRewardParameter() const {
    // Goes by the order of the bands in the definition, and the first reward marked as chase prize
    // is taken.
    for (const LeaderboardPrizeEventStepData& band : RankBands()) {
        for (const EventRewardParameter& reward : band.StepRewards) {
            if (reward.IsChasePrize) return &reward;
        }
    }
    return nullptr;
}

// ---- the board

const LeaderboardInfo* EventLeaderboardMode::GetUserInfo(std::string_view userId) const {
    return EntryOf(_boardData, userId);
}

Task<EventLeaderboardMode::Board> EventLeaderboardMode::GetBoard(std::string id) {
    Board board = co_await Boards()->GetEventLeaderboardAsync(id, {});
    Log::Info(Format("Finished event leader board fetch, ID='{0}', response='{1}'", id,
                     board ? Format("{0} entries", board->Entries.size()) : ""));
    co_return board;
}

// Until the player has joined, the server tells of the run before.
Task<EventLeaderboardMode::Board> EventLeaderboardMode::JoinedBoard() {
    const Ref<EventLeaderboardMode> self = this;
    const std::string id = GetLeaderboardID();
    Board board;
    const bool hasJoined = IsActivated();
    if (hasJoined) board = co_await GetBoard(id);
    // A joined player whose board did not come ends here. Going on would take the missing answer
    // for a missing place and join him again.
    if (self == nullptr || (hasJoined && !board)) co_return std::nullopt;
    if (OwnEntry(board) == nullptr) {
        // After the end no new place is given, so a player without a row gets none.
        if (_baseEventOrganizer->IsPastEndTime()) co_return std::nullopt;
        board = co_await Join(id);
    }
    if (self == nullptr || !board) co_return std::nullopt;
    TakeBoard(*board);
    co_return board;
}

Task<bool> EventLeaderboardMode::AddToBoard(int points) {
    const Ref<EventLeaderboardMode> self = this;
    if (Boards() == nullptr) co_return false;
    // After the end nobody joins: the server keeps one board, and its prize is due.
    const bool joins = _autoJoin && !_baseEventOrganizer->IsPastEndTime();
    // The points are added to what the server has, so they must be the difference and not the
    // total.
    const Board board = co_await NoneIfUnheard(
        Boards()->UpdateEventLeaderboardAsync(GetLeaderboardID(), points, 0, "", {}, joins));
    if (self == nullptr || !board) co_return false;
    TakeBoard(*board);
    co_return true;
}

Task<bool> EventLeaderboardMode::PostMissingScore() {
    const Ref<EventLeaderboardMode> self = this;
    while (ScorePostingLock::IsHeld()) co_await NextFrame();
    // No wait lies between the loop and this line, so no other coroutine of the same thread can
    // get in between. The lock lasts until the coroutine ends and so covers both the reading and
    // the sending.
    const ScorePostingLock lock;
    if (self == nullptr || Boards() == nullptr) co_return false;
    const Board board = co_await JoinedBoard();
    if (self == nullptr || !board) co_return false;
    const LeaderboardInfo* own = OwnEntry(board);
    // With 120 on the device and 90 on the board, 30 are sent. If an earlier post arrived but its
    // answer was lost, the board read just now already has those points, and they are not sent
    // twice.
    const int missing = GetTotalScore() - (own != nullptr ? own->GetScoreAsNumber() : 0);
    if (own != nullptr && missing <= 0) co_return true;
    // Without a row of his own the player is posted even with 0 points; the lower bound keeps a
    // negative score from being sent.
    co_return co_await AddToBoard(std::max(missing, 0));
}

void EventLeaderboardMode::TakeBoard(FullLeaderboardData board) {
    _boardData = std::move(board);
    // The first board marks the player as joined, and only then are the record and the cloud save
    // written. Later boards just replace the data.
    if (std::exchange(_runningData.SaveData.Activated, true)) return;
    Save();
    Note(" Updating leaderboard ID to " + GetLeaderboardID() +
         " due to leaderboard mode being started. Also joining the event leaderboard.");
    EventManager::SaveEventsToCloud();
}

Task<void> EventLeaderboardMode::Activate() {
    if (IsActivated() || Boards() == nullptr || _baseEventOrganizer->IsPastEndTime()) co_return;
    // Load leaves the record in memory; this puts it on the device, with its board ID, before the
    // server is asked.
    Save();
    if (!co_await PostMissingScore()) Log::Warning("Could not reach leaderboard, so could not active it");
}

Task<void> EventLeaderboardMode::UpdateEventProgress(int delta, bool postToLeaderboard) {
    // The sum stops at the limit instead of wrapping round. It is stored before anything is sent,
    // so a failed post loses nothing: 5 points and then 5 more without a connection go out later
    // as 10.
    _runningData.SaveData.Score = SaturatedSum(GetTotalScore(), delta);
    Save();
    if (postToLeaderboard) co_await PostMissingScore();
}

Task<void> EventLeaderboardMode::Fetch() {
    const Ref<EventLeaderboardMode> self = this;
    const std::string id = _runningData.GetLeaderboardID();
    Log::Info(Format("Trying to fetch leaderboard data for event '{0}' leaderboard ID '{1}'",
                     _baseEventOrganizer->EventID(), id));
    // What was earned without a connection goes first.
    Board board;
    // A successful post has just stored its board through TakeBoard, so no second request is
    // needed. If it fails, a joined player's board is still read, which also serves one who has no
    // row after the end.
    if (co_await PostMissingScore() && self != nullptr)
        board = _boardData;
    else if (self != nullptr && IsActivated())
        board = co_await GetBoard(id);
    if (self == nullptr) co_return;
    // Without an answer the earlier board stays in place and is only marked as stale.
    _isBoardStale = !board;
    if (board) _boardData = std::move(board);
}

bool EventLeaderboardMode::BelongsOnBoard() const {
    // A player who has not joined belongs on the board once he has scored, but only while the
    // event runs.
    return IsActivated() || (_baseEventOrganizer->HasScored() && !_baseEventOrganizer->IsPastEndTime());
}

Task<void> EventLeaderboardMode::PopulateEventAsync() {
    if (!_boardData) co_await UpdateLeaderboardData();
}

Task<void> EventLeaderboardMode::UpdateLeaderboardData() {
    if (Boards() == nullptr) co_return;
    // Until the player has joined, the server tells of the run before.
    if (!BelongsOnBoard()) {
        // The empty board stands for a known state with nobody on it, and it also keeps
        // PopulateEventAsync from asking again. A player who is not signed in keeps what was
        // there, marked as stale.
        if (IsSignedIn()) _boardData.emplace();
        _isBoardStale = !IsSignedIn();
        co_return;
    }
    // Callers that come while a fetch is under way wait for that one instead of starting another.
    if (!_fetch.IsRunning()) _fetch = Fetch();
    co_await _fetch;
}

// ---- screens

BaseEventIcon* EventLeaderboardMode::CreateIcon(IconLocation iconLocation, int preferredIconSlot) const {
    EventDialogFactory* factory = EventDialogFactory::Instance();
    if (factory == nullptr) return nullptr;
    return factory->CreateIcon(Definition().EventIconKey, _baseEventOrganizer->EventID(), iconLocation,
                               preferredIconSlot);
}

void EventLeaderboardMode::ShowDialog(const std::string& key) const {
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->CreateEventDialog(key, _baseEventOrganizer->EventID(), nullptr, false);
}

void EventLeaderboardMode::ShowResults() {
    // The popup's turn may come after this object is gone, so the callback holds a Ref and tests
    // it.
    _baseEventOrganizer->QueuePopup(
        GetRewardClaimDialogKey(),
        [self = Ref(this)] {
            if (self != nullptr) self->ShowResultsDialog();
        },
        true);
}

// Starts the leaderboard tutorial and queues the starting dialog for when it ends. If another
// tutorial is running, or this one cannot run, neither happens.
void EventLeaderboardMode::DoTransition() {
    const auto announce = [self = Ref(this)] {
        // Tested when the tutorial ends, since the player may have signed out or the event gone by
        // then.
        if (self == nullptr || !IsSignedIn()) return;
        self->_baseEventOrganizer->QueuePopup(
            self->GetStartingDialogKey(),
            [self] {
                if (self != nullptr) self->ShowStartingDialog();
            },
            false);
    };
    const char* name = "ActiveCollectionEventLeaderboardModeTutorial";
    TutorialManager* tutorials = TutorialManager::Instance();
    if (tutorials == nullptr || tutorials->IsTutorialRunning() ||
        !tutorials->HasRunnableTutorialWithName(name, TutorialStartType::HOOK, {}, true))
        return;
    // Added before the load, so that the end cannot be missed however soon it comes.
    tutorials->TutorialEndAddListener(announce);
    tutorials->Load(name, true);
}

// No fields are described: what has to last is in _runningData, which Save writes as JSON.
DESCRIBE(EventLeaderboardMode) {}
DESCRIBE(LevelFormattedEventLeaderboardMode) {}

}

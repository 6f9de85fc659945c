#include "common/Events/Leaderboard/EventLeaderboardMode.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/EventStore.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/EndedRecords.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/Sums.h"
#include "engine/Assets/Assets.h"
#include "engine/Text/Compare.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

AppStatic<std::shared_ptr<int>> postingHolders{[] { return std::make_shared<int>(0); }};

ILeaderboardService* Boards() {
    const CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    return cloud != nullptr ? cloud->LeaderboardService() : nullptr;
}

bool IsOnline() {
    const CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    return cloud != nullptr && cloud->OnlineStatus() == CloudServiceHandler::OnlineState::ONLINE;
}

const LeaderboardInfo* EntryOf(const EventLeaderboardMode::Board& board, std::string_view userId) {
    if (!board) return nullptr;
    const auto found = std::ranges::find(board->Entries, userId, &LeaderboardInfo::UserId);
    return found != board->Entries.end() ? &*found : nullptr;
}

// The service answers none to a refusal, but throws where the answer is lost or can't be read.
Task<EventLeaderboardMode::Board> NoneIfUnheard(Task<EventLeaderboardMode::Board> request) {
    try {
        co_return co_await request;
    } catch (const std::exception& error) {
        Log::Warning(Format("The event leaderboard was not heard: {0}", error.what()));
        co_return std::nullopt;
    }
}

Task<EventLeaderboardMode::Board> Roll(std::string id) {
    if (Boards() == nullptr) co_return std::nullopt;
    co_return co_await Boards()->RollEventLeaderboardAsync(id, {});
}

// A place in a cohort. The server gives none while the prize of an earlier one is unclaimed.
Task<EventLeaderboardMode::Board> Join(std::string id) {
    if (EventLeaderboardMode::Board board = co_await Roll(id)) co_return board;
    Log::Warning("Failed to re-roll cohort, trying to claim previous leaderboard reward");
    if (Boards() == nullptr || !co_await NoneIfUnheard(Boards()->ClaimEventLeaderboardAsync(id, {})))
        Log::Warning("Failed to claim previous leaderboard reward");
    co_return co_await Roll(id);
}

}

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
    _baseEventOrganizer = &organizer;
    _leaderboardEventId = std::move(leaderboardEventId);
    _autoJoin = autoJoin;
    if (const auto stored = GetRunningData(); stored && IsToCome(stored->SaveData))
        DeleteData(_leaderboardEventId);
    if (!DeviceStore::Has(GetDataKey())) EndedRecords::TakeBack(GetDataKey(), EventTime::Now());
    _runningData = GetRunningData().value_or(LeaderboardModeRunningData());
    LeaderboardModeSaveData& record = _runningData.SaveData;
    // Another computer may have left it behind in an earlier run.
    if (EventTime::IsRecorded(record.EndTimeUTC) &&
        EventTime::FromRecord(record.EndTimeUTC) <= organizer.StartTime())
        record = {};
    record.StartTimeUTC = EventTime::ToRecord(organizer.StartTime());
    record.EndTimeUTC = EventTime::ToRecord(organizer.EndTime());
    if (!FindDefinition()) {
        Log::Warning(organizer.EventID() + " could not load leaderboard definition");
        return false;
    }
    if (record.FormattedLeaderboardID.empty()) record.FormattedLeaderboardID = FormattedLeaderboardID();
    return Boards() != nullptr;
}

// The remote one of this id, else the stored one, else the remote default, else the packaged one.
bool EventLeaderboardMode::FindDefinition() {
    std::optional<LeaderboardModeCollectionEventData>& definition = _runningData.LeaderboardDefinition;
    const auto takeRemote = [&](std::string_view id, std::string_view which) {
        if (EventManager::Instance() == nullptr) return;
        for (const LeaderboardModeCollectionEventData& remote :
             EventManager::Instance()->EventLeaderboardDatas()) {
            if (!EqualsIgnoreCase(remote.EventID, id)) continue;
            definition = remote;
            return Note(Format("Loaded {0} leaderboard definition for {1}", which, _leaderboardEventId));
        }
    };
    takeRemote(_leaderboardEventId, "REMOTE");
    if (!definition) takeRemote(DEFAULT_LEADERBOARD_ID, "REMOTE DEFAULT");
    if (definition) return true;
    if (const std::optional<std::string> packaged = Assets::Text("events/DefaultLeaderboardModeData.json"))
        definition = ParseEventRecord<LeaderboardModeCollectionEventData>(*packaged);
    if (definition) Note("Loaded LOCAL DEFAULT leaderboard definition for " + _leaderboardEventId);
    return definition.has_value();
}

std::string LevelFormattedEventLeaderboardMode::FormattedLeaderboardID() const {
    const int levels =
        ProgressionHandler::Exists() ? ProgressionHandler::Instance()->GetLevelsCompleted("Match3") : 0;
    return Format("{0}{1}", Definition().LeaderboardID,
                  levels < LevelDivision ? BELOW_LEVEL_TAG : ABOVE_LEVEL_TAG);
}

std::string EventLeaderboardMode::DataKeyOf(std::string_view leaderboardEventId) {
    return leaderboardEventId.empty() ? "" : Format(FORMATTED_SAVE_KEY, leaderboardEventId);
}

std::optional<LeaderboardModeRunningData> EventLeaderboardMode::GetRunningData() const {
    const std::string text = DeviceStore::GetText(GetDataKey());
    std::optional<LeaderboardModeRunningData> data = LeaderboardModeRunningData::Parse(text);
    if (!data && !text.empty()) DeviceStore::SetAside(GetDataKey());
    return data;
}

std::string EventLeaderboardMode::GetSaveData() const {
    const std::optional<LeaderboardModeRunningData> stored = GetRunningData();
    return stored ? ToJson(stored->SaveData) : "";
}

void EventLeaderboardMode::UpdateSaveData(std::string_view json) {
    const std::optional<LeaderboardModeSaveData> record = ParseEventRecord<LeaderboardModeSaveData>(json);
    if (!record || IsToCome(*record)) return;
    _runningData.SaveData = *record;
    Save();
}

// Of a run after the organizer's: a clock was ahead when it began, or is behind now.
bool EventLeaderboardMode::IsToCome(const LeaderboardModeSaveData& record) const {
    return EventTime::IsRecorded(record.StartTimeUTC) && record.Run().from >= _baseEventOrganizer->EndTime();
}

void EventLeaderboardMode::Save() const {
    SaveEventRecord(GetDataKey(), _runningData);
}

void EventLeaderboardMode::DeleteData(std::string_view leaderboardEventId) {
    if (leaderboardEventId.empty()) return;
    const std::string key = DataKeyOf(leaderboardEventId);
    const auto stored = LeaderboardModeRunningData::Parse(DeviceStore::GetText(key));
    EndedRecords::PutAway(key, {key, key + AskedSuffix},
                          stored ? stored->SaveData.Run() : EndedRecords::Span(), EventTime::Now());
}

std::string EventLeaderboardMode::GetLeaderboardID() const {
    return _runningData.LeaderboardDefinition ? _runningData.GetLeaderboardID() : "name is missing";
}

// ---- prizes

int EventLeaderboardMode::GetRewardTier(int rank) const {
    const LeaderboardPrizeEventStepData* band = GetRankPrizeStep(rank);
    return band != nullptr ? int(band - RankBands().data()) : -1;
}

const LeaderboardPrizeEventStepData* EventLeaderboardMode::GetRankPrizeStep(int rank) const {
    for (const LeaderboardPrizeEventStepData& band : RankBands()) {
        if (band.MinRank <= rank && rank <= band.MaxRank) return &band;
    }
    return nullptr;
}

const EventRewardParameter* EventLeaderboardMode::GetTopPrizeChaseRewardParameter() const {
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

const LeaderboardInfo* EventLeaderboardMode::OwnEntry(const Board& board) {
    CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    return cloud != nullptr ? EntryOf(board, cloud->GetUserId()) : nullptr;
}

Task<EventLeaderboardMode::Board> EventLeaderboardMode::GetBoard(std::string id) {
    Board board = co_await Boards()->GetEventLeaderboardAsync(id, {});
    Log::Info(Format("Finished event leader board fetch, ID='{0}', response='{1}'", id,
                     board ? Format("{0} entries", board->Entries.size()) : ""));
    co_return board;
}

// Until the player has joined, the server would tell of the run before.
Task<EventLeaderboardMode::Board> EventLeaderboardMode::JoinedBoard() {
    const Ref<EventLeaderboardMode> self = this;
    const std::string id = GetLeaderboardID();
    Board board;
    if (IsActivated()) board = co_await GetBoard(id);
    if (self == nullptr || (IsActivated() && !board)) co_return std::nullopt;
    if (OwnEntry(board) == nullptr) board = co_await Join(id);
    if (self == nullptr || !board) co_return std::nullopt;
    TakeBoard(*board);
    co_return board;
}

Task<bool> EventLeaderboardMode::AddToBoard(int points) {
    const Ref<EventLeaderboardMode> self = this;
    if (Boards() == nullptr) co_return false;
    const Board board = co_await NoneIfUnheard(
        Boards()->UpdateEventLeaderboardAsync(GetLeaderboardID(), points, 0, "", {}, _autoJoin));
    if (self == nullptr || !board) co_return false;
    TakeBoard(*board);
    co_return true;
}

Task<bool> EventLeaderboardMode::PostMissingScore() {
    const Ref<EventLeaderboardMode> self = this;
    while (ScorePostingLock::IsHeld()) co_await NextFrame();
    const ScorePostingLock lock;
    if (self == nullptr || Boards() == nullptr) co_return false;
    const Board board = co_await JoinedBoard();
    if (self == nullptr || !board) co_return false;
    const LeaderboardInfo* own = OwnEntry(board);
    const int missing = GetTotalScore() - (own != nullptr ? own->GetScoreAsNumber() : 0);
    if (own != nullptr && missing <= 0) co_return true;
    co_return co_await AddToBoard(std::max(missing, 0));
}

void EventLeaderboardMode::TakeBoard(FullLeaderboardData board) {
    _boardData = std::move(board);
    if (std::exchange(_runningData.SaveData.Activated, true)) return;
    Save();
    Note(" Updating leaderboard ID to " + GetLeaderboardID() +
         " due to leaderboard mode being started. Also joining the event leaderboard.");
    EventManager::SaveEventsToCloud();
}

Task<void> EventLeaderboardMode::Activate() {
    if (IsActivated() || Boards() == nullptr) co_return;
    Save();
    if (!co_await PostMissingScore()) Log::Warning("Could not reach leaderboard, so could not active it");
}

Task<void> EventLeaderboardMode::UpdateEventProgress(int delta, bool postToLeaderboard) {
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
    if (co_await PostMissingScore() && self != nullptr)
        board = _boardData;
    else if (self != nullptr && IsActivated())
        board = co_await GetBoard(id);
    if (self == nullptr) co_return;
    _isBoardStale = !board;
    if (board) _boardData = std::move(board);
    _didInitialSetUp = true;
}

bool EventLeaderboardMode::BelongsOnBoard() const {
    return IsActivated() || _baseEventOrganizer->HasScored();
}

Task<void> EventLeaderboardMode::SendWhatIsMissing() {
    const LeaderboardInfo* own = OwnEntry(_boardData);
    if (!BelongsOnBoard() || Boards() == nullptr || !IsOnline()) co_return;
    if (own == nullptr || own->GetScoreAsNumber() < GetTotalScore()) co_await UpdateLeaderboardData();
}

Task<void> EventLeaderboardMode::PopulateEventAsync() {
    if (!_didInitialSetUp) co_await UpdateLeaderboardData();
}

Task<void> EventLeaderboardMode::UpdateLeaderboardData() {
    if (Boards() == nullptr) co_return;
    // Until the player has joined, the server would tell of the run before.
    if (!BelongsOnBoard()) {
        if (IsOnline()) _boardData.emplace();
        co_return;
    }
    if (!_fetch.IsRunning()) _fetch = Fetch();
    co_await _fetch;
}

// ---- the end

bool EventLeaderboardMode::CanShowResults() {
    if (PopupManager::Instance() != nullptr && PopupManager::Instance()->IsPopupOpen()) return false;
    CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    if (cloud == nullptr) return true;
    if (_connectionCheck.IsRunning()) return false;
    if (Clock::RealSeconds() < _nextConnectionCheck) return IsOnline();
    _nextConnectionCheck = Clock::RealSeconds() + SecondsBetweenTries;
    _connectionCheck = cloud->RunConnectionCheckAsync(false, this, {}, {}, {}, true);
    return !_connectionCheck.IsRunning() && IsOnline();
}

// None while the server can't be heard; a board without the player when it has nothing for him.
Task<std::optional<FullLeaderboardData>> EventLeaderboardMode::AskForFinalBoard() {
    const std::string id = _runningData.GetLeaderboardID();
    if (!IsActivated()) co_return FullLeaderboardData();
    // A claim is refused, too, when the answer to an earlier one of this computer was lost. The board still tells the
    // rank. Any other refusal means that the prize was paid on another computer.
    const bool hasAskedBefore = DeviceStore::Has(AskedKey());
    DeviceStore::SetInt(AskedKey(), 1);
    DeviceStore::Commit();
    Board board = co_await Boards()->ClaimEventLeaderboardAsync(id, {});
    if (board || Boards() == nullptr) co_return board;
    if (co_await Boards()->CanClaimEventLeaderboardAsync(id, {}) || Boards() == nullptr)
        co_return std::nullopt;
    if (!hasAskedBefore) co_return FullLeaderboardData();
    co_return co_await Boards()->GetEventLeaderboardAsync(id, {});
}

Task<void> EventLeaderboardMode::ClaimRewards(std::string source, std::string subsource,
                                              std::function<void()> onComplete) {
    if (_doingClaim || Clock::RealSeconds() < _nextClaim) co_return;
    if (_runningData.SaveData.DidClaimRewardsRemote || Boards() == nullptr) co_return onComplete();

    Note("Claiming Rewards!");
    const Ref<EventLeaderboardMode> self = this;
    _doingClaim = true;
    const Board board = co_await NoneIfUnheard(AskForFinalBoard());
    if (self == nullptr) co_return;
    _doingClaim = false;
    if (!board) {
        _nextClaim = Clock::RealSeconds() + SecondsBetweenTries;
        co_return;
    }
    const LeaderboardInfo* own = OwnEntry(board);
    if (own != nullptr && own->GetRankAsNumber() >= 1)
        PayRank(own->GetRankAsNumber(), *board, source, subsource);
    onComplete();
}

Task<void> EventLeaderboardMode::PayRank(int rank, FullLeaderboardData board, std::string source,
                                         std::string subsource) {
    _runningData.SaveData.DidClaimRewardsRemote = true;
    Save();
    if (AnalyticsManager* analytics = AnalyticsManager::Instance()) {
        analytics->SendLeaderboardEventComplete(
            _baseEventOrganizer->EventID(),
            Format("cohorts{0}_max{1}_tier{2}", board.CohortSize, board.MaxCohortSize, GetRewardTier(rank)),
            ToText(rank));
    }
    const LeaderboardPrizeEventStepData* band = GetRankPrizeStep(rank);
    if (band == nullptr) co_return;
    if (band->ChestType != ChestRewardType::None) {
        _baseEventOrganizer->RewardPresentationType = EventRewardPresentationType::DIALOG_CHEST;
        _baseEventOrganizer->RewardChestType = band->ChestType;
    }
    _baseEventOrganizer->AddRewardsForPresentation(band->StepRewards);
    {
        const Receipt receipt(Format("EventRank_{0}_{1}", _baseEventOrganizer->EventID(),
                                     _baseEventOrganizer->StartTime().UnixSeconds()));
        for (const EventRewardParameter& reward : band->StepRewards)
            GiveReward::Give(
                reward, reward.EventReward == EventRewardType::IdleSkin ? "eventLeaderboardReward" : source,
                subsource, "");
    }
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        co_await cloud->SaveDataByRewardType(band->StepRewards, true, false, true);
}

void EventLeaderboardMode::AcceptRewards() {
    _runningData.SaveData.DidClaimRewardsLocal = true;
    Save();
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
    _baseEventOrganizer->QueuePopup(
        GetRewardClaimDialogKey(),
        [self = Ref(this)] {
            if (self != nullptr) self->ShowResultsDialog();
        },
        true);
}

void EventLeaderboardMode::DoTransition() {
    const auto announce = [self = Ref(this)] {
        if (self == nullptr || !IsOnline()) return;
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
        return announce();
    tutorials->TutorialEndAddListener(announce);
    tutorials->Load(name, true);
}

DESCRIBE(EventLeaderboardMode) {}
DESCRIBE(LevelFormattedEventLeaderboardMode) {}

}

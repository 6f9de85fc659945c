/*
 * Offers a player without moves the chance to go on, for coins, for free or through a bought
 * offer. OnEnter picks the price and the dialog, unless moves are already due, and OpenDialog ties
 * the buttons to the methods below. Each way of going on ends in DoContinue, which reads
 * _numMovesToAdd, so that must be set before. Declining ends in OnEndGame, where the loss is
 * reported. The dialog outlives a visit to the shop, and its presence tells OnEnter that the
 * player is coming back.
 */
#include "match3/EndGame/States/ShowContinueDialogEndGameState.h"

#include "common/Events/SeasonPass/SeasonPassSideDialogs.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/PaidMoves.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "common/Rewards/LivesReward.h"
#include "common/Sound/SoundManager.h"
#include "common/States/StateMachine.h"
#include "common/Transitions/ScreenFader.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Continue/ContinueDialog_ConfigurableOffers.h"
#include "match3/Continue/OfferItems.h"
#include "match3/EndGame/States/ShowShopEndGameState.h"
#include "match3/EndGame/States/ShowTryAgainDialogEndGameState.h"
#include "match3/GameMode/BoostManager.h"
#include "match3/GameMode/Match3AnalyticsManager.h"
#include "match3/GameMode/Match3RemoteConfig.h"

namespace Match3 {

static const Kept<int> FreeContinues{ShowContinueDialogEndGameState::FreeContinuesKey, MergeRule::Higher};

// With a limit of 2, stored counts of 0 and 1 still grant a free continue and 2 does not. Without
// a configuration there is none.
bool ShowContinueDialogEndGameState::IsFreeContinueDue() {
    const Match3RemoteConfig* remote = Match3RemoteConfig::Instance();
    const Match3Config* config = remote != nullptr ? remote->Config() : nullptr;
    return config != nullptr && FreeContinues.Get() < config->num_free_coin_offers;
}

void ShowContinueDialogEndGameState::OnEnter() {
    GameModeBase& mode = *GameModeBase::Instance();
    mode.SendLevelContinueDialogShownAnalytics();
    // Comes before any choice of price or dialog: the continue is already granted, and nothing is
    // charged.
    if (RedeemFreeContinue) return DoContinue(false);
    if (GoOnWithPaidMoves()) return;

    // Without a list of steps there is one, at the price of a refill.
    if (_continueDatas.empty())
        _continueDatas.push_back({.Cost = ProgressionHandler::Settings().RefillLivesCost});
    const int lastStep = int(_continueDatas.size()) - 1;
    const int carouselStep = std::min(lastStep, mode.IAPRetryCount);
    // RetryCount covers both kinds of retry, so those through offers are taken off to get the step
    // for coins. With four steps, 3 retries and 1 of them through an offer, carouselStep is 1 and
    // coinStep is 2; after 9 retries coinStep stays at 3, the last. RetryCount must not be below
    // carouselStep, or the index would be negative.
    const int coinStep = std::min(lastStep, mode.RetryCount - carouselStep);
    _continueData = _continueDatas[size_t(coinStep)];
    _isFreeContinueFromOffer = IsFreeContinueDue();

    // Only the game's own dialog can give it away.
    const auto tracks =
        _isFreeContinueFromOffer ? std::nullopt : ContinueTracks::Find(coinStep, carouselStep);
    if (_dialog == nullptr) { // else he is back from the shop, and the price stands
        _continueCost = tracks ? PriceOf(tracks->top) : _continueData.Cost;
        _numMovesToAdd = tracks ? tracks->top.MovesOffered : MOVES_TO_RESTORE;
    }
    // The shop gets the price on each visit, so that it matches what the dialog asks.
    if (auto* shop = _stateMachine->GetState<ShowShopEndGameState>())
        shop->CurrentContinueCost = _continueCost;
    OpenDialog(tracks ? *_dialogTemplate : *_backupDialogTemplate, coinStep, carouselStep);
    if (!_isFreeContinueFromOffer) return;
    // The free continue is counted only through this callback, which is handed to the tutorial.
    const auto count = [] { FreeContinues.Add(1); };
    _dialog->RunTutorial("FreeCoinsForExtraMoves", {}, count, true);
}

bool ShowContinueDialogEndGameState::GoOnWithPaidMoves() {
    const int paid = PaidMoves::Take();
    if (paid == 0) return false;
    // Replaces the amount of any earlier offer before DoContinue adds it.
    _numMovesToAdd = paid;
    DoContinue(true); // they were an offer's, and coins cost no more after one
    return true;
}

// The dialog belongs to the end game and goes with it, so its actions may name this state.
void ShowContinueDialogEndGameState::OpenDialog(const ContinueDialog& blueprint, int coinStep,
                                                int carouselStep) {
    // Darkening, price and number of moves are set up once. On a return from the shop the
    // blueprint is ignored and the existing dialog opens again, with fresh callbacks and steps.
    if (_dialog == nullptr) {
        _endGameManager->ShowDarkenScreen(true);
        _dialog = Instantiate(blueprint, &_endGameManager->Owner());
        const BoardView& view = Board::Instance()->GetBoardView();
        _dialog->Init(view.GetTopCamera(), view.GetUISortingLayer());
        _dialog->SetContinueCost(_continueCost);
        _dialog->SetMovesToAddText(_numMovesToAdd);
        SoundManager::TryPlayIfSet(_dialogSFX);
    }
    _dialog->OpenDialog({.onContinue = std::bind_front(&Self::OnContinue, this),
                         .onCancel = std::bind_front(&Self::OnEndGame, this),
                         .onOpenShop = std::bind_front(&Self::GoToShop, this),
                         .onIAPAddMoves = std::bind_front(&Self::DoContinue, this),
                         .onPurchaseOffer = std::bind_front(&Self::OnPurchaseOffer, this),
                         .attemptTrackA = coinStep,
                         .attemptTrackB = carouselStep});
}

// ---- what the player decides

void ShowContinueDialogEndGameState::OnContinue() {
    // A free continue skips both the check and the payment. Otherwise a price of 900 sends a
    // player with 899 coins to the shop, while exactly 900 is enough.
    if (!_isFreeContinueFromOffer) {
        ProgressionHandler& player = *ProgressionHandler::Instance();
        if (player.GetNumCoins() < _continueCost) return GoToShop();
        player.SpendCoins("level_continue", _continueCost, "gameplay");
    }
    DoContinue(false);
}

void ShowContinueDialogEndGameState::OnEndGame() {
    // The loss is reported only now, because until this choice the level could still have gone on.
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance())
        analytics->SendLevelAttempt(Match3AnalyticsManager::AttemptOutcomeType::LOSS);
    GameModeBase::Instance()->SendLevelLostAnalytics();
    // Lost for good.
    ProgressionHandler::Instance()->CacheWinStreaks();
    _dialog->DestroyDialog(false);
    _stateMachine->SetState<ShowTryAgainDialogEndGameState>();
}

void ShowContinueDialogEndGameState::GoToShop() {
    auto* shop = _stateMachine->GetState<ShowShopEndGameState>();
    // Checked before the dialog closes, so that without a shop the player keeps the dialog.
    if (shop == nullptr) return;
    _dialog->CloseDialog();
    // When the shop is left, this state is entered again and finds its dialog still there.
    shop->PreviousState = this;
    shop->AddMovesCallback = [self = Ref(this)] {
        // Moves bought in the shop continue the level directly, without a way back through the
        // dialog. The check covers a state or dialog that has gone by then.
        if (self != nullptr && self->_dialog != nullptr) self->DoContinue(false);
    };
    _stateMachine->SetState(shop);
}

void ShowContinueDialogEndGameState::OnPurchaseOffer(const Offer& offer, bool isCarouselOffer) {
    // The offer's own number of moves takes the place of the one the dialog was opened with.
    _numMovesToAdd = offer.MovesOffered;
    purchasedOfferId = offer.OfferId;
    if (offer.PurchaseType != Offer::CurrencyType::IAP) DistributeAdditionalRewards(offer);
    GameModeMatch3::Instance()->SetUpPowerupBar(); // the level opens it when it goes on
    DoContinue(isCarouselOffer);
}

// ---- going on

void ShowContinueDialogEndGameState::DoContinue(bool isCarousel) {
    // Runs from the dialog, from the shop or straight from OnEnter, so it can't assume that any
    // dialog is open. Moves and boosters are in place before ResumeGame, so that the level resumes
    // with them.
    ScreenFader::Dissolve();
    GameModeBase& mode = *GameModeBase::Instance();
    // Nothing stays open over the board.
    if (PremiumPassUnlockDialog* pass = PremiumPassUnlockDialog::Instance()) pass->HideDialog();
    // The shop is the current state when the moves were bought there; otherwise the cast gives
    // null and nothing needs closing.
    if (auto* shop = As<ShowShopEndGameState>(_stateMachine->CurrentState())) shop->CloseShop();
    SoundManager::TryPlayIfSet(_continueSFX);
    mode.PlayMusic();
    mode.AddMovesRemaining(_numMovesToAdd);
    PrepareBoostersToSpawn();
    if (WinStreakManager* streak = WinStreakManager::Instance()) streak->NotifyGameContinued();
    mode.ResumeGame(isCarousel);
    mode.SendLevelContinuedAnalytics(purchasedOfferId);
    // Stays last, since the steps before it still use this state's members.
    _endGameManager->Hide(); // with this state and its dialog
}

void ShowContinueDialogEndGameState::PrepareBoostersToSpawn() const {
    if (BoostManager::Instance() == nullptr) return;
    using Stats = Common::StatDescriptions;
    // Nothing is placed on the board here. Each entry only raises the level's counter for its
    // NumKey: an Amount of 2 adds 2 to it.
    for (const ContinueBoosterInfo& boost : _continueData.BoostersToSpawn) {
        InGameStats::Instance()->StatsCache().Increment(Stats::Numbered(Stats::NUM_BOOST, boost.NumKey),
                                                        boost.Amount);
    }
}

void ShowContinueDialogEndGameState::DistributeAdditionalRewards(const Offer& offer) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    for (const std::shared_ptr<Reward>& reward : offer.AdditionalRewards) {
        // Lives are tested first because they are rewards too and would otherwise go through
        // Purchase, without the maximum that applies here. Empty entries are passed over.
        if (const auto* lives = As<LivesReward>(reward.get())) {
            player.AddLivesWithMaximum(lives->Quantity, "level_continue");
        } else if (reward != nullptr) {
            reward->Purchase("gameplay", "level_continue", "", 0, "", "");
        }
    }
}

DESCRIBE(ShowContinueDialogEndGameState) {
    Field<&Self::_dialogTemplate>();
    Field<&Self::_backupDialogTemplate>();
    Field<&Self::_dialogSFX>();
    Field<&Self::_continueSFX>();
    Field<&Self::_continueDatas>();
}

}

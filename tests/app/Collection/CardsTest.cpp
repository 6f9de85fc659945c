/*
 * Puts the collection's cards one after another on a canvas of their own and checks what a player
 * would see and could tap. The fixture enters the menu with 20, the level the sticker test reckons
 * with, and its helper clears the canvas before it instantiates the next template, so a path such
 * as Table/Buy means the card made last. The test of the filmed character does without that canvas
 * and builds its studio from small JSON assets.
 */
#include "app/Collection/Cards/BackgroundCollectionCard.h"
#include "app/Collection/Cards/SingleSnorbelView.h"
#include "app/Collection/Cards/SnorbCollectionCard.h"
#include "app/Collection/Cards/SnorbRenderTextureManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Journeys/Sight.h"
#include "engine/UI/Canvas.h"
#include "player/Collection/ItemServices.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

class Cards : public GameFixture {
protected:
    Cards() {
        EnterMenu(game, 20);
        SceneObject::Create("Table")->AddComponent<Canvas>()->SetSortingOrder(950);
    }
    template <class T>
    static T& Make(const char* path) {
        // The card from the call before goes here, so a test must not use an older reference once
        // it has made the next card.
        World::FindObject("Table")->DestroyChildren();
        return *Instantiate(*Assets::Template<T>(path), World::FindObject("Table"));
    }
    const Sprite* pim = Assets::Load<Sprite>("Snorbels/Pim");
};

TEST_F(Cards, ASnorbelStandsOnTheStandOfItsSizeAndReturnsToItsIdle) {
    SingleSnorbelView& view = Make<SingleSnorbelView>("Collection/Snorbel");
    view.SetSprite(pim, PlacementType::CharacterLarge);
    EXPECT_TRUE(game.Sees("Stands/Large") && !game.Sees("Stands/Small"));
    view.SetIdleAnimation(3);
    view.PlayRandomReaction();
    // The reaction needs time to run out. What follows must be the idle set before it, so 3 gives
    // Idle3.
    game.Steps(150);
    EXPECT_EQ(view.GetComponent<Animator>()->StateName(), "Idle3");
    std::set<std::string> idles;
    // The draws are random, so the check asks for more than one name among twenty and not for a
    // particular one.
    for (int i = 0; i < 20; i++) {
        view.PlayRandomIdle();
        idles.emplace(view.GetComponent<Animator>()->StateName());
    }
    EXPECT_GT(idles.size(), 1u);
    // The same view is used again, so the large stand from before has to be put away and not just
    // left unchosen.
    view.SetSprite(pim, PlacementType::Sticker);
    EXPECT_FALSE(game.Sees("Stands/Large") || game.Sees("Stands/Small"));
}

TEST_F(Cards, APlacedCardIsNotSelectedUnlessItIsForced) {
    SnorbCollectionCard& card = Make<SnorbCollectionCard>("Collection/StripCard");
    card.Initialize("snorb-pim-3-m", pim);
    EXPECT_TRUE(card.ContainsCharacter("Pim") && game.Sees("Size/Medium"));
    card.SetPlaced(true);
    card.SetSelected(true);
    game.Steps(2);
    EXPECT_EQ(card.State(), CardState::Placed);
    // Forcing wins over the placed state that has just withstood a plain selection.
    card.SetForcedSelected(true);
    EXPECT_TRUE(game.Sees("Table/Selected") && !game.Sees("Table/Placed"));
}

TEST_F(Cards, AStickerIsOwnedLockedOrForSale) {
    std::set<std::string> kinds;
    for (const StickerData& sticker : Service<StickerDataService>().GetFullSpriteList()) {
        // The expectation below knows nothing of season rewards, so they are left out.
        if (sticker.InSeasonRewards()) continue;
        SnorbCollectionCard& card = Make<SnorbCollectionCard>("Collection/StickerCard");
        card.Initialize(sticker.SpritePath, pim, true);
        // With LevelUnlock 21 a sticker is locked whatever it costs. At 20 and off the reward road
        // it is owned if it costs 0 or is an area reward, and otherwise for sale.
        const bool isReached = sticker.LevelUnlock <= 20 && !sticker.InRewardRoad();
        const bool isGiven = isReached && (sticker.InAreaRewards() || sticker.SnorbbuckCost == 0);
        const std::string seen = game.Sees("Table/Lock")  ? "locked"
                                 : game.Sees("Table/Buy") ? "for sale"
                                                          : "owned";
        EXPECT_EQ(seen, !isReached ? "locked" : isGiven ? "owned" : "for sale") << sticker.SpritePath;
        EXPECT_EQ(card.Owned(), isGiven) << sticker.SpritePath;
        kinds.insert(seen);
    }
    // Without this the loop could pass on data in which one of the three kinds does not occur.
    EXPECT_EQ(kinds.size(), 3u);
}

TEST_F(Cards, ABackgroundCanBeBoughtOnceThereIsCashForIt) {
    const auto& all = Service<BackgroundDataService>().GetFullSpriteList();
    const auto offer = std::ranges::find_if(
        all, [](const ItemData& item) { return item.InStore() && item.SnorbbuckCost > 0; });
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // The level is met first, so that cash is the one thing still lacking when the button refuses.
    player.SetLevelsCompleted("Match3", offer->LevelUnlock);
    player.SpendGreenCash(player.GetNumGreenCash(), "", "", "", false);
    Make<BackgroundCollectionCard>("Collection/BackgroundCard").Initialize(offer->SpritePath, pim, {}, {});
    game.Steps(1);
    EXPECT_FALSE(game.CanTap("Table/Buy"));
    // Exactly the price has to be enough, and the card must notice it without being initialized
    // again.
    player.AddGreenCash(offer->SnorbbuckCost, "", "", false);
    EXPECT_TRUE(game.CanTap("Table/Buy"));
}

TEST_F(Cards, ACharacterIsFilmedOnce) {
    Assets::AddFile("templates/Eye.json", R"({ "name": "Eye", "components": { "Camera": {} } })");
    Assets::AddFile(
        "tables/Cast.json",
        R"({ "CharacterLibrary": [{ "CharacterName": "Pim", "SceneObject": "template:Collection/Snorbel" }] })");
    Assets::AddFile("templates/Studio.json",
                    R"({ "name": "Studio", "components": { "SnorbRenderTextureManager": {
        "animatedCharactersLibraryDataAsset": "Cast", "_cameraTemplate": "template:Eye" } } })");
    SnorbRenderTextureManager& studio = *Instantiate(*Assets::Template<SnorbRenderTextureManager>("Studio"));
    const RenderTexture* texture = studio.GetTextureOfCharacter("Pim");
    EXPECT_TRUE(texture != nullptr && texture == studio.GetTextureOfCharacter("Pim"));
    EXPECT_EQ(studio.GetTextureOfCharacter("Nobody"), nullptr);
    // Two requests for Pim and one for a stranger leave a single child: neither the repeat nor the
    // failed lookup may add another.
    EXPECT_EQ(studio.Owner().Children().size(), 1u);
}

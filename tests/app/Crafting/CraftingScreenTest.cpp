/*
 * Plays the crafting machine by drags, taps and raw touches, and compares the cards in the strip
 * with the state of the service and the copies owned. The fixture opens the screen after handing
 * out snorbels, and lays a free card on a target by bringing it to the front of the strip first. A
 * card goes from the strip to a slot and may come back, and copies are used up by a craft that is
 * carried through. Many checks depend on the steps between the moves, as layout, holding and
 * animation take frames.
 */
#include "app/Collection/Dragging/DragParts.h"
#include "app/Collection/Dragging/DraggableItem.h"
#include "app/Crafting/CraftingCharacterCollection.h"
#include "engine/Journeys/Sight.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "player/Crafting/CraftingService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

class CraftingScreen : public GameFixture {
protected:
    void Open(const std::string& gifts) {
        EnterMenu(game);
        Play(gifts + "\ntap Tabs/Crafting\ntap CraftingPage/Craft\nsteps 2");
    }
    static CraftingCharacterCollection& Strip() { return *World::Find<CraftingCharacterCollection>(); }
    // The first card of that Snorbel and size that is still free.
    void Lay(std::string_view name, PlacementType size, const char* target) {
        // The filter is still on when this returns, so a test that needs the whole strip has to
        // clear it.
        Strip().FilterCardsByCharacter(name);
        for (SnorbCollectionCard* card : Strip().Cards()) {
            if (!card->ContainsCharacter(name) || card->GetPlacementType() != size ||
                card->State() == CardState::Placed)
                continue;
            // At the front the card is in view. The steps let the layout settle before its middle
            // is taken as the start of the drag.
            card->Owner().SetSiblingIndex(0);
            game.Steps(30);
            return game.DragBetween(Sight::Middle(card->Owner()), Sight::Middle(game.Wait(target)));
        }
        FAIL() << "no card for " << name;
    }
    static int Owned(PlacementType size) {
        return Service<InventoryService>().GetOwnedCharacterAmount("Zeppel", size);
    }
};

TEST_F(CraftingScreen, SpareCopiesAreCraftedByDragUpToTheLargestSize) {
    using enum PlacementType;
    Open("snorbels Zeppel 15");
    // Two of a size make one of the next. Of 15 small ones 7 pairs leave 1, of 7 medium ones 3
    // pairs leave 1, and of 3 large ones 1 pair leaves 1, so one of each size remains.
    for (const auto& [size, crafts] :
         {std::pair{CharacterSmall, 7}, {CharacterMedium, 3}, {CharacterLarge, 1}}) {
        for (int i = 0; i < crafts; i++) {
            Lay("Zeppel", size, "Slots/Left");
            Lay("Zeppel", size, "Slots/Right");
            game.Tap("CraftingModal/Craft");
            // The next pair can be laid once the machine is at rest, so the loop waits for the
            // service and then for the screen.
            game.Until("the machine rests",
                       [] { return Service<CraftingService>().State() == CraftingMachineState::Disabled; });
            game.Steps(90);
        }
    }
    for (const PlacementType size : PlacementTypeExtensions::CharacterSizes) EXPECT_EQ(Owned(size), 1);
    // A single copy of a size cannot be paired, so the strip offers none of them.
    EXPECT_TRUE(
        std::ranges::none_of(Strip().Cards(), [](auto* card) { return card->ContainsCharacter("Zeppel"); }));
}

TEST_F(CraftingScreen, AGrownSnorbelStandsUntilATapAndTheControlsComeToAMachineAtRest) {
    Open("snorbels Zeppel 3");
    Play("drag Strip/StripCard#1 Slots/Left\ndrag Strip/StripCard#2 Slots/Right\ntap Controls/Craft\nwait "
         "Stage/Tap\nsteps 80\ntap Stage/Tap");
    // Counting begins with the tap that sends the grown snorbel off. The controls must be back
    // within 60 steps, with the machine at its normal size.
    int steps = 0;
    for (; !game.CanTap("CraftingModal/Close"); steps++) game.Steps(1);
    EXPECT_LT(steps, 60);
    EXPECT_NEAR(game.Wait("Stage/Machine").LocalScale().x, 1, 0.03);
}

TEST_F(CraftingScreen, TheCardsOfALongStripComeInTurnsAndFollowTheFilter) {
    Open("snorbels Zeppel 351");
    Strip().Initialize();
    // The strip has just been started anew and must not have made its 350 cards in one go.
    ASSERT_LT(Strip().Cards().size(), 350u);
    // The filter is set while cards are still being made, so those that come later have to obey it
    // too.
    Strip().FilterCardsByCharacter("Pim");
    game.Steps(10);
    int copies = 0;
    for (const SnorbCollectionCard* card : Strip().Cards()) {
        copies += card->ContainsCharacter("Zeppel");
        EXPECT_EQ(card->Owner().ActiveSelf(), card->ContainsCharacter("Pim"));
    }
    EXPECT_EQ(copies, 350);
}

TEST_F(CraftingScreen, WhatDoesNotFitGoesBackAndAKillCostsNothing) {
    const PlacementType small = PlacementType::CharacterSmall;
    Open("snorbels Zeppel 3");
    // The title is no slot, so the card must go back and the machine stay empty.
    Lay("Zeppel", small, "CraftingModal/Title");
    EXPECT_EQ(Strip().NumberOfCharactersOnMachine(), 0);
    Lay("Zeppel", small, "Slots/Right");
    Strip().Reset();
    Strip().ClearCharacterFilter();
    Lay("Zeppel", small, "Slots/Left");
    // The left slot is already taken. The second card is turned away, which leaves one placed and
    // nothing to craft.
    Lay("Zeppel", small, "Slots/Left");
    EXPECT_EQ(Strip().PlacedCharacters().size(), 1u);
    EXPECT_FALSE(game.CanTap("CraftingModal/Craft"));
    Lay("Zeppel", small, "Slots/Right");
    EXPECT_EQ(Service<CraftingService>().State(), CraftingMachineState::CanCraft);

    // Dragging one of the pair back to the strip must take the machine out of CanCraft at once.
    game.Drag("Right/SnorbImage", "Strip");
    EXPECT_EQ(Service<CraftingService>().State(), CraftingMachineState::Disabled);
    Lay("Zeppel", small, "Slots/Right");
    game.Tap("CraftingModal/Craft");
    game.Steps(60);
    // The game dies in the middle of the craft. All three copies must still be there, so none may
    // be written off before the craft is through.
    game.Kill();
    WaitForMenu(game);
    EXPECT_EQ(Owned(small), 3);
}

TEST_F(CraftingScreen, TheSquadFollowsWhatAnotherComputerHasCrafted) {
    EnterMenu(game);
    Play("snorbels Zeppel 3\ntap Tabs/Collection\ntap CollectionPage/Tabs/Mine\nwait Squad/Pim");
    // These pulls replace the saved ones, and Pim is not among them. The open squad has to drop
    // him and show the medium Zeppel without being opened again.
    PullsProgression pulls;
    pulls.AreaPulls = {PullResult("Zeppel"), PullResult("Zeppel", PlacementType::CharacterMedium)};
    PKXProgressionHandler::Instance()->UpdateLocalSaveData("PullsProgression", pulls.ToJson(), false);
    Play("wait Squad/Zeppel/Size/Medium\ngone Squad/Pim");
}

TEST_F(CraftingScreen, ATapThatStopsTheStripTakesNoSnorbel) {
    Open("snorbels Zeppel 30");
    Play("steps 30");
    World::Find<CollectionScrollRect>()->GetComponent<ScrollView>()->SetVelocity({-500, 0});
    game.Steps(2);
    const Vector2 card = Sight::Middle(game.Wait("Strip/StripCard#2"));
    Input::FeedTouch(0, TouchPhase::Began, card);
    // Eight steps of holding are enough to lift a snorbel from a strip at rest, as the test with
    // the second finger shows. Here the touch meets a moving strip and may do no more than stop
    // it.
    game.Steps(8);
    EXPECT_EQ(World::Find<DraggableItem>(), nullptr);
    Input::FeedTouch(0, TouchPhase::Ended, card);
    game.Steps(8);
    EXPECT_EQ(Strip().NumberOfCharactersOnMachine(), 0);
}

TEST_F(CraftingScreen, ATapOnASlotTakesTheSelectedCardAndASecondOneFreesIt) {
    Open("snorbels Zeppel 3");
    SnorbCollectionCard& card = *Strip().Cards().front();
    card.SetSelected(true);
    Strip().UpdateCardSelections(card);
    // The first click on the slot places the selected card, the second gives it back to the strip.
    for (const CardState state : {CardState::Placed, CardState::Default}) {
        World::Find<DraggableItemTarget>()->OnClick();
        EXPECT_EQ(card.State(), state);
    }
}

TEST_F(CraftingScreen, AHeldSnorbelTurnsWithASecondFingerOrTheWheelAndKeepsItsSize) {
    Open("snorbels Zeppel 3");
    const Vector2 card = Sight::Middle(game.Wait("Strip/StripCard"));
    game.Steps(20);
    Input::FeedTouch(0, TouchPhase::Began, card);
    game.Steps(8);
    const SceneObject& item = World::Find<DraggableItem>()->Owner();
    // Two units of the wheel turn the snorbel by 20 degrees, so one unit is worth 10.
    Input::FeedWheel({0, 2}, card);
    game.Steps(1);
    EXPECT_NEAR(item.LocalEulerAngles().z, 20, 0.1);
    Input::FeedTouch(1, TouchPhase::Began, card + Vector2(100, 0));
    game.Steps(1);
    // The second finger goes from the right of the first to straight above it, a quarter turn: 20
    // + 90 = 110. Its distance grows from 100 to 300, which must not change the scale.
    Input::FeedTouch(1, TouchPhase::Moved, card + Vector2(0, 300));
    game.Steps(1);
    EXPECT_NEAR(item.LocalEulerAngles().z, 110, 0.1);
    EXPECT_FLOAT_EQ(item.LocalScale().x, 1.26f);
}

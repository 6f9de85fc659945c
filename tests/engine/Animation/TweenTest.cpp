/*
 * Checks the timing of a tween by recording the shares it passes on, and how a template list
 * reuses its rows when it is filled again.
 */
#include "engine/Animation/Tween.h"

#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/TemplateList.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Tween, BeginsAtOnceAndEndsExactly) {
    std::vector<float> shares;
    const auto play = [&](float seconds) {
        shares.clear();
        SceneObject::Create("Mover")->AddComponent<CanvasGroup>()->StartRoutine(
            Tween(seconds, Easing::OutBack, [&](float t) { shares.push_back(t); }));
        World::Steps(20);
    };
    play(0.09f);
    // 0.09 s is 5.4 steps: one call at the start, five on the way and a sixth step that ends at
    // exactly 1.
    ASSERT_EQ(shares.size(), 7u);
    EXPECT_NEAR(shares.front(), 0, 1e-6);
    EXPECT_EQ(shares.back(), 1);
    play(0);
    EXPECT_EQ(shares, std::vector<float>{1});
}

TEST(TemplateList, KeepsItsCopiesAndDropsThoseTooMany) {
    SceneObject& parent = *SceneObject::Create("List");
    const CanvasGroup& source = *SceneObject::Create("Row")->AddComponent<CanvasGroup>();
    TemplateList<CanvasGroup> rows;
    const auto show = [](CanvasGroup& row, float alpha) { row.SetAlpha(alpha); };
    rows.Fill(source, parent, std::vector{0.1f, 0.2f, 0.3f}, show);
    const CanvasGroup* second = rows[1];
    // The list must notice that its first row is gone, move the second up and drop the third.
    rows[0]->Owner().Destroy();
    rows.Fill(source, parent, std::vector{0.5f}, show);
    EXPECT_EQ(rows[0], second);
    EXPECT_EQ(second->Alpha(), 0.5f);
    EXPECT_EQ(parent.Children().size(), 1u);
}

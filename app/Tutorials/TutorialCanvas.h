#pragma once
#include "app/Tutorials/TutorialTargets.h"

// What the main menu's tutorials show. Template: Tutorials/Canvas.

namespace Engine {
class Canvas;
class Image;
class Text;
struct Sprite;
}

namespace Snorb {

class SnorbelsRewardItemUI;

// Four panels that dim the screen and take its touches, but for a rectangle.
class TutorialFrame : public Component {
    DESCRIBED(TutorialFrame, Component)
public:
    void Tint(Color color);
    void Surround(Rect hole);
    // Dims the rectangle too, for a target that is lifted over it.
    void Cover(bool isCovered);

private:
    Ref<Image> left, right, top, bottom, maskBackground;
    Ref<Image> corners; // rounds the rectangle off
};

// A hand on the one control that can be touched.
class TutorialGuideContainer : public Component {
    DESCRIBED(TutorialGuideContainer, Component)
public:
    void Enable(Color backgroundColor, TutorialButton& tutorialButton);
    void Disable();
    void ToggleGuideVisible(bool visible) { guidePivot->SetActive(visible); }
    TutorialButton* Target() const { return target; }

protected:
    virtual bool IsTargetCovered() const;
    void OnLateFrame() override;
    void OnDisabled() override;

    void HandleGuide(Vector2 center);

    Ref<TutorialFrame> frame;
    Ref<SceneObject> guidePivot;

private:
    Routine GiveWayWhenCovered();
    void Lift(Image& image);

    Ref<TutorialButton> target;
    Ref<Canvas> overlayCanvas;
    Ref<Image> effect; // that has been made to shine
};

// Shows a gesture for a while, and then only keeps other touches away.
class TutorialDragContainer : public TutorialGuideContainer {
    DESCRIBED(TutorialDragContainer, TutorialGuideContainer)
public:
    using Ways = std::vector<std::pair<Vector2, Vector2>>; // from where to where on the screen

    void SetDragActive(bool active);
    // In place of one gesture on the target, its hand goes these ways in turn.
    void Lead(std::function<Ways()> ways) { _ways = std::move(ways); }
    // While that holds, hand and dark are out of the player's way.
    void FadeWhile(std::function<bool()> isDragging) { _isDragging = std::move(isDragging); }

protected:
    bool IsTargetCovered() const override;
    void OnLateFrame() override;

private:
    Routine Fade();

    float tutorialDragWaitTime = 2;
    std::function<Ways()> _ways;
    std::function<bool()> _isDragging;
    float _visibility = 1;
    size_t _turn = 0;
    float _share = 0; // of the way
};

class TutorialSwipeWithDescriptionContainer : public TutorialDragContainer {
    DESCRIBED(TutorialSwipeWithDescriptionContainer, TutorialDragContainer)
public:
    void SetDescriptionText(const std::string& tutorialDescription);

private:
    Ref<Text> description;
};

// Pim and what he says. He stands on the half of the screen in which the highlight is not.
class TutorialNarrativeContainer : public Component {
    DESCRIBED(TutorialNarrativeContainer, Component)
public:
    void Enable(const std::string& narrative, Color backgroundColor, const Sprite* additionalSprite,
                const SceneObject* objectToShow);
    void SetHighlight(Color highlightBackgroundColor, TutorialHighlightTarget* tutorialHighlight);
    void Disable();

protected:
    void OnLateFrame() override;

private:
    Ref<Text> narrativeText;
    Ref<Image> background, imageToShow;
    Ref<SceneObject> objectToShowParent, speaker, shownObject;
    Ref<TutorialFrame> frame;
    Ref<TutorialHighlightTarget> highlightTarget;
    float speakerAside = 0; // from the middle
};

class TutorialRewardWaitContainer : public Component {
    DESCRIBED(TutorialRewardWaitContainer, Component)
public:
    void Enable(Color backgroundColor);
    void Disable() { Owner().SetActive(false); }

private:
    Ref<Image> background;
};

// The Snorbel of a gift, which flies to the collection.
class TutorialFlyRewardHelper : public Component {
    DESCRIBED(TutorialFlyRewardHelper, Component)
public:
    void Setup(const Sprite* characterSprite, std::function<void()> onComplete);
    void BeginFlyTo();

private:
    Ref<SnorbelsRewardItemUI> _rewardItemTemplate, RewardItemUI;
    Ref<SceneObject> collectionTarget;
    std::function<void()> _onComplete;
};

class TutorialGiveSnorbelsContainer : public Component {
    DESCRIBED(TutorialGiveSnorbelsContainer, Component)
public:
    void Enable(Color backgroundColor, const Sprite* characterSprite, int amount,
                std::function<void()> onComplete);
    void Disable();

private:
    Ref<Image> background;
    Ref<TutorialFlyRewardHelper> flyRewardHelper;
    Ref<Text> amountText;
};

class TutorialCanvas : public Component {
    DESCRIBED(TutorialCanvas, Component)
public:
    Ref<TutorialNarrativeContainer> NarrativeContainer;
    Ref<TutorialGuideContainer> GuideContainer;
    Ref<TutorialDragContainer> DragContainer, CraftDragContainer;
    Ref<TutorialSwipeWithDescriptionContainer> SwipeWithDescriptionContainer;
    Ref<TutorialRewardWaitContainer> RewardWaitContainer;
    Ref<TutorialGiveSnorbelsContainer> GiveSnorbels;
    std::string Subject; // the Snorbel that the words' first place names
};

}

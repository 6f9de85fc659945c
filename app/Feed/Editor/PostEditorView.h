#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class GridLayout;
class Image;
struct Sprite;
}

namespace Snorb {

class BackgroundRegistryService;
class PostEditorFilterDialog;

// The taller the screen, the more it enlarges its object.
class AspectRatioScaler : public Component {
    DESCRIBED(AspectRatioScaler, Component)
public:
    static constexpr float MinScale = 1, SquareMinScale = 1.2f, MaxScale = 1.6f;
    static constexpr float MinReferenceAspectRatio = 1920 / 1080.f, MaxReferenceAspectRatio = 1920 / 781.9f,
                           SquareMaxReferenceAspectRatio = 1920 / 945.f;

    void SetScaleMode(bool isSquareAspectRatio) { _isSquareAspectRatio = isSquareAspectRatio; }
    float ScaleFactor() const;

protected:
    void OnLateFrame() override;

private:
    bool _isSquareAspectRatio = false;
};

// The background of the picture in the editor.
class PlayerFeedBackgroundSwitcher : public Component {
    DESCRIBED(PlayerFeedBackgroundSwitcher, Component)
public:
    // Through its own list, round and round.
    void SwitchBackground() { SwitchBackground(currentBackgroundIndex + 1); }
    void SwitchBackground(int index);
    void SwitchBackground(const std::string& id);

private:
    int currentBackgroundIndex = 0;
    std::vector<Ref<Sprite>> backgrounds;
    Ref<Image> backgroundImage;
    BackgroundRegistryService* _backgroundRegistryService = nullptr;
};

// How the editor shares its screen. For backgrounds and stickers the whole picture shows over one row of cards; for
// Snorbels its floor comes closer, over two rows.
class PostEditorView : public Component {
    DESCRIBED(PostEditorView, Component)
public:
    static constexpr float FullPostLayoutHeight = 1200, SafeAreaHeightMax = 100;

    void SetBottomMenuStickerMode(bool isEnabled);
    float ScaleFactor() const { return aspectRatioScaler->ScaleFactor(); }
    // Half of what is cut off the picture's height.
    float GetCurrentPostLayoutVerticalOffset() const {
        return (FullPostLayoutHeight - _currentPostLayoutHeight) / 2;
    }
    void SetCloseButtonVisible(bool visible) { closeButton->SetActive(visible); }
    void OpenFilterDialog();
    void OpenSnorbdexModal() { snorbdexModal->SetActive(true); }
    void CloseSnorbdexModal() { snorbdexModal->SetActive(false); }

protected:
    void OnEnabled() override { SetCloseButtonVisible(true); }
    void OnDisabled() override;

private:
    Ref<PostEditorFilterDialog> filterDialog;
    Ref<SceneObject> bottomMenuContainer, titlePanel, titlePanelBottomBar, postLayout, backgroundMask,
        closeButton;
    Ref<SceneObject> snorbdexModal, _picture, _strip;
    Ref<GridLayout> gridLayoutGroup;
    Ref<AspectRatioScaler> aspectRatioScaler;

    float _currentPostLayoutHeight = FullPostLayoutHeight;
};

}

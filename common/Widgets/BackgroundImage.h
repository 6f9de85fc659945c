#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class AspectFitter;
class Image;
struct Sprite;
}

namespace Common {

// A picture behind everything that keeps its shape on every screen.
class BackgroundImage : public Component {
    DESCRIBED(BackgroundImage, Component)
public:
    void SetImage(const Sprite* sprite); // none changes nothing

protected:
    void OnCreated() override;

private:
    Ref<Image> _image;
    Ref<AspectFitter> _fitter;
};

}

#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class Graphic;
class Image;
class Painter;

// Base of what cuts everything below its object.
class MaskBase : public Component {
    DESCRIBED(MaskBase, Component)
public:
    bool Contains(Vector3 world) const;
    // The mask that cuts what lies directly on this object; none where there is none.
    static MaskBase* Above(const SceneObject& object);

    virtual void Push(Painter& painter) const = 0;
    virtual bool Shows(const Graphic& graphic) const { return true; }
};

// Cuts at the object's rectangle. It costs next to nothing while it stands upright and has no round corners.
class RectMask : public MaskBase {
    DESCRIBED(RectMask, MaskBase)
public:
    void Push(Painter& painter) const override;
    // Fades out what nears a side, over so many units. Then it costs as much as any other mask.
    void SetSoftness(const Border& softness) { _softness = softness; }

private:
    float _radius = 0; // of its corners
    Border _padding;   // cuts that much further inside
    Border _softness;
};

// Cuts along the outline of the image on its object.
class Mask : public MaskBase {
    DESCRIBED(Mask, MaskBase)
public:
    void Push(Painter& painter) const override;
    bool Shows(const Graphic& graphic) const override;

private:
    Ref<Image> _image;
    bool _showsImage = true; // itself, behind what it cuts
};

}

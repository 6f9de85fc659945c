/*
 * Records its owner's place on each Advance while playing and drops the joints that grow too old.
 * Draw builds the band anew from what is left, the newest joint first, so the trail shortens by
 * itself once playing stops.
 */
#include "engine/Effects/Trail.h"

#include "engine/Core/Describe.h"
#include "engine/Effects/Colors.h"
#include "engine/Graphics/Sprite.h"

namespace Engine {

float Trail::Length() const {
    float length = 0;
    for (size_t i = 1; i < _joints.size(); i++)
        length += Distance(_joints[i - 1].position, _joints[i].position);
    return length;
}

void Trail::Advance(float seconds) {
    for (Joint& joint : _joints) joint.age += seconds;
    const auto isYoung = [this](const Joint& joint) { return joint.age < _time; };
    // Joints stand oldest first, so the first young one ends the part to erase; with none young,
    // all go.
    _joints.erase(_joints.begin(), std::find_if(_joints.begin(), _joints.end(), isYoung));
    if (!IsPlaying()) return;
    const Vector2 head = Owner().Position();
    // While the object rests, its one joint stays young instead of many piling up.
    if (!_joints.empty() && _joints.back().position == head)
        _joints.back().age = 0;
    else
        _joints.push_back({head, 0});
}

void Trail::Draw(Painter& painter, Color visible) {
    if (_joints.size() < 2 || _time <= 0) return;
    const Vector3 scale = Owner().WorldScale();
    _ribbon.Clear();
    for (size_t i = _joints.size(); i-- > 0;) {
        // 0 at a fresh joint and close to 1 before it expires: 0.1 seconds of the default 0.4 give
        // 0.25.
        const float way = _joints[i].age / _time;
        _ribbon.Add(_joints[i].position, _width * scale.y * _widthOverLength.At(way),
                    visible * ColorAt(_colors, way));
    }
    _ribbon.Finish();
    _ribbon.Draw(painter, _sprite, {}, _isAdditive ? Blend::Additive : Blend::Alpha);
}

DESCRIBE(Trail) {
    Field<&Self::_time>("time");
    Field<&Self::_width>("width");
    Field<&Self::_widthOverLength>("widthOverLength");
    Field<&Self::_colors>("colors");
    Field<&Self::_sprite>("sprite");
    Field<&Self::_isAdditive>("additive");
}

}

/*
 * Keeps an index into a list of strings and shows the chosen one in a label. Open builds a sheet
 * over the root canvas, Fill puts a toggle on it for each option, and PlaceList sizes and places
 * the result. A switched toggle closes the sheet and goes through SetValue, which limits the
 * index, renews the label and tells the listeners. The sheet is made anew each time, and its
 * reference is also the mark of being open.
 */
#include "engine/UI/Widgets/Dropdown.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"
#include "engine/UI/TouchArea.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "engine/UI/Widgets/Toggle.h"

namespace Engine {

static constexpr int AboveEverything = 30000;

void Dropdown::OnCreated() {
    Show();
}

void Dropdown::OnDisabled() {
    // The sheet hangs on the root canvas, not on this object, so it would not go to sleep along
    // with the widget.
    Close();
    Selectable::OnDisabled();
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    // The toggles of an open list carry indices into the old options.
    Close();
    _options = std::move(options);
    SetValue(_value);
    // SetValue returns early when the index stays the same, but the text at that index may be a
    // new one.
    Show();
}

void Dropdown::SetValue(int value) {
    // With three options 5 becomes 2 and -4 becomes 0. With none both limits are -1; the next
    // options then lift the value to 0, which counts as a change.
    value = std::clamp(value, std::min(0, int(_options.size()) - 1), std::max(int(_options.size()) - 1, -1));
    if (value == _value) return;
    _value = value;
    Show();
    changed(value);
}

void Dropdown::Show() {
    if (_label == nullptr) return;
    // OnCreated comes here without passing SetValue, so a described value may lie outside the
    // options.
    _label->SetText(_value >= 0 && _value < int(_options.size()) ? _options[size_t(_value)] : "");
}

void Dropdown::OnPointerClick(PointerEvent& event) {
    if (IsInteractable()) Open();
}

void Dropdown::OnKeys() {
    if (!IsOpen() || !Input::WentDown(Key::Back)) return;
    Input::Consume(Key::Back);
    Close();
}

void Dropdown::Close() {
    if (_sheet != nullptr) _sheet->Destroy();
}

void Dropdown::Open() {
    Canvas* canvas = GetComponentInParent<Canvas>();
    if (IsOpen() || _list == nullptr || canvas == nullptr || _options.empty()) return;
    SceneObject* sheet = SceneObject::Create("DropdownList", &canvas->RootCanvas().Owner());
    _sheet = sheet;
    UIRect& all = sheet->MakeRect();
    // Anchors in opposite corners and no extra size stretch the sheet over the whole root canvas.
    all.SetAnchorMin({0, 0});
    all.SetAnchorMax({1, 1});
    all.SetSizeDelta({});
    Canvas* top = sheet->AddComponent<Canvas>();
    top->SetOverridesSorting(true);
    top->SetSortingOrder(AboveEverything);
    sheet->AddComponent<TouchArea>();
    sheet->AddComponent<Button>()->click.Add(this, &Dropdown::Close);

    SceneObject* list = Instantiate(*_list, &Owner());
    // Read while the copy still hangs on the dropdown: its anchors may stretch it, and under the
    // sheet they would give another size. The anchors are then drawn together in one point, so
    // that the size holds.
    const Vector2 size = list->GetRect()->Size();
    list->SetParent(sheet);
    list->GetRect()->SetAnchorMin({0.5f, 0.5f});
    list->GetRect()->SetAnchorMax({0.5f, 0.5f});
    list->GetRect()->SetSize(size);
    list->SetActive(true);
    Fill(*list);
    PlaceList(*list);
}

void Dropdown::Fill(SceneObject& list) {
    Toggle* sample = list.GetComponentInChildren<Toggle>(true);
    if (sample == nullptr) {
        Log::Error("The list of " + Owner().Path() + " has no toggle as a sample");
        return;
    }
    for (int i = 0; i < int(_options.size()); i++) {
        Toggle* option = Instantiate(*sample, sample->Owner().Parent());
        option->Owner().SetActive(true);
        if (Text* text = option->GetComponentInChildren<Text>(true)) text->SetText(_options[size_t(i)]);
        // Set before the listener is added, or marking the current option could already count as a
        // choice.
        option->SetOn(i == _value);
        // The direction of the switch doesn't matter: for the option already chosen, SetValue
        // finds nothing to change.
        option->changed.Add(*this, [this, i](bool) {
            Close();
            SetValue(i);
        });
    }
    // Needed only for copying; left in the list it would stand there as one more option.
    sample->Owner().Destroy();
}

// Below the widget, or above it where the screen ends; no longer than its options.
void Dropdown::PlaceList(SceneObject& list) {
    const Vector3 place = _list->Position();
    // The options have only just been added, and the sizes read below must include them.
    Canvas::UpdateAll();
    UIRect& rect = *list.GetRect();
    if (ScrollView* scroll = list.GetComponentInChildren<ScrollView>()) {
        const float room = scroll->Viewport()->GetRect()->Size().y,
                    needed = scroll->Content()->GetRect()->Size().y;
        // Takes away only the empty part of the viewport: a list of 400 with room for 380 and
        // options of 200 becomes 220 high.
        if (needed < room) rect.SetHeight(rect.Size().y - room + needed);
        // Brings the chosen option into sight. 1 is the top: of five options the first gives 1,
        // the second 0.75, the last 0. A single one would divide by zero.
        if (_options.size() > 1)
            scroll->SetNormalizedPosition({0, 1 - float(_value) / float(_options.size() - 1)});
    }
    list.SetPosition(place);
    const float bottom = PointerEvents::ToScreen(list, rect.WorldCorners()[0]).y;
    if (bottom >= 0) return;
    const float own = Owner().GetRect()->WorldCorners()[1].y;
    // Puts the lower edge of the list on the upper edge of the widget: with the list's at -50 and
    // the widget's at 120 it rises by 170.
    list.SetPosition(list.Position() + Vector3(0, own - rect.WorldCorners()[0].y));
}

DESCRIBE(Dropdown) {
    Field<&Self::_options>("options");
    Field<&Self::_value>("value");
    Field<&Self::_label>("label");
    Field<&Self::_list>("list");
    Field<&Self::changed>();
    Operation<&Self::SetValue>();
    Operation<&Self::Close>();
}

}

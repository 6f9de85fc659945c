/*
 * Shows the debug options as rows made from one template, which serves for categories and options
 * alike. Fill builds both lists anew from DebugOptions; between fills, only the values in the
 * option rows are read again. Clicks and finished edits go from the row straight to the functions
 * of its option.
 */
#include "engine/Platform/DebugPanel.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/TextField.h"

namespace Engine {

namespace {

AppStatic<Ref<DebugPanel>> instance;

}

void DebugPanelRow::OnCreated() {
    _button->click.Add(*this, [this] {
        // The copy keeps the function alive while it runs: choosing a category fills the lists
        // again, which can replace this row's option.
        if (const auto run = _option.run) run();
    });
    _field->endEdit.Add(*this, [this](std::string text) {
        if (_option.write) _option.write(text);
    });
}

void DebugPanelRow::Show(const DebugOption& option) {
    _option = option;
    _button->Owner().SetActive(bool(option.run));
    _label->Owner().SetActive(!option.run);
    _value->Owner().SetActive(option.read && !option.write);
    _field->Owner().SetActive(bool(option.write));
    (option.run ? _buttonLabel : _label)->SetText(option.label);
    // A row may be shown again for another option with the same value; this makes Refresh set the
    // text regardless.
    _shown = "\n"; // no value reads so
    Refresh();
}

// Only a change is shown, so that what is being typed stays.
void DebugPanelRow::Refresh() {
    if (!_option.read) return;
    const std::string value = _option.read();
    if (value == _shown) return;
    _shown = value;
    _option.write ? _field->SetText(value) : _value->SetText(value);
}

DebugPanel* DebugPanel::Instance() {
    return *instance;
}

void DebugPanel::OnCreated() {
    *instance = this;
    Owner().KeepAcrossScenes();
}

void DebugPanel::Show() {
    _window->SetActive(true);
    Fill();
}

void DebugPanel::Hide() {
    _window->SetActive(false);
}

void DebugPanel::OnFrame() {
    // While the window is closed no values are read. Changes missed meanwhile don't matter, since
    // Show fills anew.
    if (!_window->ActiveSelf()) return;
    if (_filledVersion != DebugOptions::Version()) return Fill();
    // Values are read at steps 0, 15, 30 and so on, not at each one.
    if (World::StepNumber() % RefreshSteps != 0) return;
    for (const Ref<DebugPanelRow>& row : _rows) row->Refresh();
}

void DebugPanel::Fill() {
    _filledVersion = DebugOptions::Version();
    std::vector<DebugOption> options = DebugOptions::All();
    std::vector<std::string> names;
    for (const DebugOption& option : options) {
        if (std::ranges::count(names, option.category) == 0) names.push_back(option.category);
    }
    // When the chosen category has gone, the first takes over. With no options at all the choice
    // is kept, ready for its return.
    if (!names.empty() && std::ranges::count(names, _category) == 0) _category = names.front();
    _categories.Fill(*_rowTemplate, *_categoryParent, names,
                     [this](DebugPanelRow& row, const std::string& name) {
                         // The name is captured by value because the list of names ends with Fill,
                         // while the row keeps the function.
                         const auto choose = [this, name] {
                             _category = name;
                             Fill();
                         };
                         row.Show({{}, name, choose, {}, {}});
                         // Has to follow Show, which activates the button: this search passes over
                         // inactive objects.
                         row.GetComponentInChildren<Button>()->SetInteractable(name != _category);
                     });
    // Only now, as the category names had to be gathered from all options.
    std::erase_if(options, [this](const DebugOption& option) { return option.category != _category; });
    _rows.Fill(*_rowTemplate, *_optionParent, options,
               [](DebugPanelRow& row, const DebugOption& option) { row.Show(option); });
}

DESCRIBE(DebugPanelRow) {
    Field<&Self::_button>();
    Field<&Self::_buttonLabel>();
    Field<&Self::_label>();
    Field<&Self::_value>();
    Field<&Self::_field>();
}

DESCRIBE(DebugPanel) {
    Field<&Self::_window>();
    Field<&Self::_categoryParent>();
    Field<&Self::_optionParent>();
    Field<&Self::_rowTemplate>();
    Operation<&Self::Hide>();
}

}

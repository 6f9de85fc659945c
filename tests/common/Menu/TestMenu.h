#pragma once
#include "common/Menu/HorizontalPageSwipingScrollRect.h"

// A main menu of four empty pages that starts on the third, with a highlight that moves 200 for each.
inline constexpr const char* TestMenu = R"({ "name": "Menu",
  "components": {
    "Canvas": {}, "TouchArea": {},
    "MainMenuInputController": { "_mainMenuScrollView": ".", "_mainMenuInputReceivers": ["."] },
    "HorizontalPageSwipingScrollRect": { "content": "Row", "vertical": false, "_pages": ["0", "1", "2", "3"],
      "_startingPage": "2", "_bottomButtonsSlider": "Slider" } },
  "children": [
    { "name": "Row", "rect": { "anchor": [-2, 0, 2, 1], "margins": [0, 0, 0, 0] } },
    { "name": "Slider", "rect": {} },
    { "name": "0", "components": { "Canvas": {}, "CanvasGroup": {}, "BasePageController": { "_pageName": "page0" } } },
    { "name": "1", "components": { "Canvas": {}, "CanvasGroup": {}, "BasePageController": { "_pageName": "page1" } } },
    { "name": "2", "components": { "Canvas": {}, "CanvasGroup": {}, "BasePageController": { "_pageName": "page2" } } },
    { "name": "3", "components": { "Canvas": {}, "CanvasGroup": {}, "BasePageController": { "_pageName": "page3" } } } ] })";

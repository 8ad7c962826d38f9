#pragma once

#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "ui_kit/kit/Kit.h"

// What pages of the tools for test devices are made of, beside the kit's own parts:
//
//   menu.AddMenuItem("Court", [this](SceneObject& p_page) {
//     AddDebugSlider(p_page, "height", 0, 5, _height, {*this, &Court::SetHeight});
//   });
namespace orlax {

class InputField;

/// A value that can be moved, with its name. Its figure and its two ends can be typed, too.
void AddDebugSlider(Kit::Element p_page, const std::string& p_name, float p_minimum, float p_maximum, float p_value,
                    Callback<float> p_changed);

/// Several words, of which one holds. Tells the chosen one's place.
void AddDebugChoice(Kit::Element p_page, const std::string& p_name, const std::vector<std::string>& p_words,
                    int p_chosen, Callback<int> p_changed);

/// A text that breaks into lines.
Label& AddDebugText(Kit::Element p_page, const std::string& p_text = {});

/// A line to write in.
InputField& AddDebugField(Kit::Element p_page);

/// A button that says something in plain English: these tools aren't translated.
CustomHoverButton& AddDebugButton(Kit::Element p_parent, const std::string& p_text);

}  // namespace orlax

#pragma once

#include <string>
#include <string_view>

namespace orlax {

class Label;

/// The text of a key in the person's language. A key without a text gives the fallback, and without one the key itself.
/// Names of tokens between braces are replaced by their values.
///
///   Write(*_title, Translate("Popup_Offline_Title"));
std::string Translate(std::string_view p_key, std::string_view p_fallback = {}, bool p_firstLetterUpperCase = true,
                      bool p_useSecurityLanguage = false);

/// A sentence about people. Their names take the places of "#" in it, where a language needs them elsewhere than around
/// the text, as in "Ann defeats Bea".
std::string WithNames(std::string_view p_text, const std::string& p_first, const std::string& p_second = {});

/// Shows a text that may be in any script. Names and figures are shown as they are, and "6-4" stays "6-4" in an Arabic
/// sentence.
void Write(Label& p_label, std::string_view p_text);
/// The same for a text with tags of our own, see RichText. Foreign texts in it have to be escaped.
void WriteRich(Label& p_label, std::string_view p_text);

}  // namespace orlax

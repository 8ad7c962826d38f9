#pragma once

#include <string>
#include <string_view>

namespace orlax {

/// Small texts and numbers that outlive the application, by key. Main thread only.
namespace Preferences {

bool Has(std::string_view p_key);
std::string GetText(std::string_view p_key, std::string_view p_default = {});
int GetInteger(std::string_view p_key, int p_default = 0);
void Set(std::string_view p_key, std::string_view p_value);
void Set(std::string_view p_key, int p_value);
void Remove(std::string_view p_key);
/// Changes reach the disk at the end of the frame; this writes them now.
void Save();

}  // namespace Preferences

}  // namespace orlax

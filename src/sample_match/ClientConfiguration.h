#pragma once

#include <string>
#include <vector>

#include "engine/documents/Value.h"

namespace orlax {

/// The client configuration with which the application opens the matches of a sample service. Languages go by their
/// English names.
Value SampleClientConfiguration(const std::string& p_serviceUrl,
                                const std::vector<std::string>& p_languages = {"English", "French", "Arabic"});

}  // namespace orlax

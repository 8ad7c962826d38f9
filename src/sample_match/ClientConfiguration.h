#pragma once

#include <string>

#include "engine/documents/Value.h"

namespace orlax {

/// The client configuration with which the application opens the matches of a sample service.
Value SampleClientConfiguration(const std::string& p_serviceUrl);

}  // namespace orlax

#pragma once

#include <string>

#include "engine/core/Event.h"

/// The device's browser.
namespace orlax::Browser {

/// Shows a page outside of the application. Only addresses of http and https are taken, whoever wrote them; for others
/// it is false. Without a window nothing opens.
bool Open(const std::string& p_url);

/// Raised with each address that is taken.
Event<const std::string&>& Opened();

}  // namespace orlax::Browser

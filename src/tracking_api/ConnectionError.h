#pragma once

#include <string>

#include "engine/core/EnumNames.h"

namespace orlax {

enum class ErrorType { Disconnected, Timeout, Error, Format };
ORLAX_ENUM_NAMES(ErrorType, Disconnected, Timeout, Error, Format)

/// Why a tracking stream can't be had.
struct ConnectionError {
  ErrorType errorType = ErrorType::Error;
  std::string message;
};

}  // namespace orlax

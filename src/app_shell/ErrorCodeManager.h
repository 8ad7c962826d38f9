#pragma once

#include <string>

#include "foundation/QuillmarSingleton.h"

namespace orlax {

/// Keeps what a person can tell the support when a loading has failed, such as "NET-003". A new attempt clears it.
class ErrorCodeManager final : public QuillmarSingleton<ErrorCodeManager> {
 public:
  const std::string& CurrentStatusErrorCode() const { return _currentStatusErrorCode; }
  void SetStatusErrorCode(const std::string& p_code);
  void Reset() { _currentStatusErrorCode.clear(); }

 private:
  std::string _currentStatusErrorCode;
};

}  // namespace orlax

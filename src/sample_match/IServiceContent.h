#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/documents/Value.h"

namespace orlax::sample {

/// What a service has to tell its clients. Used by one thread at a time.
class IServiceContent {
 public:
  virtual ~IServiceContent() = default;

  virtual std::optional<Value> Document(const std::string& p_path, std::int64_t p_now) const = 0;
  /// Empty for a path without documents.
  virtual Value::ValueList Collection(const std::string& p_path, std::int64_t p_now) const = 0;
  /// When any document changes next; none when all stay as they are.
  virtual std::optional<std::int64_t> NextChange(std::int64_t p_after) const = 0;

  /// By the path below "/tracking/": "<match>/3D/manifest.yaml".
  virtual std::optional<std::string> TrackingFile(std::string_view p_path, std::int64_t p_now) = 0;

  /// By their English names.
  virtual std::vector<std::string> Languages() const = 0;
  /// "FrenchTranslations.txt"
  virtual std::optional<std::string> Translations(const std::string& p_file) const = 0;
};

}  // namespace orlax::sample

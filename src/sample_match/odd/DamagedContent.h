#pragma once

#include "sample_match/IServiceContent.h"
#include "sample_match/SampleService.h"

namespace orlax::sample {

/// What a service tells when something on the way breaks it. All of it passes, so that the match goes on in the end:
///
///   manifest   the first one is the login page of a network
///   chunk      of three files, one is cut off, and one holds anything
///   document   for some seconds texts stand in place of players and score
class DamagedContent final : public IServiceContent {
 public:
  /// The usual content must live on.
  DamagedContent(IServiceContent& p_usual, SampleService::Damage p_damage, std::int64_t p_started)
      : _usual(p_usual), _damage(p_damage), _started(p_started) {}

  std::optional<Value> Document(const std::string& p_path, std::int64_t p_now) const override;
  Value::ValueList Collection(const std::string& p_path, std::int64_t p_now) const override {
    return _usual.Collection(p_path, p_now);
  }
  std::optional<std::int64_t> NextChange(std::int64_t p_after) const override;
  std::optional<std::string> TrackingFile(std::string_view p_path, std::int64_t p_now) override;
  std::vector<std::string> Languages() const override { return _usual.Languages(); }
  std::optional<std::string> Translations(const std::string& p_file) const override {
    return _usual.Translations(p_file);
  }

 private:
  IServiceContent& _usual;
  SampleService::Damage _damage;
  std::int64_t _started;
  int _files = 0;  // of the damaged kind
};

}  // namespace orlax::sample

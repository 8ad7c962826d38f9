#pragma once

#include <map>
#include <memory>

#include "sample_match/SampleDatabase.h"
#include "sample_match/odd/OddFrames.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

/// The sample's matches as another service might tell them: all that its clients have to take, and that the sample does
/// otherwise.
///
///   people         ids are words, names short or very long, the second player comes first, and some come late
///   documents      no status word; numbers are texts and texts are numbers; some fields are missing, others are new
///   clocks         each source has its own, told by kickoffs and offsets
///   recordings     one lists its files in a manifest of version 1, the other one in documents, of version 2
///   frames         see OddFrames.h
///   texts          only those that any service has, and a fourth language
///   teams          all of their match is tracked; see OddTeams.h
///
/// All of that is done to what the usual content says, on its way out.
class OddContent final : public IServiceContent {
 public:
  /// What else such a service needs.
  static SampleService::Options Settle(SampleService::Options p_options);

  /// The usual content must live on. The current match tells of which sport the service is.
  OddContent(SampleDatabase& p_usual, std::int64_t p_started, std::string_view p_current);

  std::optional<Value> Document(const std::string& p_path, std::int64_t p_now) const override;
  Value::ValueList Collection(const std::string& p_path, std::int64_t p_now) const override;
  std::optional<std::int64_t> NextChange(std::int64_t p_after) const override;
  std::optional<std::string> TrackingFile(std::string_view p_path, std::int64_t p_now) override;
  std::vector<std::string> Languages() const override { return {"English", "French", "Arabic", "German"}; }
  std::optional<std::string> Translations(const std::string& p_file) const override;

 private:
  /// The usual path of what clients know by this service's ids.
  std::string UsualPath(std::string_view p_path) const;
  /// Until it comes, or for good.
  bool IsMissing(std::string_view p_path, std::int64_t p_now) const;
  Value Retell(std::string_view p_path, Value p_document, std::int64_t p_now) const;
  /// The manifest of a stream in the way of versions 1 and 2: with a list of all files, below a folder.
  Value OldManifest(std::string_view p_path, int p_version, const std::string& p_folder, std::int64_t p_now) const;
  /// The same for a stream that is told of by a document.
  Value OldManifest(const Value& p_stream, std::int64_t p_now) const;

  SampleDatabase& _usual;
  std::int64_t _started;
  const TeamSportName* _teams = nullptr;  // none in tennis
  TrackingFiles _files;
  std::map<const ITrackedMatch*, std::unique_ptr<const ITrackedMatch>> _frames;
};

}  // namespace orlax::sample

#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "sample_match/IServiceContent.h"
#include "sample_match/MatchDocuments.h"
#include "sample_match/RemoteConfiguration.h"
#include "sample_match/SampleService.h"
#include "sample_match/TrackingFiles.h"
#include "sample_match/teams/TeamMatch.h"

namespace orlax::sample {

/// All documents that the service offers: the remote configuration, the match that the service is about, and others
/// that show what else occurs. MatchOddities.cpp tells which document is odd in which way:
///
///   final      the match itself, in the face that was asked for
///   womens     live for as long as the service runs; some of what is known of other matches comes late or never
///   doubles    finished, between two pairs; the manifests of its streams stand in their documents
///   older      without the status texts of newer matches; opens in five minutes
///   broken     lacks contestants and access rights, and has texts where numbers belong
///   MS001      "final" again, under an id as host applications have them
///   football, ice-hockey, basketball, american-football
///              finished, between two teams; one minute of each is tracked, at the moment that was asked for. With
///              `areTeamsWhole` they are tracked from end to end, and may be live; so are those yet to begin
///
/// Which of them to open is told by "orlaxConfig/tennis/matches/current"; beside it, "list", "events" and
/// "competitions" name several in the other forms that there are.
class SampleDatabase final : public IServiceContent {
 public:
  static constexpr const char* Matches = "competitions/orlax-open/calendars/2025/matches/";

  SampleDatabase(const SampleMatch& p_match, const SampleService::Options& p_options, std::string p_service,
                 std::int64_t p_started);
  ~SampleDatabase() override;

  std::optional<Value> Document(const std::string& p_path, std::int64_t p_now) const override;
  Value::ValueList Collection(const std::string& p_path, std::int64_t p_now) const override;
  std::optional<std::int64_t> NextChange(std::int64_t p_after) const override;
  std::optional<std::string> TrackingFile(std::string_view p_path, std::int64_t p_now) override;
  std::vector<std::string> Languages() const override { return {"English", "French", "Arabic"}; }
  /// In the words of the match's sport. Names in documents of teams, and insights, come in that language from then on.
  std::optional<std::string> Translations(const std::string& p_file) const override;

  /// Puts a document in place of the one at a path, or hides it.
  void Replace(const std::string& p_path, std::optional<Value> p_content) { _replaced[p_path] = std::move(p_content); }
  /// Changes a field of a document, and of its copies from that time on; none takes it away.
  void Change(const std::string& p_path, const std::string& p_field, std::optional<Value> p_value, std::int64_t p_now) {
    _changes.push_back({p_path, p_field, std::move(p_value), p_now});
  }
  void Restore();

  bool AreTeamsLive() const { return _options.areTeamsWhole && _options.face == SampleService::Face::Live; }
  bool IsOver() const { return _options.face == SampleService::Face::Finished; }

  struct Stream {
    const ITrackedMatch* match;
    bool isLive;
    std::int64_t now, kickoff;  // on the stream's own clock
  };
  /// Caches know chunks by their address, so that two matches must never share a folder.
  static std::string FolderOf(std::string_view p_id, const ITrackedMatch& p_match);
  /// The folder of the stream "3D" of the match itself, whose clock may be another one.
  std::string LiveFolder() const { return FolderOf("final", TrackedMatch()); }
  /// By the name of its folder.
  std::optional<Stream> FindStream(std::string_view p_folder, std::int64_t p_now) const;

 private:
  struct Fixture;
  struct FieldChange {
    std::string path, field;
    std::optional<Value> value;
    std::int64_t since;
  };

  const Fixture* Find(std::string_view p_match) const;
  std::unique_ptr<const Fixture> MakeTennis(std::string_view p_match) const;
  /// A document of a match as the service tells it: in the viewer's language, and with what is odd about the match.
  std::optional<Value> Told(const Fixture& p_fixture, std::string_view p_path, std::int64_t p_now,
                            Value p_document) const;
  std::optional<Value> Original(std::string_view p_path, std::int64_t p_now) const;
  DocumentsById Configuration() const;
  void ApplyChanges(std::string_view p_path, Value& p_document, std::int64_t p_now) const;
  const SampleMatch& WomensMatch() const;
  const SampleMatch& DoublesMatch() const;
  /// A match between teams, and what is tracked of it.
  struct Teams {
    std::unique_ptr<const TeamMatch> match;
    std::unique_ptr<const ITrackedMatch> whole;  // none when it is the minute alone
  };
  TeamTimes TimesOfTeams() const;
  /// None for a match of tennis.
  const TeamMatch* FindTeams(std::string_view p_match) const;
  /// The match itself on the tracking's clock.
  const SampleMatch& TrackedMatch() const;
  /// The match itself when it is over, else the same one played long ago.
  const SampleMatch& FinishedMatch() const;

  const SampleMatch& _match;
  SampleService::Options _options;
  std::string _service;
  std::int64_t _started;
  mutable std::string _language = "English";
  std::map<std::string, std::optional<Value>> _replaced;
  std::vector<FieldChange> _changes;
  TrackingFiles _files;
  // Made when somebody asks for them
  mutable std::unique_ptr<const SampleMatch> _womens, _doubles, _finished, _tracked;
  mutable std::map<std::string, Teams, std::less<>> _teams;
  mutable std::map<std::string, std::unique_ptr<const Fixture>, std::less<>> _fixtures;
};

}  // namespace orlax::sample

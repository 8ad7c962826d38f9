#pragma once

#include <map>
#include <string>

#include "sample_match/SampleDatabase.h"
#include "sample_match/odd/OddRecordings.h"
#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

/// The sample's matches as another service might tell them: all that its clients have to take, and that the sample does
/// otherwise. Each kind stands in the file that is named here; Oddity.h tells how to add to it.
///
///   OddWords          ids are words; numbers are texts, and texts numbers; a fourth language
///   OddDates          the start is corrected while people wait for it, and once more during play; each source has a
///                     clock of its own, or no date; some dates are written as in mails
///   OddInfos          one document tells who plays, the other one the score; teams have a single long name; some
///                     fields are missing, others are new; nobody names the winner, in tennis not of a set either; both
///                     teams play in white, or in yellow and sky blue; periods have names, and quarters no breaks
///                     between them; tennis is played to the fifth set, all of which are told from the start, and
///                     nobody says whether men or women play; of live football there are no copies
///   OddLineups        come late, in other sports after the players; some people have no flag, no number or no family
///                     name, others a very long one; women play football and basketball; photos are only here, and the
///                     smallest size of each comes first
///   OddEvents         come late, and move; how long a game has lasted is told after it, and no speed at all
///   OddFigures        come late, copies later than their time says; they have decimals; in tennis the grid of a heat
///                     map lies over the whole court
///   OddPlaces         tennis shots are where they came down; football's visitors take theirs at the other end, and
///                     stand there in their formation
///   OddPoints         some tennis points are told twice, others corrected
///   OddConfiguration  names neither athletes nor ball; after a tennis match the court shows its last hour; other
///                     sports don't play single points again
///   OddRecordings     begin shortly before the match; older manifests list their files, in tennis, football and
///                     basketball the newest ones alone
///   OddFrames         some are lost or have a wrong time, and tennis players lose rackets and arms, or all but
///                     their places for some seconds; other sports have referees, and no word of the clock, of who has
///                     the ball and of the field's size; in basketball players are only places, and the ball is lost in
///                     their hands; in ice hockey there are 12 frames a second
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
  std::optional<std::string> TrackingFile(std::string_view p_path, std::int64_t p_now) override {
    return _recordings.Find(p_path, p_now);
  }
  std::vector<std::string> Languages() const override { return {"English", "French", "Arabic", "German"}; }
  std::optional<std::string> Translations(const std::string& p_file) const override;

 private:
  /// The usual path of what clients know by this service's ids.
  std::string UsualPath(std::string_view p_path) const;
  /// None while it isn't there.
  std::optional<Value> Retell(const std::string& p_path, Value p_document, std::int64_t p_now) const;
  std::int64_t KickoffOf(const std::string& p_match) const;

  SampleDatabase& _usual;
  std::int64_t _started;
  const TeamSportName* _teams = nullptr;  // none in tennis
  mutable OddRecordings _recordings;
  mutable std::map<std::string, std::int64_t> _kickoffs;
};

}  // namespace orlax::sample

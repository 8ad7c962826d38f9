#include <ctime>

#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

/// "Fri, 25 Dec 2026 03:14:00 GMT", which has no milliseconds.
std::string MailDate(std::int64_t p_time) {
  const std::time_t seconds = p_time / 1000;
  std::tm date{};
  gmtime_r(&seconds, &date);
  char text[40];
  return {text, std::strftime(text, sizeof(text), "%a, %d %b %Y %H:%M:%S GMT", &date)};
}

/// The start as it is told, less the real one: first what was planned, then what somebody has noted, then the truth.
/// All dates that go by it are wrong by as much.
std::int64_t Error(const OddOccasion& p_occasion) {
  if (!p_occasion.isLive || p_occasion.kickoff == 0) return 0;
  constexpr std::int64_t postponed = -40'000, corrected = 25'000;  // since the real start
  constexpr std::int64_t planned = -50'000, noted = 9'000;
  const std::int64_t time = p_occasion.now - p_occasion.kickoff;
  const std::int64_t error = time < postponed ? planned : time < corrected ? noted : 0;
  return (p_occasion.kickoff + error) / 1000 * 1000 - p_occasion.kickoff;  // in whole seconds
}

void IsCorrected(Value& p_infos, const OddOccasion& p_occasion) {
  for (const char* name : {"start", "kickoff"}) {
    const Value* time = p_infos.Find(std::string(name) + ".timestamp");
    if (!time || time->GetKind() != Value::Kind::Time) continue;
    const std::int64_t told = time->AsTime().ToMilliseconds() + Error(p_occasion);
    Value date = Date(told);
    date.Set("timestamp", MailDate(told));
    p_infos.Set(name, std::move(date));
  }
}

/// Moves the date of a source, and tells by how much in a field of its own.
void Offset(Value& p_document, const char* p_date, const char* p_offset, const OddOccasion& p_occasion) {
  constexpr std::int64_t offset = -4'250, hour = 3'600'000;
  const std::int64_t date = Timestamp::Parse(p_document[p_date].AsText())->ToMilliseconds() + Error(p_occasion);
  std::string local = Timestamp::FromMilliseconds(date - offset + 2 * hour).ToIso();
  local.pop_back();
  p_document.Set(p_date, local + "+02:00");
  p_document.Set(p_offset, offset);
}

/// Copies go by the match's own clock, and have no date.
void HasOffsets(Value& p_config, const OddOccasion& p_occasion) {
  Offset(p_config, "dataKickoffDate", "dataOffset", p_occasion);
  Remove(p_config, {"synchroKickoffDate", "synchroOffset"});
}
void StreamHasOffset(Value& p_stream, const OddOccasion& p_occasion) {
  Offset(p_stream, "kickoffDate", "offset", p_occasion);
}

void HasMailDate(Value& p_event, const OddOccasion&) {
  p_event.Remove("trackingTimestamp");
  p_event.Set("timestamp", MailDate(p_event["timestamp"].AsTime().ToMilliseconds()));
}

constexpr Oddity s_all[] = {
    {OddIn::All, "", IsCorrected},
    {OddIn::All, "matchInfo/*", IsCorrected},
    {OddIn::All, "externalData/config", HasOffsets},
    {OddIn::All, "externalData/config/trackingStreams/*", StreamHasOffset},
    {OddIn::Teams, "events/*", HasMailDate},
};

}  // namespace

Oddities OddDates() {
  return s_all;
}

}  // namespace orlax::sample

/*
 * Passes on what the usual content says and spoils the one kind that _damage names. Documents are
 * spoiled by the clock, until s_healed after the start, and files by their count. The usual
 * content is asked first, so what it doesn't have stays missing.
 */
#include "sample_match/odd/DamagedContent.h"

namespace orlax::sample {

namespace {

using Damage = SampleService::Damage;

constexpr std::int64_t s_healed = 8'000;  // after the start, for documents

}  // namespace

std::optional<Value> DamagedContent::Document(const std::string& p_path, std::int64_t p_now) const {
  std::optional<Value> document = _usual.Document(p_path, p_now);
  const bool isScore = p_path.ends_with("matchInfo/live") || p_path.find("matchInfo/synchro/data/") != p_path.npos;
  if (document && isScore && _damage == Damage::Document && p_now < _started + s_healed) {
    for (const char* field : {"contestantA", "status", "current", "start"}) document->Set(field, "Bad gateway");
  }
  return document;
}

std::optional<std::int64_t> DamagedContent::NextChange(std::int64_t p_after) const {
  const auto next = _usual.NextChange(p_after);
  // Healing is a change of its own: 5,000 ms after the start, with the usual content next changing
  // at 9,000, the answer is 8,000.
  const std::int64_t healed = _started + s_healed;
  return _damage == Damage::Document && healed > p_after && (!next || healed < *next) ? healed : next;
}

std::optional<std::string> DamagedContent::TrackingFile(std::string_view p_path, std::int64_t p_now) {
  std::optional<std::string> file = _usual.TrackingFile(p_path, p_now);
  const bool isManifest = p_path.ends_with(".yaml");
  if (!file || _damage != (isManifest ? Damage::Manifest : Damage::Chunk)) return file;
  // Only files of the damaged kind count. Chunks 0, 3 and 6 stay whole, 1 is halved, and 2 keeps
  // its size but not its bytes.
  const int count = _files++;
  if (isManifest) {
    if (count == 0) file = "<!doctype html>\n<title>Welcome</title>\n<p>Please log in: <a href='?'>here</a>";
  } else if (count % 3 == 1) {
    file->resize(file->size() / 2);
  } else if (count % 3 == 2) {
    file->assign(file->size(), '\x7f');
  }
  return file;
}

}  // namespace orlax::sample

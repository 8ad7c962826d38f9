/*
 * Answers for a match's manifest and frame files by reckoning with times. Find turns a path into a
 * span on a grid that begins Lead before the match's start, and Frames makes the bytes of that
 * span or reuses kept ones. Manifest counts chunks on the same grid, so the chunks it announces
 * are those Find gives out. While a match is live, both hold back what p_now has not passed yet.
 */
#include "sample_match/TrackingFiles.h"

#include <algorithm>
#include <charconv>
#include <sstream>

namespace orlax::sample {

namespace {

/// The numbers of "12.bin" or "12_3.bin"; less than none when it isn't one.
bool ReadNumbers(std::string_view p_name, std::initializer_list<std::int64_t*> p_numbers) {
  // Each round takes one number and an underscore after it: "12_3.bin" gives 12 and 3 and leaves
  // ".bin". Asked for two numbers, "12.bin" fails, as the second round starts at the dot.
  for (std::int64_t* number : p_numbers) {
    const auto [end, error] = std::from_chars(p_name.data(), p_name.data() + p_name.size(), *number);
    // The upper bound keeps the products with ChunkLength in Find far from overflowing.
    if (error != std::errc() || *number < 0 || *number > 1'000'000) return false;
    p_name.remove_prefix(static_cast<std::size_t>(end - p_name.data()));
    if (p_name.starts_with('_')) p_name.remove_prefix(1);
  }
  return p_name == ".bin";
}

std::string Manifest(const ITrackedMatch& p_match, bool p_isLive, std::int64_t p_now) {
  const std::int64_t start = p_match.Start() - TrackingFiles::Lead, length = p_match.End() - start;
  // A chunk under way counts only once it is whole. The last one goes on beyond the match's end.
  const std::int64_t all = (length + TrackingFiles::ChunkLength - 1) / TrackingFiles::ChunkLength;
  // 13,500 ms after the start two chunks are whole; before the start the difference is negative
  // and counts as none.
  const std::int64_t written = std::max<std::int64_t>(p_now - start, 0) / TrackingFiles::ChunkLength;
  const std::int64_t chunks = p_isLive ? std::min(written, all) : all;
  std::string text = "version: 3\n";
  text += std::string("live: ") + (p_isLive ? "true" : "false") + "\n";
  text += "chunk: " + std::to_string(TrackingFiles::ChunkLength) + "\n";
  text += "format: generic\nformat_version: 3\nsegment_path: chunks/$Index$.bin\n";
  if (p_isLive)
    text += "chunk_part: " + std::to_string(TrackingFiles::PartLength) +
            "\nsegment_part_path: parts/$Index$_$PartIndex$.bin\n";
  text += "start: " + std::to_string(start) + "\n";
  text += "end: " + std::to_string(chunks == 0 ? 0 : start + chunks * TrackingFiles::ChunkLength) + "\n";
  text += "metadata:\n  skeleton_type: Position\n";
  if (const Vector2 field = p_match.FieldSize(); field != Vector2()) {
    std::ostringstream size;
    size << "{ width: " << field.x << ", height: " << field.y << " }";
    text += "  pitch_size: " + size.str() + "\n";
  }
  return text;
}

}  // namespace

std::optional<TrackingPath> TrackingPath::Read(std::string_view p_path) {
  // Without a slash, first + 1 wraps around to 0 and both searches end at npos. Further slashes
  // stay in the file: "m/3D/chunks/12.bin" leaves "chunks/12.bin".
  const auto first = p_path.find('/'), second = p_path.find('/', first + 1);
  if (first == std::string_view::npos || second == std::string_view::npos) return std::nullopt;
  const std::string_view stream = p_path.substr(first + 1, second - first - 1);
  if (stream != "3D" && stream != "Rally") return std::nullopt;
  return TrackingPath{p_path.substr(0, first), p_path.substr(second + 1)};
}

std::shared_ptr<const std::string> TrackingFiles::Frames(const ITrackedMatch& p_match, std::int64_t p_from,
                                                         std::int64_t p_to) {
  constexpr std::size_t Most = 24;  // many clients want the newest chunks
  // Matches are compared by address, and kept bytes are given out without asking the match again.
  const auto found = std::ranges::find_if(_kept, [&](const Kept& p_kept) {
    return p_kept.match == &p_match && p_kept.from == p_from && p_kept.to == p_to;
  });
  if (found != _kept.end()) {
    // Moving it to the front makes the front the answer in both branches and leaves the one unused
    // for longest at the back, to be dropped first.
    _kept.splice(_kept.begin(), _kept, found);
  } else {
    _kept.push_front({&p_match, p_from, p_to, std::make_shared<const std::string>(p_match.Chunk(p_from, p_to))});
    if (_kept.size() > Most) _kept.pop_back();
  }
  return _kept.front().bytes;
}

std::optional<std::string> TrackingFiles::Find(const ITrackedMatch& p_match, bool p_isLive, std::string_view p_path,
                                               std::int64_t p_now) {
  if (p_path == "manifest.yaml") return Manifest(p_match, p_isLive, p_now);
  const std::int64_t start = p_match.Start() - Lead;
  std::int64_t chunk = 0, part = 0, from = 0, to = 0;
  constexpr std::string_view Chunks = "chunks/", Parts = "parts/";
  if (p_path.starts_with(Chunks) && ReadNumbers(p_path.substr(Chunks.size()), {&chunk})) {
    from = start + chunk * ChunkLength;
    to = from + ChunkLength;
  } else if (p_path.starts_with(Parts) && ReadNumbers(p_path.substr(Parts.size()), {&chunk, &part}) &&
             part < ChunkLength / PartLength) {
    // Chunk 12, part 3 begins 75,000 ms after the start. A part above 5 would lie in the next
    // chunk.
    from = start + chunk * ChunkLength + part * PartLength;
    to = from + PartLength;
  } else {
    return std::nullopt;
  }
  if (from >= p_match.End() || (p_isLive && to > p_now)) return std::nullopt;
  return *Frames(p_match, from, to);
}

}  // namespace orlax::sample

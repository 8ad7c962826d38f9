/*
 * Times two readers on texts built beforehand: a JSON list of shots into typed records, also set
 * against simdjson alone on the same text, and a YAML manifest. JSON that can't be read or gives
 * no shots ends the program, so that no figure comes from work that wasn't done.
 */
#include <simdjson.h>

#include "Figures.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/documents/Yaml.h"

using namespace orlax;

namespace {

struct Shot {
  std::int64_t timestamp = 0;
  double speed = 0;
  std::string player;
  bool isWinner = false;
  std::vector<int> set;
  ORLAX_RECORD(Shot, timestamp, speed, player, isWinner, set)
};

// Adds whole shots until p_bytes are reached, so the text ends up a little longer than asked; a
// size of 0 or 1 gives an empty list.
std::string ShotsOfSize(std::size_t p_bytes) {
  std::string text = "[";
  for (int i = 0; text.size() < p_bytes; ++i) {
    const std::string number = std::to_string(i);
    text += (i == 0 ? "" : ",") + std::string("{\"timestamp\":") + std::to_string(1'700'000'000'000 + i) +
            ",\"speed\":" + number + ".25,\"player\":\"Player with number " + number +
            "\",\"isWinner\":true,\"set\":[6,4," + number + "]}";
  }
  return text + "]";
}

std::string ManifestOf(int p_segments) {
  std::string text = "version: 2\nsegments:\n";
  for (int i = 0; i < p_segments; ++i) {
    text += "- start: " + std::to_string(1'700'000'000'000 + i * 6000LL) + "\n  available: true\n  url: chunks/" +
            std::to_string(i) + ".bin\n";
  }
  return text;
}

}  // namespace

int main() {
  Figures figures;
  const std::string text = ShotsOfSize(200'000);
  const double bare = MedianMilliseconds(200, [&] {
    // Made anew in each run, so that the bare time includes the parser's own buffers too.
    simdjson::dom::parser parser;
    if (parser.parse(text).error()) std::abort();
  });
  std::vector<Shot> shots;
  const double records =
      MedianMilliseconds(200, [&] { shots = ReadRecord<std::vector<Shot>>(ParseJson(text), Reading::Strict); });
  // Every shot is written with three numbers in its set, such as [6,4,7] for shot 7.
  if (shots.empty() || shots.back().set.size() != 3) std::abort();
  figures.AtMost("200 kB of JSON to records", records, "ms", 3);
  figures.AtMost("the same against the bare JSON library", records / bare, "times", 8);

  const std::string manifest = ManifestOf(5000);
  figures.AtMost("YAML manifest of 5,000 segments", MedianMilliseconds(9, [&] { ParseYaml(manifest); }), "ms", 100);
  return figures.Result();
}

#include <google/protobuf/arena.h>

#include <cmath>

#include "Figures.h"
#include "tracking_api/ChunkParser.h"
#include "tracking_api/TrackingFrameParser.h"
#include "tracking_schema/orlaxtracking-v3-generic.pb.h"

using namespace orlax;
namespace v3 = tracking::generic_v3;

namespace {

constexpr int Joints = 24;
constexpr int FramesPerSecond = 50;
constexpr int ChunkSeconds = 6;

template <class P>
void SetPosition(P& p_position, int p_seed) {
  p_position.set_x(std::sin(p_seed));
  p_position.set_y(std::cos(p_seed));
  p_position.set_z(p_seed % 7);
}

/// Two players and the referee, with a rotation in every joint, and the ball.
std::string EncodedFrame(int p_number) {
  v3::TrackingFrame frame;
  frame.set_time(1'750'000'000'000 + p_number * 1000 / FramesPerSecond);
  for (const char* name : {"keyFrame", "ballAlive", "playPlaying"}) {
    v3::Metadata value;
    value.set_type(v3::BOOLEAN);
    value.set_valuebool(true);
    frame.mutable_metadata()->insert({name, value});
  }
  for (int person = 0; person < 3; ++person) {
    auto& entity = *frame.add_items();
    entity.set_id(std::to_string(1000 + person));
    entity.set_type(person < 2 ? 1 : 3);
    SetPosition(*entity.mutable_position(), person);
    SetPosition(*entity.mutable_skeleton()->mutable_centroid(), person);
    for (int i = 0; i < Joints; ++i) {
      auto& joint = *entity.mutable_skeleton()->add_joints();
      joint.set_type(i);
      SetPosition(*joint.mutable_position(), p_number + i);
      joint.mutable_rotation()->set_x(0.5f);
      joint.mutable_rotation()->set_w(0.5f);
    }
  }
  auto& ball = *frame.add_items();
  ball.set_id("ball");
  ball.set_type(2);
  SetPosition(*ball.mutable_position(), p_number);
  v3::Metadata speed;
  speed.set_type(v3::FLOAT);
  speed.set_valuefloat(40);
  ball.mutable_metadata()->insert({"speed", speed});
  return frame.SerializeAsString();
}

void MeasureDecoding(Figures& p_figures) {
  std::vector<std::string> records;
  std::string chunk;
  for (int i = 0; i < FramesPerSecond * ChunkSeconds; ++i) {
    records.push_back(EncodedFrame(i));
    const auto length = static_cast<std::uint32_t>(records.back().size());
    for (int shift = 0; shift < 32; shift += 8) chunk.push_back(static_cast<char>(length >> shift));
    chunk += records.back();
  }

  const double library = MedianMilliseconds(300, [&] {
    for (const std::string& record : records) {
      v3::TrackingFrame frame;
      if (!frame.ParseFromString(record)) std::abort();
    }
  });
  const double arena = MedianMilliseconds(300, [&] {
    for (const std::string& record : records) {
      google::protobuf::Arena memory;
      if (!google::protobuf::Arena::CreateMessage<v3::TrackingFrame>(&memory)->ParseFromString(record)) std::abort();
    }
  });
  const TrackingFrameParser parser(TrackingFrameParser::Mode::Generic_V3);
  const double ours = MedianMilliseconds(300, [&] {
    if (ParseChunk(chunk, parser).size() != records.size()) std::abort();
  });

  p_figures.AtMost("decoding, against the library's parse", ours / library, "x", 1.5);
  p_figures.AtMost("decoding, against the library's parse on an arena", ours / arena, "x", 1.5);
  p_figures.AtMost("parsing a 6 s chunk on a worker", ours, "ms", 5);
}

}  // namespace

int main() {
  Figures figures;
  MeasureDecoding(figures);
  return figures.Result();
}

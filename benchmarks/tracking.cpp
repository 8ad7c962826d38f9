/*
 * Builds synthetic tracking data, in which every frame holds three people with 24 joints each and
 * a ball, and times three things with it: decoding, playback and loading. Decoding is set against
 * protobuf's own parse of the same records, so its bars are mostly ratios. Playback and loading go
 * through Player, which serves ten chunks from a server in this process and counts the events that
 * TrackingApiManager raises. A run whose counts are wrong aborts, so a fast time can't come from
 * work that wasn't done. Both use process-wide state, which main resets after each of them.
 */
#include <google/protobuf/arena.h>

#include <cmath>
#include <thread>

#include "Figures.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/network/socket_io/SocketIoServer.h"
#include "foundation/cache/TextLoader.h"
#include "tracking_api/ChunkParser.h"
#include "tracking_api/TrackingApiManager.h"
#include "tracking_api/TrackingFrameParser.h"
#include "tracking_schema/orlaxtracking-v3-generic.pb.h"

using namespace orlax;
namespace v3 = tracking::generic_v3;

namespace {

constexpr int Joints = 24;
constexpr int FramesPerSecond = 50;
// A chunk is 300 frames, or 6 seconds. The manifest in Player::Answer says the same as "chunk:
// 6000", so the two have to change together.
constexpr int FramesPerChunk = 6 * FramesPerSecond;
constexpr std::int64_t Start = 1'750'000'000'000;

// A template, as the messages that hold a position needn't share a type. The values depend on the
// seed alone, so every run decodes the same bytes.
template <class P>
void SetPosition(P& p_position, int p_seed) {
  p_position.set_x(std::sin(p_seed));
  p_position.set_y(std::cos(p_seed));
  p_position.set_z(p_seed % 7);
}

/// Two players and the referee, with a rotation in every joint, and the ball.
std::string EncodedFrame(int p_number) {
  v3::TrackingFrame frame;
  // Milliseconds: at 50 frames a second the frames lie 20 apart, so frame 300, the first of the
  // second chunk, has the time Start + 6000.
  frame.set_time(Start + p_number * 1000 / FramesPerSecond);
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
      // The seed holds the frame number, so the joints move from frame to frame, while the
      // people's own positions stay where they are.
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

// Frame numbers run on across chunks: chunk 2 holds the frames 600 to 899, which makes ten chunks
// one unbroken minute.
std::vector<std::string> EncodedFrames(int p_chunk) {
  std::vector<std::string> frames;
  for (int i = 0; i < FramesPerChunk; ++i) frames.push_back(EncodedFrame(p_chunk * FramesPerChunk + i));
  return frames;
}

// Puts the length of each record before it, in four bytes with the lowest first: a record of 300
// bytes begins with 44, 1, 0, 0.
std::string ChunkOf(const std::vector<std::string>& p_frames) {
  std::string chunk;
  for (const std::string& frame : p_frames) {
    for (int shift = 0; shift < 32; shift += 8) chunk.push_back(static_cast<char>(frame.size() >> shift));
    chunk += frame;
  }
  return chunk;
}

// All three ways decode the same 300 records. A failed parse or a wrong number of frames aborts,
// since stopping early would look fast.
void MeasureDecoding(Figures& p_figures) {
  const std::vector<std::string> records = EncodedFrames(0);
  const std::string chunk = ChunkOf(records);

  const double library = MedianMilliseconds(300, [&] {
    for (const std::string& record : records) {
      v3::TrackingFrame frame;
      if (!frame.ParseFromString(record)) std::abort();
    }
  });
  const double arena = MedianMilliseconds(300, [&] {
    for (const std::string& record : records) {
      // A new arena for each record, so that taking and releasing its memory counts in the time.
      // The arena owns the message, which is why nothing deletes it.
      google::protobuf::Arena memory;
      if (!google::protobuf::Arena::CreateMessage<v3::TrackingFrame>(&memory)->ParseFromString(record)) std::abort();
    }
  });
  const TrackingFrameParser parser(TrackingFrameParser::Mode::Generic_V3);
  const double ours = MedianMilliseconds(300, [&] {
    if (ParseChunk(chunk, parser).frames.size() != records.size()) std::abort();
  });

  // A ratio says more than a time here, as a slow machine slows both sides. Ours also has to split
  // the chunk into records, which the library's loops are spared.
  p_figures.AtMost("decoding, against the library's parse", ours / library, "x", 1.5);
  p_figures.AtMost("decoding, against the library's parse on an arena", ours / arena, "x", 1.5);
  p_figures.AtMost("parsing a 6 s chunk on a worker", ours, "ms", 5);
}

/// A stream of a minute from a server of this machine, and a listener that counts its frames.
class Player {
 public:
  Player() : _tracking(SceneObject::Create("Tracking").AddComponent<TrackingApiManager>()) {
    // The server exists already, but nothing asks it for a chunk before Open, so the chunks can
    // still be filled here.
    for (int i = 0; i < 10; ++i) _chunks.push_back(ChunkOf(EncodedFrames(i)));
    SceneObject::Create("Loader").AddComponent<TextLoader>();
    _tracking.Build({TrackingType::Chunk, "3D"});
    // The callbacks hold this and nothing here takes them back, so no frame may run between the
    // end of a Player and ResetProcessWideState.
    _tracking.Register("3D", TrackingEventType::PacketReceived,
                       Callback<const TrackingFramePtr&>([this](const TrackingFramePtr&) { ++frames; }));
    _tracking.Register("3D", TrackingEventType::FinishedSeeking, Callback<std::int64_t>([this](auto) { ++sought; }));
    _tracking.Register("3D", TrackingEventType::ApiReady, Callback<bool>([this](bool) { _isReady = true; }));
    Open(50);
  }

  void Open(int p_bufferSeconds) {
    ConnectionInfos infos;
    infos.SetPath(_server.Url() + "/manifest");
    infos.futurBufferSizeSeconds = p_bufferSeconds;
    infos.pastBufferSizeSeconds = 0;
    // Cleared before the options change, so that the loop below waits for the ready event of this
    // opening and not of an earlier one.
    _isReady = false;
    _tracking.UpdateBuildOptions("3D", infos);
    while (!_isReady) RunFrames(1, FrameSeconds);
    _tracking.StartTracking("3D", Start);
    // About a second of real time, in which the first chunks can arrive.
    RunFrames(60, FrameSeconds);
  }
  // Takes milliseconds from the start of the stream, which ends at 60'000.
  void Seek(std::int64_t p_time) { _tracking.SeekTracking("3D", Start + p_time); }

  /// Frames with that much time between them.
  void RunFrames(int p_count, double p_seconds) {
    for (int i = 0; i < p_count; ++i) {
      // Really sleeps, as the server and the network need time that no manual clock can give them.
      std::this_thread::sleep_for(std::chrono::duration<double>(p_seconds));
      FrameLoop::Current().Step();
    }
  }

  static constexpr double FrameSeconds = 1.0 / 60;
  int frames = 0;
  int sought = 0;

 private:
  // The last part of the path decides: "manifest" gives the manifest, and "3" the chunk from 18 to
  // 24 seconds. Another name, or an index from 10 on, raises an exception from stoul or at.
  void Answer(const std::string& p_target, const std::function<void(HttpServerAnswer)>& p_answer) const {
    const std::string name = p_target.substr(p_target.rfind('/') + 1);
    const std::string manifest =
        "version: 3\nchunk: 6000\nformat: generic\nformat_version: 3\nsegment_path: $Index$\nstart: " +
        std::to_string(Start) + "\nend: " + std::to_string(Start + 60'000);
    p_answer({.body = name == "manifest" ? manifest : _chunks.at(std::stoul(name))});
  }

  // Declared before the server, and so destroyed after it: the server's handler reads these
  // chunks.
  std::vector<std::string> _chunks;
  SocketIoServer _server{{.http = [this](const HttpServerRequest& p_request, const auto& p_answer) {
    Answer(p_request.target, p_answer);
  }}};
  TrackingApiManager& _tracking;
  bool _isReady = false;
};

void MeasurePlayback(Figures& p_figures) {
  Player player;
  int target = 20'000;
  player.frames = player.sought = 0;
  // Each seek goes 1 ms further, so none repeats the last target. No frame is stepped between
  // them, so the check below holds only if every seek raises its frame and its end before it
  // returns.
  const double seek = MedianMilliseconds(100, [&] { player.Seek(++target); });
  if (player.frames != 100 || player.sought != 100) std::abort();
  p_figures.AtMost("a seek into loaded data, with its frame", seek * 1000, "us", 50);

  ManualClock clock;
  // From here on time passes only by Advance, so the steps follow each other without sleeping.
  Time::UseClock(clock);
  player.Seek(0);
  // Set back after the seek, which shows a frame of its own.
  player.frames = 0;
  const double perFrame = MedianMilliseconds(40, [&] {
    for (int i = 0; i < FramesPerSecond; ++i) {
      clock.Advance(1.0 / FramesPerSecond);
      FrameLoop::Current().Step();
    }
  });
  // 40 rounds of 50 steps make 2000 frames, 40 seconds of the stream and less than the buffer of
  // 50. Ten may be missing.
  if (player.frames < 1990) std::abort();
  // The median is for 50 frames in milliseconds: 2 ms would be 40 us for one.
  p_figures.AtMost("a whole application frame that shows a tracking frame", perFrame * 1000 / FramesPerSecond, "us",
                   50);
}

void MeasureLoading(Figures& p_figures) {
  Player player;
  player.Open(6);  // so that a seek has to load
  int round = 0;
  const double seek = MedianMilliseconds(30, [&] {
    player.sought = player.frames = 0;
    // Goes to 36'000 and 6000 in turn. They lie 30 seconds apart, with 6 seconds buffered ahead
    // and none behind.
    player.Seek(++round % 2 * 30'000 + 6000);
    while (player.sought == 0) player.RunFrames(1, Player::FrameSeconds);
    if (player.frames == 0) std::abort();
  });
  p_figures.AtMost("a seek into data from a service on this machine", seek, "ms", 50);
}

}  // namespace

int main() {
  Figures figures;
  MeasureDecoding(figures);
  MeasurePlayback(figures);
  ResetProcessWideState();
  MeasureLoading(figures);
  ResetProcessWideState();
  return figures.Result();
}

#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/maths/Vector.h"
#include "sample_match/ITrackedMatch.h"

namespace orlax {

namespace sample {
struct MatchPlan;
class PointFrames;
}  // namespace sample

/// One instant of the match, in scene axes and metres: x along the court, y up, z across it, the net at x = 0.
struct SampleFrame {
  struct Joint {
    int type;  // the numbers of the tracking data: 0 nose, 1 neck, 2 to 4 right arm, ... 200 to 204 racket
    Vector3 position;
  };
  struct Person {
    std::string id;
    bool isReferee = false;
    Vector3 centroid;  // the middle of the hips
    std::vector<Joint> joints;
    float speed = 0;  // metres per second; 0 where nobody measures it
    const Vector3* Find(int p_joint) const;
  };
  /// What happens to the ball within this frame; the numbers are those of the metadata "ballEvent".
  enum class BallEvent { None = 0, Shot = 1, Net = 5, Bounce = 6 };

  std::int64_t time = 0;
  std::vector<Person> people;
  bool hasBall = false;  // between points nobody follows one
  Vector3 ball;
  float ballSpeed = 0;  // metres per second
  bool ballAlive = false;
  BallEvent ballEvent = BallEvent::None;
  int shot = -1;  // of Shots(), in the one frame of its stroke
  Vector2 field{23.77f, 10.97f};
  bool hasMetadata = true;  // without it, a frame tells only where people and ball are
  float ballUnit = 1;       // metres for each unit of the ball's height, as the sport's streams have it
  // Only in sports with teams
  std::string ballHolder;             // a tracking id; empty for nobody
  std::string matchClock, shotClock;  // as the arena shows them; empty where there is none
  // Ice hockey only
  std::string playerHasPuck;  // an id of the statistics; empty for nobody
  std::optional<float> iceTiltLineX;
};

/// The score as a spectator knows it at some time. Side 0 is contestant A, side 1 contestant B.
struct SampleScore {
  int set = 1;  // 1 for the first
  std::array<std::array<int, 2>, 5> games{};
  std::array<std::array<int, 2>, 5> tiebreaks{};  // points; both 0 in a set without one
  std::array<std::string, 2> points{"0", "0"};    // "0", "15", "30", "40", "AD", or a number in a tie-break
  std::array<int, 2> setsWon{};
  int server = 0;
  bool isTiebreak = false, isBreakPoint = false, isSetPoint = false, isMatchPoint = false;
  int chance = -1;  // who holds the match, set or break point
  int winner = -1;  // -1 while the match goes on
};

/// A point as it was played.
struct SamplePoint {
  int index = 0;                     // within the match, from 0
  int set = 1, game = 1, point = 1;  // within the match, the set and the game, from 1
  std::int64_t start = 0, end = 0;   // from the serve's toss to the end of the rally
  int server = 0, winner = 0;
  int firstShot = 0, shotCount = 0;  // in Shots()
  SampleScore before;
};

/// One stroke, serves included.
struct SampleShot {
  enum class Result { InPlay = 0, Ace = 1, Winner = 2, Fault = 3, DoubleFault = 5 };
  enum class Spin { None = 0, Flat = 1, Kick = 2, Slice = 3 };

  std::int64_t time = 0;
  int point = 0;
  int player = 0;
  int serve = 0;  // 1 or 2 for a serve, 0 for any other stroke
  bool isForehand = true, isVolley = false;
  Spin spin = Spin::None;
  Result result = Result::InPlay;
  float speed = 0;      // metres per second off the racket
  Vector3 hit, bounce;  // bounce: where the ball first comes down, the net included
  bool touchesNet = false, isLet = false;

  /// As boards beside the court show it.
  int MilesPerHour() const { return static_cast<int>(speed * 2.23694f + 0.5f); }
};

/// A whole match made from a seed, the same each time. The plan of points and shots is made at once, in
/// some tens of milliseconds; people and frames are made when asked for, each without those before it. All operations
/// may be called from several threads.
class SampleMatch final : public ITrackedMatch {
 public:
  static constexpr std::int64_t DefaultStart = 1'750'000'000'000;
  /// In doubles one of each pair strikes, and the other one covers the net. All are the best of three sets but the last
  /// one, which men play to the fifth.
  enum class Event { Men, Women, Doubles, FiveSets };

  /// Times are Unix milliseconds. The players stand on the court from the start; the first point comes soon after.
  explicit SampleMatch(std::uint32_t p_seed = 1, std::int64_t p_start = DefaultStart, Event p_event = Event::Men);
  ~SampleMatch() override;
  SampleMatch(const SampleMatch&) = delete;
  SampleMatch& operator=(const SampleMatch&) = delete;

  /// Lets it start at another time. To be called before others use it.
  void MoveTo(std::int64_t p_start);

  std::int64_t Start() const override;
  std::int64_t End() const override;
  Vector2 FieldSize() const override { return SampleFrame().field; }
  const std::vector<SamplePoint>& Points() const;
  const std::vector<SampleShot>& Shots() const;

  /// Everything that was planned, for the documents.
  const sample::MatchPlan& Plan() const { return *_plan; }

  /// Before the match and after it, the players stand where they begin or end.
  SampleFrame FrameAt(std::int64_t p_time) const override;
  SampleScore ScoreAt(std::int64_t p_time) const;
  std::string EncodedFrame(std::int64_t p_time) const override;

 private:
  std::shared_ptr<const sample::PointFrames> FramesOf(std::size_t p_point) const;

  std::unique_ptr<sample::MatchPlan> _plan;
  // The points asked for last. Making one takes longer than all its frames.
  mutable std::mutex _lock;
  mutable std::vector<std::pair<std::size_t, std::shared_ptr<const sample::PointFrames>>> _frames;
};

}  // namespace orlax

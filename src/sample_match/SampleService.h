#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/documents/Value.h"
#include "sample_match/SampleMatch.h"

namespace orlax {

/// Offers the sample matches on 127.0.0.1, as the application's outside services would: files over HTTP, and the
/// document store and the live tracking stream over socket.io, all on one port. Runs on threads of its own from
/// construction to destruction.
///
///   SampleService service({.face = SampleService::Face::Live});
///   config.DatabaseUrl = service.Url();
///
/// Beside the documents and their files it answers "/region/authorized.json", offers the texts of the asset folder
/// under "/Translations/", and takes reports that are posted to "/analytics". A socket that brings no "x-api-key" gets
/// the live tracking stream, as the events "format" and "packet".
class SampleService {
 public:
  enum class Face { Finished, Live, NotStarted };

  /// Where a live match stands at the start: some seconds before something worth seeing. The breaks come at the first
  /// changeover of the second set, while the players sit.
  enum class Moment {
    Play,  // in the second set
    Changeover,
    Suspension,
    Delay,
    Medical,
    NewSet,  // the second one, which has no document yet
    Tiebreak,
    MatchPoint,
    End,
    BeforeMatch,
    // Of the other sports, which also have the two before. Only football and ice hockey know penalties
    HalfTime,
    ExtraTime,
    Penalties
  };

  /// What arrives broken for a while; see odd/DamagedContent.h.
  enum class Damage { None, Manifest, Chunk, Document };

  /// How many milliseconds the clocks of the match's sources are ahead of the match's own. The documents say so.
  struct Clocks {
    std::int64_t tracking = 0;     // of the stream "3D"
    std::int64_t copies = 0;       // of the stored copies of documents
    std::int64_t timestamped = 0;  // of points and shots
  };

  struct Options {
    int port = 0;  // 0 for a free one
    std::uint32_t seed = 1;
    SampleMatch::Event event = {};  // of the match itself
    Face face = Face::Finished;
    /// Unix milliseconds; the live match goes by it. The system's clock when empty. Called on any thread.
    std::function<std::int64_t()> now = {};
    /// How far a live match is when the service starts. 0 leaves it to the moment.
    double liveSeconds = 0;
    Moment moment = Moment::Play;
    double viewerDelay = 0;  // seconds that its viewers are behind: the match is so much further at the start
    /// Which match the application is told to open; see SampleDatabase.h.
    std::string current = "final";
    Clocks clocks = {};
    /// Matches between teams are tracked as a whole, and live in that face, in place of one minute of a finished one.
    bool areTeamsWhole = false;
    /// Gives the players names that a careless screen gets wrong.
    bool hasOddNames = false;
    /// Tells the same matches as another service might; see odd/OddContent.h.
    bool isOdd = false;
    Damage damage = Damage::None;
    /// What comes over its network, all files and documents together. 0 for as much as can be sent.
    double kilobitsPerSecond = 0;
    /// Lets the application offer the tools of those who test it.
    bool isTestDevice = false;
  };

  /// How the service misbehaves, until told otherwise.
  struct Faults {
    double delaySeconds = 0;       // before every answer
    bool repeatMessages = false;   // each watch message twice
    bool reorderMessages = false;  // two watch messages in a row change places
    /// Requests for files whose path contains the text get the status, as often as said; -1 for always. Status 0 cuts
    /// the connection.
    std::string path = {};
    int status = 503;
    int times = -1;
    /// Documents and collections whose path contains the text are never answered, or with an error.
    std::string silentDocument = {}, failingDocument = {};
    /// One answer in so many fails, of files, documents and collections alike; 0 for none.
    int oneIn = 0;
  };

  SampleService();
  explicit SampleService(Options p_options);
  ~SampleService();
  SampleService(const SampleService&) = delete;
  SampleService& operator=(const SampleService&) = delete;

  int Port() const;
  /// "http://127.0.0.1:PORT", without a slash at the end.
  std::string Url() const;
  /// In which it has texts, by their English names.
  std::vector<std::string> Languages() const;
  const SampleMatch& Match() const;
  /// "competitions/.../matches/final", below which the match's documents lie. Beside it lie "womens", "doubles",
  /// "older" and "broken".
  std::string MatchPath() const;
  /// The folder of one of the match's streams, "3D" or "Rally", with its "manifest.yaml".
  std::string StreamUrl(std::string_view p_stream) const;

  /// Puts a test's own document in place of one of the service's, or hides it when there is none. Watchers hear of it.
  void SetDocument(const std::string& p_path, std::optional<Value> p_content);
  /// Changes one field of a document from now on, or takes it away; the rest of the document goes on as before. A field
  /// of ".../matchInfo/live" changes in the copies for the replay clock too.
  void SetField(const std::string& p_path, const std::string& p_field, std::optional<Value> p_value);
  /// Takes back all that these two have done.
  void RestoreDocuments();

  /// What was posted to "/analytics" last, in order.
  std::vector<std::string> Reports() const;

  void SetFaults(Faults p_faults);
  /// Cuts every socket at once; clients may come back.
  void LoseConnections();

  /// What clients keep open at present.
  struct Load {
    int sockets = 0, watchedDocuments = 0;
    bool operator==(const Load&) const = default;
  };
  Load CurrentLoad() const;
  /// Of all files so far, without headers.
  std::int64_t SentBytes() const;

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

ORLAX_ENUM_NAMES(SampleService::Moment, Play, Changeover, Suspension, Delay, Medical, NewSet, Tiebreak, MatchPoint, End,
                 BeforeMatch, HalfTime, ExtraTime, Penalties)
ORLAX_ENUM_NAMES(SampleService::Damage, None, Manifest, Chunk, Document)

}  // namespace orlax

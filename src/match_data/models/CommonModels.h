#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/documents/Record.h"

/// Records of the match documents. Their members are named as in the documents; a record that a document lacks is an
/// empty one.
namespace orlax::match {

/// A record that a document may lack, where that makes a difference: `if (infos.current.timeoutType)`. It reads as an
/// empty one all the same.
template <class T>
struct Given : T {
  explicit operator bool() const { return wasGiven; }
  bool operator==(const Given&) const = default;

  bool wasGiven = false;
};

struct IdName {
  int id = 0;
  std::string name;
  ORLAX_RECORD(IdName, id, name)
};

struct Date {
  Timestamp timestamp;
  std::string dateTime;
  std::string time;
  ORLAX_RECORD(Date, timestamp, dateTime, time)

  /// `dateTime` as an instant; none when it can't be read.
  std::optional<Timestamp> LocalDateTime() const { return Timestamp::Parse(dateTime); }
};

struct ImageSize {
  IdName size;
  std::string url;
  ORLAX_RECORD(ImageSize, size, url)
};

struct Image {
  std::vector<ImageSize> resources;
  IdName type;
  ORLAX_RECORD(Image, resources, type)
};

/// The address of the first image of a type, in a size. Size -1 takes any; so does a size that is missing, when others
/// are allowed. That is the first one then. Empty when there is none.
std::string FindImageUrl(const std::vector<Image>& p_images, int p_type, int p_size = -1, bool p_allowOtherSize = true);
/// The same for a place that needs a size to look sharp: where it is missing, the next larger one, or else the largest.
std::string FindSharpImageUrl(const std::vector<Image>& p_images, int p_type, int p_size);

struct SkeletonTextures {
  std::string type, url, color, normMap, backupUrl;
  ORLAX_RECORD(SkeletonTextures, type, url, color, normMap, backupUrl)
};

/// Where an avatar model can be downloaded.
struct SkeletonModels {
  static constexpr int TYPE_DEFAULT = 1;
  static constexpr int TYPE_SIZE = 2;
  static constexpr int TYPE_REALISTIC = 3;
  enum class OnlineUrlType { None, Default, Size, Realistic };

  std::string url;
  IdName type;
  std::vector<SkeletonTextures> textures;
  ORLAX_RECORD(SkeletonModels, url, type, textures)

  OnlineUrlType GetOnlineUrlType() const;
};

/// The points, games and sets of one side.
struct SetScore {
  std::string id;
  std::string games;
  std::string tiebreak;
  bool isWinner = false;
  ORLAX_RECORD(SetScore, id, games, tiebreak, isWinner)
};

struct Score {
  std::string point;
  std::vector<SetScore> set;
  std::string nbSetWon;
  ORLAX_RECORD(Score, point, set, nbSetWon)
};

}  // namespace orlax::match

template <class T>
struct orlax::detail::TypeCode<orlax::match::Given<T>> {
  using Given = orlax::match::Given<T>;
  static bool Read(const Value& p_value, Given& p_target, ReadState& p_state) {
    if (p_value.IsNull()) {
      p_target = {};
      return true;
    }
    p_target.wasGiven = TypeCode<T>::Read(p_value, p_target, p_state);
    return p_target.wasGiven;
  }
  static Value Write(const Given& p_member) { return p_member ? TypeCode<T>::Write(p_member) : Value(); }
};

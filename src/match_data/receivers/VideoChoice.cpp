/*
 * Picks the first video in the collection's order that fits the format, the kind and the viewer,
 * and none while the accessibility of the match is unknown. Documents of version 2 are found by
 * their id and searched by `ChooseFromAll`; others hold one video and are tested by `IsMeant`.
 */
#include "match_data/receivers/VideoChoice.h"

#include "match_data/Viewer.h"
#include "match_data/receivers/MatchAccessibilityReceiverController.h"

namespace orlax {

namespace {

bool HasFormat(const std::optional<match::IdName>& p_format, VideoInfos::VideoFormat p_wanted) {
  return p_format && p_format->id == static_cast<int>(p_wanted);
}

bool IsMeant(const DataDocument& p_video, VideoInfos::VideoFormat p_format, const std::string& p_kind,
             bool p_byCountry) {
  // A document without a format counts as 2D, so it is refused when another format is wanted.
  if (p_video.ContainsField("format")) {
    if (!HasFormat(p_video.TryGetClassValue<match::IdName>("format"), p_format)) return false;
  } else if (p_format != VideoInfos::VideoFormat::Video2D) {
    return false;
  }
  const Viewer viewer = CurrentViewer();
  return p_video.TryGetValue<std::string>("type") == p_kind &&
         (p_byCountry ? p_video.TryGetValue<std::string>("countryCode") == viewer.countryCode
                      : p_video.TryGetValue<std::string>("language") == viewer.language);
}

/// One document holds all videos of a kind, and the match document says which of them may be seen.
std::optional<VideoInfos> ChooseFromAll(const DataDocument& p_videos, VideoInfos::VideoFormat p_format,
                                        const MatchAccessibilityReceiver& p_accessibility) {
  const bool isLive = !p_accessibility.IsCatchupVideoOn();
  const auto available = p_accessibility.VideoTypeAvailable().value_or(match::VideoTypeAvailable());
  const auto all = p_videos.ConvertTo<VideosAvailable>();
  // The order of the keys decides. With keys {a, b}, where a has another format or isn't in the
  // document, b is taken.
  for (const std::string& key : isLive ? available.liveAvailable : available.catchUpAvailable) {
    const auto found = all->videos.find(key);
    if (found == all->videos.end() || !HasFormat(found->second.format, p_format)) continue;
    // A copy, since `isLive` is set from the accessibility and not from the document.
    VideoInfos video = found->second;
    video.isLive = isLive;
    return video;
  }
  return std::nullopt;
}

}  // namespace

std::optional<VideoInfos> ChooseVideo(const DataCollection& p_videos, VideoInfos::VideoFormat p_format,
                                      const std::string& p_kind, bool p_byCountry) {
  const auto accessibility = MatchAccessibilityReceiverController::GetAccessibility();
  if (!accessibility) return std::nullopt;
  for (const DataDocument& video : p_videos.Documents) {
    if (!video.Exists) continue;
    if (video.GetValueOrSetDefault<int>("version") == 2) {
      // The search ends here even if no video fits: later documents aren't tried.
      if (video.Id == p_kind) return ChooseFromAll(video, p_format, *accessibility);
    } else if (IsMeant(video, p_format, p_kind, p_byCountry)) {
      return video.ConvertTo<VideoInfos>();
    }
  }
  return std::nullopt;
}

}  // namespace orlax

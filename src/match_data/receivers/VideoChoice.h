#pragma once

#include <optional>
#include <string>

#include "match_data/DataDocument.h"
#include "match_data/models/DependantInfosModels.h"

namespace orlax {

/// The video of a format for the person who watches. `p_kind` is "live" or "catchup"; documents of both ages are read:
/// one for each video, or one for all of a kind.
std::optional<VideoInfos> ChooseVideo(const DataCollection& p_videos, VideoInfos::VideoFormat p_format,
                                      const std::string& p_kind, bool p_byCountry);

}  // namespace orlax

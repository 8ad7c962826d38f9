#pragma once

#include <string>

#include "engine/loop/Task.h"
#include "engine/scene/Template.h"

namespace orlax {

class SkeletonPlayerController;
using SkeletonModelTemplate = Template<SkeletonPlayerController>;

/// Downloads avatar models, two at a time.
///
/// A model comes as an asset bundle. Its first asset is a JSON document that tells how the athlete looks: `build` (Man,
/// Woman), `headwear` (None, Cap, Headband, Visor), and colours as "#RRGGBB" under `skin`, `hair`, `headwearColor`,
/// `shirt`, `shorts`, `shoes`, `trim` and `racket`. All of them may be left out.
namespace SkeletonPlayerDownloader {

/// One that can't be had is tried again every 10 seconds.
Task<SkeletonModelTemplate> DownloadSkeleton(std::string p_modelUrl);

}  // namespace SkeletonPlayerDownloader

}  // namespace orlax

#pragma once

#include <functional>
#include <string>

#include "engine/loop/Task.h"
#include "engine/scene/Template.h"

namespace orlax {

class SkeletonPlayerController;
using SkeletonModelTemplate = Template<SkeletonPlayerController>;

/// Downloads avatar models, two at a time. One that fails is tried again every 10 seconds.
namespace SkeletonPlayerDownloader {

/// Fetches one model; raises an error when it can't.
using ModelSource = std::function<Task<SkeletonModelTemplate>(std::string p_url)>;
/// Without a source there are no models, and downloads give none at once.
void SetModelSource(ModelSource p_source);

Task<SkeletonModelTemplate> DownloadSkeleton(std::string p_modelUrl);

}  // namespace SkeletonPlayerDownloader

}  // namespace orlax

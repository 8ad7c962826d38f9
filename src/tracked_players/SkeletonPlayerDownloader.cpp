#include "tracked_players/SkeletonPlayerDownloader.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Waits.h"

namespace orlax {

namespace {

struct Downloads {
  SkeletonPlayerDownloader::ModelSource source;
  Semaphore slots{2};
};
ProcessWide<Downloads> s_downloads;

/// None when the source fails.
Task<SkeletonModelTemplate> TryOnce(std::string p_modelUrl) {
  const auto slot = co_await s_downloads->slots.Acquire();
  const Task<SkeletonModelTemplate> load = s_downloads->source(p_modelUrl);
  co_await load.Ended();
  co_return load.Failure() || load.State() != TaskStatus::Done ? SkeletonModelTemplate() : load.Result();
}

}  // namespace

void SkeletonPlayerDownloader::SetModelSource(ModelSource p_source) {
  s_downloads->source = std::move(p_source);
}

Task<SkeletonModelTemplate> SkeletonPlayerDownloader::DownloadSkeleton(std::string p_modelUrl) {
  while (s_downloads->source) {
    SkeletonModelTemplate model = co_await TryOnce(p_modelUrl);
    if (model) co_return model;
    Log::Warning("[ORLAX_LOGS] AssetBundle download failed for " + p_modelUrl + ", retry in 10s ...");
    co_await Seconds(10);
  }
  co_return SkeletonModelTemplate();
}

}  // namespace orlax

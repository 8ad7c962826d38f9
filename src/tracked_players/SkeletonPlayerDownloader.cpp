/*
 * Downloads an avatar's asset bundle and turns the look described in it into an athlete template.
 * Each attempt takes one of two slots shared by the whole process, loads the bundle and reads its
 * first asset as JSON. The loop around it logs an attempt that failed or was cancelled, and starts
 * another.
 */
#include "tracked_players/SkeletonPlayerDownloader.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/loop/Waits.h"
#include "foundation/cache/AssetBundleManager.h"
#include "tracked_players/body/Athlete.h"

namespace orlax {

namespace {

struct Downloads {
  Semaphore slots{2};
};
ProcessWide<Downloads> s_downloads;

struct LookDocument {
  // Both start from the defaults of AthleteLook, so a document that leaves them out gets the usual
  // athlete.
  AthleteBuild build = AthleteLook().build;
  AthleteHeadwear headwear = AthleteLook().headwear;
  std::string skin, hair, headwearColor, shirt, shorts, shoes, trim, racket;
  ORLAX_RECORD(LookDocument, build, headwear, skin, hair, headwearColor, shirt, shorts, shoes, trim, racket)

  AthleteLook ToLook() const {
    AthleteLook look{.build = build, .headwear = headwear};
    const auto take = [](const std::string& p_text, Color& p_color) {
      // A colour that is left out or can't be read keeps its default and doesn't fail the model.
      p_color = Color::FromHtml(p_text).value_or(p_color);
    };
    take(skin, look.skin);
    take(hair, look.hair);
    take(headwearColor, look.headwearColor);
    take(shirt, look.shirt);
    take(shorts, look.shorts);
    take(shoes, look.shoes);
    take(trim, look.trim);
    take(racket, look.racket);
    return look;
  }
};

Task<SkeletonModelTemplate> TryOnce(std::string p_modelUrl) {
  // Held until this attempt ends. The ten seconds before the next one are spent in the caller,
  // without a slot, so other models can load meanwhile.
  const auto slot = co_await s_downloads->slots.Acquire();
  const AssetBundlePtr bundle = co_await AssetBundleManager::LoadAssetBundle(p_modelUrl);
  if (bundle->assets.empty()) throw FormatError("the bundle " + p_modelUrl + " is empty");
  co_return AthleteTemplate(ReadRecord<LookDocument>(ParseJson(bundle->assets.front().data)).ToLook());
}

}  // namespace

Task<SkeletonModelTemplate> SkeletonPlayerDownloader::DownloadSkeleton(std::string p_modelUrl) {
  while (true) {
    const Task<SkeletonModelTemplate> attempt = TryOnce(p_modelUrl);
    co_await attempt.Ended();
    if (attempt.State() == TaskStatus::Done) co_return attempt.Result();
    Log::Warning("[ORLAX_LOGS] AssetBundle download failed for " + p_modelUrl + ", retry in 10s ... " +
                 (attempt.Failure() ? MessageOf(attempt.Failure()) : "it was cancelled"));
    co_await Seconds(10);
  }
}

}  // namespace orlax

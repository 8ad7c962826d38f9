#include "tracked_players/body/BodyParts.h"

#include <array>
#include <future>

#include "engine/loop/Workers.h"
#include "tracked_players/body/Clothes.h"
#include "tracked_players/body/Head.h"
#include "tracked_players/body/Limbs.h"

namespace orlax::athlete {

namespace {

SkinnedSurface Grow(AthleteBuild p_build, BodyPart p_part) {
  switch (p_part) {
    case BodyPart::Head:
      return Skin(GrowHead(p_build), p_build, Hold::Head);
    case BodyPart::Hair:
      return Skin(GrowHair(p_build, AthleteHeadwear::None), p_build, Hold::Head);
    case BodyPart::HairBelowHeadband:
      return Skin(GrowHair(p_build, AthleteHeadwear::Headband), p_build, Hold::Head);
    case BodyPart::HairBelowCap:
      return Skin(GrowHair(p_build, AthleteHeadwear::Cap), p_build, Hold::Head);
    case BodyPart::RightEye:
      return Skin(GrowEye(p_build), p_build, Hold::Head);
    case BodyPart::LeftEye:
      return Skin(Mirror(GrowEye(p_build)), p_build, Hold::Head);
    case BodyPart::Headband:
      return Skin(GrowHeadwear(p_build, AthleteHeadwear::Headband), p_build, Hold::Head);
    case BodyPart::Cap:
      return Skin(GrowHeadwear(p_build, AthleteHeadwear::Cap), p_build, Hold::Head);
    case BodyPart::Limbs:
      return Skin(GrowLimbs(p_build), p_build, Hold::Body);
    case BodyPart::Top:
      return Skin(GrowTop(p_build), p_build, Hold::Body);
    case BodyPart::Bottom:
      return Skin(GrowBottom(p_build), p_build, Hold::Body);
    case BodyPart::Shoes:
      break;
  }
  return Skin(GrowShoes(p_build), p_build, Hold::Foot);
}

/// Edge of the cells in which corners are joined for the coarse form, in metres.
float CellOf(BodyPart p_part) {
  switch (p_part) {
    case BodyPart::Top:
    case BodyPart::Bottom:
      return 0.038f;
    case BodyPart::Limbs:
    case BodyPart::Shoes:
      return 0.027f;
    default:
      return 0.018f;
  }
}

std::shared_future<GrownPart>& FutureOf(AthleteBuild p_build, BodyPart p_part) {
  static std::array<std::array<std::shared_future<GrownPart>, BodyPartCount>, 2> s_parts;
  return s_parts[static_cast<std::size_t>(p_build)][static_cast<std::size_t>(p_part)];
}

}  // namespace

void StartToGrow(AthleteBuild p_build, BodyPart p_part) {
  std::shared_future<GrownPart>& future = FutureOf(p_build, p_part);
  if (future.valid()) return;
  const auto task = std::make_shared<std::packaged_task<GrownPart()>>([=] {
    SkinnedSurface near = Grow(p_build, p_part);
    SkinnedSurface far = Coarsen(near, CellOf(p_part));
    return GrownPart{std::move(near), std::move(far)};
  });
  future = task->get_future().share();
  Workers::Run([task] { (*task)(); });
}

const GrownPart& Grown(AthleteBuild p_build, BodyPart p_part) {
  StartToGrow(p_build, p_part);
  return FutureOf(p_build, p_part).get();
}

}  // namespace orlax::athlete

/*
 * Decides when two option sets count as the same, and reads the kind of skeleton from a word.
 */
#include "tracked_players/TrackingPlayersOptions.h"

#include "foundation/Extensions.h"

namespace orlax {

bool TrackingPlayersOptions::Equals(const Options* p_other) const {
  const auto* other = dynamic_cast<const TrackingPlayersOptions*>(p_other);
  return other && other->TrackingInstanceId == TrackingInstanceId && other->PitchInstanceId == PitchInstanceId &&
         other->PlayerTemplateId == PlayerTemplateId && other->BallTemplateId == BallTemplateId &&
         other->Root == Root && other->TrackingTemplates == TrackingTemplates &&
         other->OnTrackingPlayerCreated == OnTrackingPlayerCreated;
}

SkeletonType TrackingPlayersModel::GetSkeletonType(std::string_view p_text) {
  // Names are looked up with a capital first letter, so "rotation" becomes "Rotation"; a word that
  // matches no name falls back to positions.
  return EnumFromName<SkeletonType>(FirstLetterToUpperCase(p_text)).value_or(SkeletonType::Position);
}

}  // namespace orlax

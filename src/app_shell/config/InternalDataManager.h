#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/documents/Record.h"
#include "foundation/QuillmarSingleton.h"
#include "match_data/Listening.h"

namespace orlax {

/// What the operator has switched off for this match.
struct InternalDataModel {
  std::vector<std::string> disabledFeatures;
  ORLAX_RECORD(InternalDataModel, disabledFeatures)

  static constexpr std::string_view Timeline = "Timeline";
  static constexpr std::string_view ThreeDStat = "3DStat";
  static constexpr std::string_view Tracking = "Tracking";
  static constexpr std::string_view TrackingAndTimeline = "TrackingAndTimeline";
  static constexpr std::string_view Breaks = "Breaks";
  static constexpr std::string_view PopupErrorTracking = "PopupErrorTracking";

  bool IsFeatureDeactivated(std::string_view p_featureId) const;
  /// "1" to "5" give "TimelineSet1" to "TimelineSet5", the switches of single sets; everything else an empty text.
  static std::string FromSetIdToFeatureId(std::string_view p_setId);
};

/// Follows the switches of the current match.
///
///   if (InternalDataManager::IsDeactivated(InternalDataModel::Breaks)) return;
class InternalDataManager final : public QuillmarSingleton<InternalDataManager> {
 public:
  /// False before the first document, and without a manager.
  static bool IsDeactivated(std::string_view p_featureId);

  /// As of the latest document; empty before the first one, and when there is none.
  const InternalDataModel& InternalData() const { return _internalData; }
  /// After every document, also one that says the same as before.
  Event<const InternalDataModel&> OnInternalDataChanged;

  /// Starts to follow the document that the remote configuration names. Calls back once, with the first answer.
  void Init(Callback<> p_callback = {});

 private:
  void OnReceived(const Received<InternalDataModel>& p_data);

  Listening _listening;
  InternalDataModel _internalData;
  Callback<> _initCallback;
};

}  // namespace orlax

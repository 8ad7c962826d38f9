/*
 * Follows a document that lists the switched-off features and answers whether a given one is off.
 * Init starts the listening; each good answer replaces the stored model, raises the change event
 * and then runs the waiting callback, if there is one. Queries read only the stored model.
 */
#include "app_shell/config/InternalDataManager.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/RemoteConfig.h"

namespace orlax {

bool InternalDataModel::IsFeatureDeactivated(std::string_view p_featureId) const {
  return std::ranges::find(disabledFeatures, p_featureId) != disabledFeatures.end();
}

std::string InternalDataModel::FromSetIdToFeatureId(std::string_view p_setId) {
  const bool isSet = p_setId.size() == 1 && p_setId[0] >= '1' && p_setId[0] <= '5';
  return isSet ? "TimelineSet" + std::string(p_setId) : std::string();
}

bool InternalDataManager::IsDeactivated(std::string_view p_featureId) {
  const Ref<InternalDataManager> manager = Instance();
  return manager && manager->_internalData.IsFeatureDeactivated(p_featureId);
}

void InternalDataManager::Init(Callback<> p_callback) {
  const std::string& wanted = RemoteConfig::Current().LifeSaverOptions.otherOptions.internalDataDocumentId;
  _initCallback = std::move(p_callback);
  // Only the test document can be chosen by configuration; every other value leads to the usual
  // one.
  _listening = Listen<InternalDataModel>(wanted == "internalDataTest" ? wanted : "internalData",
                                         {*this, &InternalDataManager::OnReceived});
}

void InternalDataManager::OnReceived(const Received<InternalDataModel>& p_data) {
  // The callback of Init isn't used up by an error either and waits for the next good answer.
  if (!p_data.error.empty()) return;  // what was switched off stays so
  // A missing document gives an empty list, which switches every feature on again.
  _internalData = p_data.record.value_or(InternalDataModel());
  const InternalDataModel data = _internalData;  // a listener may bring the next one
  OnInternalDataChanged.Raise(data);
  // Emptied before it runs, so later documents don't call it again.
  std::exchange(_initCallback, {})();
}

}  // namespace orlax

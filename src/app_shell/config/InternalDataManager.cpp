#include "app_shell/config/InternalDataManager.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/RemoteConfig.h"
#include "match_data/DataApiManager.h"

namespace orlax {

namespace {
constexpr const char* s_callbackId = "InternalDataManager";
}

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
  Stop();  // a retry listens again under the same id
  const std::string& wanted = RemoteConfig::Current().LifeSaverOptions.otherOptions.internalDataDocumentId;
  _documentId = wanted == "internalDataTest" ? wanted : "internalData";
  _initCallback = std::move(p_callback);
  const DocumentCallback received(*this, &InternalDataManager::OnDocumentReceived);
  DataApiManager::Instance()->ListenToDataDocument(_documentId, received, s_callbackId);
}

void InternalDataManager::OnDocumentReceived(const DataDocument& p_document) {
  _internalData = p_document.ConvertTo<InternalDataModel>().value_or(InternalDataModel());
  const InternalDataModel data = _internalData;  // a listener may bring the next one
  OnInternalDataChanged.Raise(data);
  std::exchange(_initCallback, {})();
}

void InternalDataManager::Stop() {
  const std::string documentId = std::exchange(_documentId, {});
  const auto database = DataApiManager::Instance();
  if (documentId.empty() || !database || !database->IsBuiltAndReady()) return;
  database->StopListeningToDataDocument(documentId, s_callbackId);
}

void InternalDataManager::OnDestroy() {
  QuillmarSingleton::OnDestroy();
  Stop();
}

}  // namespace orlax

#include "tracking_api/BaseManifestHandler.h"

#include "tracking_api/ManifestHandler.h"
#include "tracking_api/ManifestHandlerLegacy.h"

namespace orlax {

std::unique_ptr<BaseManifestHandler> BaseManifestHandler::Create(const InitOptions& p_options,
                                                                 std::unique_ptr<ManifestRetriever> p_retriever) {
  if (p_retriever->Reader()->GetManifestVersion() >= 3) {
    return std::make_unique<ManifestHandler>(p_options, std::move(p_retriever));
  }
  if (p_options.IsInDatabase()) {
    return std::make_unique<DatabaseManifestHandlerLegacy>(p_options, std::move(p_retriever));
  }
  return std::make_unique<StorageManifestHandlerLegacy>(std::move(p_retriever));
}

BaseManifestHandler::BaseManifestHandler(std::unique_ptr<ManifestRetriever> p_retriever)
    : _manifestRetriever(std::move(p_retriever)) {
  _manifestRetriever->ManifestUpdatedEvent.Add(*this, &BaseManifestHandler::OnManifestUpdated);
  _manifestRetriever->ReadManifestFailEvent.Add(*this, &BaseManifestHandler::OnManifestReadFailed);
}

}  // namespace orlax

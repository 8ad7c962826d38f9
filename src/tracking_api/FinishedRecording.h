#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Event.h"
#include "tracking_api/ConnectionInfos.h"
#include "tracking_api/ManifestReader.h"

namespace orlax {

class ManifestRetriever;

/// What a stream holds that nobody records any more, as its manifest alone tells: no session has to be open.
///
///   _recording = std::make_unique<FinishedRecording>(connection);
///   _recording->Answered.Add(*this, &Timeline::ShowWhatCanBeReplayed);
class FinishedRecording final : public Referable {
 public:
  explicit FinishedRecording(const ConnectionInfos& p_connection);
  ~FinishedRecording() override;

  /// The manifest was read, or can't be.
  Event<> Answered;
  bool HasAnswered() const { return !_retriever; }
  /// Whether something between two times may have been recorded. It may until the manifest says otherwise.
  bool MayHold(std::int64_t p_from, std::int64_t p_until) const;

 private:
  void OnAnswered();

  std::unique_ptr<ManifestRetriever> _retriever;
  ManifestReaderPtr _manifest;
  bool _hasOlderChunks;  // which the manifest doesn't list
};

}  // namespace orlax

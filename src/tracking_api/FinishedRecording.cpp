#include "tracking_api/FinishedRecording.h"

#include <algorithm>
#include <utility>

#include "tracking_api/FreeSoon.h"
#include "tracking_api/ManifestRetriever.h"

namespace orlax {

namespace {

InitOptions OptionsFor(const ConnectionInfos& p_connection) {
  InitOptions options;
  options.Url = p_connection.chunkManifestPath;
  options.ManifestDocumentId = p_connection.manifestDocumentId;
  return options;
}

}  // namespace

FinishedRecording::FinishedRecording(const ConnectionInfos& p_connection)
    : _retriever(ManifestRetriever::Create(OptionsFor(p_connection))),
      _hasOlderChunks(!p_connection.segmentsCollectionId.empty()) {
  _retriever->ManifestUpdatedEvent.Add(*this, &FinishedRecording::OnAnswered);
  _retriever->RecordingAwaitedEvent.Add(*this, &FinishedRecording::OnAnswered);
  _retriever->ReadManifestFailEvent.Add(*this, [this](const ConnectionError&) { OnAnswered(); });
  _retriever->GetManifest();
}

FinishedRecording::~FinishedRecording() {
  EndReferences();
}

void FinishedRecording::OnAnswered() {
  if (!_retriever) return;
  _manifest = _retriever->Reader();
  FreeSoon(std::move(_retriever));
  Answered.Raise();
}

bool FinishedRecording::MayHold(std::int64_t p_from, std::int64_t p_until) const {
  if (!_manifest || _manifest->IsLive()) return true;
  if (_manifest->GetManifestVersion() >= 3) {
    return p_from < _manifest->GetEndTimestamp() && p_until > _manifest->GetStartTimestamp();
  }
  const std::vector<Segment>& listed = _manifest->GetSegments();
  if (_hasOlderChunks && !listed.empty() && p_from < listed.front().start) return true;
  auto chunk = std::ranges::upper_bound(listed, p_from, {}, &Segment::end);
  while (chunk != listed.end() && chunk->start < p_until && !chunk->available) ++chunk;
  return chunk != listed.end() && chunk->start < p_until;
}

}  // namespace orlax

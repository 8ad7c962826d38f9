#include "tracking_api/BaseManifestHandler.h"

#include "engine/loop/Clock.h"
#include "tracking_api/ManifestDatabase.h"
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
    : _manifestRetriever(std::move(p_retriever)),
      _recordedUntil(Reader().GetRecordedUntil()),
      _newsAt(Time::RealSinceStart()) {
  _manifestRetriever->ManifestUpdatedEvent.Add(*this, &BaseManifestHandler::OnManifestRead);
  _manifestRetriever->ReadManifestFailEvent.Add(*this, &BaseManifestHandler::OnManifestReadFailed);
}

namespace {
/// Chunks come one by one, now and then two at a time.
double PatienceWith(const ManifestReader& p_manifest) {
  return 2 * p_manifest.GetChunkSize() / 1000.0;
}
}  // namespace

void BaseManifestHandler::OnManifestRead() {
  const double now = Time::RealSinceStart();
  const std::int64_t until = Reader().GetRecordedUntil();
  // What is new since a look long ago may have been the last for a long time, too.
  if (until > _recordedUntil && now - _readAt < PatienceWith(Reader())) _grownAt = now;
  if (until != _recordedUntil) _newsAt = now;
  _recordedUntil = until;
  _readAt = now;
  OnManifestUpdated();
}

void BaseManifestHandler::UpdateManifest() {
  // Some services never say that a recording is over, and each time the list of all its chunks comes anew.
  constexpr double pauseAfterMatch = 30;
  const IManifestDatabase* match = ManifestDatabase();
  const bool isOver = match && match->IsMatchOver() && Pace().isPaused;
  if (!isOver || Time::RealSinceStart() - _readAt > pauseAfterMatch) ForceUpdateManifest();
}

RecordingPace BaseManifestHandler::Pace() const {
  const double patience = PatienceWith(Reader());
  const bool isWithoutNews = _readAt - _newsAt > patience;
  return {.usualAge = UsualAge(),
          .isGrowing = Time::RealSinceStart() - _grownAt < patience,
          .isPaused = isWithoutNews || !Reader().IsLive()};
}

}  // namespace orlax

/*
 * Gets a manifest from a file or from the match database, parses it on a worker and reports the
 * outcome through events. Both sources supply a Fetch task; Read waits for it and then keeps the
 * new reader, plans another fetch or raises a failure. The layout of the last manifest that could
 * be read is remembered and handed to later reads. The database can also push changes, which go
 * through the same Read and so raise the same events.
 */
#include "tracking_api/ManifestRetriever.h"

#include "engine/core/Log.h"
#include "engine/documents/Yaml.h"
#include "engine/loop/Waits.h"
#include "tracking_api/ManifestDatabase.h"
#include "tracking_api/StreamFiles.h"

namespace orlax {

namespace {

constexpr double SecondsUntilComplete = 5;
// Also serves as a mark: Read compares messages with this text to tell a request that failed from
// a manifest that couldn't be read.
constexpr const char* RequestFailed = "Error in request to get manifest";

ManifestReaderPtr MakeReader(const Value& p_manifest, int p_layout, Reading p_manner) {
  // 0 means that no manifest has been read yet. Just then the version field decides.
  const int layout = p_layout != 0 ? p_layout : ManifestReader::GetVersion(p_manifest, p_manner);
  return std::make_shared<const ManifestReader>(p_manifest, layout, p_manner);
}

class StorageFileManifestRetriever final : public ManifestRetriever {
 public:
  explicit StorageFileManifestRetriever(std::string p_path) : _manifestPath(std::move(p_path)) {}

 private:
  Task<ManifestReaderPtr> Fetch() override {
    const std::optional<std::string> text = co_await StreamFiles().ReadManifest(_manifestPath);
    if (!text) throw Error(RequestFailed);
    // Holds copies of the text and the layout, so that the work on the worker doesn't touch this
    // object.
    auto parse = [text = *text, layout = Layout()] {
      const std::vector<Value> documents = ParseYaml(text);
      return MakeReader(documents.empty() ? Value() : documents.front(), layout, Reading::Strict);
    };
    co_return co_await OnWorker(parse);
  }

  std::string _manifestPath;
};

class DatabaseManifestRetriever final : public ManifestRetriever {
 public:
  explicit DatabaseManifestRetriever(const InitOptions& p_options)
      : _manifestDocumentId(p_options.ManifestDocumentId), _callbackId(p_options.InstanceId + "_ManifestReader") {}
  ~DatabaseManifestRetriever() override {
    IManifestDatabase* database = ManifestDatabase();
    // Unregisters with the same two ids that StartListenToManifest used, and not at all when it
    // never registered.
    if (database && _isListening) database->StopListeningToManifest(_manifestDocumentId, _callbackId);
  }

  void StartListenToManifest() override {
    IManifestDatabase* database = ManifestDatabase();
    if (!database || _isListening) return;
    // Set before the call, so that asking again from within it can't register a second time.
    _isListening = true;
    database->ListenToManifest(_manifestDocumentId, _callbackId, {*this, &DatabaseManifestRetriever::OnChanged});
  }

 private:
  Task<ManifestReaderPtr> Fetch() override {
    IManifestDatabase* database = ManifestDatabase();
    if (!database) throw Error("There is no match database to get a manifest from");
    std::optional<Value> manifest = co_await database->GetManifest(_manifestDocumentId);
    co_return co_await Convert(std::move(manifest));
  }

  Task<ManifestReaderPtr> Convert(std::optional<Value> p_manifest) {
    if (!p_manifest) throw Error(RequestFailed);
    // Lenient, unlike for files, because a database may deliver the version as a double such as
    // 3.0.
    auto read = [manifest = *p_manifest, layout = Layout()] { return MakeReader(manifest, layout, Reading::Lenient); };
    co_return co_await OnWorker(read);
  }

  void OnChanged(const std::optional<Value>& p_manifest) {
    _lastChange.Cancel();  // a newer one is here
    // Isn't stored in _reading, so a change is taken in even while a fetch of GetManifest is under
    // way.
    _lastChange = Read(Convert(p_manifest));
  }

  std::string _manifestDocumentId;
  std::string _callbackId;
  bool _isListening = false;
  Task<> _lastChange;
};

}  // namespace

std::unique_ptr<ManifestRetriever> ManifestRetriever::Create(const InitOptions& p_options) {
  if (p_options.IsInDatabase()) return std::make_unique<DatabaseManifestRetriever>(p_options);
  return std::make_unique<StorageFileManifestRetriever>(p_options.Url);
}

void ManifestRetriever::GetManifest() {
  // A call during a fetch is dropped, not queued; its caller gets the events of the fetch that is
  // running.
  if (!_reading.IsRunning()) _reading = Read(Fetch());
}

Task<> ManifestRetriever::Read(Task<ManifestReaderPtr> p_fetch) {
  // Waits for the end whatever the outcome is; cancellation, failure and result are told apart
  // below.
  co_await p_fetch.Ended();
  if (p_fetch.State() == TaskStatus::Cancelled) co_return;
  if (const std::exception_ptr failure = p_fetch.Failure()) {
    std::string message = MessageOf(failure);
    if (message != RequestFailed) {
      Log::Error("Manifest error, see StackTrace => " + message + ",");
      message = "Manifest from json error, see StackTrace => " + message + ",";
    }
    // A layout without a reader means that a manifest was read, but none that was valid. Failures
    // then lead to another try in 5 seconds instead of an event.
    const bool isRecordingAwaited = !_reader && _layout != 0;
    if (isRecordingAwaited) {
      _retry = FetchSoon();  // that may take long, and a moment without network mustn't end it
      co_return;
    }
    ReadManifestFailEvent.Raise({_reader ? ErrorType::Error : ErrorType::Format, message});
    co_return;
  }

  const ManifestReaderPtr reader = p_fetch.Result();
  // Kept before the validity check, so that a failure after an incomplete manifest counts as
  // waiting for the recording.
  _layout = reader->GetManifestVersion();
  if (!reader->IsValid()) {
    Log::Warning("[ManifestRetriever] Manifest is not valid yet, waiting for update...");
    // A pushed change can arrive during the wait for the next fetch; without this, two waits would
    // run side by side.
    _retry.Cancel();
    _retry = FetchSoon();
    RecordingAwaitedEvent.Raise();
    co_return;
  }
  _retry.Cancel();
  // Stored before the event, so that listeners find the new manifest through Reader().
  _reader = reader;
  ManifestUpdatedEvent.Raise();
}

Task<> ManifestRetriever::FetchSoon() {
  co_await Seconds(SecondsUntilComplete);
  GetManifest();
}

}  // namespace orlax

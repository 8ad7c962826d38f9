/*
 * Ties a listen to the lifetime of a Listening object. ListenToData checks that the key is of the
 * kind asked for, creates a Registration with an id of its own, and registers a callback bound to
 * it. When the Listening is stopped, overwritten or destroyed, the Registration goes and ends the
 * listen by that id. ReadData and ReadPath ask once and leave nothing to stop; ReadPath also skips
 * the check of the kind, as it has no key.
 */
#include "match_data/Listening.h"

#include "engine/core/Error.h"
#include "match_data/DataApiManager.h"

namespace orlax {

/// Owns the listener, which falls silent with it whatever the backend still has under way.
class Listening::Registration final : public Referable {
 public:
  Registration(std::string p_dataApiId, std::shared_ptr<void> p_part)
      : _dataApiId(std::move(p_dataApiId)), _part(std::move(p_part)) {
    static std::uint64_t count = 0;
    // Gives "Listening1", "Listening2" and so on. The id has to be unique, because StopListening
    // ends all listens that carry it.
    _callbackId = "Listening" + std::to_string(++count);
  }
  ~Registration() override {
    // Cuts off the callbacks bound to this object before anything else is taken down.
    EndReferences();
    // The manager may be gone before the last Listening is, for instance when the application
    // ends.
    if (DataApiManager::IsInitialized()) DataApiManager::Instance()->StopListening(_callbackId, _dataApiId);
  }
  const std::string& CallbackId() const { return _callbackId; }

 private:
  std::string _dataApiId;
  std::string _callbackId;
  // Kept only to live as long as the listen. Members are destroyed after the destructor's body, so
  // it is released once the listen has been stopped.
  std::shared_ptr<void> _part;
};

// These are defined here, where Registration is a complete type; the unique_ptr can't delete it
// otherwise.
Listening::Listening() = default;
Listening::Listening(std::unique_ptr<Registration> p_registration) : _registration(std::move(p_registration)) {}
Listening::Listening(Listening&&) noexcept = default;
Listening& Listening::operator=(Listening&&) noexcept = default;
Listening::~Listening() = default;

void Listening::Stop() {
  // May be called again: resetting an empty pointer does nothing.
  _registration.reset();
}

namespace {

DataApiManager& Database(const std::string& p_what) {
  const auto database = DataApiManager::Instance();
  if (!database) throw InvalidOperation("the match database was asked for \"" + p_what + "\" before there was one");
  return *database;
}

DataApiManager& Database(const std::string& p_key, const ReadOptions& p_options, bool p_wantsDocument) {
  DataApiManager& database = Database(p_key);
  const Data& data = database.DataOf(p_key, p_options.dataApiId);
  // Checked before anything is registered, so a throw leaves nothing to undo. If a document is
  // wanted and the key with this document id isn't one, the message says it "is a collection, and
  // was read as a document".
  if (data.IsDocument(p_options.documentId) != p_wantsDocument) {
    throw ArgumentError("\"" + p_key + "\" is a " + (p_wantsDocument ? "collection" : "document") +
                        ", and was read as a " + (p_wantsDocument ? "document" : "collection"));
  }
  return database;
}

const MatchConfig* MatchOf(const ReadOptions& p_options) {
  // Points into the options, so it is good only as long as they are.
  return p_options.match ? &*p_options.match : nullptr;
}

}  // namespace

Listening detail::ListenToData(const std::string& p_key, DocumentCallback p_listener, const ReadOptions& p_options,
                               std::shared_ptr<void> p_part) {
  DataApiManager& database = Database(p_key, p_options, true);
  // Exists before the listen does, since the callback is bound to it and may be called at once. If
  // the next call throws, its destructor stops whatever was begun under the id. Moving the pointer
  // into the Listening later leaves the object at its address, so the binding stays good.
  auto registration = std::make_unique<Listening::Registration>(p_options.dataApiId, std::move(p_part));
  database.ListenToDataDocument(p_key, {*registration, p_listener}, registration->CallbackId(), p_options.documentId,
                                p_options.dataApiId, MatchOf(p_options));
  return Listening(std::move(registration));
}

Listening detail::ListenToData(const std::string& p_key, CollectionCallback p_listener, const ReadOptions& p_options,
                               std::shared_ptr<void> p_part) {
  DataApiManager& database = Database(p_key, p_options, false);
  auto registration = std::make_unique<Listening::Registration>(p_options.dataApiId, std::move(p_part));
  const std::string& id = registration->CallbackId();
  const CollectionCallback listener(*registration, p_listener);
  if (p_options.filters.empty()) {
    database.ListenToDataCollection(p_key, listener, id, p_options.dataApiId, MatchOf(p_options));
  } else {
    // The id serves as filter id and as callback id. As it is unique, this listen doesn't share a
    // subscription with one that has other filters.
    database.ListenToDataCollectionWithFilters(p_key, id, listener, id, p_options.filters, p_options.dataApiId,
                                               MatchOf(p_options));
  }
  return Listening(std::move(registration));
}

void detail::ReadData(const std::string& p_key, DocumentCallback p_reader, const ReadOptions& p_options) {
  Database(p_key, p_options, true)
      .GetDataDocument(p_key, std::move(p_reader), p_options.documentId, p_options.dataApiId, MatchOf(p_options));
}

void detail::ReadData(const std::string& p_key, CollectionCallback p_reader, const ReadOptions& p_options) {
  DataApiManager& database = Database(p_key, p_options, false);
  if (p_options.filters.empty()) {
    database.GetDataCollection(p_key, std::move(p_reader), p_options.dataApiId, MatchOf(p_options));
  } else {
    database.GetDataCollectionWithFilters(p_key, std::move(p_reader), p_options.filters, p_options.dataApiId,
                                          MatchOf(p_options));
  }
}

void detail::ReadPath(const std::string& p_path, DocumentCallback p_reader) {
  Database(p_path).GetDataDocumentWithPath(p_path, std::move(p_reader));
}
void detail::ReadPath(const std::string& p_path, CollectionCallback p_reader) {
  Database(p_path).GetDataCollectionWithPath(p_path, std::move(p_reader));
}

}  // namespace orlax

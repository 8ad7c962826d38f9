#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "match_data/UnfilteredDatabase.h"

namespace orlax {

/// A match database in memory. Reads are answered at once, or when the test says so.
class FakeDatabase final : public UnfilteredDatabase {
 public:
  std::map<std::string, Value> documents;             // by path
  std::map<std::string, DataCollection> collections;  // by path
  std::vector<std::string> reads;                     // paths, in order
  std::string error;                                  // with which all reads fail, when set
  bool holdsAnswers = false;
  std::vector<std::function<void()>> held;

  void Set(const std::string& p_path, Value p_content) {
    documents[p_path] = std::move(p_content);
    Tell(p_path);
  }
  /// Those who listen get what there is, be it nothing.
  void Tell(const std::string& p_path) {
    for (const auto& [key, callback] : std::map(_documentListeners)) {
      if (key.first == p_path) callback(Document(p_path));
    }
  }
  /// Those who listen hear that it could not be read.
  void Refuse(const std::string& p_path, const std::string& p_error = "no connection") {
    DataDocument document;
    DataCollection collection;
    document.Error = collection.Error = p_error;
    for (const auto& [key, callback] : std::map(_documentListeners)) {
      if (key.first == p_path) callback(document);
    }
    for (const auto& [key, callback] : std::map(_collectionListeners)) {
      if (key.first == p_path) callback(collection);
    }
  }
  void SetCollection(const std::string& p_path, DataCollection p_collection) {
    collections[p_path] = std::move(p_collection);
    for (const auto& [key, callback] : std::map(_collectionListeners)) {
      if (key.first == p_path) callback(collections[p_path]);
    }
  }
  std::size_t ListenerCount() const { return _documentListeners.size() + _collectionListeners.size(); }

  void GetDataDocument(const std::string& p_path, DocumentCallback p_callback) override {
    reads.push_back(p_path);
    DataDocument document = error.empty() ? Document(p_path) : DataDocument();
    document.Error = error;
    Answer([document, p_callback] { p_callback(document); });
  }
  void ListenToDataDocument(const std::string& p_path, const std::string& p_callbackId,
                            DocumentCallback p_callback) override {
    _documentListeners[{p_path, p_callbackId}] = p_callback;
    if (documents.contains(p_path)) p_callback(Document(p_path));
  }
  void StopListeningToDataDocument(const std::string& p_path, const std::string& p_callbackId) override {
    _documentListeners.erase({p_path, p_callbackId});
  }
  void GetDataCollection(const std::string& p_path, CollectionCallback p_callback) override {
    reads.push_back(p_path);
    Answer([collection = collections[p_path], p_callback] { p_callback(collection); });
  }
  /// Knows "equal to", and takes no notice of other conditions.
  void GetFilterDataCollection(const std::string& p_path, CollectionCallback p_callback,
                               const DataFilters& p_filters) override {
    reads.push_back(p_path);
    DataCollection found = collections[p_path];
    std::erase_if(found.Documents, [&](const DataDocument& p_document) {
      return std::ranges::any_of(p_filters, [&](const DataFilter& p_filter) {
        return p_filter.Condition == DataFilter::EqualTo &&
               p_document.TryGetValue<Value>(p_filter.Name) != p_filter.Value;
      });
    });
    Answer([found, p_callback] { p_callback(found); });
  }
  void ListenToDataCollection(const std::string& p_path, const std::string& p_callbackId, CollectionCallback p_callback,
                              bool) override {
    _collectionListeners[{p_path, p_callbackId}] = p_callback;
    if (collections.contains(p_path)) p_callback(collections[p_path]);
  }
  void StopListeningToDataCollection(const std::string& p_path, const std::string& p_callbackId) override {
    _collectionListeners.erase({p_path, p_callbackId});
  }
  void ResetListenersForDocuments() override { _documentListeners.clear(); }
  void ResetListenersForCollections() override { _collectionListeners.clear(); }

 private:
  DataDocument Document(const std::string& p_path) const {
    const auto found = documents.find(p_path);
    return found == documents.end() ? DataDocument()
                                    : DataDocument(p_path.substr(p_path.rfind('/') + 1), found->second);
  }
  void Answer(std::function<void()> p_answer) {
    if (holdsAnswers) {
      held.push_back(std::move(p_answer));
    } else {
      p_answer();
    }
  }

  std::map<std::pair<std::string, std::string>, DocumentCallback> _documentListeners;
  std::map<std::pair<std::string, std::string>, CollectionCallback> _collectionListeners;
};

}  // namespace orlax

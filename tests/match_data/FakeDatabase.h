#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "match_data/DatabaseManager.h"

namespace orlax {

/// A match database in memory. Reads are answered at once, or when the test says so.
class FakeDatabase final : public DatabaseManager {
 public:
  std::map<std::string, Value> documents;             // by path
  std::map<std::string, DataCollection> collections;  // by path
  std::vector<std::string> reads;                     // paths, in order
  std::string error;                                  // with which all reads fail, when set
  bool holdsAnswers = false;
  bool tellsOfEmpty = false;  // those who listen to a collection without documents hear so at once, as from a service
  std::vector<std::function<void()>> held;

  void Set(const std::string& p_path, Value p_content) {
    documents[p_path] = std::move(p_content);
    Tell(p_path);
  }
  /// Those who listen get what there is, be it nothing.
  void Tell(const std::string& p_path) {
    for (const auto& [key, request] : std::map(_listeners)) {
      if (key.first == p_path) request.receiver.Give(Find(p_path, request));
    }
  }
  /// Those who listen hear that it could not be read.
  void Refuse(const std::string& p_path, const std::string& p_error = "no connection") {
    for (const auto& [key, request] : std::map(_listeners)) {
      if (key.first == p_path) request.receiver.GiveNothing(p_error);
    }
  }
  void SetCollection(const std::string& p_path, DataCollection p_collection) {
    collections[p_path] = std::move(p_collection);
    Tell(p_path);
  }
  std::size_t ListenerCount() const { return _listeners.size(); }

  void Initialize(const DataApiBuilderOptions&, Callback<bool> p_callback) override { p_callback(true); }
  void Destroy() override {}
  void ClearCache(bool) override {}
  /// Knows the condition "equal to", as for those who listen, and takes no notice of others.
  void Get(const std::string& p_path, const DataRequest& p_request) override {
    reads.push_back(p_path);
    const DataAnswer answer = error.empty() ? Find(p_path, p_request) : p_request.receiver.Nothing(error);
    Answer([answer, receiver = p_request.receiver] { receiver.Give(answer); });
  }
  void Listen(const std::string& p_path, const DataRequest& p_request) override {
    _listeners[{p_path, p_request.filterId + p_request.callbackId}] = p_request;
    if (documents.contains(p_path) || collections.contains(p_path) ||
        (tellsOfEmpty && !p_request.receiver.WantsDocument())) {
      p_request.receiver.Give(Find(p_path, p_request));
    }
  }
  void Stop(const std::string& p_path, const DataRequest& p_request) override {
    _listeners.erase({p_path, p_request.filterId + p_request.callbackId});
  }
  void ResetListenersForDocuments() override { Reset(true); }
  void ResetListenersForCollections() override { Reset(false); }

 private:
  DataAnswer Find(const std::string& p_path, const DataRequest& p_request) const {
    if (!p_request.receiver.WantsDocument()) {
      const auto found = collections.find(p_path);
      DataCollection collection = found == collections.end() ? DataCollection() : found->second;
      std::erase_if(collection.Documents, [&](const DataDocument& p_document) {
        return std::ranges::any_of(p_request.filters, [&](const DataFilter& p_filter) {
          return p_filter.Condition == DataFilter::EqualTo &&
                 p_document.TryGetValue<Value>(p_filter.Name) != p_filter.Value;
        });
      });
      return collection;
    }
    const auto found = documents.find(p_path);
    return found == documents.end() ? DataDocument()
                                    : DataDocument(p_path.substr(p_path.rfind('/') + 1), found->second);
  }
  void Reset(bool p_ofDocuments) {
    std::erase_if(_listeners,
                  [&](const auto& p_entry) { return p_entry.second.receiver.WantsDocument() == p_ofDocuments; });
  }
  void Answer(std::function<void()> p_answer) {
    if (holdsAnswers) {
      held.push_back(std::move(p_answer));
    } else {
      p_answer();
    }
  }

  std::map<std::pair<std::string, std::string>, DataRequest> _listeners;  // by path and id
};

}  // namespace orlax

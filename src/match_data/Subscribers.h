#pragma once

#include <memory>
#include <string>
#include <vector>

#include "match_data/DataRequest.h"

namespace orlax {

/// Those who follow the same document or collection, in order of subscription.
///
///   _subscribers.AddOnce(id, receiver);
///   _subscribers.Send(document);
///
/// One that was removed isn't called any more, not even by a `Send` under way. One that fails is logged and harms no
/// other. They may do anything meanwhile, also end this list.
class Subscribers {
 public:
  /// `p_what` they follow, for the log.
  explicit Subscribers(std::string p_what) : _what(std::move(p_what)) {}
  Subscribers(const Subscribers&) = delete;
  Subscribers& operator=(const Subscribers&) = delete;
  ~Subscribers() { Clear(); }

  void Add(const std::string& p_id, DataReceiver p_receiver);
  /// An id that is taken keeps its receiver, with a warning.
  void AddOnce(const std::string& p_id, DataReceiver p_receiver);
  /// The first one with this id; false when there is none.
  bool Remove(const std::string& p_id);
  void Clear();
  bool IsEmpty() const { return _all.empty(); }
  /// Of who has been there longest; empty when nobody is.
  std::string FirstId() const { return _all.empty() ? "" : _all.front()->id; }

  void Send(const DataAnswer& p_answer) const;
  /// What the others have already.
  void SendTo(const DataReceiver& p_receiver, const DataAnswer& p_answer) const;

 private:
  struct Subscriber {
    std::string id;
    DataReceiver receiver;
    bool isListening = true;
  };

  std::string _what;
  std::vector<std::shared_ptr<Subscriber>> _all;
};

}  // namespace orlax

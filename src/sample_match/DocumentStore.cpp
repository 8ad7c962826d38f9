/*
 * Serves single readings and subscriptions from one content source. Receive answers a request by
 * Read, and for a subscription also keeps the result under the request's text, together with the
 * peers and channels that watch it. Publish reads each kept request again, compares it with the
 * kept data and sends the difference to its watchers. Clients apply those differences to what they
 * got before, so the kept data must stay exactly what the watchers have been told.
 */
#include "sample_match/DocumentStore.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/documents/Json.h"

namespace orlax::sample {

namespace {

/// Below 0, 0 or above 0; none for values that have no order among them.
std::optional<int> Compare(const Value& a, const Value& b) {
  // Numbers come before the comparison of kinds, so two numeric values are compared as doubles
  // even when they are stored differently.
  const auto order = [](const auto& p_a, const auto& p_b) { return p_a < p_b ? -1 : p_b < p_a ? 1 : 0; };
  if (a.IsNumber() && b.IsNumber()) return order(a.AsDouble(), b.AsDouble());
  if (a.GetKind() != b.GetKind()) return std::nullopt;
  if (a.IsText()) return order(a.AsText(), b.AsText());
  if (a.GetKind() == Value::Kind::Time) return order(a.AsTime(), b.AsTime());
  if (a.GetKind() == Value::Kind::Bool) return order(a.AsBool(), b.AsBool());
  // Kinds without an order, such as lists and maps, can still be equal.
  return a == b ? std::optional(0) : std::nullopt;
}

bool Passes(const Value& p_content, const Value& p_filter) {
  // A field that is missing is treated as a null value, so it can be compared like one that is
  // there.
  static const Value Nothing;
  const Value* found = p_content.Find(p_filter["field"].AsText());
  const Value& field = found ? *found : Nothing;
  const Value& wanted = p_filter["value"];
  const std::string& operation = p_filter["operator"].AsText();
  // Values that can't be compared count as different, so they fail "in" and pass "nin". If the
  // wanted value is no list, nothing is in it.
  if (operation == "in" || operation == "nin") {
    const bool isIn = wanted.IsList() && std::ranges::any_of(wanted.Items(), [&](const Value& p_value) {
                        return Compare(field, p_value) == 0;
                      });
    return isIn == (operation == "in");
  }
  // An empty order is unequal to 0: values of different kinds pass "ne", but fail "eq" and the
  // four operators that ask for an order.
  const std::optional<int> order = Compare(field, wanted);
  if (operation == "eq") return order == 0;
  if (operation == "ne") return order != 0;
  if (operation == "lt") return order && *order < 0;
  if (operation == "lte") return order && *order <= 0;
  if (operation == "gt") return order && *order > 0;
  if (operation == "gte") return order && *order >= 0;
  throw Error("unknown operator " + operation);
}

Value Change(const char* p_type, const Value& p_item) {
  Value change = Value::Map({{"type", p_type}, {"_id", p_item["_id"]}});
  if (std::string_view(p_type) != "remove") change.Set("newVal", p_item["content"]);
  return change;
}

/// What turns one list into the other when it is applied in order.
std::vector<Value> Changes(Value::ValueList p_old, const Value::ValueList& p_new) {
  // Example: from A, B, C to C, A. B is removed at offset 1, which leaves A, C. Then C moves from
  // 1 to 0, which leaves C, A, and A is already in its place. Two changes are sent.
  std::vector<Value> changes;
  const auto find = [](const Value::ValueList& p_items, std::size_t p_from, const Value& p_id) {
    return std::find_if(p_items.begin() + static_cast<std::ptrdiff_t>(p_from), p_items.end(),
                        [&](const Value& p_item) { return p_item["_id"] == p_id; });
  };
  // From the back, so that a removal doesn't move the items still to be looked at. Each oldOffset
  // holds for the list as it is when the receiver gets to that change.
  for (std::size_t i = p_old.size(); i-- > 0;) {
    if (find(p_new, 0, p_old[i]["_id"]) != p_new.end()) continue;
    Value change = Change("remove", p_old[i]);
    change.Set("oldOffset", i);
    changes.push_back(std::move(change));
    p_old.erase(p_old.begin() + static_cast<std::ptrdiff_t>(i));
  }
  // Before each round the first i items of p_old already equal those of p_new, so the search
  // starts at i and the insertion below stays within the list.
  for (std::size_t i = 0; i < p_new.size(); ++i) {
    const auto here = p_old.begin() + static_cast<std::ptrdiff_t>(i);
    const auto old = find(p_old, i, p_new[i]["_id"]);
    const bool isNew = old == p_old.end();
    if (!isNew && old == here && (*old)["content"] == p_new[i]["content"]) continue;
    Value change = Change(isNew ? "add" : "change", p_new[i]);
    change.Set("newOffset", i);
    if (!isNew) {
      // The offset has to be taken before the erase, which makes the iterator invalid.
      change.Set("oldOffset", old - p_old.begin());
      p_old.erase(old);
    }
    p_old.insert(p_old.begin() + static_cast<std::ptrdiff_t>(i), p_new[i]);
    changes.push_back(std::move(change));
  }
  return changes;
}

}  // namespace

Value DocumentStore::Read(const Value& p_request, std::int64_t p_now) const {
  const std::string& table = p_request["table"].AsText();
  if (p_request["type"].AsText() == "doc") {
    const std::string& id = p_request["id"].AsText();
    // A document without a table is named by its id alone, which is then the whole path. No
    // content gives a null value, by which Publish later tells that a document has come or gone.
    auto content = _content.Document(table.empty() ? id : table + "/" + id, p_now);
    return content ? Value::Map({{"_id", id}, {"content", std::move(*content)}}) : Value();
  }
  Value::ValueList items = _content.Collection(table, p_now);
  const Value &filters = p_request["query"]["filters"], &sort = p_request["query"]["sort"];
  if (filters.IsList()) {
    for (const Value& filter : filters.Items()) {
      // Raises what is wrong with it also while there is no item, or it would come up when the watchers are told.
      Passes(Value(), filter);
      std::erase_if(items, [&](const Value& p_item) { return !Passes(p_item["content"], filter); });
    }
  }
  if (sort.IsList()) {
    // By the last field first, so that the first one decides.
    for (std::size_t i = sort.Size(); i-- > 0;) {
      const std::string& field = sort.At(i)["field"].AsText();
      const int sign = sort.At(i)["direction"].AsText() == "desc" ? -1 : 1;
      // A stable sort keeps items with equal fields in the order that the later sort fields gave
      // them in the rounds before.
      std::ranges::stable_sort(items, [&](const Value& a, const Value& b) {
        const Value *left = a["content"].Find(field), *right = b["content"].Find(field);
        return left && right && sign * Compare(*left, *right).value_or(0) < 0;
      });
    }
  }
  return items;
}

void DocumentStore::Receive(const SocketIoPeer& p_peer, const std::string& p_event, const Value& p_message,
                            std::int64_t p_now) {
  if (p_event == "unsubscribe") {
    for (auto watched = _watched.begin(); watched != _watched.end();) {
      std::erase_if(watched->second.watchers, [&](const Watcher& p_watcher) {
        // Both must match, so a peer can't end the subscription of another one by naming its
        // channel.
        return p_watcher.peer == p_peer && p_message["watchChannel"] == Value(p_watcher.channel);
      });
      // The entry goes with its last watcher, so Publish no longer reads for it. Erasing returns
      // the next iterator, as the old one is no longer valid.
      watched = watched->second.watchers.empty() ? _watched.erase(watched) : std::next(watched);
    }
    return;
  }
  if (p_event != "fetch" && p_event != "subscribe") return;
  Value reply = Value::Map({{"requestId", p_message["requestId"]}});
  try {
    const Value& request = p_message["request"];
    // Reads before _watched is touched: a request that throws here leaves no entry behind that
    // Publish would read again.
    Value data = Read(request, p_now);
    reply.Set("status", "success");
    if (p_event == "subscribe") {
      // The text of the request is the key, so equal requests share one entry, its data and its
      // readings.
      Watched& watched = _watched[WriteExtendedJson(request)];
      // Who joins others gets what they have, so that the next change fits all of them.
      if (watched.watchers.empty()) {
        watched.request = request;
        watched.data = std::move(data);
      }
      data = watched.data;
      // The number goes up with each subscription and is never taken back, so a new channel
      // doesn't get the name of an ended one.
      watched.watchers.push_back({p_peer, "watch-" + std::to_string(++_channels)});
      reply.Set("watchChannel", watched.watchers.back().channel);
    }
    reply.Set("data", std::move(data));
  } catch (const std::exception& failure) {
    reply.Set("status", std::string("bad request: ") + failure.what());
  }
  _send(p_peer, p_event, std::move(reply), false);
}

void DocumentStore::Forget(const SocketIoPeer& p_peer) {
  for (auto watched = _watched.begin(); watched != _watched.end();) {
    std::erase_if(watched->second.watchers, [&](const Watcher& p_watcher) { return p_watcher.peer == p_peer; });
    watched = watched->second.watchers.empty() ? _watched.erase(watched) : std::next(watched);
  }
}

// The loops go over _watched and its watchers while messages are sent, so the sender must not call
// Receive or Forget from within.
void DocumentStore::Publish(std::int64_t p_now) {
  for (auto& [key, watched] : _watched) {
    Value data = Read(watched.request, p_now);
    if (data == watched.data) continue;
    std::vector<Value> changes;
    if (data.IsList()) {
      changes = Changes(watched.data.Items(), data.Items());
    } else {
      // A document has no offsets. From null to content is "add", from content to null is "remove"
      // with the old id, and between two contents it is "change" with the whole new content.
      changes.push_back(data.IsNull() ? Change("remove", watched.data)
                                      : Change(watched.data.IsNull() ? "add" : "change", data));
    }
    // The differences are worked out by now, so the old data can go. The next call compares with
    // what is sent here.
    watched.data = std::move(data);
    for (const Watcher& watcher : watched.watchers)
      for (const Value& change : changes) _send(watcher.peer, watcher.channel, change, true);
  }
}

std::size_t DocumentStore::WatcherCount() const {
  std::size_t count = 0;
  for (const auto& [key, watched] : _watched) count += watched.watchers.size();
  return count;
}

}  // namespace orlax::sample

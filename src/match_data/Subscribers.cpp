/*
 * Keeps the subscribers of one source and hands them its answers one after another. They are held
 * by shared pointers, so Send can walk a copy of the list while receivers change the list itself,
 * and isListening tells it who has left since.
 */
#include "match_data/Subscribers.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"

namespace orlax {

namespace {

void GiveSafely(const std::string& p_what, const DataReceiver& p_receiver, const DataAnswer& p_answer) {
  // Each call has its own try, so whatever one receiver throws ends here and Send reaches the
  // next.
  try {
    p_receiver.Give(p_answer);
  } catch (...) {
    Log::Exception("A listener of " + p_what + " failed", std::current_exception());
  }
}

}  // namespace

void Subscribers::Add(const std::string& p_id, DataReceiver p_receiver) {
  _all.push_back(std::make_shared<Subscriber>(Subscriber{p_id, std::move(p_receiver)}));
}

void Subscribers::AddOnce(const std::string& p_id, DataReceiver p_receiver) {
  if (std::ranges::none_of(_all, [&](const auto& p_other) { return p_other->id == p_id; })) {
    return Add(p_id, std::move(p_receiver));
  }
  Log::Warning(
      "Warning in Orlax Database Api : you're trying to listen with a callback id already used (the api will not "
      "register you twice, and send the most up to date data) " +
      p_id);
}

bool Subscribers::Remove(const std::string& p_id) {
  const auto found = std::ranges::find(_all, p_id, [](const auto& p_subscriber) { return p_subscriber->id; });
  if (found == _all.end()) return false;
  (*found)->isListening = false;
  // Erasing alone wouldn't silence it: a Send under way has its own pointer to this subscriber and
  // goes by the flag.
  _all.erase(found);
  return true;
}

void Subscribers::Clear() {
  for (const auto& subscriber : _all) subscriber->isListening = false;
  _all.clear();
}

void Subscribers::Send(const DataAnswer& p_answer) const {
  const std::string what = _what;  // this list may end meanwhile
  // Whoever is added during the loop isn't in this copy and first hears the next Send.
  const auto everybody = _all;
  for (const auto& subscriber : everybody) {
    if (subscriber->isListening) GiveSafely(what, subscriber->receiver, p_answer);
  }
}

void Subscribers::SendTo(const DataReceiver& p_receiver, const DataAnswer& p_answer) const {
  const std::string what = _what;
  GiveSafely(what, p_receiver, p_answer);
}

}  // namespace orlax

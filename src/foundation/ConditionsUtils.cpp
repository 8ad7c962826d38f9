/*
 * Keeps a process-wide map from barrier id to the conditions still open and one callback. Create
 * fills an entry, AddCondition lengthens its list, and SetConditionAsOK shortens it until the
 * removal that empties it runs the callback. A barrier works once: its entry is gone before the
 * callback starts, so the id needs another Create to be used again.
 */
#include "foundation/ConditionsUtils.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

struct Barrier {
  std::vector<std::string> conditions;
  Callback<> callback;
};
struct Barriers {
  std::map<std::string, Barrier> byId;
  bool log = false;
};
ProcessWide<Barriers> s_barriers;

void LogOperation(const std::string& p_text) {
  if (s_barriers->log) Log::Info(p_text);
}

}  // namespace

void ConditionsUtils::Create(const std::string& p_objectId, Callback<> p_callback,
                             const std::vector<std::string>& p_conditions) {
  LogOperation("CREATE CONDITION " + p_objectId);
  // Replaces an existing entry whole: its open conditions go, and its old callback is dropped
  // uncalled.
  s_barriers->byId[p_objectId] = {{}, std::move(p_callback)};
  // An empty list doesn't fire the callback here; the barrier then waits for a condition to be
  // added and reported.
  for (const std::string& condition : p_conditions) AddCondition(p_objectId, condition);
}

void ConditionsUtils::AddCondition(const std::string& p_objectId, const std::string& p_conditionId) {
  LogOperation("ADD CONDITION " + p_objectId + " " + p_conditionId);
  const auto barrier = s_barriers->byId.find(p_objectId);
  if (barrier == s_barriers->byId.end()) return;
  auto& conditions = barrier->second.conditions;
  // An id is held once, so a single report settles it however often it was added.
  if (std::ranges::find(conditions, p_conditionId) == conditions.end()) conditions.push_back(p_conditionId);
}

void ConditionsUtils::SetConditionAsOK(const std::string& p_objectId, const std::string& p_conditionId) {
  LogOperation("CONDITION OK " + p_objectId + " " + p_conditionId);
  const auto barrier = s_barriers->byId.find(p_objectId);
  if (barrier == s_barriers->byId.end()) return;
  // Only a report that removes something can finish the barrier. With A and B open, A leaves B and
  // returns, a second A removes nothing and returns, and B goes on to the callback.
  if (std::erase(barrier->second.conditions, p_conditionId) == 0 || !barrier->second.conditions.empty()) return;
  LogOperation("CONDITION DONE " + p_objectId);
  const Callback<> callback = std::move(barrier->second.callback);
  s_barriers->byId.erase(barrier);  // first: the callback may create the barrier anew
  callback();
}

void ConditionsUtils::Cancel(const std::string& p_objectId) {
  s_barriers->byId.erase(p_objectId);
}

void ConditionsUtils::SetLog(bool p_log) {
  s_barriers->log = p_log;
}

}  // namespace orlax

#pragma once

#include <string>
#include <vector>

#include "engine/core/Callback.h"

namespace orlax {

/// Named barriers: a callback runs once all conditions of its set have been reported. Ids are global.
///
///   ConditionsUtils::Create("Loading", {*this, &Loading::OnReady}, {"Lineups", "Translations"});
///   ConditionsUtils::SetConditionAsOK("Loading", "Lineups");
namespace ConditionsUtils {

/// Starts an existing barrier over.
void Create(const std::string& p_objectId, Callback<> p_callback, const std::vector<std::string>& p_conditions = {});
void AddCondition(const std::string& p_objectId, const std::string& p_conditionId);
/// The callback runs inside the call that reports the last one. Unknown ids do nothing.
void SetConditionAsOK(const std::string& p_objectId, const std::string& p_conditionId);
/// Forgets the barrier without calling back.
void Cancel(const std::string& p_objectId);

/// Writes every operation to the log.
void SetLog(bool p_log);

}  // namespace ConditionsUtils

}  // namespace orlax

#pragma once

#include <algorithm>
#include <type_traits>

#include "engine/loop/Waits.h"

namespace orlax {

/// Asks until there is an answer, with pauses that grow from a second to two minutes. What one request of a bad moment
/// has cost is then there later, and not missing for the whole match.
///
///   Task<> Card::ShowFlag() {
///     const auto load = [url = _url] { return TextLoader::Load(url); };
///     const auto isThere = [](const LoadResult& p_flag) { return p_flag.text != nullptr || p_flag.isMissing; };
///     const LoadResult flag = co_await AskUntil(isThere, load);
///     Draw(*flag.text);
///   }
///
/// - It ends with the task that waits for it, and so with that task's owner: ask from an operation of the object that
///   wants the answer.
/// - "There is none" is an answer, too. Count it as one, or it is asked for all evening.
/// - The functions need names of their own: see the traps in Task.h.
/// - The database tells changes by itself: what may come later is a `Listen`. `ReadUntilAnswered` is for the rest.
template <class IsAnswer, class Ask>
std::invoke_result_t<const Ask&> AskUntil(IsAnswer p_isAnswer, Ask p_ask) {
  constexpr double first = 1, longest = 120;  // seconds
  for (double pause = first;; pause = std::min(2 * pause, longest)) {
    auto answer = co_await p_ask();
    if (p_isAnswer(answer)) co_return answer;
    co_await RealSeconds(pause);
  }
}

}  // namespace orlax

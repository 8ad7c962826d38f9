#pragma once

#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/loop/AskAgain.h"
#include "engine/loop/Task.h"
#include "engine/loop/Waits.h"
#include "match_data/DataDocument.h"
#include "match_data/DataFilter.h"
#include "match_data/MatchConfig.h"

// How everybody follows the match database: a key of MatchKeys.h, a record, and who wants it.
//
//   class Winner : public Component {
//     void OnStart() override { _infos = Listen<match::TennisMatchInfosModel>("matchInfos", {*this, &Winner::Show}); }
//     void Show(const Received<match::TennisMatchInfosModel>& p_infos) {
//       if (p_infos) _label->SetText(p_infos->winner);
//     }
//     Listening _infos;
//   };
//
// A list of records follows a whole collection, and `Read` asks once:
//
//   const auto players = co_await Read<std::vector<match::TennisLineup>>("playerLineup");
//
// - The listener gets the present state first, maybe within the call, and then every change. It hears of a document
//   that doesn't exist too, and of one that could not be read.
// - It goes on through changes of the match, of the mode and of the connection. A reset of the data API ends it.
// - An unknown key, a list where the key has one document, and a data API that isn't built raise an error.
// - `DataDocument` and `DataCollection` in place of a record give the plain data, for a few fields of a document.
// - A large document holds up the frame in which it becomes a record: `ListenOnWorker` lets a worker do it.

namespace orlax {

/// An answer of the match database. Reads as none when there is no such document, or when it could not be read.
template <class T>
struct Received {
  std::optional<T> record = {};
  std::string id = {};     // of the document
  std::string error = {};  // why it could not be read; empty when the database answered

  explicit operator bool() const { return record.has_value(); }
  const T& operator*() const { return record.value(); }
  const T* operator->() const { return &record.value(); }
};

/// What isn't the usual about a read or a listen.
struct ReadOptions {
  std::string documentId = {};            // one document of a key that has many
  std::string dataApiId = {};             // "replay"; empty for the main one
  std::optional<MatchConfig> match = {};  // another one than the current match, in live mode only
  DataFilters filters = {};               // for collections
};

/// Stops listening when it ends, or when it gets another listen in its place.
class Listening {
 public:
  class Registration;

  Listening();
  explicit Listening(std::unique_ptr<Registration> p_registration);
  Listening(Listening&&) noexcept;
  Listening& operator=(Listening&&) noexcept;
  ~Listening();

  /// From here on the listener isn't called any more.
  void Stop();
  explicit operator bool() const { return _registration != nullptr; }

 private:
  std::unique_ptr<Registration> _registration;
};

namespace detail {

/// `p_part` ends with the listen.
Listening ListenToData(const std::string& p_key, DocumentCallback p_listener, const ReadOptions& p_options,
                       std::shared_ptr<void> p_part = {});
Listening ListenToData(const std::string& p_key, CollectionCallback p_listener, const ReadOptions& p_options,
                       std::shared_ptr<void> p_part = {});
void ReadData(const std::string& p_key, DocumentCallback p_reader, const ReadOptions& p_options);
void ReadData(const std::string& p_key, CollectionCallback p_reader, const ReadOptions& p_options);

void ReadPath(const std::string& p_path, DocumentCallback p_reader);
void ReadPath(const std::string& p_path, CollectionCallback p_reader);

/// What the database gives for a record, and how it becomes one.
template <class T>
struct DataOf {
  using Type = DataDocument;
  static Received<T> Receive(const DataDocument& p_document) {
    return {p_document.ConvertTo<T>(), p_document.Id, p_document.Error};
  }
};
template <>
struct DataOf<DataDocument> {
  using Type = DataDocument;
  static Received<DataDocument> Receive(const DataDocument& p_document) {
    return {p_document.Exists ? std::optional(p_document) : std::nullopt, p_document.Id, p_document.Error};
  }
};
template <class T>
struct DataOf<std::vector<T>> {
  using Type = DataCollection;
  static Received<std::vector<T>> Receive(const DataCollection& p_collection) {
    if (!p_collection.Error.empty()) return {.error = p_collection.Error};
    std::vector<T> records;
    for (const DataDocument& document : p_collection.Documents) {
      if (auto record = document.ConvertTo<T>()) records.push_back(std::move(*record));
    }
    return {.record = std::move(records)};
  }
};
template <>
struct DataOf<DataCollection> {
  using Type = DataCollection;
  static Received<DataCollection> Receive(const DataCollection& p_collection) {
    if (!p_collection.Error.empty()) return {.error = p_collection.Error};
    return {.record = p_collection};
  }
};

/// What waits for a worker, or is with one. Its end is theirs.
struct Conversions : Referable {
  Semaphore turns{1};
};

template <class T>
Task<> Convert(Conversions& p_conversions, typename DataOf<T>::Type p_data, Callback<const Received<T>&> p_listener) {
  const auto turn = co_await p_conversions.turns.Acquire();
  auto convert = [data = std::move(p_data)] { return DataOf<T>::Receive(data); };
  const Received<T> received = co_await OnWorker(convert);
  p_listener(received);
}

template <class T>
Task<Received<T>> Receive(Task<typename DataOf<T>::Type> p_answer) {
  co_await p_answer.Ended();
  if (p_answer.State() != TaskStatus::Done) co_return Received<T>{.error = "the database was closed meanwhile"};
  co_return DataOf<T>::Receive(p_answer.Result());
}

/// Gives a reader to the function, and back what the reader gets.
template <class T, class F>
Task<Received<T>> Ask(F p_ask) {
  using Data = typename DataOf<T>::Type;
  const Completion<Data> completion;
  p_ask(Callback<const Data&>([completion](const Data& p_data) { completion.Complete(p_data); }));
  return Receive<T>(completion.Task());
}

}  // namespace detail

template <class T>
[[nodiscard("the listen ends with what this gives back")]] Listening Listen(
    const std::string& p_key, std::type_identity_t<Callback<const Received<T>&>> p_listener,
    const ReadOptions& p_options = {}) {
  using Data = typename detail::DataOf<T>::Type;
  const auto convert = [p_listener](const Data& p_data) { p_listener(detail::DataOf<T>::Receive(p_data)); };
  return detail::ListenToData(p_key, Callback<const Data&>(convert), p_options);
}

/// The listener hears everything in order, and never within the call.
template <class T>
[[nodiscard("the listen ends with what this gives back")]] Listening ListenOnWorker(
    const std::string& p_key, std::type_identity_t<Callback<const Received<T>&>> p_listener,
    const ReadOptions& p_options = {}) {
  using Data = typename detail::DataOf<T>::Type;
  const auto conversions = std::make_shared<detail::Conversions>();
  const auto convert = [&line = *conversions, p_listener](const Data& p_data) {
    detail::Convert<T>(line, p_data, p_listener);
  };
  return detail::ListenToData(p_key, Callback<const Data&>(convert), p_options, conversions);
}

/// Always answers, if only with an error.
template <class T>
Task<Received<T>> Read(const std::string& p_key, const ReadOptions& p_options) {
  return detail::Ask<T>([&](const auto& p_reader) { detail::ReadData(p_key, p_reader, p_options); });
}
template <class T>
Task<Received<T>> Read(const std::string& p_key) {
  const ReadOptions usual;
  return Read<T>(p_key, usual);
}
/// Asks again after errors until the database answers, if only that there is no such document.
template <class T>
Task<Received<T>> ReadUntilAnswered(std::string p_key, ReadOptions p_options) {
  const auto read = [&] { return Read<T>(p_key, p_options); };
  const auto isAnswer = [](const Received<T>& p_received) { return p_received.error.empty(); };
  co_return co_await AskUntil(isAnswer, read);
}
template <class T>
Task<Received<T>> ReadUntilAnswered(std::string p_key) {
  const ReadOptions usual;
  co_return co_await ReadUntilAnswered<T>(std::move(p_key), usual);
}
/// Options need a name of their own: g++ 12 destroys them twice when they are written within a co_await expression.
template <class T>
Task<Received<T>> Read(const std::string& p_key, ReadOptions&& p_options) = delete;
/// The same for what has no key: "orlaxConfig/tennis/config".
template <class T>
Task<Received<T>> ReadPath(const std::string& p_path) {
  return detail::Ask<T>([&](const auto& p_reader) { detail::ReadPath(p_path, p_reader); });
}

}  // namespace orlax

/*
 * Measures the work of the main thread when a set document arrives over a local Socket.IO server
 * and reaches a database listener, first with the listener taking just the id, then with it
 * turning the document into match records. Service plays the database's far end within the same
 * process. In each round main sends a document with a new id and steps the frame loop until the
 * listener has written this id to latest, which is the sign that it was delivered. The cost counts
 * the steps alone, not the rests between them.
 */
#include <cstdlib>
#include <string>
#include <thread>
#include <utility>

#include "Figures.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Json.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Waits.h"
#include "engine/loop/Workers.h"
#include "engine/network/socket_io/SocketIoServer.h"
#include "match_data/document_store/MongoDBManager.h"
#include "match_data/models/PointModels.h"

using namespace orlax;

namespace {

/// A set document of more than 200 kB.
Value MakeSet() {
  Value games;
  for (int game = 1; game <= 13; ++game) {
    Value points;
    for (int point = 1; point <= 40; ++point) {
      // Numbers the points on from game to game without a gap: game 1, point 40 gives 80 and game
      // 2, point 1 gives 81, so that the starts lie 30 s apart throughout.
      const std::int64_t start = 1'700'000'000'000 + (game * 40 + point) * 30'000LL;
      const std::string id = std::to_string(game) + "-" + std::to_string(point);
      points.Set(
          std::to_string(point),
          Value::Map({{"id", id},
                      {"start", Value::Map({{"timestamp", Timestamp::FromMilliseconds(start)}})},
                      {"end", Value::Map({{"timestamp", Timestamp::FromMilliseconds(start + 9'000)}})},
                      {"serveSpeed", 180.5},
                      {"score", Value::Map({{"contestantA", "15"}, {"contestantB", "40"}})},
                      {"isBreakPoint", point % 9 == 0},
                      {"server", Value::Map({{"id", "player 1"}, {"team", "A"}})},
                      {"winner", "B"},
                      {"insight",
                       "A long rally that ends at the net, with a volley that nobody could have reached in time, "
                       "and with a smile."}}));
    }
    games.Set(std::to_string(game), Value::Map({{"id", std::to_string(game)}, {"points", points}}));
  }
  return Value::Map({{"id", "first"}, {"winner", ""}, {"games", games}});
}

/// Answers every subscription, and sends the next document whenever it is told to.
class Service {
 public:
  void Send(int p_number) {
    // A copy, since _set stays as it is for later subscribers; the new id is what measure waits
    // for.
    Value set = _set;
    set.Set("id", std::to_string(p_number));
    for (const SocketIoPeer& peer : _server.Peers()) {
      peer.Emit("watch", Value::Map({{"type", "change"}, {"_id", "set"}, {"newVal", set}}));
    }
  }
  std::string Url() const { return _server.Url(); }

 private:
  const Value _set = MakeSet();  // made once: freeing it would be measured too
  // Declared after _set, so that it is built later and destroyed earlier than the set that its
  // handler reads.
  SocketIoServer _server{{.event = [this](const SocketIoPeer& p_peer, const SocketIoEvent& p_event) {
    if (p_event.name != "subscribe") return;
    p_peer.Emit("subscribe", Value::Map({{"requestId", p_event.Argument()["requestId"]},
                                         {"status", "success"},
                                         {"watchChannel", "watch"},
                                         {"data", Value::Map({{"_id", "set"}, {"content", _set}})}}));
  }}};
};

void Rest(double p_milliseconds) {
  std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(p_milliseconds));
}

}  // namespace

int main() {
  Figures figures;
  std::printf("%zu bytes in a set document\n", WriteExtendedJson(MakeSet()).size());
  Service service;
  MongoDBManager::Create();
  DatabaseManager* database = DatabaseManager::Instance();
  DataApiBuilderOptions options;
  options.connectionOptions = {.DatabaseUrl = service.Url(), .ApiKey = "key"};
  database->Initialize(options, {});
  std::string latest;
  bool wantsRecords = false;
  std::shared_ptr<const match::Set> records;
  // Takes the document by value: the coroutine may still be suspended at co_await when the
  // callback's reference has ended.
  const auto show = [&](DataDocument p_set) -> Task<> {
    if (wantsRecords) {
      const auto convert = [p_set] { return std::make_shared<const match::Set>(*p_set.ConvertTo<match::Set>()); };
      // The former records go to Workers::Free instead of being released here, where that would
      // count as work of the frame.
      Workers::Free(std::exchange(records, co_await OnWorker(convert)));
      if (records->games.size() != 13) std::abort();
    }
    // Comes last, so that measure goes on stepping until the records are there too.
    latest = p_set.GetValue<std::string>("id");
  };
  database->Listen("m/set", {.callbackId = "benchmark",
                             .receiver = DocumentCallback([&](const DataDocument& p_set) { show(p_set); })});
  while (latest != "first") FrameLoop::Current().Step();

  // Of all frames from the arrival of a document until it is shown.
  int mostFrames = 0;
  const auto measure = [&] {
    std::vector<double> costs;
    for (int i = 0; i < 100; ++i) {
      service.Send(i);
      Rest(30);  // arrives and is read meanwhile
      double cost = 0;
      int frames = 0;
      // Counts the steps: a document that is shown in the second one gives 2.
      for (; latest != std::to_string(i); ++frames) {
        const double start = ThreadMilliseconds();
        FrameLoop::Current().Step();
        cost += ThreadMilliseconds() - start;
        Rest(10);
      }
      costs.push_back(cost);
      mostFrames = std::max(mostFrames, frames);
    }
    // Puts the 51st smallest of the 100 costs at index 50 without sorting the rest.
    std::ranges::nth_element(costs, costs.begin() + 50);
    return costs[50];
  };
  // Has to run before mostFrames is read below, since measure fills it.
  figures.AtMost("main thread, to deliver a set document", measure(), "ms", 0.2);
  figures.AtMost("frames from its arrival to its listener", mostFrames, "", 2);
  wantsRecords = true;
  figures.AtMost("main thread, when the listener makes records of it", measure(), "ms", 0.2);
  figures.AtMost("frames from its arrival to the records", mostFrames, "", 2);
  database->Destroy();
  ResetProcessWideState();
  return figures.Result();
}

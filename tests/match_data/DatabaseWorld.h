#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "engine/documents/Json.h"
#include "match_data/DataApiManager.h"
#include "match_data/FakeDatabase.h"
#include "match_data/MatchKeys.h"
#include "support/TestWorld.h"

namespace orlax {

/// A built data API with the application's keys over a database in memory, at match "7".
class DatabaseWorld : public TestWorld {
 public:
  DatabaseWorld() {
    auto backend = std::make_unique<FakeDatabase>();
    database = backend.get();
    DatabaseManager::SetInstance(std::move(backend));
    api = SceneObject::Create("Data").AddComponent<DataApiManager>();
    Build();
  }

  void Build() {
    DataApiBuilderOptions options;
    options.dataSource = DataSource::MongoDB;
    options.dataToRetrieve = std::make_shared<DataTable>(MatchKeys::Main());
    options.OtherApis = {{std::make_shared<DataTable>(MatchKeys::Replay()), "replay"}};
    api->Build(options);
    api->SetCurrentMatchConfig(match);
  }

  /// "/players" gives the path of the match's players.
  static std::string At(const std::string& p_rest) { return "competitions/c/calendars/k/matches/7" + p_rest; }

  /// JSON with single quotes for double ones.
  static Value Json(std::string p_text) {
    std::ranges::replace(p_text, '\'', '"');
    return ParseJson(p_text);
  }

  const MatchConfig match{.competitionId = "c", .calendarId = "k", .matchId = "7"};
  FakeDatabase* database = nullptr;
  Ref<DataApiManager> api;
};

}  // namespace orlax

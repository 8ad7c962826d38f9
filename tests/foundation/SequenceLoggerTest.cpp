/*
 * Checks the lines a sequence logger produces for steps that start, end well or fail, and the
 * saved switch that sends them to the log. The fixture stands in for a display: one listener adds
 * a line, the other swaps an old line for its new wording, so the list holds the latest state of
 * each step in the order of starting.
 */
#include "engine/files/Files.h"
#include "foundation/SequenceLogger.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

/// Somebody who shows the lines, as they stand at last.
class SequenceLoggerTest : public TestWorld {
 public:
  SequenceLoggerTest() {
    Files::SetPersistentFolder(folder.path);
    SequenceLogger::SetListeners(
        [this](const std::string& p_line) { lines.push_back(p_line); },
        [this](const std::string& p_old, const std::string& p_new) { std::ranges::replace(lines, p_old, p_new); });
  }

  TestFolder folder;
  std::vector<std::string> lines;
};

// At their ends the steps have lasted 0.05 seconds for the texts, 0.05 + 1.95 = 2.00 for the
// database and 2.50 for the lineups. The shortest gets no duration, and the detail given at the
// start is gone from the final line.
TEST_F(SequenceLoggerTest, TellsHowEachStepEndedAndHowLongItTook) {
  using namespace SequenceLogger;
  const std::string database = StartSequence("init database");
  const std::string lineups = StartSequence("lineups", {}, LogType::Facultative);
  const std::string texts = StartSequence("texts", "French");
  EXPECT_EQ(lines[2], "<color=yellow>texts : Started (French)</color>");
  Advance(0.05);
  CompleteSequence(texts);
  Advance(1.95);
  CompleteSequence(database, "sample");
  Advance(0.5);
  FailSequence(lineups);
  EXPECT_EQ(lines, (std::vector<std::string>{"<color=green>init database : Done (sample - Durée: 2.00s)</color>",
                                             "FACULTATIVE - <color=red>lineups : Fail (Durée: 2.50s)</color>",
                                             "<color=green>texts : Done</color>"}));
  // The step has already ended, so its id is unknown by now: that gives a warning and leaves the
  // lines alone.
  FailSequence(lineups);
  EXPECT_EQ(CountLog("No id corresponding to sequence with ID : " + lineups, LogLevel::Warning), 1);

  LogInformation("Choose match : final", "final");
  LogInformation("Choose match : final", "final");
  EXPECT_EQ(lines.size(), 4u);
}

TEST_F(SequenceLoggerTest, WritesToTheLogWhenSomebodyHasSwitchedThatOn) {
  // Starts from true, so a false can only have come through the callback of Init, which reads the
  // saved state again.
  const auto isOn = [] {
    bool on = true;
    SequenceLogger::Init([&](bool p_on) { on = p_on; });
    return on;
  };
  EXPECT_FALSE(isOn());
  SequenceLogger::StartSequence("unheard");
  EXPECT_EQ(CountLog("unheard"), 0);
  SequenceLogger::OnActivateLogsChanged(true);
  EXPECT_TRUE(isOn());  // as the next run of the application will find it
  SequenceLogger::StartSequence("heard");
  EXPECT_EQ(CountLog("heard : Started"), 1);
  EXPECT_EQ(Files::ReadText(folder.path / "LogInfos.txt"), R"({"ActivateLogs":true})");
  // An unreadable file counts as switched off. Forcing the console still lets the lines through,
  // whatever the saved switch says.
  Files::Write(folder.path / "LogInfos.txt", "no JSON");
  EXPECT_FALSE(isOn());
  SequenceLogger::ForceLogsInConsole() = true;
  SequenceLogger::CompleteSequence(SequenceLogger::StartSequence("all the same"));
  EXPECT_EQ(CountLog("all the same : Done"), 1);
}

}  // namespace
}  // namespace orlax

/*
 * Runs the built program as a process of its own and judges it by the lines it prints, the time it
 * takes and the pictures it leaves. Each test is skipped where that program doesn't exist. Where a
 * shell runs a capture, it prints "done" at the end, and reading up to that line is how the test
 * waits for it.
 */
#include <chrono>
#include <filesystem>
#include <fstream>

#include "application/Application.h"
#include "engine/documents/Json.h"
#include "sample_match/ClientConfiguration.h"
#include "support/HttpTestServer.h"
#include "support/PeerProcess.h"
#include "support/TestFolder.h"

namespace orlax {
namespace {

using ProgramTest = Application;

// These tests are built without optimisation, and by another linker. One has lost what the program needs to pass on the
// errors of some functions, and then any file that couldn't be read ended it.
TEST_F(ProgramTest, TheProgramThatPeopleRunOutlivesALoginPageInPlaceOfAMatch) {
  const std::filesystem::path program = ORLAX_PROGRAM;
  if (!std::filesystem::exists(program)) GTEST_SKIP() << "./play builds it";
  HttpTestServer hotel;
  hotel.Answer("/manifest.yaml", {.body = "<html><style>body { margin: 0 }</style><form>Room: <input></form></html>"});
  Serve();
  // The stream's address now leads to a page of HTML where a manifest is expected.
  service->SetField(service->MatchPath() + "/externalData/config/trackingStreams/stream3D", "url",
                    hotel.Url("/manifest.yaml"));
  const TestFolder folder;
  std::ofstream(folder.path / "client.json") << WriteJson(SampleClientConfiguration(service->Url()));

  PeerProcess orlax({"env", "XDG_DATA_HOME=" + folder.path.string(), program, "--config", folder.path / "client.json",
                     "--capture", folder.path / "screen.png", "--read"});
  std::string shown;
  // Gathers lines up to the first empty one, so the words looked for may stand in any line before
  // it.
  for (std::string line; !(line = orlax.ReadLine()).empty();) shown += line + "\n";
  EXPECT_NE(shown.find("Try again"), std::string::npos) << shown;
}

TEST_F(ProgramTest, APictureDoesntWaitForFramesThatARecordingHasNot) {
  const std::filesystem::path program = ORLAX_PROGRAM;
  if (!std::filesystem::exists(program)) GTEST_SKIP() << "./play builds it";
  const TestFolder folder;
  const auto secondsWith = [&](const std::string& p_service) {
    const auto start = std::chrono::steady_clock::now();
    // The semicolon before echo lets "done" come even if the program fails, so the loop below
    // still ends.
    PeerProcess orlax({"sh", "-c",
                       "XDG_DATA_HOME=" + folder.path.string() + " " + program.string() +
                           " --sport ice-hockey --capture " + (folder.path / "screen.png").string() + " --at 4 " +
                           p_service + " 2>&1; echo done"});
    while (orlax.ReadLine() != "done") continue;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  };
  // The limit is relative, so a slow machine moves both sides: if the plain run takes 2 seconds,
  // the other has to stay below 16.
  EXPECT_LT(secondsWith("--odd-service"), 8 * secondsWith("")) << "it has 12 frames a second";
}

TEST_F(ProgramTest, WhoeverMistypesASwitchIsToldWhatItTakes) {
  const std::filesystem::path program = ORLAX_PROGRAM;
  if (!std::filesystem::exists(program)) GTEST_SKIP() << "./play builds it";
  const struct {
    const char* arguments;
    const char* said;
  } cases[] = {{"--sport cricket", "basketball"},
               {"--moment matchpoint", "match-point"},
               {"--size 800", "1280x720"},
               {"--page 99", "from 1 to"}};
  for (const auto& [arguments, said] : cases) {
    PeerProcess orlax({"sh", "-c", program.string() + " " + arguments + " 2>&1"});
    // Only the first line is read, with error output merged into it, so the hint has to stand
    // there.
    EXPECT_NE(orlax.ReadLine().find(said), std::string::npos) << arguments;
  }
}

TEST_F(ProgramTest, APictureReplacesNoLinkAndNoPipe) {
  const std::filesystem::path program = ORLAX_PROGRAM;
  if (!std::filesystem::exists(program)) GTEST_SKIP() << "./play builds it";
  const TestFolder folder;
  // Three bytes, so a size above 1000 at the end shows that the picture was written through the
  // link.
  std::ofstream(folder.path / "picture.png") << "old";
  std::filesystem::create_symlink("picture.png", folder.path / "link.png");
  const std::string capture = program.string() + " --scene gallery --capture ";
  // The cat runs in the background because opening a pipe for writing waits for a reader. If the
  // program fails, or puts a file in the pipe's place, cat could wait forever, so it is killed and
  // the shell's wait can return.
  PeerProcess orlax({"sh", "-c",
                     "cd " + folder.path.string() + "; export XDG_DATA_HOME=$PWD; " + capture +
                         "link.png 2>&1; mkfifo pipe; cat pipe >piped.png & " + capture +
                         "pipe 2>&1 && [ -p pipe ] || kill $!; wait; echo done"});
  while (orlax.ReadLine() != "done") continue;
  EXPECT_TRUE(std::filesystem::is_symlink(folder.path / "link.png"));
  EXPECT_TRUE(std::filesystem::is_fifo(folder.path / "pipe"));
  EXPECT_GT(std::filesystem::file_size(folder.path / "picture.png"), 1000);
  EXPECT_GT(std::filesystem::file_size(folder.path / "piped.png"), 1000);
}

}  // namespace
}  // namespace orlax

/*
 * Checks reading, writing and listing files, the preferences kept in them, the device's locale,
 * and the hash, Base64 and GUID helpers. FilesTest points the persistent folder at a temporary
 * one, so preferences and files land where the test can count them. CountAll looks at the folder
 * directly and Files::List goes through the engine, and the tests of interrupted and parallel
 * writers depend on that difference. Those tests use real processes made with fork, since a killed
 * process gets no chance to clean up.
 */
#include <gmock/gmock.h>
#include <sched.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <random>
#include <set>
#include <thread>

#include "engine/core/Error.h"
#include "engine/core/Hash.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Device.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

using namespace orlax;
using testing::ElementsAre;

namespace fs = std::filesystem;

class FilesTest : public TestWorld {
 public:
  FilesTest() { Files::SetPersistentFolder(folder.path); }

  /// All that is there, half-written files too.
  std::size_t CountAll() const {
    // Counts the direct entries of the folder, directories included, without going into them.
    return static_cast<std::size_t>(std::distance(fs::directory_iterator(folder.path), fs::directory_iterator()));
  }

  TestFolder folder;
};

TEST_F(FilesTest, ReadsWhatItWrote) {
  const fs::path file = folder.path / "new/folder/data.bin";
  EXPECT_EQ(Files::ReadText(file), std::nullopt);
  // The length is given because the text holds a zero byte, at which a plain literal would end.
  const std::string content("a\0b\r\n", 5);
  Files::Write(file, content);
  EXPECT_EQ(Files::ReadText(file), content);
  Files::Write(file, std::vector<std::uint8_t>{1, 2});
  EXPECT_EQ(Files::ReadBytes(file), (std::vector<std::uint8_t>{1, 2}));
  Files::Write(file, "");
  EXPECT_EQ(Files::ReadText(file), "");
  EXPECT_EQ(log.size(), 0u);
}

TEST_F(FilesTest, SaysWhyAFileCantBeReadOrWritten) {
  Files::Write(folder.path / "file", "old");
  fs::create_directory(folder.path / "folder");
  EXPECT_THROW(Files::Write(folder.path / "folder", "x"), Error);
  EXPECT_THROW(Files::Write(folder.path / "file/inside", "x"), Error);
  // The two entries are "file" and "folder" themselves.
  EXPECT_EQ(CountAll(), 2u) << "a failed write leaves nothing behind";
  ASSERT_EQ(mkfifo((folder.path / "pipe").c_str(), 0600), 0);
  // Who waits for the end of a pipe or a device may wait for ever.
  for (const fs::path& path : {folder.path / "folder", folder.path / "pipe", fs::path("/dev/zero")}) {
    EXPECT_EQ(Files::ReadText(path), std::nullopt);
    EXPECT_EQ(CountLog(path.string() + " can't be read: it isn't an ordinary file", LogLevel::Warning), 1);
  }
}

TEST_F(FilesTest, ListsFilesOnly) {
  EXPECT_TRUE(Files::List(folder.path / "missing").empty());
  fs::create_directory(folder.path / "folder");
  Files::Write(folder.path / "one", "1");
  EXPECT_THAT(Files::List(folder.path), ElementsAre(folder.path / "one"));
}

TEST_F(FilesTest, AKilledWriterLeavesTheOldOrTheNewContent) {
  const fs::path file = folder.path / "data";
  const std::string contents[] = {std::string(300'000, 'a'), std::string(500'000, 'b')};
  Files::Write(file, contents[0]);
  // The fixed seed repeats the same delays in each run, though the moment at which the kill hits
  // the writer still varies.
  std::mt19937 random(7);
  // No error may leave the writers: gtest would go on with the next test there.
  const auto writeForEver = [&](int p_written) noexcept {
    Files::Write(file, contents[1]);
    // The byte tells the parent that one whole Write has succeeded, so the kill can't come before
    // the writer has begun its work.
    if (write(p_written, "", 1) != 1) _exit(1);
    for (int i = 0;; ++i) Files::Write(file, contents[i % 2]);
  };
  for (int round = 0; round < 25; ++round) {
    int written[2];
    ASSERT_EQ(pipe(written), 0);
    const pid_t writer = fork();
    if (writer == 0) writeForEver(written[1]);
    // The parent must give up its own writing end: while that is open, read would wait for ever if
    // the writer died without sending its byte.
    close(written[1]);
    char first = 0;
    ASSERT_EQ(read(written[0], &first, 1), 1) << "the writer never got to write";
    close(written[0]);
    // The random pause of up to 9 ms lets the kill fall into different stages of a write.
    std::this_thread::sleep_for(std::chrono::microseconds(std::uniform_int_distribution(0, 9000)(random)));
    kill(writer, SIGKILL);
    // Waiting collects the killed process and makes sure that it has stopped before the file is
    // examined.
    waitpid(writer, nullptr, 0);

    const std::string left = Files::ReadText(file).value_or("nothing");
    // The two contents differ in letter and length, so a cut or mixed file equals neither of them.
    ASSERT_TRUE(left == contents[0] || left == contents[1]) << left.size() << " bytes";
    EXPECT_THAT(Files::List(folder.path), ElementsAre(file));
  }
  EXPECT_EQ(CountAll(), 1u) << "what the killed writers left is gone";
}

/// Programs in two containers share the folder, and may have the same process number.
TEST_F(FilesTest, WritersWithTheSameNumberDontMixTheirContents) {
  const auto writeInContainer = [&](char p_letter) noexcept {
    const pid_t outer = fork();
    // The parent gets the process number at once; everything below runs in the child, which must
    // leave by _exit so that it never returns into gtest.
    if (outer != 0) return outer;
    // A new process number space applies to children made afterwards, not to the caller, hence the
    // second fork. Exit code 77 tells the test that the system refused the containers.
    if (unshare(CLONE_NEWUSER | CLONE_NEWPID) != 0) _exit(77);
    const pid_t writer = fork();  // number 1 in its container
    if (writer == 0) {
      for (int i = 0; i < 50; ++i) Files::Write(folder.path / "data", std::string(200'000, p_letter));
      _exit(0);
    }
    int result = 0;
    waitpid(writer, &result, 0);
    // Hands the writer's exit code on to the test; a writer ended by a signal counts as 1.
    _exit(WIFEXITED(result) ? WEXITSTATUS(result) : 1);
  };
  const pid_t writers[] = {writeInContainer('a'), writeInContainer('b')};
  for (const pid_t writer : writers) {
    int result = 0;
    // WNOHANG returns 0 while the writer still runs, so the folder is listed and read again and
    // again during the writes.
    while (waitpid(writer, &result, WNOHANG) == 0) {
      Files::List(folder.path);  // mustn't take away what another container's program works on
      const std::string left = Files::ReadText(folder.path / "data").value_or("");
      // A whole file consists of one letter, so it must equal its first letter repeated to its own
      // length. If nothing could be read, both sides are empty.
      EXPECT_EQ(left, std::string(left.size(), left.empty() ? ' ' : left[0]));
    }
    if (WIFEXITED(result) && WEXITSTATUS(result) == 77) GTEST_SKIP() << "no containers on this machine";
    EXPECT_EQ(result, 0);
  }
  EXPECT_EQ(CountAll(), 1u);
}

TEST_F(FilesTest, PreferencesOutliveTheApplication) {
  EXPECT_FALSE(Preferences::Has("name"));
  EXPECT_EQ(Preferences::GetText("name", "nobody"), "nobody");
  Preferences::Set("name", "Ann \"A\"\n");
  Preferences::Set("starts", 3);
  Preferences::Set("gone", 1);
  Preferences::Remove("gone");
  // Setting and removing change only the values in memory; the file appears with the next frame.
  EXPECT_EQ(CountAll(), 0u);
  Frame();
  EXPECT_EQ(CountAll(), 1u);

  // After the reset the values have to come from the file. The folder is set again before the
  // first preference is read, or they would be looked for elsewhere.
  ResetProcessWideState();
  Files::SetPersistentFolder(folder.path);
  EXPECT_EQ(Preferences::GetText("name"), "Ann \"A\"\n");
  EXPECT_EQ(Preferences::GetInteger("starts"), 3);
  EXPECT_EQ(Preferences::GetText("starts"), "3");
  // A text that is no number yields the given default, whereas the number 3 above can also be read
  // as text.
  EXPECT_EQ(Preferences::GetInteger("name", 7), 7);
  EXPECT_FALSE(Preferences::Has("gone"));
}

TEST_F(FilesTest, DamagedPreferencesAreKeptAside) {
  // The temporary stream is closed at the end of this statement, so the broken JSON is on disk
  // before the first preference is read.
  std::ofstream(folder.path / "preferences.json") << "{\"name\": \"An";
  EXPECT_EQ(Preferences::GetText("name"), "");
  EXPECT_EQ(CountLog("The preferences are damaged", LogLevel::Warning), 1);
  Preferences::Set("name", "Bea");
  // Save writes at once, without waiting for a frame, and the damaged content has been put under
  // another name by then.
  Preferences::Save();
  EXPECT_EQ(Files::ReadText(folder.path / "preferences.damaged.json"), "{\"name\": \"An");
  EXPECT_EQ(Files::ReadText(folder.path / "preferences.json"), "{\n  \"name\": \"Bea\"\n}");
}

TEST_F(FilesTest, TheDeviceSpeaksTheLanguageOfItsLocale) {
  // An unsupported language such as "hr" falls back to English and "en-US" but keeps its country
  // HR. A locale without a country part gives an empty country.
  const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
      {"fr_CA.UTF-8", "French", "fr-CA", "CA"}, {"de_DE@euro", "German", "de-DE", "DE"},   {"ja", "Japanese", "ja", ""},
      {"C.UTF-8", "English", "en-US", ""},      {"hr_HR.UTF-8", "English", "en-US", "HR"},
  };
  for (const auto& [locale, language, culture, country] : cases) {
    // The reset comes before each new locale so that nothing found out for the previous case is
    // used again.
    ResetProcessWideState();
    setenv("LC_ALL", locale, 1);
    EXPECT_EQ(Device().language, language);
    EXPECT_EQ(Device().culture, culture);
    EXPECT_EQ(Device().country, country);
  }
  unsetenv("LC_ALL");
}

TEST(Hash, KnowsTheUsualAnswers) {
  EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
  EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Md5("The quick brown fox jumps over the lazy dog"), "9e107d9d372bb6826bd81d3542a419d6");
  // The lengths from 0 to 4 cover each amount of padding. The bytes FB FF split into the six-bit
  // values 62, 63 and 60, which gives "+/8=" and so covers both special characters.
  const std::pair<const char*, const char*> cases[] = {{"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
                                                       {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFB\xFF", "+/8="}};
  for (const auto& [data, text] : cases) {
    EXPECT_EQ(ToBase64(data), text);
    EXPECT_EQ(FromBase64(text), data);
  }
  // Line breaks are skipped and the missing padding is accepted.
  EXPECT_EQ(FromBase64("Zm9\r\nvYg"), "foob");
  // Each of these is refused as a whole: a lone character holds only six bits, the padding is
  // wrong or followed by more data, or a character isn't in the alphabet.
  for (const char* text : {"Z", "Zg=", "Zg===", "Zg==Zg==", "Z-9v", "===="}) EXPECT_EQ(FromBase64(text), "") << text;
}

TEST(Hash, GuidsAreNewEachTime) {
  std::set<std::string> guids;
  for (int i = 0; i < 100; ++i) {
    std::string guid = NewGuid();
    guids.insert(guid);
    // Position 19 may hold only 8, 9, a or b and becomes "V" then; position 14 is overwritten with
    // "V" whatever it holds. The loop turns the other hexadecimal digits into "x" and leaves "V"
    // alone, so one pattern fits every valid GUID. The set got the untouched text before.
    guid[19] = guid[19] == '8' || guid[19] == '9' || guid[19] == 'a' || guid[19] == 'b' ? 'V' : '?';
    for (char& digit : guid.replace(14, 1, "V")) {
      if (std::isdigit(digit) || (digit >= 'a' && digit <= 'f')) digit = 'x';
    }
    EXPECT_EQ(guid, "xxxxxxxx-xxxx-Vxxx-Vxxx-xxxxxxxxxxxx");
  }
  EXPECT_EQ(guids.size(), 100u);
}

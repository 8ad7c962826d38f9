/*
 * Checks a file cache that keeps its facts in the file names: key, time of saving, lifetime and
 * ETag. Save returns before the file is written, and Settle runs frames until it is. Open stands
 * for a new start of the program, so a test saves, settles and opens again to see what the disk
 * alone preserves. The wall clock is fixed, which makes names and lifetimes predictable. The last
 * two tests are a pair: one starts this program again to run the other, and kills it while it
 * writes.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <random>
#include <thread>

#include "engine/files/Files.h"
#include "foundation/cache/Cache.h"
#include "foundation/cache/CacheFileName.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

const std::string s_photo = "https://cdn.example.com/photos/ann.jpg";
const std::string s_photoKey = "H9AgPqasDi2Xy$$RMsoLNNQ==.jpg";

class CacheTest : public TestWorld {
 public:
  CacheTest() {
    Files::SetPersistentFolder(folder.path);
    clock.SetWall(1'714'571'130'000);  // 2024-05-01 13:45:30
  }
  /// As after a new start.
  void Open(int p_maxSize = 100, int p_admissibleSize = 50) {
    // The new cache is built before the assignment destroys the old one. What the old one saved
    // must be settled by then, or the new one won't find it.
    cache = std::make_unique<Cache>("Photos");
    // The sizes are in megabytes, and the last number is the minutes that pass between two looks
    // at the total size.
    cache->SetLimits(p_maxSize, p_admissibleSize, 10);
  }
  void TearDown() override {
    // Members would otherwise outlive TearDown, so the cache is ended here while the world it
    // works in is still whole.
    cache = nullptr;
    TestWorld::TearDown();
  }

  void Save(const std::string& p_url, std::string p_data, int p_maxAge, const std::string& p_token) {
    cache->SaveInCache(p_url, std::make_shared<const std::string>(std::move(p_data)), p_maxAge, p_token);
  }
  /// Until all that was saved is on the disk.
  void Settle() {
    // Frames of no length let pending work finish without moving the clock, which would change the
    // times in the file names.
    for (int i = 0; i < 5; ++i) Frame(0);
  }

  std::vector<std::string> FileNames() const {
    std::vector<std::string> names;
    for (const fs::path& path : Files::List(folder.path / "Photos")) names.push_back(path.filename());
    return names;
  }
  void PutFile(const std::string& p_name, std::string_view p_content) {
    Files::Write(folder.path / "Photos" / p_name, p_content);
  }
  /// "<content> <ETag>", or "nothing".
  std::string Read(const std::string& p_url) {
    const auto reading = cache->LoadFromCache(p_url);
    AdvanceUntil([&] { return !reading.IsRunning(); });
    const auto& content = reading.Result();
    return content ? *content->data + " " + content->token : "nothing";
  }

  TestFolder folder;
  std::unique_ptr<Cache> cache;
};

TEST_F(CacheTest, NamesFilesByAddressTimeAndETag) {
  struct Case {
    std::string url;
    std::string key;
    std::string extension;
  };
  // The key carries an extension where the last part of the address has one: bob.jpeg?size=2 has
  // .png in its key. The dot in the folder a.b and the one at the end of "zoe." don't count, so
  // .png is only their file's ending.
  const Case cases[] = {
      {s_photo, s_photoKey, ".jpg"},
      {"https://cdn.example.com/photos/ann", "Uc048fujcx61JszbdCgAug==", ".png"},
      {"https://cdn.example.com/photos/bob.jpeg?size=2", "RzCIJkQwswNowiBDT7hZnQ==.png", ".png"},
      {"https://cdn.example.com/a.b/", "H$$05$$TspWZVnasklP88OjQ==", ".png"},
      {"https://cdn.example.com/photos/zoe.", "qpdrOddYwS27k6slBks8hg==", ".png"},
  };
  for (const Case& one : cases) {
    const CacheFileName name = CacheFileName::ForUrl(one.url);
    EXPECT_EQ(name.key, one.key) << one.url;
    EXPECT_EQ(name.extension, one.extension) << one.url;
  }
  // The addresses differ in one letter outside ASCII. Turning such letters into a common
  // substitute before hashing would give both the same key, and one picture would be shown for the
  // other.
  EXPECT_NE(CacheFileName::ForUrl("https://cdn.example.com/é.jpg").key,
            CacheFileName::ForUrl("https://cdn.example.com/è.jpg").key);

  Open();
  Save(s_photo, "picture", 3600, "abc");
  Save("https://cdn.example.com/photos/ann", "other", 0, "");
  Settle();
  // After the key come the time, with $$ in place of the colons, and the lifetime in seconds. An
  // ETag follows after _$ and is left out when empty. The age of 0 given for the second file
  // became 7200, two hours.
  EXPECT_THAT(FileNames(), UnorderedElementsAre(s_photoKey + "__2024-05-01 13$$45$$30Z--3600_$abc.jpg",
                                                "Uc048fujcx61JszbdCgAug==__2024-05-01 13$$45$$30Z--7200.png"));
}

TEST_F(CacheTest, ReadsWhatAnEarlierVersionKept) {
  // Kept at 13:00:00 for 3600 seconds, so it holds until 14:00:00 and is valid at 13:45:30. The
  // ETag contains a dash and a dot itself, so the name can't simply be cut at the last of either.
  PutFile(s_photoKey + "__2024-05-01 13$$00$$00Z--3600_$5f-a%b.c.jpg", "picture");
  // 13:00:00 plus 2730 seconds is exactly 13:45:30, the present. The end of a lifetime is no
  // longer part of it.
  PutFile("Uc048fujcx61JszbdCgAug==__2024-05-01 13$$00$$00Z--2730.png", "other");
  PutFile("RzCIJkQwswNowiBDT7hZnQ==.png", "never got its name");
  PutFile("H$$05$$TspWZVnasklP88OjQ==__yesterday--10.png", "unreadable");
  Open();
  // Opening removes the two files whose names give no readable time, as nothing could tell how old
  // they are.
  EXPECT_EQ(FileNames().size(), 2u);
  EXPECT_EQ(cache->HasData(s_photo), "5f-a%b.c");
  EXPECT_TRUE(cache->IsDataValid(s_photo));
  EXPECT_EQ(Read(s_photo), "picture 5f-a%b.c");
  // An empty ETag means that there is content without one, while nullopt below means that there is
  // nothing. Callers have to keep the two apart.
  EXPECT_EQ(cache->HasData("https://cdn.example.com/photos/ann"), "");
  EXPECT_FALSE(cache->IsDataValid("https://cdn.example.com/photos/ann")) << "its time ends in this very second";
  EXPECT_EQ(Read("https://cdn.example.com/photos/ann"), "other ");
  EXPECT_EQ(cache->HasData("https://cdn.example.com/photos/bob.jpeg?size=2"), std::nullopt);
  EXPECT_EQ(Read("https://cdn.example.com/photos/bob.jpeg?size=2"), "nothing");
}

TEST_F(CacheTest, KeepsAnyETagInsideItsFolder) {
  // These hold path separators, the name's own separators, text that looks like an escape, a line
  // break and a zero byte. Each must come back unchanged from the file name, without leading to
  // another folder.
  const std::string tokens[] = {"../../escape", "a/b\\c", "__--_$x", "a---b___c", "_$",
                                "%2F",          "50%",    "a\nb",    "é.png",     std::string("a\0b", 3)};
  for (const std::string& token : tokens) {
    Open();
    Save(s_photo, token, 60, token);
    Settle();
    // Opened again so that the ETag is read from the name and not from memory.
    Open();
    EXPECT_EQ(Read(s_photo), token + " " + token);
  }
  // 300 characters are more than the 255 bytes that common file systems allow for a name.
  Save(s_photo, "picture", 60, std::string(300, 'x'));
  Settle();
  Open();
  EXPECT_EQ(Read(s_photo), "picture ") << "an ETag too long for a file name is given up, the content isn't";
  EXPECT_EQ(FileNames().size(), 1u);
}

TEST_F(CacheTest, CanBeReadAtOnceAndWhileItChanges) {
  Open();
  Save(s_photo, "first", 60, "1");
  EXPECT_EQ(cache->HasData(s_photo), "1");
  const auto beforeWriting = cache->LoadFromCache(s_photo);
  // No frame has passed since the save, so the content must come from memory: the file need not be
  // there yet.
  EXPECT_EQ(*beforeWriting.Result()->data, "first");
  Settle();

  // This read is under way while two saves replace its file. It may give the old or the newest
  // content, but no mixture of pieces and no failure.
  const auto whileReplaced = cache->LoadFromCache(s_photo);
  Save(s_photo, "second", 60, "2");
  Save(s_photo, "third", 60, "3");
  EXPECT_EQ(Read(s_photo), "third 3");
  Settle();
  ASSERT_FALSE(whileReplaced.IsRunning());
  // "first" or "third" with a one-digit token makes 5 + 1 = 6. "second" would make 7, and missing
  // content less.
  EXPECT_EQ(whileReplaced.Result()->data->size() + whileReplaced.Result()->token.size(), 6u);

  clock.Advance(61);
  EXPECT_FALSE(cache->IsDataValid(s_photo));
  cache->UpdateValidTime(s_photo, 60, "2");
  EXPECT_FALSE(cache->IsDataValid(s_photo)) << "the server spoke of what was there before";
  // Renewing the lifetime renames the file, as the time is in its name. A read that began under
  // the old name must still arrive.
  const auto whileRenamed = cache->LoadFromCache(s_photo);
  cache->UpdateValidTime(s_photo, 60, "3");
  EXPECT_TRUE(cache->IsDataValid(s_photo));
  Settle();
  EXPECT_EQ(*whileRenamed.Result()->data, "third");
  // The time is that of the renewal: 13:45:30 plus 61 seconds is 13:46:31. One file is left, so
  // replacing and renaming leave nothing behind.
  EXPECT_THAT(FileNames(), ElementsAre(s_photoKey + "__2024-05-01 13$$46$$31Z--60_$3.jpg"));
}

TEST_F(CacheTest, AsksAgainForWhatWasKeptInTheFuture) {
  Open();
  Save(s_photo, "picture", 60, "1");
  EXPECT_TRUE(cache->IsDataValid(s_photo));
  clock.SetWall(1'714'571'130'000 - 24 * 60 * 60 * 1000);  // the clock was wrong, and has been set
  // The entry now seems to be a day younger than nothing. Going by its end alone it would count as
  // valid for a day and a minute, so a time of saving in the future makes it invalid.
  EXPECT_FALSE(cache->IsDataValid(s_photo));
  EXPECT_EQ(Read(s_photo), "picture 1") << "it may well be what the server has";
}

TEST_F(CacheTest, ForgetsWhatIsLost) {
  Open();
  Save(s_photo, "picture", 60, "1");
  Settle();
  fs::remove_all(folder.path / "Photos");
  EXPECT_EQ(Read(s_photo), "nothing");
  // The failed read must also drop the entry. If its ETag remained, a server could answer that
  // nothing has changed, and there would be no content to show.
  EXPECT_EQ(cache->HasData(s_photo), std::nullopt);
  Save(s_photo, "again", 60, "1");
  EXPECT_EQ(Read(s_photo), "again 1");
  cache->Remove(s_photo);
  Settle();
  EXPECT_THAT(FileNames(), IsEmpty());
}

TEST_F(CacheTest, RemovesWhatWasNotUsedForTheLongestTime) {
  const auto url = [](int p_number) { return "https://cdn.example.com/" + std::to_string(p_number); };
  const auto save = [&](int p_number) {
    Save(url(p_number), std::string(1024 * 1024, 'x'), 60, std::to_string(p_number));
    // One second between the saves gives each file its own time of use, so the order of removal is
    // certain.
    Frame(1);
    Settle();
  };
  Open(4, 2);
  // One byte more than the limit of 4 megabytes. Keeping it would push out everything else and
  // still not fit.
  Save(url(0), std::string(4 * 1024 * 1024 + 1, 'x'), 60, "");
  EXPECT_EQ(cache->HasData(url(0)), std::nullopt) << "larger than the whole cache";
  for (int i = 1; i <= 5; ++i) save(i);
  EXPECT_EQ(FileNames().size(), 5u) << "the size is not looked at each time";
  // Reading counts as use and makes the oldest file the most recent one.
  Read(url(1));
  // Just over the ten minutes after which the size is looked at again. The next save finds 6
  // megabytes, more than 4, and removes down to 2. Files 2 to 5 go; 1 stays because it was read,
  // although its lifetime of 60 seconds is long over.
  clock.Advance(601);
  save(6);
  std::vector<int> left;
  for (int i = 1; i <= 6; ++i) {
    if (cache->HasData(url(i))) left.push_back(i);
  }
  EXPECT_THAT(left, ElementsAre(1, 6));
  EXPECT_EQ(FileNames().size(), 2u);
}

TEST_F(CacheTest, RemembersUseWhereFilesCant) {
  const fs::path file = folder.path / "file";
  EXPECT_FALSE(CacheAccessTracker::TouchFile(file));
  {
    // Two trackers live at the same time under different names, and the block ends both. The
    // tracker made after it must find what the first one knew.
    CacheAccessTracker photos("Photos");
    CacheAccessTracker texts("Texts");
    photos.Touch(file);
    photos.Touch(folder.path / "gone");
    texts.Touch(folder.path);
    EXPECT_EQ(photos.GetLastAccess(file), 1'714'571'130);
  }
  Files::Write(file, "x");
  // 1,714,571,130 plus 1,000,000,000 seconds gives the expected time. TouchFile notes it on the
  // file alone, so the new tracker has to compare the file's time with its own record.
  clock.Advance(1e9);
  EXPECT_TRUE(CacheAccessTracker::TouchFile(file));
  const CacheAccessTracker photos("Photos");
  EXPECT_EQ(photos.GetLastAccess(file), 2'714'571'130) << "the later one counts";
  // It was touched above, but no such file exists when the new tracker starts, so its record is
  // given up.
  EXPECT_EQ(photos.GetLastAccess(folder.path / "gone"), 0);
}

// --- The end of the program

std::string ContentFor(const std::string& p_token) {
  // Doubles until there are at least three million bytes, so that writing takes long enough to be
  // interrupted. The content follows from the token alone, which lets another process check it.
  std::string content = p_token + " ";
  while (content.size() < 3'000'000) content += content;
  return content;
}

/// Runs in a process of its own, which the next test starts and kills.
TEST_F(CacheTest, DISABLED_SavesUntilItIsKilled) {
  // Replaces the folder set by the fixture with that of the starting test. The variable has to be
  // set, so this can't run by itself.
  Files::SetPersistentFolder(std::getenv("ORLAX_TEST_FOLDER"));
  Open();
  for (int i = 0;; ++i) {
    // Three addresses are replaced over and over, so a kill can fall into replacing a file as well
    // as into writing a new one.
    const std::string url = "https://cdn.example.com/" + std::to_string(i % 3);
    // The process id keeps the tokens of one round apart from those of the rounds before, whose
    // files are still in the folder.
    const std::string token = std::to_string(getpid()) + "-" + std::to_string(i);
    Save(url, ContentFor(token), 1000 + i, token);
    // Every other save is followed at once by a renewal, so renaming meets a write that may not be
    // finished.
    if (i % 2 == 0) cache->UpdateValidTime(url, 2000 + i, token);
    Frame();
  }
}

TEST_F(CacheTest, AKilledProgramLeavesNoWrongContent) {
  const std::string variable = "ORLAX_TEST_FOLDER=" + folder.path.string();
  // posix_spawn wants writable character pointers, so the arguments live in strings that outlast
  // the call. The null pointers below mark the end of each list.
  std::string arguments[] = {"test", "--gtest_filter=CacheTest.DISABLED_SavesUntilItIsKilled",
                             "--gtest_also_run_disabled_tests", "--gtest_brief=1"};
  char* const argv[] = {arguments[0].data(), arguments[1].data(), arguments[2].data(), arguments[3].data(), nullptr};
  char* const environment[] = {const_cast<char*>(variable.c_str()), nullptr};
  std::mt19937 random(3);
  int found = 0;
  std::string last;
  for (int round = 0; round < 12; ++round) {
    const std::vector<std::string> before = FileNames();
    pid_t writer = 0;
    // The link leads to the running test program itself, so writer and reader share the same cache
    // code.
    ASSERT_EQ(posix_spawn(&writer, "/proc/self/exe", nullptr, nullptr, argv, environment), 0);
    // Waits for a first change in the folder, so that the kill doesn't fall into the start of the
    // process. The random pause of up to 30 milliseconds then moves it to different points of the
    // writing.
    const bool hasBegun = AdvanceUntil([&] { return FileNames() != before; });
    std::this_thread::sleep_for(std::chrono::microseconds(std::uniform_int_distribution(0, 30'000)(random)));
    // SIGKILL can't be handled, so the writer gets no chance to tidy up. waitpid makes sure that
    // it is gone before the folder is read.
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    // Checked only after the kill, because a failed assertion leaves the test and would otherwise
    // leave the writer running.
    ASSERT_TRUE(hasBegun);

    Open();
    for (int i = 0; i < 3; ++i) {
      const std::string url = "https://cdn.example.com/" + std::to_string(i);
      const auto token = cache->HasData(url);
      if (!token) continue;
      ++found;
      // What was being saved may be lost, but an entry that is there must have the full content
      // that belongs to its token.
      ASSERT_TRUE(Read(url) == ContentFor(*token) + " " + *token) << url << " of round " << round;
    }
    // At most one file per address: Open has to clear away half-written and replaced ones.
    EXPECT_LE(FileNames().size(), 3u);
  }
  EXPECT_GE(found, 3) << "the writers hardly got to write";
}

}  // namespace
}  // namespace orlax

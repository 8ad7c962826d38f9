/*
 * Exercises a loader of texts that keeps answers on disk, follows the server's caching headers and
 * shares downloads. A test sets an answer, loads through a helper that runs frames until the task
 * is over, and compares a short string made of the outcome and the token taken from the ETag. The
 * number of requests the server saw then tells whether the cache or the network replied. Simulated
 * frames age the cache, so hours pass without waiting; tests of unfinished downloads look at the
 * running call instead of its result.
 */
#include <algorithm>

#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "foundation/cache/TextLoader.h"
#include "support/HttpTestServer.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class TextLoaderTest : public TestWorld {
 public:
  TextLoaderTest() {
    Files::SetPersistentFolder(folder.path);
    loader = SceneObject::Create("Loaders").AddComponent<TextLoader>();
    loader->Init(100, 50, 10, 10, 0);
    // For answers that pause halfway: the load must not give up on the silence while the test
    // looks at what has come so far.
    patient.longestSilence = 60;
  }

  LoadResult Load(std::string_view p_path, LoadOptions p_options = {}) {
    const Task<LoadResult> loading = TextLoader::Load(server.Url(p_path), std::move(p_options));
    EXPECT_TRUE(AdvanceUntil([&] { return !loading.IsRunning(); }));
    return loading.Result();
  }
  /// "<text> <ETag>", "unchanged <ETag>" or "failed".
  std::string Ask(std::string_view p_path, const std::string& p_token = "", bool p_orOldCache = false) {
    // The token says which version the caller already has. When it still holds, the result carries
    // no news, so tokenChanged is looked at before the text.
    const LoadResult result = Load(p_path, LoadOptions(p_token, p_orOldCache));
    if (!result.tokenChanged) return "unchanged " + result.token;
    return result.text ? *result.text + " " + result.token : "failed" + result.token;
  }
  // The path includes the query, so "/late?901" is counted apart from "/late?902", although one
  // answer set for "/late" serves both.
  int CountRequests(std::string_view p_path) const {
    const auto requests = server.Requests();
    return static_cast<int>(std::ranges::count(requests, p_path, &HttpTestServer::Request::path));
  }

  TestFolder folder;
  HttpTestServer server;
  Ref<TextLoader> loader;
  LoadOptions patient;
};

// Follows one entry through its life. It is fresh for 600 seconds, so 599 need no request and 601
// do. The 304 then renews it for 100, so 50 pass freely and 101 do not. The weak mark and the
// quotes are missing from the token, and the quotes return in If-None-Match.
TEST_F(TextLoaderTest, AsksTheServerOnlyForWhatIsNotFresh) {
  server.Answer("/a", {.headers = {{"ETag", "W/\"1\""}, {"Cache-Control", "public, max-age=600"}}, .body = "text"});
  EXPECT_EQ(Ask("/a"), "text 1");
  EXPECT_EQ(Ask("/a"), "text 1");
  EXPECT_EQ(Ask("/a", "0"), "text 1");
  EXPECT_EQ(Ask("/a", "1"), "unchanged 1");
  Frame(599);
  EXPECT_EQ(Ask("/a"), "text 1");
  EXPECT_EQ(CountRequests("/a"), 1);

  server.Answer("/a", {.status = 304, .headers = {{"Cache-Control", "max-age=100"}}});
  Frame(2);
  EXPECT_EQ(Ask("/a"), "text 1");
  EXPECT_EQ(server.Requests().back().Header("If-None-Match"), "\"1\"");
  Frame(50);
  EXPECT_EQ(Ask("/a"), "text 1");
  EXPECT_EQ(CountRequests("/a"), 2) << "it was confirmed for 100 seconds";
  Frame(51);
  EXPECT_EQ(Ask("/a", "1"), "unchanged 1");
  EXPECT_EQ(CountRequests("/a"), 3);

  server.Answer("/a", {.headers = {{"ETag", "2"}}, .body = "new"});
  Frame(101);
  EXPECT_EQ(Ask("/a", "1"), "new 2");
  Frame(7198);
  EXPECT_EQ(Ask("/a"), "new 2");
  EXPECT_EQ(CountRequests("/a"), 4) << "two hours when the server says nothing";
}

// Each path is asked for twice, so 1 request means the text was kept and 2 that it was not.
// Directives match in any case and with spaces around the equals sign; a max-age that is no number
// is passed over, and the text is kept.
TEST_F(TextLoaderTest, KeepsOnlyWhatMayBeKept) {
  struct Case {
    std::string control;
    int requests;
  };
  const Case cases[] = {{"no-cache", 2},   {"private, No-Store", 2}, {"max-age=0", 2},
                        {"max-age=60", 1}, {"max-age=soon", 1},      {"must-revalidate,max-age = 60", 1}};
  for (int i = 0; i < std::ssize(cases); ++i) {
    const std::string path = "/" + std::to_string(i);
    server.Answer(path, {.headers = {{"Cache-Control", cases[i].control}}, .body = "text"});
    EXPECT_EQ(Ask(path), "text ");
    EXPECT_EQ(Ask(path), "text ");
    EXPECT_EQ(CountRequests(path), cases[i].requests) << cases[i].control;
  }
  server.Answer("/once", {.headers = {{"Cache-Control", "max-age=60"}}, .body = "text"});
  LoadOptions once;
  // Being read once outweighs the server's 60 seconds: the text isn't stored, so the next load
  // makes a second request.
  once.isReadOnce = true;
  EXPECT_EQ(*Load("/once", once).text, "text");
  EXPECT_EQ(Ask("/once"), "text ");
  EXPECT_EQ(CountRequests("/once"), 2);
}

// After 11 seconds the entry is past its 10, and the server only fails. The failure leaves the
// entry in place, but it is handed out only to callers who accept an old one; the others get a
// failure even though a text is there.
TEST_F(TextLoaderTest, FallsBackOnTheCacheWhenAsked) {
  server.Answer("/a", {.headers = {{"ETag", "\"1\""}, {"Cache-Control", "max-age=10"}}, .body = "old"});
  Ask("/a");
  Frame(11);
  server.Answer("/a", {.status = 503, .body = "sorry"});
  EXPECT_EQ(Ask("/a"), "failed");
  EXPECT_EQ(Ask("/a", "", true), "old 1");
  EXPECT_EQ(Ask("/a", "1", true), "unchanged 1");
  EXPECT_EQ(Ask("/never", "", true), "failed");
  EXPECT_EQ(Ask("/a", "0"), "failed");
  const Task<LoadResult> nothing = TextLoader::Load("");
  ASSERT_FALSE(nothing.IsRunning());
  EXPECT_FALSE(nothing.Result().text);
}

TEST_F(TextLoaderTest, LoadsAgainWhenTheCachedFileIsLost) {
  server.Answer("/a", {.headers = {{"ETag", "\"1\""}, {"Cache-Control", "max-age=10"}}, .body = "text"});
  Ask("/a");
  for (const int seconds : {0, 11}) {
    for (int i = 0; i < 5; ++i) Frame(0);
    std::filesystem::remove_all(folder.path / "TextsCache");
    Frame(seconds);
    // Gives 200 only to a request without If-None-Match. Once the file is gone a 304 would confirm
    // a text nobody has, so the loader must ask without the old ETag.
    server.Answer("/a", [](const HttpTestServer::Request& p_request) {
      return HttpTestServer::Reply{.status = p_request.Header("If-None-Match").empty() ? 200 : 304, .body = "again"};
    });
    EXPECT_EQ(Ask("/a"), "again ");
  }
}

TEST_F(TextLoaderTest, ForgetsWhatIsDamaged) {
  server.Answer("/a", {.headers = {{"ETag", "\"1\""}}, .body = "please sign in"});
  Ask("/a");
  server.Answer("/a", {.body = "text"});
  // The stored page would otherwise still be fresh, since its answer set no age, and would be
  // returned without asking the server.
  TextLoader::Forget(server.Url("/a"));
  EXPECT_EQ(Ask("/a"), "text ");
  EXPECT_TRUE(Load("/none").isMissing);
}

// Cancelling one of the three tasks ends that task alone; the shared download goes on for the
// other two.
TEST_F(TextLoaderTest, RequestsForTheSameThingShareOneDownload) {
  server.Answer("/slow", {.body = "chunk", .delaySeconds = 0.05});
  const std::string url = server.Url("/slow");
  const Task<LoadResult> match = TextLoader::Load(url);
  const Task<LoadResult> rally = TextLoader::Load(url);
  const Task<LoadResult> released = TextLoader::Load(url);
  released.Cancel();
  ASSERT_TRUE(AdvanceUntil([&] { return !match.IsRunning() && !rally.IsRunning(); }));
  EXPECT_EQ(*match.Result().text, "chunk");
  EXPECT_EQ(*rally.Result().text, "chunk");
  EXPECT_EQ(released.State(), TaskStatus::Cancelled);
  EXPECT_EQ(CountRequests("/slow"), 1);
}

TEST_F(TextLoaderTest, ShowsWhatHasCome) {
  const std::string text = std::string(400, 'a') + std::string(600, 'b');
  server.Answer("/slow", {.body = text, .pauseSeconds = HttpTestServer::Never});
  const std::string url = server.Url("/slow");
  const Task<LoadResult> loading = TextLoader::Load(url, patient);
  const auto received = [&] {
    // The running call is looked up by the address together with the same silence limit the load
    // was started with. There is none after the cancel, which then reads as an empty string.
    const HttpCall* call = TextLoader::UnderWay(url, patient.longestSilence);
    return call ? call->ReceivedBeyond(300) : std::string();
  };
  // Half of the 1000 bytes arrive before the pause. Beyond the first 300 that leaves 200: the last
  // 100 of 'a' and the first 100 of 'b'.
  EXPECT_TRUE(AdvanceUntil([&] { return received() == text.substr(300, 200); }));
  loading.Cancel();
  EXPECT_EQ(received(), "");
}

TEST_F(TextLoaderTest, ShowsNoErrorPage) {
  server.Answer("/gone", {.status = 500, .body = std::string(1000, 'x'), .pauseSeconds = HttpTestServer::Never});
  const std::string url = server.Url("/gone");
  const Task<LoadResult> loading = TextLoader::Load(url, patient);
  const auto hasCome = [&] {
    const HttpCall* call = TextLoader::UnderWay(url, patient.longestSilence);
    return call && call->ReceivedBytes() > 0;
  };
  ASSERT_TRUE(AdvanceUntil(hasCome));
  // Bytes have arrived, as the wait above made sure, but under status 500 they are held back.
  EXPECT_EQ(TextLoader::UnderWay(url, patient.longestSilence)->ReceivedBeyond(0), "");
}

TEST_F(TextLoaderTest, AFailureIsNotHandedToWhoAsksAgain) {
  server.Answer("/a", {.status = 500});
  // The address is taken by value, because a coroutine that has been suspended would be left with
  // a dangling reference to the caller's temporary.
  const auto insist = [](std::string p_url) -> Task<int> {
    int attempts = 0;
    while (true) {
      ++attempts;
      const LoadResult result = co_await TextLoader::Load(p_url);
      if (result.text || attempts == 3) co_return attempts;
    }
  };
  const Task<int> first = insist(server.Url("/a"));
  const Task<int> second = insist(server.Url("/a"));
  ASSERT_TRUE(AdvanceUntil([&] { return !first.IsRunning() && !second.IsRunning(); }));
  // Both callers share each of their three attempts, which gives 3 requests and not 6. A retry
  // made right on a failure starts a new download; were it handed the old one, there would be only
  // 1.
  EXPECT_EQ(CountRequests("/a"), 3);
}

TEST_F(TextLoaderTest, LoadsSoManyAtOnceAndFreesThePlacesOfTheReleased) {
  TextLoader::SetMaxLoadCount(2);
  // Zero is not taken as a limit: the 2 set before stays in force, as the two requests below show.
  TextLoader::SetMaxLoadCount(0);
  server.Answer("/silent", {.delaySeconds = HttpTestServer::Never});
  std::vector<Task<LoadResult>> silent;
  for (int i = 0; i < 5; ++i) silent.push_back(TextLoader::Load(server.Url("/silent?" + std::to_string(i))));
  ASSERT_TRUE(AdvanceUntil([&] { return server.Requests().size() == 2; }));
  const Task<LoadResult> next = TextLoader::Load(server.Url("/next"));
  for (int i = 0; i < 20; ++i) Frame();
  EXPECT_EQ(server.Requests().size(), 2u);
  // Frees the two places in use and takes the three waiting loads out of the queue, so the next
  // one gets its turn.
  for (const auto& task : silent) task.Cancel();
  EXPECT_TRUE(AdvanceUntil([&] { return !next.IsRunning(); }));
  EXPECT_EQ(CountRequests("/next"), 1);
}

TEST_F(TextLoaderTest, AThousandDownloadsEndOnceEach) {
  struct Kind {
    std::string path;
    HttpTestServer::Reply reply;
    std::string answer;
  };
  const Kind kinds[] = {
      {"/fresh", {.headers = {{"ETag", "\"1\""}}, .body = "text"}, "text"},
      {"/unchanged", {.status = 304}, "unchanged"},
      {"/missing", {.status = 404}, "failed"},
      {"/broken", {.status = 500, .body = "sorry"}, "failed"},
      {"/cut", {.body = std::string(5000, 'x'), .cutAfter = 2000}, "failed"},
      {"/empty", {.body = ""}, ""},
  };
  for (const Kind& kind : kinds) server.Answer(kind.path, kind.reply);
  server.Answer("/late", {.body = "too late", .delaySeconds = 2});
  TextLoader::SetTimeout(30);

  std::vector<std::vector<std::string>> answers(1000);
  std::size_t count = 0;
  // The coroutine reaches its captures through this lambda object, so the object has to live until
  // the last load is over. The count rises after the answer is stored, so a full count means
  // complete answers.
  const auto ask = [&](std::size_t p_id, std::string p_url) -> Task<> {
    const LoadResult result = co_await TextLoader::Load(p_url, LoadOptions("0"));
    answers[p_id].push_back(!result.tokenChanged ? "unchanged" : result.text ? *result.text : "failed");
    ++count;
  };
  const auto pathOf = [&](std::size_t p_id) {
    // Ids below 900 go round the six kinds, 150 of each; the last 100 ask for the late one. The id
    // in the query makes every address different, so no two loads share a download.
    return (p_id < 900 ? kinds[p_id % 6].path : "/late") + "?" + std::to_string(p_id);
  };
  for (std::size_t i = 0; i < 1000; ++i) ask(i, server.Url(pathOf(i)));
  ASSERT_TRUE(AdvanceUntil([&] { return count >= 900; }));
  const auto isOverSoon = [&] {
    // Each check jumps past the 30 second limit, so late loads fail well before their answers
    // come, including those that start after an earlier jump.
    clock.Advance(31);
    return count == 1000;
  };
  ASSERT_TRUE(AdvanceUntil(isOverSoon));
  // Asks again for the 150 fresh texts, which brings the count to 1150. They come from the cache,
  // so each of those paths still shows one request.
  for (std::size_t i = 0; i < 900; i += 6) ask(i, server.Url(pathOf(i)));
  ASSERT_TRUE(AdvanceUntil([&] { return count >= 1150; }));

  for (std::size_t i = 0; i < 1000; ++i) {
    const std::string expected = i < 900 ? kinds[i % 6].answer : "failed";
    const bool isAskedAgain = i < 900 && i % 6 == 0;
    ASSERT_EQ(answers[i], std::vector(isAskedAgain ? 2 : 1, expected)) << i;
    ASSERT_TRUE(!isAskedAgain || CountRequests(pathOf(i)) == 1) << i;
  }
}

}  // namespace
}  // namespace orlax

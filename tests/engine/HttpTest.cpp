/*
 * Checks the HTTP client against a real server inside the test process, and the Url class that
 * tells local addresses from others. A test tells the server what to answer, sends a request and
 * then advances frames until the call is done. Engine time moves by Frame, so time limits of many
 * seconds are tested without waiting for them. An HttpCall is a handle to a running request:
 * dropping the handles of unfinished calls ends them, so tests keep them for as long as the answer
 * matters.
 */
#include <algorithm>
#include <chrono>
#include <fstream>
#include <thread>

#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"
#include "engine/network/Http.h"
#include "engine/network/Url.h"
#include "support/HttpTestServer.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

using namespace orlax;

class HttpTest : public TestWorld {
 public:
  HttpResponse Get(HttpRequest p_request) {
    // The handle must live in a variable while the frames advance, because a call that nobody
    // holds is ended. If the call doesn't finish in the time AdvanceUntil allows, an empty
    // response is returned and the caller's expectations fail.
    const HttpCall call = Http::Send(std::move(p_request));
    return AdvanceUntil([&] { return call.IsDone(); }) ? call.Response() : HttpResponse();
  }
  HttpResponse Get(std::string_view p_path) { return Get(HttpRequest(server.Url(p_path))); }

  bool AdvanceUntilAsked(std::size_t p_requests) {
    return AdvanceUntil([&] { return server.Requests().size() >= p_requests; });
  }

  HttpTestServer server;
};

TEST_F(HttpTest, GivesBodyStatusAndHeaders) {
  // The answer is registered under the encoded path without the query, whereas the recorded
  // request below shows both. The body needs its length because it starts with a zero byte.
  server.Answer("/a%20b", {.status = 203, .headers = {{"ETag", "\"7\""}}, .body = std::string("\0x", 2)});
  HttpRequest request(server.Url("/a b?q=é"));
  request.headers = {{"X-Key", "secret"}};
  const HttpResponse answer = Get(request);
  EXPECT_EQ(answer.outcome, HttpOutcome::Success);
  EXPECT_EQ(answer.status, 203);
  EXPECT_EQ(answer.body, std::string("\0x", 2));
  // Header names are compared without regard to case, and a missing header reads as an empty text.
  EXPECT_EQ(answer.Header("etag"), "\"7\"");
  EXPECT_EQ(answer.Header("Expires"), "");
  const auto requests = server.Requests();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].path, "/a%20b?q=%C3%A9");
  EXPECT_EQ(requests[0].Header("x-key"), "secret");
}

TEST_F(HttpTest, AlsoAsksForTheHeadOnlyAndSendsBodies) {
  server.Answer("/echo", [](const HttpTestServer::Request& p_request) {
    return HttpTestServer::Reply{.body = p_request.method + " " + p_request.body};
  });
  HttpRequest request(server.Url("/echo"));
  request.method = "HEAD";
  const HttpResponse head = Get(request);
  EXPECT_TRUE(head.Succeeded());
  // The server's answer would be "HEAD " with an empty request body, which makes 5 bytes; the
  // length is announced though no body arrives.
  EXPECT_EQ(head.Header("Content-Length"), "5");
  EXPECT_EQ(head.body, "");
  request.method = "POST";
  // Two million bytes don't fit into one network packet, so sending and receiving have to go on
  // over several steps.
  request.body = std::string(2'000'000, 'x');
  EXPECT_EQ(Get(request).body, "POST " + request.body);
}

TEST_F(HttpTest, TellsAnErrorStatusFromNoAnswer) {
  server.Answer("/unchanged", {.status = 304});
  server.Answer("/broken", {.status = 500, .body = "sorry"});
  server.Answer("/cut", {.body = "half an answer", .cutAfter = 4});
  server.Answer("/large", {.body = std::string(1001, 'x')});
  std::string refused;
  {
    // This server exists only to get an address; once the scope ends nobody listens there and a
    // connection is refused.
    const HttpTestServer gone;
    refused = gone.Url("/");
  }
  struct Case {
    std::string url;
    HttpOutcome outcome;
    int status;
    std::string body;
    std::string error;
  };
  // A status such as 304 counts as success, and an error status keeps its body. When the
  // connection fails, the status is 0 and the body is empty, even for "/cut", where 4 bytes had
  // been sent.
  const Case cases[] = {
      {server.Url("/unchanged"), HttpOutcome::Success, 304, "", ""},
      {server.Url("/broken"), HttpOutcome::StatusError, 500, "sorry", "status 500"},
      {server.Url("/missing"), HttpOutcome::StatusError, 404, "nothing here", "status 404"},
      {server.Url("/cut"), HttpOutcome::ConnectionError, 0, "", "transfer closed"},
      {server.Url("/large"), HttpOutcome::ConnectionError, 0, "", "longer than 1000 bytes"},
      {refused, HttpOutcome::ConnectionError, 0, "", "connect"},
      {"ftp://127.0.0.1/", HttpOutcome::ConnectionError, 0, "", "ftp"},
      {"", HttpOutcome::ConnectionError, 0, "", "URL"},
  };
  for (const Case& one : cases) {
    HttpRequest request(one.url);
    // The body of "/large" has 1001 bytes and so exceeds the limit by a single byte.
    request.mostBytes = 1000;
    const HttpResponse answer = Get(request);
    EXPECT_EQ(answer.outcome, one.outcome) << one.url;
    EXPECT_EQ(answer.status, one.status) << one.url;
    EXPECT_EQ(answer.body, one.body) << one.url;
    // Only a part of the message is compared, since the rest may depend on the network library.
    EXPECT_NE(answer.error.find(one.error), std::string::npos) << one.url << ": " << answer.error;
  }
}

TEST_F(HttpTest, FollowsRedirectsToOtherServersOnly) {
  TestFolder folder;
  // The file really exists, so the two failures below come from refusing file addresses and not
  // from a missing file.
  std::ofstream(folder.path / "secret") << "secret";
  server.Answer("/old", {.status = 302, .headers = {{"Location", "/new"}, {"ETag", "old"}}, .body = "moved"});
  server.Answer("/new", {.body = "here"});
  server.Answer("/loop", {.status = 302, .headers = {{"Location", "/loop"}}});
  server.Answer("/trap", {.status = 302, .headers = {{"Location", "file://" + (folder.path / "secret").string()}}});
  const HttpResponse answer = Get("/old");
  EXPECT_EQ(answer.body, "here");
  // The ETag belonged to the redirect; headers of earlier answers must not show up in the last
  // one.
  EXPECT_EQ(answer.Header("ETag"), "");
  EXPECT_EQ(Get("/loop").outcome, HttpOutcome::ConnectionError);
  EXPECT_EQ(Get("/trap").outcome, HttpOutcome::ConnectionError);
  const HttpResponse file = Get(HttpRequest("file://" + (folder.path / "secret").string()));
  EXPECT_EQ(file.outcome, HttpOutcome::ConnectionError);
}

TEST_F(HttpTest, GivesUpWhoFallsSilent) {
  server.Answer("/silent", {.delaySeconds = HttpTestServer::Never});
  server.Answer("/halted", {.body = std::string(10'000, 'x'), .pauseSeconds = HttpTestServer::Never});
  for (const char* path : {"/silent", "/halted"}) {
    HttpRequest request(server.Url(path));
    request.longestSilence = 4;
    const HttpCall call = Http::Send(std::move(request));
    // "/halted" stops after half of its 10,000 bytes, "/silent" before the first one. Waiting for
    // that amount makes sure that the silence has begun before time is moved on.
    const std::size_t expected = path[1] == 'h' ? 5'000 : 0;
    ASSERT_TRUE(AdvanceUntil([&] { return !server.Requests().empty() && call.ReceivedBytes() >= expected; }));
    EXPECT_FALSE(call.IsDone());
    // After 3 s the limit of 4 s isn't reached; another 1.1 s make 4.1 s and end the call.
    Frame(3);
    EXPECT_FALSE(call.IsDone());
    Frame(1.1);
    EXPECT_TRUE(call.IsDone());
  }
}

TEST(Url, TellsWhatIsOnThisMachine) {
  // Only the host part decides: a name that merely begins with a local one, a local name before
  // the "@" or one in the path doesn't count. Every address that starts with 127 is local, not
  // just 127.0.0.1.
  const std::pair<const char*, bool> cases[] = {{"http://localhost:80/a", true},
                                                {"http://LOCALHOST", true},
                                                {"http://127.0.0.1?x", true},
                                                {"ws://127.1.2.3/", true},
                                                {"http://[::1]:8080/", true},
                                                {"http://localhost.example.com", false},
                                                {"http://127.0.0.1.example.com", false},
                                                {"http://localhost@example.com", false},
                                                {"http://example.com/localhost", false}};
  for (const auto& [text, isHere] : cases) {
    const std::optional<Url> url = Url::Parse(text);
    ASSERT_TRUE(url) << text;
    EXPECT_EQ(url->IsOnThisMachine(), isHere) << text;
  }
  EXPECT_FALSE(Url::Parse("no address"));
}

TEST_F(HttpTest, EndsWhenItsTimeIsOver) {
  server.Answer("/silent", {.delaySeconds = HttpTestServer::Never});
  std::vector<HttpCall> calls;
  // The second value is the time limit of 30 s. Nine calls are one more than a host is asked at
  // the same time.
  for (int i = 0; i < 9; ++i) calls.push_back(Http::Send({server.Url("/silent"), 30}));
  const auto countDone = [&] { return std::ranges::count_if(calls, &HttpCall::IsDone); };
  ASSERT_TRUE(AdvanceUntil([&] { return server.Requests().size() == 8 && countDone() == 0; }));
  Frame(20);
  EXPECT_EQ(countDone(), 0);
  // The response may be read only after the call is done.
  EXPECT_THROW(calls[0].Response(), InvalidOperation);
  // 20 s and 11 s make 31 s, which is past the limit of the first eight. The ninth has been
  // waiting for a free place, and its 30 s have only just begun.
  Frame(11);
  EXPECT_EQ(countDone(), 8) << "the time of the ninth begins with its turn";
  ASSERT_TRUE(AdvanceUntil([&] { return server.Requests().size() == 9 && countDone() == 8; }));
  Frame(31);
  EXPECT_EQ(countDone(), 9);
  for (const HttpCall& call : calls) {
    EXPECT_EQ(call.Response().outcome, HttpOutcome::ConnectionError);
    EXPECT_EQ(call.Response().error, "timed out after 30 s");
  }
  // Status 404 is the server's own answer to an unknown path, so the request got through and the
  // timed-out calls hold no place any more.
  EXPECT_EQ(Get("/next").status, 404) << "the connections are free again";
}

TEST_F(HttpTest, EndsAtOnceWhenItIsAbortedOrNobodyWaits) {
  server.Answer("/silent", {.delaySeconds = HttpTestServer::Never});
  const HttpCall aborted = Http::Send(server.Url("/silent"));
  // Aborting works at once: the call is done without a frame in between.
  aborted.Abort();
  EXPECT_TRUE(aborted.IsDone());
  EXPECT_EQ(aborted.Response().outcome, HttpOutcome::Aborted);

  // Counted afresh, because the aborted request may or may not have reached the server.
  const std::size_t before = server.Requests().size();
  std::vector<HttpCall> forgotten;
  for (int i = 0; i < 8; ++i) forgotten.push_back(Http::Send(server.Url("/silent")));
  ASSERT_TRUE(AdvanceUntilAsked(before + 8));
  // Dropping the handles frees all eight places; otherwise the next request would have to wait
  // behind the silent ones.
  forgotten.clear();
  EXPECT_EQ(Get("/next").status, 404);

  const HttpCall finished = Http::Send(server.Url("/next"));
  ASSERT_TRUE(AdvanceUntil([&] { return finished.IsDone(); }));
  finished.Abort();
  EXPECT_EQ(finished.Response().status, 404) << "too late to abort";

  const HttpCall open = Http::Send(server.Url("/silent"));
  // The reset ends calls that are still open, but their handles stay usable and report the abort.
  ResetProcessWideState();
  EXPECT_TRUE(open.IsDone());
  EXPECT_EQ(open.Response().outcome, HttpOutcome::Aborted);
}

TEST_F(HttpTest, TellsHowFarItIs) {
  server.Answer("/half", {.body = std::string(1000, 'x'), .pauseSeconds = HttpTestServer::Never});
  const HttpCall call = Http::Send(server.Url("/half"));
  EXPECT_EQ(call.Progress(), 0.0f);
  // The server pauses after half of the 1000 bytes, so the progress stands still at 500 / 1000 =
  // 0.5.
  EXPECT_TRUE(AdvanceUntil([&] { return call.ReceivedBytes() == 500; }));
  EXPECT_EQ(call.Progress(), 0.5f);
}

TEST_F(HttpTest, AsksAHostForEightThingsAtATime) {
  // The limit keeps the server's threads from waiting for ever if eight requests never come
  // together; the test then fails at its last line.
  const auto late = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  server.Answer("/", [&](const HttpTestServer::Request& p_request) {
    // However slow they come, the first ones wait for each other.
    while (server.MostAtOnce() < 8 && std::chrono::steady_clock::now() < late) std::this_thread::yield();
    return HttpTestServer::Reply{.body = p_request.path, .delaySeconds = 0.005};
  });
  std::vector<HttpCall> calls;
  for (int i = 0; i < 100; ++i) calls.push_back(Http::Send(server.Url("/?" + std::to_string(i))));
  ASSERT_TRUE(AdvanceUntil([&] { return std::ranges::all_of(calls, &HttpCall::IsDone); }));
  // Each answer repeats its own query, which shows that parallel answers don't get mixed up.
  for (int i = 0; i < 100; ++i) EXPECT_EQ(calls[i].Response().body, "/?" + std::to_string(i));
  EXPECT_EQ(server.Requests().size(), 100u);
  EXPECT_EQ(server.MostAtOnce(), 8);
}

TEST_F(HttpTest, TasksWaitForTheAnswer) {
  server.Answer("/name", {.body = "Ann"});
  // The address is passed by value because the coroutine keeps its parameters across the
  // suspension; a reference could outlive the text it refers to.
  const auto greet = [](std::string p_url) -> Task<std::string> {
    const HttpResponse answer = co_await Http::Send(p_url);
    co_return "Hello " + answer.body;
  };
  const Task<std::string> greeting = greet(server.Url("/name"));
  ASSERT_TRUE(AdvanceUntil([&] { return !greeting.IsRunning(); }));
  EXPECT_EQ(greeting.Result(), "Hello Ann");
}

/*
 * Runs a Socket.IO server inside the test process and checks it from the outside: with a Node
 * client in a child process, with the engine's own HTTP and Socket.IO clients, and with bare
 * sockets. Start puts a new server in place of the last one, so a test may go through several.
 * Welcome and Get then advance the test world until the other side has answered, and handlers
 * leave what they hear in local variables that the test waits on. Where a test has a NetworkThread
 * of its own, atomics carry the results across, and that thread is stopped before its objects are
 * released.
 */
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <optional>

#include "engine/network/Http.h"
#include "engine/network/socket_io/NetworkThread.h"
#include "engine/network/socket_io/SocketIoClient.h"
#include "engine/network/socket_io/SocketIoServer.h"
#include "engine/network/socket_io/WebSocket.h"
#include "support/PeerProcess.h"
#include "support/TestWorld.h"

using namespace orlax;

/// Our server against the public client and plain HTTP.
class SocketIoServerTest : public TestWorld {
 public:
  // Emplacing destroys the server of an earlier call before the new one is built. The default
  // options put the handlers on the main thread; a caller who passes options of his own has to
  // name the thread again, or he gets the default of Options.
  void Start(SocketIoService p_service, SocketIoServer::Options p_options = {.thread = SocketIoThread::Main}) {
    server.emplace(std::move(p_service), p_options);
  }
  /// Lets a public client in.
  SocketIoPeer Welcome() {
    // Replaces the process of an earlier call. The second argument is the key that the server
    // later finds in the peer's authentication.
    client = PeerProcess::Node("socket_io_client.js", {server->Url(), "good"});
    std::vector<SocketIoPeer> peers;
    // The condition also keeps the list that it has tested, so the peer returned below is the one
    // that ended the wait.
    EXPECT_TRUE(AdvanceUntil([&] { return !(peers = server->Peers()).empty(); }));
    EXPECT_EQ(client->ReadLine(), "connected");
    // If nobody came, the expectation above has failed without ending the function; at() then
    // throws, where an index would read past the end.
    return peers.at(0);
  }
  HttpResponse Get(const std::string& p_path, const std::string& p_method = "GET") {
    HttpRequest request(server->Url() + p_path);
    request.method = p_method;
    const HttpCall call = Http::Send(std::move(request));
    // When the wait gives up, a default response comes back, so that the caller's expectations
    // fail instead of reading a call that is still running.
    return AdvanceUntil([&] { return call.IsDone(); }) ? call.Response() : HttpResponse();
  }

  // Members are destroyed in reverse order, so the client process goes before the server that it
  // talks to.
  std::optional<SocketIoServer> server;
  std::optional<PeerProcess> client;
};

TEST_F(SocketIoServerTest, SpeaksWithItsClients) {
  std::vector<SocketIoEvent> events;
  Start({.event = [&](const SocketIoPeer&, const SocketIoEvent& p_event) { events.push_back(p_event); }});
  const SocketIoPeer peer = Welcome();
  EXPECT_EQ(peer.Authentication()["key"], Value("good"));
  EXPECT_FALSE(peer.Header("Sec-WebSocket-Key").empty());

  // Text beyond ASCII and 300,000 raw bytes in one value: Socket.IO sends binary data apart from
  // the JSON, and both have to come together again on either side.
  const Value value = Value::Map({{"text", "été"}, {"bytes", Value(Value::ByteList(300'000, 9))}});
  Value answer;
  peer.Emit("echo", value);
  peer.Emit("echo", value, [&](const Value& p_answer) { answer = p_answer; });
  peer.Emit("ask me", 7);
  // The first echo returns as an event, the second as the answer to its callback, and "ask me"
  // returns as a "question" event. That makes two events and one answer.
  ASSERT_TRUE(AdvanceUntil([&] { return events.size() == 2 && !answer.IsNull(); }));
  EXPECT_TRUE(events[0].name == "echo" && events[0].Argument() == value);
  EXPECT_TRUE(answer == value);
  EXPECT_TRUE(events[1].name == "question" && events[1].Argument() == Value(7));
  // The client had asked for an answer with its question. It reports what it got in a third event,
  // which proves that the reply arrived.
  events[1].reply("because");
  ASSERT_TRUE(AdvanceUntil([&] { return events.size() == 3; }));
  EXPECT_TRUE(events[2].name == "answered" && events[2].Argument() == Value("because"));
}

TEST_F(SocketIoServerTest, DropsWhoIsSilentAndWhoTakesNothing) {
  Start({}, {.requestTime = 0.1});
  const int silent = socket(AF_INET, SOCK_STREAM, 0);
  const sockaddr_in place{.sin_family = AF_INET,
                          .sin_port = htons(static_cast<std::uint16_t>(server->Port())),
                          .sin_addr = {htonl(INADDR_LOOPBACK)},
                          .sin_zero = {}};
  ASSERT_EQ(connect(silent, reinterpret_cast<const sockaddr*>(&place), sizeof(place)), 0);
  char letter = 0;
  // This blocks the test's own thread, so the world doesn't advance meanwhile: the server has to
  // notice the silence without its help. A result of 0 means an orderly close, where an error
  // would give -1.
  EXPECT_EQ(read(silent, &letter, 1), 0);  // waits until the server closes
  close(silent);

  std::string reason;
  Start({.disconnected = [&](const SocketIoPeer&, const std::string& p_reason) { reason = p_reason; }},
        {.mostUnsentBytes = 1'000'000, .thread = SocketIoThread::Main});
  const SocketIoPeer peer = Welcome();
  // This one message of 1,500,000 bytes is already over the limit of 1,000,000 unsent ones, so the
  // peer is dropped however fast it reads.
  peer.Emit("much", Value(Value::ByteList(1'500'000, 1)));
  EXPECT_TRUE(AdvanceUntil([&] { return !reason.empty(); }));
  EXPECT_EQ(reason, "transport close");
}

TEST_F(SocketIoServerTest, RefusesClients) {
  // An empty optional lets the client in; a text turns it away and reaches it as the message of
  // its error.
  Start({.refuse = [](const SocketIoPeer& p_peer) -> std::optional<std::string> {
    if (p_peer.Authentication()["key"] == Value("good")) return std::nullopt;
    return "who are you?";
  }});
  client = PeerProcess::Node("socket_io_client.js", {server->Url(), "bad"});
  std::string line;
  // The wait for a line is kept short because the server handles its clients on the main thread,
  // which a long read would hold up. An empty line means that nothing has come yet.
  AdvanceUntil([&] { return !(line = client->ReadLine(0.01)).empty(); });
  EXPECT_EQ(line, "error who are you?");
  EXPECT_TRUE(server->Peers().empty());
  // A refusal must not spoil the server for the next client, who brings the right key.
  Welcome();
}

TEST_F(SocketIoServerTest, TellsWebPagesNothing) {
  // The handler would hand its text to whoever asks. The Origin header, which browsers add and
  // programs usually don't, has to stop the request before the body gets out, in either spelling
  // of its name.
  Start({.http = [](const HttpServerRequest&, const auto& p_answer) { p_answer({.body = "secret"}); }});
  HttpRequest request(server->Url());
  request.headers = {{"origin", "http://example.com"}};
  const HttpCall call = Http::Send(std::move(request));
  // Without this option the client might go on trying, and the task below might not end.
  SocketIoClient client(server->Url(), {.headers = {{"Origin", "http://example.com"}}, .reconnects = false});
  const Task<> connecting = client.Connect();
  ASSERT_TRUE(AdvanceUntil([&] { return call.IsDone() && !connecting.IsRunning(); }));
  EXPECT_EQ(call.Response().status, 403);
  EXPECT_EQ(call.Response().body, "");
  EXPECT_EQ(connecting.State(), TaskStatus::Failed);
}

TEST_F(SocketIoServerTest, LetsAClientInOnceHoweverOftenItAsks) {
  int welcomes = 0, events = 0;
  Start({.connected = [&](const SocketIoPeer&) { ++welcomes; },
         .event = [&](const SocketIoPeer&, const SocketIoEvent&) { ++events; }});
  // The engine's client would ask to be let in only as the protocol wants it, so this test writes
  // the packets by hand over a plain WebSocket.
  NetworkThread thread;
  std::shared_ptr<WebSocket> socket;
  std::atomic<int> answers = 0;
  thread.GetMailbox().Post([&] {
    WebSocket::Target target{.host = "127.0.0.1",
                             .port = std::to_string(server->Port()),
                             .path = "/socket.io/?EIO=4&transport=websocket",
                             .headers = {},
                             .certificateFile = {},
                             .mostBytes = 1000};
    // The handlers reach the socket through this variable, so they count on Open having returned
    // before the first of them runs.
    socket = WebSocket::Open(thread, std::move(target),
                             {.opened =
                                  [&] {
                                    // In "40" the 4 is an Engine.IO message and the 0 a Socket.IO
                                    // connect. All three requests leave before the first answer
                                    // can be handled.
                                    for (int i = 0; i < 3; ++i) socket->SendText("40");
                                  },
                              .text =
                                  [&](const std::string& p_text) {
                                    // Passes over other packets, such as the one with which the
                                    // server opens the session.
                                    if (!p_text.starts_with("40")) return;
                                    ++answers;
                                    // An event named "e". It travels behind the three requests on
                                    // the same ordered connection, so once the server has handled
                                    // it, it has also dealt with all of them, and the counts below
                                    // are final.
                                    socket->SendText(R"(42["e"])");
                                  }});
  });
  EXPECT_TRUE(AdvanceUntil([&] { return events > 0; }));
  EXPECT_EQ(welcomes, 1);
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(server->Peers().size(), 1u);
  // The handlers use the socket on that thread. Stopping it first keeps the reset from racing with
  // them.
  thread.Stop();
  socket.reset();
}

TEST_F(SocketIoServerTest, AClientMayBeEndedByAnyOfItsHandlers) {
  // Five events and an answer follow each question, so more calls are on their way when the client
  // is destroyed in the middle of them.
  Start({.event = [](const SocketIoPeer& p_peer, const SocketIoEvent& p_event) {
    for (int i = 0; i < 5; ++i) p_peer.Emit("news", i);
    p_event.reply("answer");
  }});
  for (const SocketIoThread thread : {SocketIoThread::Main, SocketIoThread::Network}) {
    for (const std::string place : {"change", "event", "reply"}) {
      std::optional<SocketIoClient> own;
      std::atomic<int> ends = 0;
      // Destroys the client from within one of its own handlers. Each handler holds a copy of this
      // function, and reading the witness afterwards goes through that copy's own capture: it
      // works only if the running handler outlives the client that kept it.
      const auto endAt = [&, witness = std::make_shared<std::string>("still here")](const std::string& p_place) {
        if (p_place != place) return;
        own.reset();
        EXPECT_EQ(*witness, "still here");
        ++ends;
      };
      own.emplace(server->Url(), SocketIoOptions{.thread = thread});
      own->On("news", [=](const SocketIoEvent&) { endAt("event"); });
      // The question has to be sent before endAt, which may leave nothing to send it with. The
      // client itself is captured by reference, since it is filled and emptied out here.
      own->OnChange([=, &own](const SocketIoChange&) {
        own->Emit("question", 1, [=](const Value&) { endAt("reply"); });
        endAt("change");
      });
      own->Connect();
      EXPECT_TRUE(AdvanceUntil([&] { return ends > 0; })) << place;
      // The server must have seen the client go before the next round counts on an empty list.
      EXPECT_TRUE(AdvanceUntil([&] { return server->Peers().empty(); })) << place;
      // More than one end would mean that a handler was still called after the client was gone.
      EXPECT_EQ(ends, 1) << place;
    }
  }
}

/// The other side tells how long its silences may be.
TEST(NetworkThreadTest, NoTimeIsTooLongToWait) {
  NetworkThread thread;
  std::atomic<bool> isOver = false, isLongOver = false;
  // Declared out here so that the timers outlive the posted function that sets them.
  NetworkThread::Timer brief, endless;
  thread.GetMailbox().Post([&] {
    // No integer clock can hold 1e300 seconds, so a careless conversion could overflow into the
    // past and fire at once. The brief timer is set afterwards and shows that the thread still
    // keeps time.
    endless = thread.After(1e300, [&] { isLongOver = true; });
    brief = thread.After(0.01, [&] {
      isOver = true;
      isOver.notify_all();
    });
  });
  // Returns at once if the value has already changed, so it doesn't matter whether the timer fires
  // before or after this line.
  isOver.wait(false);
  EXPECT_FALSE(isLongOver);
  thread.Stop();
  brief.reset();
  endless.reset();
}

TEST_F(SocketIoServerTest, BothSidesKnowWhyTheyParted) {
  // One way to part: the reason that the server's handler hears, the line that the client prints,
  // and the deed itself. An empty line stands for a client that can't print any.
  struct Case {
    const char* here;
    const char* there;
    std::function<void(const SocketIoPeer&)> part;
    double ping = 25;  // seconds
  };
  const Case cases[] = {
      {"server namespace disconnect", "disconnected io server disconnect", [](const auto& p) { p.Disconnect(); }},
      {"transport close", "disconnected transport close", [](const auto& p) { p.Drop(); }},
      {"client namespace disconnect", "disconnected io client disconnect", [](const auto& p) { p.Emit("leave", {}); }},
      {"ping timeout", "", [this](const auto&) { client->Freeze(); }, 0.4},
  };
  for (const Case& test : cases) {
    std::string reason;
    // With the 0.4 of the last case, a ping goes out after 0.4 seconds and is given up 0.4 seconds
    // later, so the frozen client is missed after about 0.8 seconds instead of 50.
    Start({.disconnected = [&](const SocketIoPeer&, const std::string& p_reason) { reason = p_reason; }},
          {.pingInterval = test.ping, .pingTimeout = test.ping, .thread = SocketIoThread::Main});
    const SocketIoPeer peer = Welcome();
    test.part(peer);
    ASSERT_TRUE(AdvanceUntil([&] { return !reason.empty(); })) << test.here;
    EXPECT_EQ(reason, test.here);
    EXPECT_FALSE(peer.IsConnected());
    // A frozen process writes nothing, so there is no line to wait for.
    if (*test.there) {
      EXPECT_EQ(client->ReadLine(), test.there);
    }
    client.reset();
    ASSERT_TRUE(AdvanceUntil([&] { return server->Peers().empty(); }));
  }
}

TEST_F(SocketIoServerTest, TheClientStaysThroughSilence) {
  EXPECT_TRUE(HoldsGivenTime([this](double p_times) {
    int lost = 0;
    // All times grow by the same factor, which gives a slow machine more room without changing the
    // case. At 1, an unanswered ping costs the connection after about 0.6 seconds, while the
    // silence lasts 1.5, or some seven pings.
    Start({.disconnected = [&](const SocketIoPeer&, const std::string&) { ++lost; }},
          {.pingInterval = 0.2 * p_times, .pingTimeout = 0.4 * p_times, .thread = SocketIoThread::Main});
    Welcome();
    AdvanceReally(1.5 * p_times);
    // The handler refers to a variable of this function, so the server has to go before it
    // returns.
    server.reset();
    return lost == 0;
  }));
}

TEST_F(SocketIoServerTest, AnswersHttpRequestsNowAndLater) {
  std::function<void(HttpServerAnswer)> later;
  Start({.http = [&](const HttpServerRequest& p_request, std::function<void(HttpServerAnswer)> p_answer) {
    // Each path takes another way to answer: later from outside the handler, after a delay, by
    // cutting the connection, or not at all. Every other path gets its method and target back.
    if (p_request.target == "/later") {
      later = std::move(p_answer);
    } else if (p_request.target == "/slow") {
      p_answer({.body = "slow", .delay = 0.2});
    } else if (p_request.target == "/cut") {
      p_answer({.cut = true});
    } else if (p_request.target != "/forgotten") {
      p_answer({.status = 201, .headers = {{"ETag", "\"1\""}}, .body = p_request.method + " " + p_request.target});
    }
  }});

  const HttpResponse plain = Get("/a?b=c");
  EXPECT_EQ(plain.status, 201);
  EXPECT_EQ(plain.Header("etag"), "\"1\"");
  EXPECT_EQ(plain.body, "GET /a?b=c");
  const HttpResponse head = Get("/a", "HEAD");
  EXPECT_TRUE(head.Succeeded() && head.body.empty());
  // The handler answered "HEAD /a", which has 7 characters: the length is told although the body
  // is held back.
  EXPECT_EQ(head.Header("Content-Length"), "7");
  EXPECT_EQ(Get("/slow").body, "slow");
  EXPECT_EQ(Get("/cut").outcome, HttpOutcome::ConnectionError);
  // The handler let go of its answer function without calling it, and the client still gets a
  // response instead of waiting.
  EXPECT_EQ(Get("/forgotten").status, 500);

  const HttpCall call = Http::Send(HttpRequest(server->Url() + "/later"));
  ASSERT_TRUE(AdvanceUntil([&] { return later != nullptr; }));
  EXPECT_FALSE(call.IsDone());
  // Empties the variable before the call, so that the answer function is gone as soon as it has
  // been used.
  std::exchange(later, nullptr)({.body = "at last"});
  ASSERT_TRUE(AdvanceUntil([&] { return call.IsDone(); }));
  EXPECT_EQ(call.Response().body, "at last");
}

/// As those of a phone behind a slow network do: a small answer doesn't wait for the end of a large one.
TEST_F(SocketIoServerTest, AnswersShareASlowLine) {
  constexpr std::size_t bytesPerSecond = 200'000;
  EXPECT_TRUE(HoldsGivenTime([&](double p_times) {
    // At a factor of 1 this makes 60,000 bytes, which take 0.3 seconds at 200,000 a second.
    const auto large = static_cast<std::size_t>(bytesPerSecond * 0.3 * p_times);
    Start({.http =
               [&](const HttpServerRequest& p_request, const std::function<void(HttpServerAnswer)>& p_answer) {
                 p_answer({.body = std::string(p_request.target == "/large" ? large : 2000, 'x')});
               }},
          {.bytesPerSecond = bytesPerSecond, .thread = SocketIoThread::Main});
    const auto start = std::chrono::steady_clock::now();
    const HttpCall call = Http::Send(HttpRequest(server->Url() + "/large"));
    // The small request must come while the large answer is under way; asked earlier, it might
    // simply be served first.
    EXPECT_TRUE(AdvanceUntil([&] { return call.ReceivedBytes() > 0; }));
    EXPECT_EQ(Get("/small").body.size(), 2000);
    // Has to be read right after the small answer. It is returned rather than expected, because a
    // slow machine may need longer times to show it.
    const bool wasShared = !call.IsDone();
    EXPECT_TRUE(AdvanceUntil([&] { return call.IsDone(); }));
    EXPECT_EQ(call.Response().body.size(), large);
    const std::chrono::duration<double> duration = std::chrono::steady_clock::now() - start;
    // Proves that the limit held at all: without it the large answer would arrive almost at once,
    // and the sharing would mean nothing. The bound lies a little below the computed 0.3 seconds.
    EXPECT_GT(duration.count(), 0.25 * p_times);
    return wasShared;
  }));
}

TEST_F(SocketIoServerTest, SaysWhenThePortIsTaken) {
  Start({});
  EXPECT_THROW(SocketIoServer({}, {.port = server->Port()}), Error);
  const int port = server->Port();
  server.reset();
  // The port must be free again as soon as its server is gone, without a pause.
  EXPECT_EQ(SocketIoServer({}, {.port = port}).Port(), port);
}

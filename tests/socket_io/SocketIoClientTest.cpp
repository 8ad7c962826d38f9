/*
 * Runs the client against a real server in a Node process of its own, which the tests can freeze,
 * kill and start again. A test starts the server, whose first line of output is its port, then
 * opens a client on that address and advances the world until something has happened. The fixture
 * notes each change of the connection as a line of text, and the tests compare these lists. The
 * notes add up over the clients of a test until they are cleared, so the counts that are waited
 * for are totals.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/network/socket_io/SocketIoClient.h"
#include "support/PeerProcess.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

using namespace orlax;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

namespace {

Value Bytes(std::size_t p_size, std::uint8_t p_fill) {
  return Value(Value::ByteList(p_size, p_fill));
}

// The server takes the key "good" and refuses others with "bad key". Tests that want other
// settings copy these options and change the copy.
const SocketIoOptions s_signedIn{.authentication = Value::Map({{"key", "good"}}), .firstDelay = 0.05};

}  // namespace

/// Our client against the public server.
class SocketIoClientTest : public TestWorld {
 public:
  /// Gives back the address.
  std::string StartServer(std::vector<std::string> p_arguments = {}) {
    server = PeerProcess::Node("socket_io_server.js", std::move(p_arguments));
    port = server->ReadLine();
    return "http://127.0.0.1:" + port;
  }

  /// A client that notes what happens to its connection.
  SocketIoClient& Open(const std::string& p_url, SocketIoOptions p_options = s_signedIn) {
    // A client from before is destroyed here, ahead of the new one being built.
    client.emplace(p_url, std::move(p_options));
    // The handler is set before Connect() is called, so that the first change is noted too.
    client->OnChange([this](const SocketIoChange& p_change) {
      const std::scoped_lock lock(changesLock);
      // Kind and text are joined by a space, as in "Disconnected transport close". Without a text
      // the kind stands alone, as in "Connected".
      changes.push_back(NameOf(p_change.kind) + (p_change.text.empty() ? "" : " " + p_change.text));
      silence = p_change.silence;
    });
    connecting = client->Connect();
    return *client;
  }
  SocketIoClient& Connect(const std::string& p_url, SocketIoOptions p_options = s_signedIn) {
    Open(p_url, std::move(p_options));
    // These are expectations and no assertions because an assertion returns without a value, which
    // a function that returns a reference can't do.
    EXPECT_TRUE(AdvanceUntil([&] { return !connecting.IsRunning(); }));
    EXPECT_EQ(connecting.State(), TaskStatus::Done);
    return *client;
  }
  bool AdvanceUntilChanged(std::size_t p_count) {
    return AdvanceUntil([&] {
      const std::scoped_lock lock(changesLock);
      return changes.size() >= p_count;
    });
  }

  std::optional<PeerProcess> server;
  std::string port;
  std::mutex changesLock;
  std::vector<std::string> changes;
  double silence = 0;
  // Declared after the lock and the list, so it is destroyed before them and its handler can't
  // reach them once they are gone.
  std::optional<SocketIoClient> client;
  Task<> connecting;
};

TEST_F(SocketIoClientTest, SignsInByObjectAndByHeader) {
  const std::string url = StartServer();
  for (const bool byHeader : {false, true}) {
    SocketIoOptions options;
    if (byHeader) {
      options.headers = {{"x-api-key", "good"}};
    } else {
      options.authentication = Value::Map({{"key", "good"}});
    }
    Value welcome;
    client.emplace(url, options);
    // The server greets as soon as the connection stands, so the handler has to be there before
    // Connect().
    client->On("welcome", [&](const SocketIoEvent& p_event) { welcome = p_event.Argument(); });
    connecting = client->Connect();
    ASSERT_TRUE(AdvanceUntil([&] { return !welcome.IsNull(); })) << byHeader;
    // The key must arrive by the way that was chosen and be null in the other place, which shows
    // that neither way fills in for the other.
    EXPECT_EQ(welcome["auth"]["key"], byHeader ? Value() : Value("good"));
    EXPECT_EQ(welcome["header"], byHeader ? Value("good") : Value());
    EXPECT_TRUE(client->IsConnected());
  }
}

TEST_F(SocketIoClientTest, TellsOfARefusedSignIn) {
  Open(StartServer(), {.authentication = Value::Map({{"key", "wrong"}})});
  ASSERT_TRUE(AdvanceUntil([&] { return !connecting.IsRunning(); }));
  ASSERT_EQ(connecting.State(), TaskStatus::Failed);
  EXPECT_THAT(MessageOf(connecting.Failure()), HasSubstr("bad key"));
  // The task may end before the change is noted, so the note is waited for separately.
  AdvanceUntilChanged(1);
  EXPECT_THAT(changes, ElementsAre("Error bad key"));
}

TEST_F(SocketIoClientTest, CarriesValuesBothWays) {
  // The cases cover null, text beyond ASCII with quotes, nested lists and maps, a time, bare
  // bytes, and bytes deep within a value, both empty and two million long.
  const Value values[] = {
      Value(),
      "l'été à 40°, \"quoted\"",
      Value::Map({{"z", 1}, {"a", Value::List({1.5, true, Value()})}}),
      Timestamp::FromMilliseconds(1'750'000'000'123),
      Bytes(3, 7),
      Value::Map({{"one", Bytes(5, 1)}, {"many", Value::List({Bytes(0, 0), "text", Bytes(2'000'000, 2)})}}),
  };
  auto& connected = Connect(StartServer());
  std::vector<Value> events;
  std::vector<Value> replies;
  connected.On("echo", [&](const SocketIoEvent& p_event) { events.push_back(p_event.Argument()); });
  for (const Value& value : values) {
    // Each value goes out twice. Without a callback it comes back as an event, and with one it
    // comes back as the reply, so six values make six of each.
    connected.Emit("echo", value);
    connected.Emit("echo", value, [&](const Value& p_answer) { replies.push_back(p_answer); });
  }
  ASSERT_TRUE(AdvanceUntil([&] { return events.size() == std::size(values) && replies.size() == std::size(values); }));
  for (std::size_t i = 0; i < std::size(values); ++i) {
    EXPECT_TRUE(events[i] == values[i]) << i;
    EXPECT_TRUE(replies[i] == values[i]) << i;
  }
}

TEST_F(SocketIoClientTest, AnswersQuestions) {
  auto& connected = Connect(StartServer());
  Value answered;
  // The question goes round in a circle: "ask me" makes the server ask, this handler replies with
  // bytes and the text, and the server sends the reply back as "answered".
  connected.On("question", [](const SocketIoEvent& p_event) {
    p_event.reply(Value::Map({{"bytes", Bytes(4, 4)}, {"question", p_event.Argument()}}));
  });
  connected.On("answered", [&](const SocketIoEvent& p_event) { answered = p_event.Argument(); });
  connected.Emit("ask me", "why");
  ASSERT_TRUE(AdvanceUntil([&] { return !answered.IsNull(); }));
  EXPECT_EQ(answered, Value::Map({{"bytes", Bytes(4, 4)}, {"question", "why"}}));
}

TEST_F(SocketIoClientTest, HandsEventsOverInOrderOnTheThreadThatWasAskedFor) {
  const std::string url = StartServer({"--ping", "1000"});
  for (const auto thread : {SocketIoThread::Main, SocketIoThread::Network}) {
    SocketIoOptions options = s_signedIn;
    options.thread = thread;
    auto& connected = Connect(url, options);
    constexpr int times = 2000;
    // In the second round the handler runs on the network's thread while this one polls the
    // number, hence the atomic.
    std::atomic<int> next = 0;
    int wrong = 0;
    const auto here = std::this_thread::get_id();
    connected.On("item", [&](const SocketIoEvent& p_event) {
      const bool isHere = std::this_thread::get_id() == here;
      const Value& item = p_event.Argument();
      // An item is right if its number is the next one due, its bytes are complete and it comes on
      // the expected thread. The last byte repeats the number modulo 256, so item 300 must end in
      // 44.
      const bool isRight = item["number"] == Value(next.load()) && item["bytes"].AsBytes().size() == 10'000 &&
                           item["bytes"].AsBytes()[9999] == (next & 255) && isHere == (thread == SocketIoThread::Main);
      // The plain counter is written before the atomic one goes up, so whoever sees all items
      // counted also sees each wrong one.
      if (!isRight) ++wrong;
      ++next;
    });
    connected.Emit("count", Value::Map({{"times", times}, {"size", 10'000}}));
    ASSERT_TRUE(AdvanceUntil([&] { return next == times; }));
    EXPECT_EQ(wrong, 0);
  }
}

TEST_F(SocketIoClientTest, KeepsOneHandlerForAName) {
  auto& connected = Connect(StartServer());
  std::string calls;
  connected.On("echo", [&](const SocketIoEvent&) { calls += "first "; });
  connected.On("echo", [&](const SocketIoEvent&) { calls += "second "; });
  connected.Off("unknown");
  int answers = 0;
  // The first message comes back as an event, and the second only through its callback. Once that
  // answer is there, the event sent ahead of it has been dealt with, so waiting for the answer
  // also covers events that nobody hears.
  const auto echo = [&] {
    connected.Emit("echo", 1);
    connected.Emit("echo", 1, [&](const Value&) { ++answers; });
  };
  echo();
  ASSERT_TRUE(AdvanceUntil([&] { return answers == 1; }));
  // Taking the handler away stops the events but not the answers to callbacks. The second round
  // therefore ends without adding to the calls.
  connected.Off("echo");
  echo();
  ASSERT_TRUE(AdvanceUntil([&] { return answers == 2; }));
  EXPECT_EQ(calls, "second ");
}

TEST_F(SocketIoClientTest, TellsWhyAConnectionEnded) {
  struct Case {
    const char* reason;
    // The functions look up the client and the server only when called, so they may be written
    // down before either exists.
    std::function<void()> end;
    const char* ping = "25000";
    double leastSilence = 0;
  };
  const Case cases[] = {
      {"io server disconnect", [&] { client->Emit("kick", {}); }},
      {"transport close", [&] { client->Emit("cut", {}); }},
      {"io client disconnect", [&] { client->Close(); }},
      {"ping timeout", [&] { server->Freeze(); }, "400", 0.3},
  };
  SocketIoOptions options = s_signedIn;
  // Without this, attempts to reconnect would be noted after the end, and the list would not stay
  // at two.
  options.reconnects = false;
  for (const Case& test : cases) {
    changes.clear();
    Connect(StartServer({"--ping", test.ping}), options);
    test.end();
    ASSERT_TRUE(AdvanceUntilChanged(2)) << test.reason;
    EXPECT_THAT(changes, ElementsAre("Connected", "Disconnected " + std::string(test.reason)));
    EXPECT_GE(silence, test.leastSilence) << test.reason;
    EXPECT_FALSE(client->IsConnected());
  }
}

TEST_F(SocketIoClientTest, MayBeConnectedAgain) {
  SocketIoOptions options = s_signedIn;
  options.reconnects = false;
  Connect(StartServer(), options);
  // The same client is connected again each time, first after the server cut it off and then after
  // it closed itself.
  for (const bool byClient : {false, true}) {
    if (byClient) {
      client->Close();
    } else {
      client->Emit("cut", {});
    }
    ASSERT_TRUE(AdvanceUntil([&] { return !client->IsConnected(); }));
    Frame();
    connecting = client->Connect();
    ASSERT_TRUE(AdvanceUntil([&] { return client->IsConnected(); })) << byClient;
  }
}

TEST_F(SocketIoClientTest, StaysConnectedThroughSilence) {
  // The interval and the wait grow by the same factor, so a slow machine gets more time while the
  // wait still spans six pings: 1.5 seconds against 250 ms.
  EXPECT_TRUE(HoldsGivenTime([this](double p_times) {
    changes.clear();
    Connect(StartServer({"--ping", std::to_string(250 * p_times)}));
    AdvanceReally(1.5 * p_times);
    // With the client gone, nothing writes to the list any more, and it can be read without the
    // lock.
    client.reset();
    return changes == std::vector<std::string>{"Connected"};
  }));
}

TEST_F(SocketIoClientTest, ComesBackWhenTheServerDoes) {
  const std::string url = StartServer();
  Connect(url);
  client->Emit("kick", {});
  // The client comes back by itself even if the server told it to go, which makes four notes.
  ASSERT_TRUE(AdvanceUntilChanged(4));
  EXPECT_THAT(changes,
              ElementsAre("Connected", "Disconnected io server disconnect", "ReconnectAttempt", "Reconnected"));

  server->Kill();
  // Eight counts the four notes from above. How many attempts fail until then depends on timing,
  // so only the notes that must be among them are checked.
  ASSERT_TRUE(AdvanceUntilChanged(8));
  EXPECT_THAT(changes, IsSupersetOf({"Disconnected transport close", "ReconnectError Connection refused"}));
  // The server takes its old port again, because the client keeps trying the address it was made
  // with.
  StartServer({"--port", port});
  ASSERT_TRUE(AdvanceUntil([&] { return client->IsConnected(); }));
  Value answer;
  client->Emit("echo", 5, [&](const Value& p_answer) { answer = p_answer; });
  EXPECT_TRUE(AdvanceUntil([&] { return answer == Value(5); }));
}

TEST_F(SocketIoClientTest, DoesNotWaitLongForWhatBeganWithoutANetwork) {
  SocketIoOptions options = s_signedIn;
  // The first connection may take a minute, but each later attempt only 0.05 seconds. Two timeouts
  // in a row show that attempts to reconnect go by the short limit.
  options.connectSeconds = 60;
  options.reconnectSeconds = 0.05;
  Connect(StartServer(), options);
  server->Freeze();
  client->Reconnect();
  EXPECT_TRUE(AdvanceUntil([&] {
    const std::scoped_lock lock(changesLock);
    return std::ranges::count(changes, "ReconnectError timeout") > 1;
  }));
  server->Thaw();
  EXPECT_TRUE(AdvanceUntil([&] { return client->IsConnected(); }));
}

TEST_F(SocketIoClientTest, GivesUpAfterTheLastAttempt) {
  const std::string url = StartServer();
  // The server was started only to get an address where, once it is dead, nobody listens.
  server->Kill();
  SocketIoOptions options = s_signedIn;
  options.attempts = 2;
  Open(url, options);
  // Six notes: the first error, an attempt and an error for each of the two attempts, and the
  // giving up. The first connection does not count as an attempt.
  ASSERT_TRUE(AdvanceUntilChanged(6));
  EXPECT_THAT(changes, ElementsAre("Error Connection refused", "ReconnectAttempt", "ReconnectError Connection refused",
                                   "ReconnectAttempt", "ReconnectError Connection refused",
                                   "ReconnectFailed Connection refused"));
  ASSERT_TRUE(AdvanceUntil([&] { return !connecting.IsRunning(); }));
  EXPECT_THAT(MessageOf(connecting.Failure()), HasSubstr("Connection refused"));
}

TEST_F(SocketIoClientTest, EncryptsForTheRightHostOnly) {
  const TestFolder folder;
  const std::string certificate = (folder.path / "certificate.pem").string();
  const std::string key = (folder.path / "key.pem").string();
  const std::string make =
      "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=localhost -addext "
      "subjectAltName=DNS:localhost -out " +
      certificate + " -keyout " + key + " 2>/dev/null";
  ASSERT_EQ(std::system(make.c_str()), 0);
  // The address that comes back begins with http, so it is dropped and only the port is used.
  StartServer({"--certificate", certificate, "--key", key});

  SocketIoOptions options = s_signedIn;
  options.certificateFile = certificate;
  options.reconnects = false;
  Connect("https://localhost:" + port, options);

  const auto isRefused = [&](const std::string& p_host) {
    Open("https://" + p_host + ":" + port, options);
    return AdvanceUntil([&] { return !connecting.IsRunning(); }) && connecting.Failure() != nullptr;
  };
  // This is the same server with the same certificate, but the certificate does not name this
  // host.
  EXPECT_TRUE(isRefused("127.0.0.1"));
  // The function above reads the options by reference, so it now connects without the file. The
  // host is right, but nothing vouches for the certificate.
  options.certificateFile.clear();
  EXPECT_TRUE(isRefused("localhost"));
}

TEST_F(SocketIoClientTest, EndsWhileItConnects) {
  const std::string url = StartServer();
  // A frozen server can't answer, so the client is still connecting when it is destroyed. The task
  // must then end as cancelled rather than run on.
  server->Freeze();
  Open(url);
  Frame();
  client.reset();
  Frame();
  EXPECT_EQ(connecting.State(), TaskStatus::Cancelled);
}

TEST_F(SocketIoClientTest, RefusesAddressesThatItCanNotUse) {
  // In turn: nothing at all, no scheme, an unknown scheme, no host, and a namespace in the path.
  // The constructor itself refuses them, before anything is connected.
  for (const char* url : {"", "127.0.0.1:80", "ftp://host", "http://", "http://host/other-namespace"}) {
    EXPECT_THROW(SocketIoClient{url}, ArgumentError) << url;
  }
}

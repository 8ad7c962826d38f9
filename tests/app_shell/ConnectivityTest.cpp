/*
 * Checks how the kind of connection reaches listeners, either from a provider that the manager
 * asks from time to time or from JSON sent by the host. Time is advanced by hand, so the waits
 * between two questions can be counted.
 */
#include "app_shell/host/ConnectivityInfoManager.h"
#include "app_shell/offered/IOSConnectivityInfo.h"
#include "engine/core/Error.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using ConnectivityTest = TestWorld;

TEST_F(ConnectivityTest, TellsOfChangesWhoeverKnowsThem) {
  auto& manager = SceneObject::Create("Services").AddComponent<ConnectivityInfoManager>();
  ConnectivityType device = ConnectivityType::Wifi;
  manager.Provider = [&] { return device; };
  std::vector<ConnectivityType> told;
  manager.ConnectivityInfosChangedEvent.Add(manager, [&](ConnectivityType p_now) { told.push_back(p_now); });
  Advance(9.5);
  EXPECT_FALSE(manager.CurrentConnectivityInfos());
  Advance(11);
  // After 20.5 s there is still a single entry, since an unchanged answer is not told again.
  EXPECT_EQ(told, std::vector{ConnectivityType::Wifi});
  device = ConnectivityType::None;
  Advance(10);
  EXPECT_EQ(told.back(), ConnectivityType::None);

  const auto report = [&](const char* p_json) {
    manager.ConnectivityInfosReceivedFromNative(p_json);
    return manager.GetConnectivityInfos();
  };
  EXPECT_EQ(report(R"({"connectivityType": "Wifi"})"), ConnectivityType::Wifi);
  // The provider still answers None, so Wifi would be lost here if its answer were taken over
  // again.
  Advance(20);  // the host knows better than the device
  EXPECT_EQ(manager.CurrentConnectivityInfos(), ConnectivityType::Wifi);
  EXPECT_EQ(report(R"({"connectivityType": "5G"})"), ConnectivityType::MobileData);
  EXPECT_EQ(report(R"({"connectivityType": "None"})"), ConnectivityType::None);
  // Text that cannot be parsed counts as MobileData, just as the unknown "5G" does, and leaves one
  // error in the log.
  EXPECT_EQ(report("no JSON"), ConnectivityType::MobileData);
  EXPECT_EQ(CountLog("cannot read connectivity json", LogLevel::Error), 1);
  // Wifi and None came from the device, then Wifi, MobileData, None and MobileData from the host.
  EXPECT_EQ(told.size(), 6u);
}

TEST_F(ConnectivityTest, AsksAgainWhenNobodyCouldTell) {
  auto& manager = SceneObject::Create("Services").AddComponent<ConnectivityInfoManager>();
  int asked = 0;
  manager.Provider = [&] {
    // The error must not get out of Advance, nor end the asking: the second question is answered
    // within the 25 s.
    if (++asked == 1) throw Error("no service yet");
    return ConnectivityType::Wifi;
  };
  Advance(25);
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(manager.CurrentConnectivityInfos(), ConnectivityType::Wifi);
}

TEST_F(ConnectivityTest, WhoeverAsksTheSystemHearsItsNextReport) {
  auto& system = SceneObject::Create("Services").AddComponent<IOSConnectivityInfo>();
  std::vector<ConnectivityType> told;
  for (int i = 0; i < 2; ++i) {
    system.GetConnectivityInfos({system, [&](ConnectivityType p_now) { told.push_back(p_now); }});
  }
  system.ConnectivityInfosReceivedFromNative(R"({"connectivityType": "Wifi"})");
  system.ConnectivityInfosReceivedFromNative(R"({"connectivityType": "None"})");
  // Both waiting callbacks get the first report and are then dropped, so the None that follows
  // reaches neither.
  EXPECT_EQ(told, std::vector(2, ConnectivityType::Wifi));
}

}  // namespace
}  // namespace orlax

/*
 * Checks the bundle file format and the loading of bundles from local files and from a test
 * server. Publish puts a bundle and its manifest on the server, and Load drives one load to its
 * end and turns the outcome, data or error, into text. CountDownloads then tells whether the
 * network or something already kept has served. What is kept between loads lies under the
 * persistent folder, which the fixture points at its own TestFolder.
 */
#include <gmock/gmock.h>

#include "engine/core/Error.h"
#include "engine/core/Hash.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "foundation/cache/AssetBundleManager.h"
#include "support/HttpTestServer.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class AssetBundleTest : public TestWorld {
 public:
  AssetBundleTest() { Files::SetPersistentFolder(folder.path); }

  // The named data comes first because Load returns the front asset. The second asset is empty, so
  // reading must cope with a length of zero.
  static std::string FileWith(const std::string& p_data) { return AssetBundle{{{"model", p_data}, {"b", ""}}}.Write(); }
  static std::string ManifestOf(std::uint32_t p_crc, const std::string& p_hash) {
    return "ManifestFileVersion: 0\nCRC: " + std::to_string(p_crc) +
           "\nHashes:\n  File:\n    Version: 2\n    Hash: " + p_hash + "\n";
  }
  void Publish(const std::string& p_data, std::string p_manifest) {
    server.Answer("/m.bundle", {.body = FileWith(p_data)});
    server.Answer("/m.bundle.manifest", {.body = std::move(p_manifest)});
  }
  /// The first asset's data, or why there is none.
  std::string Load(const std::string& p_path) {
    const Task<AssetBundlePtr> loading = AssetBundleManager::LoadAssetBundle(p_path);
    // Loading ends with a failure as well as with a result, so the loop waits for either. The
    // result is asked for only when there is no failure.
    AdvanceUntil([&] { return !loading.IsRunning(); });
    const std::exception_ptr failure = loading.Failure();
    return failure ? MessageOf(failure) : loading.Result()->assets.front().data;
  }
  std::string Load() { return Load(server.Url("/m.bundle")); }
  int CountDownloads() const {
    const auto requests = server.Requests();
    // Compares the whole path, so requests for the manifest don't count as downloads.
    return static_cast<int>(std::ranges::count(requests, "/m.bundle", &HttpTestServer::Request::path));
  }

  TestFolder folder;
  HttpTestServer server;
};

TEST_F(AssetBundleTest, AFileHoldsNamedAssetsAndNothingElseIsTakenForOne) {
  // The length is given because a plain literal would stop at the zero byte. Data must come back
  // byte for byte.
  const std::string file = FileWith(std::string("\0\n", 2));
  const AssetBundle bundle = AssetBundle::Read(file);
  ASSERT_EQ(bundle.assets.size(), 2u);
  EXPECT_EQ(bundle.Find("model")->data, std::string("\0\n", 2));
  EXPECT_EQ(bundle.Find("b")->data, "");
  EXPECT_EQ(bundle.Find("c"), nullptr);
  EXPECT_THROW(AssetBundle::Read(file + "x"), FormatError);
  // Cuts the file at each length from nothing to one byte short. A file that was only partly
  // written or received must be refused wherever it breaks off.
  for (std::size_t length = 0; length < file.size(); ++length) {
    EXPECT_THROW(AssetBundle::Read(file.substr(0, length)), FormatError) << length;
  }
}

TEST_F(AssetBundleTest, ReadsLocalFiles) {
  Files::Write(folder.path / "local", FileWith("local"));
  Files::Write(folder.path / "text", "text");
  EXPECT_EQ(Load(folder.path / "local"), "local");
  EXPECT_EQ(Load(folder.path / "text"), "not an asset bundle");
}

TEST_F(AssetBundleTest, DownloadsEachVersionOnce) {
  const std::string first(32, '1');
  const std::string second(32, '2');
  Publish("one", ManifestOf(Crc32(FileWith("one")), first));
  EXPECT_EQ(Load(), "one");
  EXPECT_EQ(Load(), "one");
  EXPECT_EQ(CountDownloads(), 1);
  Publish("two", ManifestOf(Crc32(FileWith("two")), second));
  EXPECT_EQ(Load(), "two");
  // Without a manifest there is no hash to compare, so the bundle kept last is used and the count
  // stays at 2.
  server.Answer("/m.bundle.manifest", {.status = 500});
  EXPECT_EQ(Load(), "two") << "the last one serves when there is no manifest";
  EXPECT_EQ(CountDownloads(), 2);
  // The hash is that of "two", which is kept, but the checksum doesn't fit. So the bundle is
  // downloaded again, as the third download, and refused because 5 isn't its checksum either.
  Publish("three", ManifestOf(5, second));
  EXPECT_THAT(Load(), testing::EndsWith("the checksum is wrong"));
  // This text isn't accepted as a hash, and so it can't become part of a path. Both loads that
  // follow download again, which makes the fourth and the fifth.
  Publish("three", ManifestOf(Crc32(FileWith("three")), "../../x"));
  EXPECT_EQ(Load(), "three");
  EXPECT_EQ(Load(), "three");
  EXPECT_EQ(CountDownloads(), 5) << "without a hash nobody knows whether it is the same";
  server.Answer("/m.bundle", {.status = 404});
  EXPECT_EQ(Load(), "Failed to download bundle m.bundle from URL '" + server.Url("/m.bundle") + "' :\n\tstatus 404");
}

TEST_F(AssetBundleTest, ReadsBothFormsOfManifests) {
  const std::string hash(32, 'a');
  // The first Hash line belongs to something else and must be passed over in favour of the
  // indented one. The second load proves which was taken, as it finds the bundle under that hash.
  Publish("one", "0\nEngineVersion: 1.2\nCRC: " + std::to_string(Crc32(FileWith("one"))) +
                     "\nHashes:\nFile:\nHash: x\n\n   Hash: " + hash + "\n");
  EXPECT_EQ(Load(), "one");
  // A checksum of 0 isn't held against the kept file. The server now has "two", so getting "one"
  // shows that nothing was downloaded.
  Publish("two", ManifestOf(0, hash));
  EXPECT_EQ(Load(), "one") << "the same hash by the other form";
}

TEST_F(AssetBundleTest, IsSharedWhileSomebodyKeepsIt) {
  // With an empty manifest there is no hash that would let a kept file serve. The single download
  // must therefore come from sharing the load itself.
  Publish("one", "");
  const std::string url = server.Url("/m.bundle");
  Task<AssetBundlePtr> first = AssetBundleManager::LoadAssetBundle(url);
  Task<AssetBundlePtr> second = AssetBundleManager::LoadAssetBundle(url);
  ASSERT_TRUE(AdvanceUntil([&] { return !first.IsRunning() && !second.IsRunning(); }));
  EXPECT_EQ(first.Result(), second.Result());
  EXPECT_EQ(AssetBundleManager::TryGetBundleFromPath(url), first.Result());
  EXPECT_EQ(CountDownloads(), 1);
  // Drops the last two holders. The manager must not own bundles itself, or they would stay in
  // memory for good.
  first = second = {};
  EXPECT_EQ(AssetBundleManager::TryGetBundleFromPath(url), nullptr);
}

}  // namespace
}  // namespace orlax

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>

#include "support/TestFolder.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/asan_interface.h>

/// One start in 256 puts the graphics driver's thread-local memory at the beginning of a page. The leak checker then
/// misreads its size, and crashes. It finds that memory without this, too, since it is on the heap.
[[gnu::visibility("default")]] const char* __asan_default_options() {
  return "intercept_tls_get_addr=0";
}
#endif

namespace {

/// What a test lets the application keep goes with it, and never reaches whoever runs the tests.
class OwnKeepings final : public testing::EmptyTestEventListener {
 public:
  OwnKeepings() { setenv("XDG_DATA_HOME", _folder.path.c_str(), 1); }

 private:
  void OnTestEnd(const testing::TestInfo&) override {
    for (const auto& kept : std::filesystem::directory_iterator(_folder.path)) std::filesystem::remove_all(kept);
  }

  orlax::TestFolder _folder;
};

}  // namespace

int main(int p_count, char** p_arguments) {
  testing::InitGoogleTest(&p_count, p_arguments);
  testing::UnitTest::GetInstance()->listeners().Append(std::make_unique<OwnKeepings>().release());
  return RUN_ALL_TESTS();
}

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>

#include "support/TestFolder.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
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
  const int result = RUN_ALL_TESTS();
#ifdef __SANITIZE_ADDRESS__
  // By itself it looks for leaks last of all. The pool's threads and the graphics driver's are just ending then, and
  // now and again it stumbles over one.
  __lsan_do_leak_check();
#endif
  return result;
}

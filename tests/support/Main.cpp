#include <gtest/gtest.h>

int main(int p_count, char** p_arguments) {
  testing::InitGoogleTest(&p_count, p_arguments);
  return RUN_ALL_TESTS();
}

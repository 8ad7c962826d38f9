#pragma once

#include <filesystem>
#include <random>
#include <string>
#include <system_error>

#include "engine/files/Files.h"

namespace orlax {

/// Holds what one viewer keeps. Others on this machine write to the usual folder, and empty it.
class OwnFolder {
 public:
  OwnFolder() { Files::SetPersistentFolder(_path); }
  OwnFolder(const OwnFolder&) = delete;
  OwnFolder& operator=(const OwnFolder&) = delete;
  ~OwnFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(_path, ignored);
  }

 private:
  std::filesystem::path _path =
      std::filesystem::temp_directory_path() / ("orlax-viewer-" + std::to_string(std::random_device()()));
};

}  // namespace orlax

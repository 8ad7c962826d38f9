#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace orlax {

/// Files of the application. Writing is crash-safe: after a power cut a file has its old or its new content, never
/// half. Reading gives nothing for a file that is missing or can't be read, nor for a pipe or a device; the reason is
/// logged unless it is just missing.
namespace Files {

/// What the application keeps: `orlax` in $XDG_DATA_HOME or ~/.local/share, unless a test sets a folder of its own.
const std::filesystem::path& PersistentFolder();
void SetPersistentFolder(std::filesystem::path p_folder);
/// What is delivered with the application; read only.
const std::filesystem::path& AssetFolder();
void SetAssetFolder(std::filesystem::path p_folder);

std::optional<std::string> ReadText(const std::filesystem::path& p_path);
std::optional<std::vector<std::uint8_t>> ReadBytes(const std::filesystem::path& p_path);

/// Raises Error when the content couldn't be stored; the old file is unharmed then.
void Write(const std::filesystem::path& p_path, std::string_view p_content);
void Write(const std::filesystem::path& p_path, const std::vector<std::uint8_t>& p_content);

/// Files of a folder, in the file system's order; none for a missing folder. Half-written ones are left out.
std::vector<std::filesystem::path> List(const std::filesystem::path& p_folder);

}  // namespace Files

}  // namespace orlax

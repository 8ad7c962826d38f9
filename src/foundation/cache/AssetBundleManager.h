#pragma once

#include <memory>
#include <string>

#include "engine/files/AssetBundle.h"
#include "engine/loop/Task.h"

namespace orlax {

using AssetBundlePtr = std::shared_ptr<const AssetBundle>;

/// Gets asset bundles from files and from the web. A bundle is loaded once for all who want it, and ends with the last
/// one who keeps it.
///
/// Beside a bundle on the web lies its manifest, "<url>.manifest". It tells the bundle's hash, by which the versions on
/// this device are told apart, and its checksum.
namespace AssetBundleManager {

/// From a file, or else from the web. Raises Error when it can't be had.
Task<AssetBundlePtr> LoadAssetBundle(std::string p_path);

/// Null unless somebody keeps it.
AssetBundlePtr TryGetBundleFromPath(const std::string& p_path);

}  // namespace AssetBundleManager

}  // namespace orlax

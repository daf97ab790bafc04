// Installed updates: the folders "AssetBundles" and "Data" among the player's files, and the preference
// "ResourceVersion". A new version is prepared beside them and then replaces them as a whole. If the program ends
// meanwhile, the next start keeps the old version or completes the new one.
//
// Updates are used while the application allows them and is older than they are.
#pragma once

#include <stop_token>
#include <string>
#include <vector>

#include "framework/names.h"

namespace QVFw::installation {

inline constexpr const char* kVersion = "ResourceVersion";  // the preference

// Prepares a new version from the installed files and the packages, of which later ones replace files of earlier ones.
// Only those two folders of a package are used. Slow; may run on any thread. Throws when a package is damaged, the disk
// is full or a stop is requested.
void Prepare(const std::vector<std::string>& packages, const std::stop_token& stop = {});
// Installs the prepared version. Throws when that fails; then nothing has changed.
void Switch(const std::string& version);

// To be called at the program's start, before any asset is read: completes an interrupted switch, and removes updates
// that are older than the application.
void Recover();
// Deletes the installed updates. Files that cannot be deleted are not used any more.
void Remove();
// True when an installed file was renamed because it is damaged.
bool IsDamaged();

}  // namespace QVFw::installation

// What updates have installed: the folders "AssetBundles" and "Data" among the player's files, and the
// preference "ResourceVersion". A new version is prepared beside them and takes their place as a whole: when the
// program ends at any point of that, the next start finds the old version or finishes the new one.
//
// They count while the application allows updates and is older than they are.
#pragma once

#include <stop_token>
#include <string>
#include <vector>

#include "framework/names.h"

namespace QVFw::installation {

inline constexpr const char* kVersion = "ResourceVersion";  // the preference

// Unpacks what is to come over what is installed, later packages over earlier ones. Of a package only those two
// folders matter. Takes long; from any thread. Throws when a package is damaged, the disk is full or a
// stop is asked for.
void Prepare(const std::vector<std::string>& packages, const std::stop_token& stop = {});
// What was prepared counts from now on. Throws when that cannot be done; then nothing has changed.
void Switch(const std::string& version);

// At the program's start, before anything is read: finishes a switch that was interrupted, and removes what was
// installed for an older application.
void Recover();
// What cannot be deleted does not count any more either.
void Remove();
// Whether a file of it was set aside because it cannot be used.
bool IsDamaged();

}  // namespace QVFw::installation

/*
 * Expands the short forms of a rig in a fixed order: first the chain of bases, with the views
 * shared out at each level, then the clips that are like others. Last, the clips change from an
 * object to a list of pairs, after which they can no longer be looked up by name.
 */
#include "pack/rigs.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"

namespace pack {

using engine::DataError;
using engine::Json;

namespace {

// The longest chain of bases. It also makes a rig that builds on itself end in an error instead of
// endless recursion.
constexpr int kMaxBases = 8;

// Removes the member, so that short forms do not reach the result. Gives null if there was none.
Json Taken(Json& from, const char* key) {
  Json value = from.contains(key) ? from[key] : Json();
  from.erase(key);
  return value;
}

void ShareViews(Json& rig, int views) {
  if (!rig.contains("play")) return;
  for (auto& [parameter, clips] : rig["play"].items()) {
    // A copy, because the loop adds members to `clips`.
    const Json first = clips;
    for (const auto& [value, clip] : first.items()) {
      // Only motions of one or two digits are shared: 107 already belongs to a view. With 5 views,
      // 7 gives 107, 207, 307 and 407.
      if (value.size() > 2 || value.find_first_not_of("0123456789") != value.npos) continue;
      for (int view = 1; view < views; ++view) {
        Json& shared = clips[std::to_string(100 * view + std::stoi(value))];
        if (shared.is_null()) shared = clip;
      }
    }
  }
}

// Copies the members that `object` lacks from `from`. At a depth above 0, also does this within members of both.
void Complete(Json& object, const Json& from, int depth) {
  for (const auto& [name, value] : from.items())
    if (!object.contains(name))
      object[name] = value;
    else if (depth > 0)
      Complete(object[name], value, depth - 1);
}

void TakeFromModel(Json& clips, const std::string& name, std::size_t depth = 0) {
  const Json like = Taken(clips[name], "like");
  if (like.is_null()) return;
  const std::string model = like.get<std::string>();
  if (!clips.contains(model) || depth > clips.size())
    throw DataError("clips." + name + ": there is no clip " + model + " to be like");
  // The model is completed first, so a clip also gets what its model takes from another. As "like"
  // is already removed, a clip completed earlier returns at once, and the order of names does not
  // matter.
  TakeFromModel(clips, model, depth + 1);
  Json& clip = clips[name];
  Json tracks = Taken(clip, "tracks");
  if (tracks.is_null()) tracks = Json::array();
  // Compares with the clip's own tracks alone: against the growing list, a second track of the
  // model with the same "of" and "field" would be lost.
  const Json own = tracks;
  for (const Json& track : clips[model].value("tracks", Json::array()))
    if (std::none_of(own.begin(), own.end(),
                     [&](const Json& t) { return t["of"] == track["of"] && t["field"] == track["field"]; }))
      tracks.push_back(track);
  clip["tracks"] = std::move(tracks);
  Complete(clip, clips[model], 0);
}

Json WithBases(const std::string& content, Json rig, int left) {
  const Json base = Taken(rig, "base");
  Json below;
  if (!base.is_null()) {
    const std::string file = content + "/" + base.get<std::string>() + ".rig.json";
    std::string bytes;
    if (left == 0 || !engine::ReadFile(file, bytes))
      throw DataError("there is no rig " + file + " to build on");
    below = WithBases(content, Json::parse(bytes, nullptr, true, true), left - 1);
  }
  if (!rig.contains("views")) rig["views"] = below.is_null() ? 1 : below["views"].get<int>();
  // Must come before the base is merged: a new clip for motion 7 then also fills 107, where
  // otherwise the base's 107 would stay.
  ShareViews(rig, rig["views"].get<int>());
  if (below.is_null()) return rig;
  // "play" merges one level deeper: single motions of a parameter come from the base. A clip that
  // both rigs list stays wholly this rig's own.
  for (const char* part : {"play", "clips"})
    if (rig.contains(part) && below.contains(part)) Complete(rig[part], below[part], part[0] == 'p');
  Complete(rig, below, 0);
  return rig;
}

}  // namespace

Json WholeRig(const std::string& content, Json rig) {
  rig = WithBases(content, std::move(rig), kMaxBases);
  // Kept until now because a rig without "views" takes the number from its base.
  rig.erase("views");
  if (!rig.contains("clips")) return rig;
  std::vector<std::string> names;
  for (const auto& [name, clip] : rig["clips"].items()) names.push_back(name);
  for (const std::string& name : names) TakeFromModel(rig["clips"], name);
  Json clips = Json::array();  // of pairs: a JSON object copies all its members whenever it grows
  for (auto& [name, clip] : rig["clips"].items()) clips.push_back({name, std::move(clip)});
  rig["clips"] = std::move(clips);
  return rig;
}

}  // namespace pack

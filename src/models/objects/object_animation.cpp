/*
 * Plays a clip directly when the object's Animation already has it, and otherwise loads the asset
 * synchronously. Such a request waits in _CacheLst during the load; OnAnimLoaded then takes out
 * the entries for that path and plays the clip on each of their objects. Both lists are static and
 * so shared by all objects.
 */
#include "models/objects/object_animation.h"

#include "app/resources/resource_mgr.h"
#include "engine/core/world.h"
#include "framework/logger.h"

namespace Lodra {

using QV::LDLog;

std::vector<LDAnimTemp> LDObjectAnimation::_CacheLst;
std::vector<std::string> LDObjectAnimation::mPlayLst;

namespace {

// Turns "a/b/run.anim" into "run"; a path without a folder or extension also works. Folders are
// dropped, so the clips on one object are told apart by file name alone.
std::string ClipNameOf(const std::string& path) {
  const std::string file = path.substr(path.find_last_of("/\\") + 1);
  return file.substr(0, file.rfind('.'));
}

Animation* AnimationOf(const Object* obj) { return obj ? obj->Get<Animation>() : nullptr; }

}  // namespace

const PerRun LDObjectAnimation::perRun_(_CacheLst, mPlayLst);

bool LDAnimTemp::PlayAnim(const std::shared_ptr<Rig>& clip) const {
  PATCHABLE(LDAnimTemp::PlayAnim, maybe(clip));
  if (!Obj || !clip) {
    LDLog::LogError("ObjectAnimation PlayAnim error no obj! ");
    return false;
  }
  Animation* animation = AnimationOf(Obj.get());
  if (!animation) return false;
  // The clip has to be added under ClipName first, because Play looks it up by that name.
  animation->AddClip(clip, ClipName);
  return animation->Play(ClipName);
}

void LDAnimTemp::StopAnim() const {
  if (Animation* animation = AnimationOf(Obj.get())) animation->Stop(ClipName);
}

bool LDObjectAnimation::PlayAnimByPathName(const std::string& clippath, Object* obj, bool restart) {
  if (clippath.empty() || !obj) return false;
  auto* animation = obj->GetOrAdd<Animation>();
  animation->SetEnabled(true);
  const std::string clipName = ClipNameOf(clippath);
  if (animation->GetClip(clipName)) {
    // Play lets a running clip continue, so it is stopped first to begin again.
    if (restart) animation->Stop(clipName);
    return animation->Play(clipName);
  }
  if (GetAnimTemp(clippath, obj)) return true;
  const auto ofObject = [&](const LDAnimTemp& temp) { return temp.Obj == obj; };
  // A new request replaces one for another clip, which keeps the list at one entry per object. The
  // entry must be in place before the load, since OnAnimLoaded finds the object through it.
  std::erase_if(_CacheLst, ofObject);
  _CacheLst.push_back({clipName, 0, obj, clippath});
  const auto info = QV::ResourceMgr::LoadSync(clippath);
  const auto asset = info ? info->mainObject() : nullptr;
  if (asset)
    OnAnimLoaded(clippath, asset);
  else
    std::erase_if(_CacheLst, ofObject);
  return asset != nullptr;
}

void LDObjectAnimation::OnAnimLoaded(const std::string& name, const std::shared_ptr<Asset>& animclip) {
  PATCHABLE_STATIC(LDObjectAnimation::OnAnimLoaded, name, maybe(animclip));
  const auto waiting = GetAnimInCache(name);
  if (waiting.empty()) return LDLog::LogError("LDObjectAnimation onAnimLoaded cant find animinfo: ");
  // The entries were copied above, so they can leave the list before their clips are played.
  std::erase_if(_CacheLst, [&](const LDAnimTemp& temp) { return temp.PathName == name; });
  const auto clip = AssetAs<Rig>(animclip);
  for (const LDAnimTemp& temp : waiting) temp.PlayAnim(clip);
  if (std::find(mPlayLst.begin(), mPlayLst.end(), name) == mPlayLst.end()) mPlayLst.push_back(name);
}

bool LDObjectAnimation::StopAnimByPathName(const std::string& clippath, Object* obj) {
  const auto dropped = std::erase_if(
      _CacheLst, [&](const LDAnimTemp& temp) { return temp.Obj == obj && temp.PathName == clippath; });
  // The clip was still waiting, so there is nothing to stop on the Animation.
  if (dropped) return true;
  if (Animation* animation = AnimationOf(obj)) animation->Stop(ClipNameOf(clippath));
  return false;
}

bool LDObjectAnimation::IsAnimationPlay(Object* obj, const std::string& clippath) {
  if (!obj) return false;
  // A clip that is still loading counts as playing.
  if (GetAnimTemp(clippath, obj)) return true;
  const Animation* animation = AnimationOf(obj);
  if (!animation) return false;
  return clippath.empty() ? animation->IsPlaying() : animation->IsPlaying(ClipNameOf(clippath));
}

// The result points into _CacheLst, so use it before the list changes.
const LDAnimTemp* LDObjectAnimation::GetAnimTemp(const Object* obj) {
  for (const LDAnimTemp& temp : _CacheLst)
    if (temp.Obj == obj) return &temp;
  return nullptr;
}

const LDAnimTemp* LDObjectAnimation::GetAnimTemp(const std::string& clippath, const Object* obj) {
  const LDAnimTemp* temp = GetAnimTemp(obj);
  return temp && temp->PathName == clippath ? temp : nullptr;
}

std::vector<LDAnimTemp> LDObjectAnimation::GetAnimInCache(const std::string& clippath) {
  std::vector<LDAnimTemp> found;
  for (const LDAnimTemp& temp : _CacheLst)
    if (temp.PathName == clippath) found.push_back(temp);
  return found;
}

void LDObjectAnimation::ClearAnimClip(Object* obj) {
  Animation* animation = AnimationOf(obj);
  if (!animation) return;
  // The list is shared, so the paths recorded for other objects go too.
  mPlayLst.clear();
  engine::Destroy(animation);
}

void LDObjectAnimation::Destroy() {
  _CacheLst.clear();
  mPlayLst.clear();
}

}  // namespace Lodra

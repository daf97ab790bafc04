// Plays clips on scene objects by the path of the clip's asset. An object that lacks the clip gets it.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/animation.h"
#include "engine/core/patch.h"
#include "engine/core/run.h"
#include "framework/names.h"

namespace Lodra {

// A clip that is to be played as soon as it is loaded.
struct LDAnimTemp {
  std::string ClipName;  // the last part of the path, without extension
  int ID = 0;
  Ref<Object> Obj;
  std::string PathName;

  bool PlayAnim(const std::shared_ptr<Rig>& clip) const;
  void StopAnim() const;
};

class LDObjectAnimation {
 public:
  // A clip that plays already plays on, unless `restart` is set. False when there is no such clip.
  static bool PlayAnimByPathName(const std::string& clippath, Object* obj, bool restart);
  // True when the clip was not loaded yet; then it is not played.
  static bool StopAnimByPathName(const std::string& clippath, Object* obj);
  static bool IsAnimationPlay(Object* obj, const std::string& clippath);  // an empty path: any clip
  static void OnAnimLoaded(const std::string& name, const std::shared_ptr<Asset>& animclip);

  // The clip that waits to be played on an object; there is one at most.
  static const LDAnimTemp* GetAnimTemp(const Object* obj);
  static const LDAnimTemp* GetAnimTemp(const std::string& clippath, const Object* obj);
  static std::vector<LDAnimTemp> GetAnimInCache(const std::string& clippath);

  static void ClearAnimClip(Object* obj);  // destroys the object's Animation
  static void Destroy();                   // clears both lists

 private:
  static std::vector<LDAnimTemp> _CacheLst;
  static std::vector<std::string> mPlayLst;  // the paths of the clips that were played
  static const PerRun perRun_;
};

}  // namespace Lodra

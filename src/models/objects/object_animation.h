// Plays clips on scene objects by the path of the clip's asset, which is loaded when the object lacks the clip.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/animation.h"
#include "engine/core/patch.h"
#include "engine/core/run.h"
#include "framework/names.h"

namespace Lodra {

// A clip that is played as soon as it is loaded.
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
  // A clip that is already playing continues, unless `restart` is set. Returns false when the clip is missing.
  static bool PlayAnimByPathName(const std::string& clippath, Object* obj, bool restart);
  // Returns true when the clip was still loading; it is not played then.
  static bool StopAnimByPathName(const std::string& clippath, Object* obj);
  static bool IsAnimationPlay(Object* obj, const std::string& clippath);  // an empty path: any clip
  static void OnAnimLoaded(const std::string& name, const std::shared_ptr<Asset>& animclip);

  // The clip that is loading for an object, one at most.
  static const LDAnimTemp* GetAnimTemp(const Object* obj);
  static const LDAnimTemp* GetAnimTemp(const std::string& clippath, const Object* obj);
  static std::vector<LDAnimTemp> GetAnimInCache(const std::string& clippath);

  static void ClearAnimClip(Object* obj);  // destroys the object's Animation
  static void Destroy();                   // clears both lists

 private:
  static std::vector<LDAnimTemp> _CacheLst;
  static std::vector<std::string> mPlayLst;  // paths of the clips that were played
  static const PerRun perRun_;
};

}  // namespace Lodra

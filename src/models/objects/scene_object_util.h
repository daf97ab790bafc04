// Helpers for trees of scene objects. "The hierarchy" is an object and all below it, hidden ones too, parents first.
#pragma once

#include <string>
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/math/bounds.h"
#include "framework/geometry/aabb.h"
#include "framework/helper/object_util.h"
#include "models/objects/entity.h"

namespace Lodra {

class LDSceneObjectUtil {
 public:
  static void Destroy(Object* obj, bool immediate);

  // --- By name. Null when `obj` is null.
  // Returns `obj` for "default" and for a missing name.
  static Object* GetBindPoint(Object* obj, const std::string& name);
  static Object* GetSceneObjectTransform(Object* obj, const std::string& name);  // null when there is none
  // The same, but null for an empty name.
  static Object* GetSceneObjectByName(Object* obj, const std::string& name);

  // --- Size. Ignores objects on the layers 8 and 9, except for the bounds.
  static std::vector<Renderer*> GetSceneObjectRenderer(Object* obj);
  static void GetSceneObjectAABB(Object* obj, AABB& aabb);
  static void MergeAABB(Renderer* render, AABB& aabb);
  static Bounds GetSceneObjectBounds(Object* obj);  // relative to the object's position

  // --- Layers. Objects on the layers 8, 9, 16 and 17 stay there unless forced.
  static void impSceneObjectlayer(Object* obj, int layer, bool force);
  // For the whole hierarchy; a layer outside 0..31 changes nothing.
  static void SetLayer(Object* go, int layer, bool enforceSet);
  static void SetEntityLayer(Entity* entity, int layer);  // for its scene object only

  // --- Creation
  static Object* Instantiate(Object* obj);
  static Object* NewSceneObject(const std::string& name = {},
                                const std::vector<const RecordType*>& components = {});
};

// How an editor shows a field.
NAMED_ENUM(LDPropertyShowType, ReadOnly, ReadWrite, AnimClipSlider, AnimClipWeightSlider, ModelSkinBoneName,
           ActionTimeSlider, ShowHelpBoxDesc)
struct LDPropertyShowAttribute {
  LDPropertyShowType Display = LDPropertyShowType::ReadWrite;
  static const LDDisplayNameAttribute Default;  // without a name
};

// Marks objects that editors show.
class EditorViewModel : public Component {
 public:
  RECORD(EditorViewModel)
};

}  // namespace Lodra

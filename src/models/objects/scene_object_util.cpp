/*
 * Searches trees of scene objects by name, measures their renderers, changes layers, and creates
 * or destroys objects. The lookups by name share one recursive search and differ in what they
 * return for special names. The measurements start from one list of renderers, hidden ones
 * included, and then drop or keep the effect layers. No function keeps state between calls.
 */
#include "models/objects/scene_object_util.h"

#include "engine/core/world.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/graphics/skinned_mesh_renderer.h"
#include "framework/math/boxes.h"

namespace Lodra {

const LDDisplayNameAttribute LDPropertyShowAttribute::Default;

namespace {

// Layers of the scene's effects. Objects there do not count for the size, and keep their layer.
bool IsEffectLayer(int layer) { return layer == 8 || layer == 9; }
// Objects on 16 and 17 keep their layer but still count for the size, so the measurements test
// IsEffectLayer instead.
bool HasFixedLayer(int layer) { return IsEffectLayer(layer) || layer == 16 || layer == 17; }

// Depth first: a match deep inside the first child comes before a match that is itself the second
// child. An empty name matches an object without a name.
Object* FindNamed(Object* obj, const std::string& name) {
  if (!obj || obj->name == name) return obj;
  for (Object* child : obj->children())
    if (Object* found = FindNamed(child, name)) return found;
  return nullptr;
}

// The empty list for null lets callers loop without a check of their own.
std::vector<Renderer*> Renderers(const Object* obj) {
  return obj ? obj->InChildren<Renderer>(true) : std::vector<Renderer*>();
}

}  // namespace

void LDSceneObjectUtil::Destroy(Object* obj, bool immediate) {
  if (!obj) return;
  if (immediate)
    World::Get().DestroyNow(obj);
  else
    engine::Destroy(obj);
}

// --- By name

Object* LDSceneObjectUtil::GetBindPoint(Object* obj, const std::string& name) {
  // "default" skips the search, so a child that really has this name is not found here.
  Object* found = name == "default" ? nullptr : FindNamed(obj, name);
  return found ? found : obj;
}

Object* LDSceneObjectUtil::GetSceneObjectTransform(Object* obj, const std::string& name) {
  return FindNamed(obj, name);
}

Object* LDSceneObjectUtil::GetSceneObjectByName(Object* obj, const std::string& name) {
  // Without this check, an empty name would find the first object that has no name.
  return name.empty() ? nullptr : FindNamed(obj, name);
}

// --- Size

std::vector<Renderer*> LDSceneObjectUtil::GetSceneObjectRenderer(Object* obj) {
  auto all = Renderers(obj);
  std::erase_if(all, [](const Renderer* renderer) { return IsEffectLayer(renderer->object().layer); });
  return all;
}

void LDSceneObjectUtil::GetSceneObjectAABB(Object* obj, AABB& aabb) {
  if (!obj) return;
  // Earlier contents are dropped even if no renderer follows; with a null object they stay.
  aabb.Clear();
  for (Renderer* renderer : Renderers(obj)) MergeAABB(renderer, aabb);
}

// Renderers that are neither of the two mesh kinds add nothing.
void LDSceneObjectUtil::MergeAABB(Renderer* render, AABB& aabb) {
  if (!render || IsEffectLayer(render->object().layer)) return;
  if (const auto* mesh = dynamic_cast<MeshRenderer*>(render)) {
    const Bounds box = mesh->WorldBounds();
    aabb.Merge(mesh->object().ToLocal(box.min()), mesh->object().ToLocal(box.max()));
  } else if (const auto* skinned = dynamic_cast<SkinnedMeshRenderer*>(render)) {
    const Bounds box = skinned->LocalBounds();
    aabb.Merge(box.min(), box.max());
  }
}

Bounds LDSceneObjectUtil::GetSceneObjectBounds(Object* obj) {
  Bounds all;
  if (!obj) return all;
  for (Renderer* renderer : Renderers(obj)) {
    Bounds box;
    if (const auto* mesh = dynamic_cast<MeshRenderer*>(renderer))
      box = mesh->WorldBounds();
    else if (const auto* skinned = dynamic_cast<SkinnedMeshRenderer*>(renderer))
      box = skinned->LocalBounds();
    else
      continue;
    // The first box is taken as it is, so the empty start value does not become part of the
    // result.
    if (MathUtil::IsBoundsInvalide(all)) {
      all = box;
      continue;
    }
    AABB both(all.min(), all.max());
    both.Merge(box.min(), box.max());
    all = Bounds::Between(both.Mins, both.Maxs);
  }
  all.center = all.center - obj->position();
  return all;
}

// --- Layers

void LDSceneObjectUtil::impSceneObjectlayer(Object* obj, int layer, bool force) {
  // The object must not be null: SetEntityLayer checks that before the call, SetLayer does not.
  PATCHABLE_STATIC(LDSceneObjectUtil::impSceneObjectlayer, obj, layer, force);
  if (force || !HasFixedLayer(obj->layer)) obj->layer = layer;
}

void LDSceneObjectUtil::SetLayer(Object* go, int layer, bool enforceSet) {
  PATCHABLE_STATIC(LDSceneObjectUtil::SetLayer, go, layer, enforceSet);
  if (layer < 0 || layer > 31) return;
  impSceneObjectlayer(go, layer, enforceSet);
  // Children are visited even if their parent kept its layer: below an object on layer 16, a child
  // on layer 0 still changes.
  for (Object* child : go->children()) SetLayer(child, layer, enforceSet);
}

void LDSceneObjectUtil::SetEntityLayer(Entity* entity, int layer) {
  if (entity && layer >= 0 && layer < 32 && entity->SceneObject())
    impSceneObjectlayer(entity->SceneObject(), layer, false);
}

// --- Creation

Object* LDSceneObjectUtil::Instantiate(Object* obj) {
  return obj ? World::Get().Clone(*obj, nullptr, true) : nullptr;
}

Object* LDSceneObjectUtil::NewSceneObject(const std::string& name,
                                          const std::vector<const RecordType*>& components) {
  Object* made = NewObject(name);
  // Adds the components in the order of the list.
  for (const RecordType* component : components) made->Add(*component);
  return made;
}

}  // namespace Lodra

// Shows a model of the framework below its object: reads the model's file, says which assets its parts are made of, and
// plays a clip. Patches and the debug console dress it through Model.
#pragma once

#include "models/model/entity_animation.h"
#include "models/model/ld_model.h"

namespace demo {

using namespace engine;

struct SkinChoice {
  std::string path;
  Lodra::SkinModelType kind = Lodra::SkinModelType::Body;
  RECORD(SkinChoice, path, kind)
};

struct Hanging {
  std::string hanger, path, bone, point;
  RECORD(Hanging, hanger, path, bone, point)
};

class ModelStand : public Component {
 public:
  std::string file, skeleton;
  std::vector<SkinChoice> skins;  // one for each skin of the file, in its order; the next two lists likewise
  std::vector<Hanging> attachments;
  std::vector<std::string> animations;  // "Model&guard&walk"
  std::string clip;                     // played at the start
  RECORD(ModelStand, file, skeleton, skins, attachments, animations, clip)

  Lodra::LDModel* Model() const;
  bool PlayClip(const std::string& name);

  void OnStart() override;
  void OnDestroy() override;

 private:
  void NameParts(Lodra::LDModel& model) const;
  std::shared_ptr<Lodra::Entity> entity_;
};

}  // namespace demo

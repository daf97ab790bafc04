/*
 * Turns the JSON of one enemy into the records and templates that the packer writes, and checks
 * that the packed enemy can work in a fight. ReadEnemy needs only the file: it checks the rows
 * against the described types and stores them under the paths of their record files. CheckFighter
 * comes later, because it loads the character and the model as templates by their paths. It then
 * holds the skills in the source against the state tables of the enemy's class and against the
 * clips of its rig. What does not fit ends in a DataError.
 */
#include "pack/enemies.h"

#include <algorithm>
#include <set>
#include <typeinfo>

#include "actors/character_model.h"
#include "data/characters/character_config.h"
#include "data/enums/states.h"
#include "data/tables/characters.h"
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"
#include "engine/animation/animator.h"
#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/core/patch.h"
#include "engine/physics/collider.h"
#include "pack/records.h"

namespace pack {
namespace {

using engine::At;
using engine::DataError;
using engine::Json;

constexpr int kStandMotion = 1;  // the EMotion of a role that stands

// The parts that a file may have at its top level. ReadEnemy refuses any other, so that a misspelt
// part is reported instead of being ignored.
const std::vector<std::string> kParts = {"name",        "EnemyTable", "EnemyLevelTable", "physics", "skills",
                                         "dropConfigs", "aiSetting",  "character",       "model"};

// {"技能1": {…}} becomes [{"roleState": "技能1", …}].
Json ByState(const Json& attacks, const engine::Type& type) {
  if (!attacks.is_object()) throw DataError("expected attacks by their states in {}");
  Json list = Json::array();
  for (const auto& [state, attack] : attacks.items())
    At(state, [&, &state = state, &attack = attack] {
      // A state may also be written as its number: the key "12" gives the number 12 as roleState,
      // while a name stays a string.
      const bool number = state.find_first_not_of("0123456789") == state.npos;
      Json row{{"roleState", number ? Json::parse(state) : Json(state)}};
      if (!attack.is_object()) throw DataError("expected an attack in {}");
      row.update(attack);
      CheckRecord(type, row);
      list.push_back(std::move(row));
    });
  return list;
}

// Returns the character's template, with its enemyId in the component of its class.
Json Character(const std::string& name, Json character) {
  if (!character.is_object()) throw DataError("expected what differs from the template in {}");
  // The id goes into the component Enemy unless a key names a class derived from it. Keys that are
  // no kind of Character are other components and are passed over.
  std::string kind = "Enemy";
  for (const auto& [key, value] : character.items()) {
    const engine::RecordType* type = engine::findTypeByShortName(key);
    if (!type || !type->Is(QV::Character::description())) continue;
    if (!type->Is(QV::Enemy::description())) throw DataError(key + " is no Enemy");
    kind = key;
  }
  // Creates the component if the file does not have it. For 老鼠, {"Crab": {}} becomes {"Crab":
  // {"enemyId": "老鼠"}}, and {} becomes {"Enemy": {"enemyId": "老鼠"}}.
  character[kind]["enemyId"] = name;
  // The file's keys are laid over this one, so a file that has its own "template" replaces the
  // usual one.
  Json whole{{"template", "Prefabs/Characters/Enemy"}};
  whole.update(character);
  return whole;
}

// The clip that a rig plays for a motion, or null.
const engine::AnimationClip* ClipOf(const engine::Rig& rig, int motion) {
  // Goes from the motion's number, as text, to a clip's name and from there to the clip. A gap at
  // either step gives null, which CheckSkill also uses to learn in which facings the rig can
  // stand.
  const auto* clips = rig.play.find("EMotion");
  const std::string* clip = clips ? clips->find(std::to_string(motion)) : nullptr;
  return clip ? rig.clips.find(*clip) : nullptr;
}

bool HasEvent(const engine::AnimationClip& clip, std::initializer_list<std::string_view> marks) {
  return std::ranges::any_of(
      clip.events, [&](const auto& event) { return std::ranges::find(marks, event.call) != marks.end(); });
}

// Whether the state's class overrides this method of EnemyStateSkill.
bool Overrides(const QV::StateSequent& state, std::string_view operation) {
  // typeid sees the class of the object behind the reference, not StateSequent. If the lookup for
  // it gives the same result as for EnemyStateSkill, the method is not overridden.
  const auto known = engine::findOperations(typeid(state), operation);
  return known != engine::findOperations(typeid(QV::EnemyStateSkill), operation);
}

void CheckSkill(const QV::Enemy& role, const engine::Rig& rig, int state, const Json& attack) {
  // A passive state passes without a row in the table, a shape or a clip.
  if (role.States().FindPassive(state)) return;
  const auto* row = role.States().Find(state);
  if (!row) throw DataError("the class " + role.type().name + " has no such state");
  // Compares addresses: this holds only for a class that has no state table of its own and so
  // shares that of Enemy.
  if (&role.States() == &QV::Enemy::kBaseStates && state != static_cast<int>(QV::ERoleState::技能1))
    throw DataError(role.type().name + " has only the states of any Enemy, which never chooses this one");

  // A plain skill has no class of its own: its clip and its numbers must define all of it.
  const auto made = row->make();
  // The types must be the same. A state of a class derived from EnemyStateSkill is not plain, and
  // may do without a shape or an end event.
  const bool plain = typeid(*made) == typeid(QV::EnemyStateSkill);
  const bool shaped = attack.contains("attackRangeType");
  if (plain && !shaped) throw DataError("expected attackRangeType: without a shape it hits nobody");
  if (shaped && attack.value("attackRangeA", 0.0) <= 0)
    throw DataError("expected attackRangeA, the length of the shape: without it, the skill hits nobody");
  // A class that overrides HandleHit acts on the clip's AttackHit event, for example by throwing. If it also
  // overrides NextState, a later clip may have the event.
  const bool needsHit = Overrides(*made, "HandleHit") && !Overrides(*made, "NextState");

  // A motion below 100 needs a clip for each facing in which the rig can stand.
  const int motion = row->motion.number;
  for (const int facing : {0, 100, 200, 300, 400}) {
    // With stand clips for 1 and 201 only, motion 12 needs the clips 12 and 212; the other three
    // facings are skipped. A motion of 100 or more names one clip whatever the facing, and motion
    // 0 needs none.
    if (motion == 0 || (motion < 100 && !ClipOf(rig, facing + kStandMotion))) continue;
    const int wanted = motion < 100 ? facing + motion : motion;
    const auto* clip = ClipOf(rig, wanted);
    const std::string which = " for EMotion " + std::to_string(wanted);
    if (!clip) throw DataError("the rig " + rig.path + " has no clip" + which);
    // A clip with a next clip may leave the end to that one. Otherwise one of these three events
    // has to end a plain skill.
    if (plain && clip->next.empty() && !HasEvent(*clip, {"AttackEnd", "MotionEnd", "MotionIdle"}))
      throw DataError("the rig's clip" + which + " never calls AttackEnd");
    if (needsHit && !HasEvent(*clip, {"AttackHit"}))
      throw DataError("the rig's clip" + which + " never calls AttackHit, at which the skill acts");
  }
}

}  // namespace

// The source moves into the result first, and everything below reads it from there through `from`.
// CheckFighter needs it again later.
Enemy ReadEnemy(const std::string& name, Json source) {
  Enemy enemy{name, 0, std::move(source), {}, {}};
  const Json& from = enemy.source;
  const auto id = engine::parse<QV::EEnemyId>(name);
  if (!id) throw DataError("there is no " + name + " in EEnemyId");
  enemy.id = static_cast<int>(*id);
  if (!from.is_object()) throw DataError("expected the parts of an enemy in {}");
  for (const auto& [part, value] : from.items())
    if (std::find(kParts.begin(), kParts.end(), part) == kParts.end())
      throw DataError("an enemy has no " + part + engine::Known(part, kParts));

  const auto add = [&](const std::string& table, const engine::Type& type, const Json& row) {
    // The row is checked as the file has it, before the id is put in front. The path holds an
    // array with this one row, since it is an addition to the table.
    At(table, [&] { CheckRecord(type, row); });
    Json columns{{"id", enemy.id}};
    columns.update(row);
    enemy.records["Config/ConfigData/" + table + ".bytes"] = Json::array({columns});
  };
  const auto row = [&](const std::string& table, const engine::Type& type) {
    // Has to come before from[table]: on a const Json, operator[] must not be given a key that is
    // absent.
    if (!from.contains(table)) throw DataError("expected its " + table);
    add(table, type, from[table]);
  };
  if (!from.contains("name")) throw DataError("expected its name, as players read it");
  add("CharacterTable", CharacterTable::description(), {{"characterName", from["name"]}});
  row("EnemyTable", EnemyTable::description());
  row("EnemyLevelTable", EnemyLevelTable::description());

  Json config = Json::object();
  const auto attacks = [&](const char* part, const engine::Type& type) {
    if (from.contains(part)) At(part, [&] { config[part] = ByState(from[part], type); });
  };
  attacks("physics", QV::EnemyPhysics::description());
  attacks("skills", QV::EnemySkill::description());
  for (const char* part : {"dropConfigs", "aiSetting"})
    if (from.contains(part)) config[part] = from[part];
  // The drops and the AI settings were copied as they are, so this check of the whole item is the
  // first that covers them.
  CheckRecord(QV::EnemyConfigItem::description(), config);
  // JSON objects have text as keys, hence the id as a string. The levels above it are created on
  // the way.
  enemy.records["Data/role.gdata"]["enemy"]["data"][std::to_string(enemy.id)] = std::move(config);

  // The character is made only along with a model. Without one, both templates stay absent, and
  // CheckFighter would have nothing to load.
  if (from.contains("model")) {
    At("character",
       [&] { enemy.templates["character"] = Character(name, from.value("character", Json::object())); });
    enemy.templates["model"] = from["model"];
  }
  return enemy;
}

void CheckFighter(const Enemy& enemy) {
  // Both are read from the packed assets and not from enemy.templates, so that whatever they take
  // over from other templates counts too.
  const auto character = engine::assets::Load<engine::Template>(enemy.CharacterPath());
  const auto model = engine::assets::Load<engine::Template>(enemy.ModelPath());
  const auto* role = character ? character->prototype()->Get<QV::Enemy>() : nullptr;
  if (!role) throw DataError("expected an enemy", "character");
  const auto* animator = model ? model->prototype()->Get<engine::Animator>() : nullptr;
  if (!animator || !animator->rig) throw DataError("expected an Animator with a rig", "model");
  if (!model->prototype()->Get<QV::CharacterModel>()) throw DataError("expected a CharacterModel", "model");
  if (!model->prototype()->Get<engine::Collider>())
    throw DataError("expected a collider: without one nobody can hit it", "model");
  for (const auto& moved : animator->rig->targets)
    if (!moved.path.empty() && !model->prototype()->Find(moved.path))
      throw DataError("the rig " + animator->rig->path + " moves " + moved.path + ", which is not there",
                      "model");
  // ReadEnemy has made sure that EnemyTable is there, so CheckFighter must only get an Enemy that
  // comes from it.
  if (enemy.source["EnemyTable"].value("blood", 0) < 1)
    throw DataError("expected blood: without any it cannot die", "EnemyTable");

  // A named copy, because items() only refers to its object and would outlive a temporary one.
  const Json skills = enemy.source.value("skills", Json::object());
  std::set<int> states;
  for (const auto& [name, attack] : skills.items())
    At("skills." + name, [&, &name = name, &attack = attack] {
      const auto known = engine::parse<QV::ERoleState>(name);
      // Names and numbers end up as the same int, so the checks below need not care how the file
      // wrote a state.
      const int state = known ? static_cast<int>(*known) : std::stoi(name);
      states.insert(state);
      CheckSkill(*role, *animator->rig, state, attack);
    });
  const auto need = [&](int state, std::string_view name, const char* why) {
    if (states.contains(state)) return;
    throw DataError("expected the numbers of " + std::to_string(state) + " " + std::string(name) + ", " + why,
                    "skills");
  };
  // Goes through the table of the enemy's class and then those of its bases, as an enemy also has
  // the states that it inherits.
  for (const auto* table = &role->States(); table; table = table->base())
    for (const auto& row : table->rows()) {
      // A state with any weight, near or far, can be drawn in a fight, so the file must have its
      // numbers.
      if (row.rules.near + row.rules.far > 0) need(row.state, row.name, "which it chooses in a fight");
      const int next = static_cast<int>(row.rules.next);
      // Only what follows a skill in the file matters. It is looked up from the class's own table,
      // even while the loop is at a base.
      const auto* follows = states.contains(row.state) ? role->States().Find(next) : nullptr;
      // The state made here lives only until the end of this condition, which asks for its class
      // and nothing more.
      if (!follows || !dynamic_cast<const QV::EnemyStateSkill*>(follows->make().get())) continue;
      need(next, follows->name, ("which follows " + std::string(row.name)).c_str());
      if (row.motion.number != 0 && row.motion.number == follows->motion.number)
        throw DataError(std::string(follows->name) + " has the motion of " + std::string(row.name) +
                            ", which it follows: it would not begin",
                        "skills");
    }
  const Json thinks = enemy.source.value("aiSetting", Json::object());
  // An enemy without skills never strikes and needs no distance.
  if (!skills.empty() && thinks.value("attackDistance", 0.0) <= 0)
    throw DataError("expected attackDistance: how near a target must be before the enemy strikes", "aiSetting");
  if (!thinks.value("forbiddeMoving", false) && enemy.source["EnemyTable"].value("moveSpeed", 0.0) <= 0)
    throw DataError("expected moveSpeed, or forbiddeMoving in aiSetting", "EnemyTable");
}

}  // namespace pack

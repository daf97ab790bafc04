/*
 * Walks through packed records by their type descriptions and logs names and numbers that lead
 * nowhere, besides breaches of some rules for single tables. A table of references says which
 * member must name what: a member of another class, a character, or a path. The records are read
 * twice, first to gather the names that exist and then to look up the references, so a record may
 * refer to one in a later file. The file and place noted during the walk go into the messages.
 * Labels of templates come last, since they need the gathered text ids.
 */
#include "pack/names.h"

#include <algorithm>
#include <cassert>
#include <functional>
#include <optional>
#include <regex>
#include <vector>

#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/config/setup_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/items/strengthening.h"
#include "data/record.h"
#include "data/record_types.h"
#include "data/story/flow_data.h"
#include "data/story/mission_data.h"
#include "data/tables/items.h"
#include "data/tables/texts.h"
#include "data/tables/world.h"
#include "data/world/map_data.h"
#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/core/log.h"
#include "engine/core/value.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "story/flow/movie_converter.h"
#include "story/flow/story_deeds.h"

namespace pack {
namespace {

using engine::Field;
using engine::Kind;
using engine::ListType;
using engine::RecordType;
using engine::Type;
using engine::Value;

// A member that refers to something by its name or number. 0 and empty texts refer to nothing.
struct Reference {
  const char* from;       // "Class.member"
  const char* to;         // the member that holds the same name; or a path, where "*" stands for the name
  const char* kind = "";  // "member=value": checks only records with this value, and requires a name there
  char separator = 0;     // between several names in one text. With '|', a comma ends the name
};

constexpr const char *kLine = "DialogTable.id", *kItem = "ItemTable.id", *kScript = "Data/Movies/*.gmov",
                     *kTask = "Task.tid", *kMission = "Mission.id", *kDoor = "MapDoor.index",
                     *kSound = "AudioTable.id", *kBuff = "BuffTable.id", *kRoom = "Prefabs/Map/*",
                     *kEnglish = "zh_CN_Auto.Content";
constexpr const char *kModel = "model", *kCharacter = "character";  // characters with a template; all of them

// A member may stand in several rows, and all that fit a record are applied.
// CharacterOperation.characterId must name a character in any operation, but for 创建角色 it must also
// be given and have a template. A row without a kind accepts an empty member.
constexpr Reference kReferences[] = {
    // Event scripts
    {"DialogOperation.dialogId", kLine, "eDialogOperation=对白"},
    {"DialogOperation.textId", "TextTable.id"},
    {"DialogOperation.characterId", kCharacter},
    {"SceneOperation.map", kRoom, "eMapOperation=创建场景"},
    {"CharacterOperation.characterId", kModel, "eActorOperation=创建角色"},
    {"CharacterOperation.characterId", kModel, "eActorOperation=创建互动角色"},
    {"CharacterOperation.aimCharacterId", kModel, "eActorOperation=角色变身"},
    {"CharacterOperation.characterId", kCharacter},
    {"CharacterOperation.aimCharacterId", kCharacter},
    {"CameraOperation.characterId", kCharacter},
    {"AudioOperation.AudioId", kSound},
    {"UIOperation.ImageName", "Texture/UICustom/*", "eUIOperation=图片"},
    {"UIOperation.uiName", "Prefabs/UI/*", "eUIOperation=打开关闭UI"},
    {"SystemOperation.itemId", kItem},

    // Tasks
    {"TaskConfig.flowId", "FlowConfig.id"},
    {"FlowConfig.startTaskId", kTask},
    {"FlowConfig.characterId", kCharacter, "taskType=对话"},
    {"PreTaskNeed.taskID", kTask},
    {"Task.next", kTask},
    {"Task.givs", kTask},
    {"PlayerEvent.characterId", kCharacter},
    {"FixedMovie.eventName", kScript},
    {"CondMov.movName", kScript},
    {"RandomMov.movName", kScript},
    {"TaskCondition.taskMovie", kScript},
    {"TaskCondition.missionId", kMission, "eCountOperation=完成任务"},
    {"TaskCondition.itemId", kItem, "eCountOperation=获得物品"},
    {"TaskCondition.doorIndex", kDoor},

    // Missions
    {"MissionConfig.missionGroupId", "MissionGroupConfig.id"},
    {"Mission.groupId", "MissionGroupConfig.id"},
    {"MissionGroupConfig.name", kEnglish},
    {"MissionGroupConfig.client", kEnglish},
    {"Mission.tipSimple", kEnglish},
    {"Mission.tipDetail", kEnglish},
    {"MissionFinish.tipFinished", kEnglish},
    {"MissionFixedMovie.eventName", kScript},
    {"MissionCondition.itemId", kItem, "type=获得物品"},
    {"MissionCondition.dialogIdList", kLine, "type=多NPC对话", ','},
    {"MissionCondition.dialogOrOptionId", kLine, "dialogType=对话"},
    {"MissionCondition.dialogOrOptionId", "DialogOptionTable.id", "dialogType=对话选项"},
    {"MissionCondition.mapId", kRoom, "type=进入地图"},
    {"MissionCondition.enemyId", "Prefabs/Characters/Enemy/*", "type=击杀某个怪物"},
    {"MissionReward.itemId", kItem, "type=物品"},
    {"MissionConsume.itemId", kItem, "consumeType=物品"},
    {"MissionReset.elevatorListOpen", "ElevatorTable.id"},
    {"MissionReset.elevatorListForbidden", "ElevatorTable.id"},
    {"MapDoorSelector.doorIndex", kDoor},
    {"CharacterPair.characterId", kCharacter},

    // Rooms
    {"MapDoor.nextDoorIndex", kDoor},
    {"MapDoor.movieExit", kScript},
    {"MapDoor.movieEnter", kScript},
    {"MapDoor.missionMovie", kScript},
    {"MapDoor.itemId", kItem},
    {"MapDoor.missionRemoveTP", kMission, "", ','},
    {"MapDoor.missionCond", kMission, "", ','},
    {"NpcPosition.characterId", kModel},
    {"NpcPosition.mapId", kRoom},
    {"SecondMapNode.name", kEnglish},
    {"SecondMapNode.triggerMovie", kScript},
    {"ItemData.itemId", kItem},

    // Talks and texts
    {"DialogTable.characterId", kCharacter},
    {"DialogTable.text", kEnglish},
    {"DialogTable.movie", kScript, "", '|'},
    {"DialogOptionTable.dialogIdPre", kLine, "", ';'},
    {"DialogOptionTable.text", kEnglish},
    {"MurmurConditionTable.characterId", kCharacter},
    {"MurmurConditionTable.content", kEnglish},
    {"MurmurFixedTable.characterId", kCharacter},
    {"MurmurFixedTable.content", kEnglish},
    {"MurmurRandomTable.content", kEnglish},
    {"TextTable.text", kEnglish},
    {"CharacterTable.characterName", kEnglish},
    {"MapTable.mapName", kEnglish},
    {"ElevatorTable.name", kEnglish},
    {"ElevatorTable.doorIndex", kDoor},

    // Items
    {"ItemTable.name", kEnglish},
    {"ItemTable.describe", kEnglish},
    {"ItemTable.iconName", "Texture/物品图标/*.png"},
    {"FoodTable.id", kItem},
    {"FoodTable.buffId", kBuff},
    {"MaterialTable.id", kItem},
    {"ConsumeTable.id", kItem},
    {"TreasureTable.id", kItem},
    {"OrnamentTable.id", kItem},
    {"EquipTable.id", kItem},
    {"EquipTable.describeJS", kEnglish},
    {"EquipTable.describeKB", kEnglish},
    {"RecipeTable.id", kItem},
    {"RecipeTable.name", kEnglish},
    {"RecipeTable.itemId", kItem},
    {"RecipeTable.cookingIdName", kItem, "", '|'},
    {"AlchemyTable.name", kEnglish},
    {"AlchemyTable.alchemyId", kItem},
    {"AlchemyTable.costIdName", kItem, "", '|'},
    {"EquipStrengthen.name", kEnglish},
    {"EquipStrengthen.describe", kEnglish},
    {"EquipStrengthenConfig.equipId", "EquipTable.id"},
    {"MaterialItem.id", kItem},
    {"DealTable.id", kCharacter},
    {"DealTable.itemIdNum", kItem, "", '|'},
    {"DealTable.uniqueItem", kItem, "", '|'},
};

// Returns a field's name as sources write it: "id" for "_id", "flowType" for "<flowType>k__BackingField".
std::string Written(const std::string& field) {
  // "<flowType>k__BackingField" starts at 1 and has its '>' at 9, which leaves the 8 letters
  // between. Without a '>', find returns npos, and the huge count takes the rest of the text, as
  // "id" from "_id".
  const std::size_t start = field.find_first_not_of("_<");
  return field.substr(start, field.find('>') - start);
}

// The game's class of that name. Tables have no namespace.
const RecordType* ClassOf(const std::string& name) {
  const RecordType* known = engine::findType("QV." + name);
  return known ? known : engine::findType(name);
}

// A member by its written name, of a class and those derived from it.
struct Member {
  const RecordType* of;
  std::string name;

  explicit Member(const std::string& text)
      : of(ClassOf(text.substr(0, text.find('.')))), name(text.substr(text.find('.') + 1)) {
    // With asserts on, a row that misspells a class or member stops the program here, before any
    // record is read.
    assert(of && In(*of));
  }
  const Field* In(const RecordType& type) const {
    // A null result means that this type has no such member, so callers can offer records of any
    // type and skip those that do not fit.
    if (!type.Is(*of)) return nullptr;
    const auto& fields = type.Fields();
    const auto found =
        std::ranges::find(fields, name, [](const Field& field) { return Written(field.name); });
    return found == fields.end() ? nullptr : &*found;
  }
};

// The names that a member holds.
std::vector<std::string> NamesIn(const Type& type, const void* at, char separator = 0) {
  std::vector<std::string> names;
  if (type.kind == Kind::List) {
    const auto& list = static_cast<const ListType&>(type);
    // The separator is not passed on, so an element of a list counts as one whole name.
    for (std::size_t i = 0; i < list.Count(at); ++i)
      for (std::string& name : NamesIn(list.element, list.At(at, i))) names.push_back(std::move(name));
    return names;
  }
  const Value value = Value::Read(type, at);
  if (value.number() && value.number()->whole == 0) return names;
  const std::string text = value.ToText();
  if (separator == 0) return text.empty() ? names : std::vector{text};
  // With '|', "150,3|151,1" gives 150 and 151, as what follows the comma is dropped. With ',' or
  // ';' the whole part is the name. Empty parts, such as after a separator at the end, are
  // skipped.
  for (const std::string_view part : QV::Split(text, separator))
    if (!part.empty()) names.emplace_back(part.substr(0, separator == '|' ? part.find(',') : part.npos));
  return names;
}

using Visit = std::function<void(const RecordType& type, const void* record, const std::string& place)>;

// Calls `visit` for a record and all records in it. `seen` guards against records that refer to one another.
void EachRecord(const Type& type, const void* at, const std::string& place, const Visit& visit,
                std::set<const void*>& seen) {
  const auto each = [&](const ListType& list, const void* from, auto&& placeOf) {
    for (std::size_t i = 0; i < list.Count(from); ++i)
      EachRecord(list.element, list.At(from, i), placeOf(i, list.At(from, i)), visit, seen);
  };
  if (type.kind == Kind::Record) {
    const auto& record = static_cast<const RecordType&>(type);
    // The record itself is visited before those inside it, so its own faults are logged first.
    visit(record, at, place);
    // The dot is left out at the root, where the place is still empty. Members thus read "list",
    // then "list[2]", then "list[2].id".
    for (const Field& field : record.Fields())
      EachRecord(field.type, field.In(at), place + (place.empty() ? "" : ".") + Written(field.name), visit,
                 seen);
  } else if (type.kind == Kind::Pointer) {
    const auto& pointer = static_cast<const engine::PointerType&>(type);
    const Type& target = pointer.TypeOfTarget(at);
    // This shared pointer also keeps the target alive while the walk is inside it.
    const auto record = pointer.Get(at);
    // A record that several pointers share is visited once, at the place where it is first
    // reached. The pointer adds nothing to the place, so messages show the member that holds it.
    if (record && seen.insert(record.get()).second)
      EachRecord(target, engine::Address(target, record), place, visit, seen);
  } else if (type.kind == Kind::List || type.kind == Kind::Array) {
    each(static_cast<const ListType&>(type), at,
         [&](std::size_t i, const void*) { return place + "[" + std::to_string(i) + "]"; });
  } else if (type.kind == Kind::Dictionary) {
    const auto& table = static_cast<const engine::TableType&>(type);
    // The entries are copied into a temporary list so that they can be walked by index. It must
    // live until the loop ends, because the visited values lie in it.
    const auto entries = table.entries.Make();
    table.CopyTo(at, entries.get());
    const auto& entry = static_cast<const RecordType&>(table.entries.element);
    for (std::size_t i = 0; i < table.entries.Count(entries.get()); ++i) {
      const void* pair = table.entries.At(entries.get(), i);
      // An entry is a record with the key first and the value second. The walk goes into the
      // value, while the key becomes a part of the place: the entry 105 of "enemy.data" is
      // "enemy.data.105".
      const Field &key = entry.Fields()[0], &value = entry.Fields()[1];
      EachRecord(value.type, value.In(pair), place + "." + Value::Read(key.type, key.In(pair)).ToText(),
                 visit, seen);
    }
  }
}

template <class T>
const T* As(const RecordType& type, const void* record) {
  // Compares the exact type, so a record of a derived class gives null here, unlike with
  // Member::In.
  return &type == &T::description() ? static_cast<const T*>(record) : nullptr;
}

// Keeps references to the records and assets it is given, so both must outlive it. The constructor
// prepares the sets of names to gather, Run fills them and checks the records, and CheckLabels may
// be called after that.
class NameCheck {
 public:
  NameCheck(const std::map<std::string, PackedFile>& records, const std::set<std::string>& assets)
      : records_(records), assets_(assets) {
    for (const Reference& row : kReferences) {
      const std::string from = row.from, kind = row.kind;
      Row& made = references_.emplace_back(Row{Member(from), row, {}, {}});
      // Creates an empty set, which tells Learn to gather this member's names. Exists reads the
      // sets with at(), which throws for a member that was never entered.
      if (IsMember(row.to)) known_[row.to];
      if (kind.empty()) continue;
      // For "DialogOperation.dialogId" with the kind "eDialogOperation=对白", this makes the member
      // "DialogOperation.eDialogOperation", to be compared with "对白". The kind thus belongs to the
      // same class as the reference.
      made.kind.emplace(from.substr(0, from.find('.') + 1) + kind.substr(0, kind.find('=')));
      made.kindIs = kind.substr(kind.find('=') + 1);
    }
    // These are not the target of any row above. Some are looked up by the checks below, as
    // DealTable.id is by CheckAnswer; others, such as PlayerLevelTable.id, are gathered so that
    // Learn reports an id that stands twice.
    for (const char* member :
         {"CharacterTable.id", "MapTable.id", "DealTable.id", "zh_CN_Auto.id", "PlayerLevelTable.id",
          "ValueTable.id", "MurmurConditionTable.id", "MurmurFixedTable.id", "MurmurRandomTable.id"})
      known_[member];
    for (const auto& [table, kind] : kItemKinds) known_[table + std::string(".id")];
    // Must follow all additions to known_, or Learn would miss the later members. The pointers
    // stay valid because a std::map does not move its values.
    for (auto& [member, names] : known_) named_.emplace_back(Member(member), &names);
  }

  void Run() {
    EachFile([this](const RecordType& type, const void* record) { Learn(type, record); });
    EachFile([this](const RecordType& type, const void* record) {
      // Every row is tried on every record; CheckReference returns at once where the class does
      // not fit.
      for (const Row& row : references_) CheckReference(row, type, record);
      if (const auto* line = As<DialogTable>(type, record)) CheckLine(*line);
      if (const auto* answer = As<DialogOptionTable>(type, record)) CheckAnswer(*answer);
      if (const auto* sound = As<AudioTable>(type, record))
        Need("name", "Audio/*", sound->pathPrefix + "/" + sound->name + "." + sound->fileType);
      if (const auto* remark = As<MurmurConditionTable>(type, record))
        CheckChapters("chapter", remark->chapter);
      if (const auto* remark = As<MurmurRandomTable>(type, record)) CheckChapters("chapter", remark->chapter);
      if (const auto* item = As<ItemTable>(type, record)) CheckItem(*item);
      if (const auto* drop = As<QV::DropConfig>(type, record)) CheckDrop(*drop);
      if (const auto* movie = As<QV::SpecMov>(type, record)) CheckDeed(*movie);
      // Is() also accepts derived classes, so the delay is checked for every kind of event, where
      // As would need the exact class.
      if (type.Is(QV::BaseEvent::description())) CheckDelay(type, record);
      if (const auto* weapon = As<QV::EquipStrengthenConfig>(type, record)) CheckSteps(*weapon);
      if (const auto* room = As<QV::MapConfig>(type, record))
        Need("mapId", "MapTable.id", std::to_string(static_cast<int>(room->mapId)));
      CheckKind(type, record);
    });
    if (assets_.contains("Scenes/GameScene")) CheckMembers();  // else only a part of a game is packed
  }

  void CheckLabels(const PackedFile& screen) {
    // Expects JSON without spaces, as the packer writes templates. [^}]* cannot pass a closing
    // brace, so the key of a later component is not taken for this label's.
    static const std::regex kKey(R"re("Localization\w*Label":\{[^}]*"key":(\d+))re");
    file_ = screen.file;
    place_ = "LocalizationLabel";
    const std::string& text = screen.bytes;
    // The key 0 is passed over, like a number 0 in a record: it refers to no text.
    for (std::sregex_iterator label(text.begin(), text.end(), kKey), end; label != end; ++label)
      if ((*label)[1] != "0") Need("key", "zh_CN_Auto.id", (*label)[1]);
  }

 private:
  struct Row {
    Member from;
    const Reference& is;
    std::optional<Member> kind;
    std::string kindIs;
  };

  static bool IsMember(const std::string& to) { return to.find('.') != to.npos && to.find('/') == to.npos; }

  template <class See>
  void EachFile(See see) {
    // The place is stored before the callback runs, because Fault reads it from there and the
    // checks do not pass it along.
    const Visit visit = [&](const RecordType& type, const void* record, const std::string& place) {
      place_ = place;
      see(type, record);
    };
    for (const auto& [path, record] : records_) {
      // A fresh set for each file: the records of the last one are freed by now, and a new record
      // at the same address would otherwise be skipped as seen.
      std::set<const void*> seen;
      file_ = record.file;
      // Files outside Config/ hold one root record, whose place starts empty. Those in Config/
      // hold an array of rows, and a place there starts with the row's id, as in "row 150".
      if (!path.starts_with("Config/")) {
        const auto root = data::ReadRecord<std::shared_ptr<engine::Record>>(record.bytes, file_);
        EachRecord(engine::typeOf<std::shared_ptr<engine::Record>>(), &root, "", visit, seen);
        continue;
      }
      using Rows = engine::Array<std::shared_ptr<engine::Record>>;
      for (const auto& row : data::ReadRecord<Rows>(record.bytes, file_))
        if (const auto* table = dynamic_cast<const IConfig*>(row.get()))
          EachRecord(row->type(), table, "row " + std::to_string(table->id), visit, seen);
    }
  }

  void Learn(const RecordType& type, const void* record) {
    // A failed insert means that the name was there already, which is a fault for ids. Content is
    // exempt, since two rows of texts may have the same words.
    for (auto& [member, names] : named_)
      if (const Field* field = member.In(type))
        for (const std::string& name : NamesIn(field->type, field->In(record)))
          if (!names->insert(name).second && member.name != "Content")
            Fault(member.name, "there is another " + name);
    // Kept apart from the ids, as CheckLine needs the indices to tell whether a line has a
    // successor.
    if (const auto* line = As<DialogTable>(type, record)) lineIndices_.insert(line->index);
  }

  void Fault(const std::string& member, const std::string& problem) const {
    std::string file = file_, place = place_;
    constexpr std::string_view kEnemyPrefix = "enemy.data.";  // packed from the enemy's own file
    if (place.starts_with(kEnemyPrefix)) {
      // In "enemy.data.105.drops[0]" the prefix takes 11 characters and the next dot is at 14, so
      // the id is "105" and the place becomes "drops[0]". If no dot follows, min() gives the end
      // of the text, and the place becomes empty.
      const std::size_t dot = std::min(place.find('.', kEnemyPrefix.size()), place.size());
      const int id = std::stoi(place.substr(kEnemyPrefix.size(), dot - kEnemyPrefix.size()));
      // Keeps the name of the content folder, up to the first slash, and replaces the rest by the
      // path of the enemy's file.
      file.replace(file.find('/') + 1, file.npos,
                   "Enemies/" + QV::QVHelper::GetCharacterName(id) + ".enemy.json");
      place.erase(0, dot + 1);
    }
    // So is its row with the name that players read.
    if (file.ends_with("CharacterTable.bytes.json") && QV::QVHelper::IsEnemy(std::stoi(place.substr(4))))
      return engine::LogError(file.substr(0, file.find('/') + 1) + "Enemies/" +
                              QV::QVHelper::GetCharacterName(std::stoi(place.substr(4))) +
                              ".enemy.json: name: " + problem);
    // The dot is needed only between two names. The place is empty for a root record, and
    // CheckItem gives no member because its fault concerns the whole row.
    const char* joint = place.empty() || member.empty() ? "" : ".";
    engine::LogError(file + ": " + place + joint + member + ": " + problem);
  }

  // --- Names

  // Whether the character has a template. It is named after the character, or after its number if it has no name.
  bool HasModel(const std::string& number) const {
    // The text must begin with a number, since std::stoi throws otherwise.
    const std::string name = QV::QVHelper::GetCharacterName(std::stoi(number));
    return std::ranges::any_of(
        std::initializer_list<const char*>{"Characters/Player/", "Characters/Npc/", "Characters/Enemy/",
                                           "MapObject/"},
        [&](const char* folder) { return assets_.contains("Prefabs/" + (folder + name)); });
  }

  bool Exists(const std::string& to, const std::string& name) const {
    if (to == kModel) return HasModel(name);
    if (to == kCharacter) {
      const std::string known = QV::QVHelper::GetCharacterName(std::stoi(name));
      // A name that equals the number is no proof that the character exists. Then a template or a
      // row in CharacterTable must show it.
      return (!known.empty() && known != name) || HasModel(name) ||
             known_.at("CharacterTable.id").contains(name);
    }
    if (IsMember(to)) return known_.at(to).contains(name);
    const std::string path = PathOf(to, name);
    // Scripts are record files below Data/, which the packer does not list among the assets, so
    // both collections are searched.
    return assets_.contains(path) || records_.contains(path);
  }

  static std::string PathOf(std::string pattern, const std::string& name) {
    return pattern.replace(pattern.find('*'), 1, name);
  }

  void Need(const std::string& member, const std::string& to, const std::string& name) const {
    if (Exists(to, name)) return;
    // Must come before the call of PathOf, because these two targets are words without a '*'.
    if (to == kModel || to == kCharacter) return Fault(member, "there is no character " + name);
    if (!IsMember(to)) return Fault(member, "there is no " + PathOf(to, name));
    if (to.starts_with("zh_CN_Auto.")) return Fault(member, "texts.json has no text " + name);
    // Splits the target for the message: "ItemTable.id" and 150 give "ItemTable has no id 150".
    const std::size_t dot = to.find('.');
    Fault(member, to.substr(0, dot) + " has no " + to.substr(dot + 1) + " " + name);
  }

  void CheckReference(const Row& row, const RecordType& type, const void* record) const {
    const Field* field = row.from.In(type);
    if (!field) return;
    if (row.kind) {
      // Needs no test for null: the kind is a member of the same class as the reference, which
      // this record has just been found to fit.
      const Field* kind = row.kind->In(type);
      if (Value::Read(kind->type, kind->In(record)).ToText() != row.kindIs) return;
    }
    const auto names = NamesIn(field->type, field->In(record), row.is.separator);
    // Only a row with a kind demands a name. Other rows let an empty member pass, and the loop
    // below has nothing to do.
    if (row.kind && names.empty()) Fault(row.from.name, "expected one, for " + row.kindIs);
    for (const std::string& name : names) Need(row.from.name, row.is.to, name);
  }

  // --- Checks beyond references

  void CheckLine(const DialogTable& line) const {
    // A positive number is the id of the next line, and 0 leads on to the line whose index is one
    // higher: after index 41 there must be a 42. Negative numbers are not checked.
    if (line.nextOperationType > 0) Need("nextOperationType", kLine, std::to_string(line.nextOperationType));
    if (line.nextOperationType == 0 && !lineIndices_.contains(line.index + 1))
      Fault("nextOperationType",
            "0 means the line with the index " + std::to_string(line.index + 1) + ", and there is none");
  }

  // Reads the answer's texts as UIDialogOption does.
  void CheckAnswer(const DialogOptionTable& answer) const {
    constexpr int kOtherAnswers = 1, kTrade = 2, kFirstLine = 6;
    const auto parts = QV::Split(answer.dialogIdNext, ',');
    const int leads = QV::ParseNumber<int>(parts[0]).value_or(0);
    const std::string to(parts.size() > 1 ? parts[1] : "");
    if (leads >= kFirstLine) Need("dialogIdNext", kLine, std::to_string(leads));
    if (leads == kOtherAnswers) Need("dialogIdNext", kLine, to);
    if (leads == kTrade) Need("dialogIdNext", "DealTable.id", to);

    CheckChapters("chapterCondition", answer.chapterCondition);

    // The condition "7,150,3" asks for three of item 150.
    constexpr std::string_view kItemCondition = "7,";
    // The text is split at '|' and then at '#', so "7,150,3#7,151,1|7,152,2" has the items 150,
    // 151 and 152 looked up. The comma in the prefix keeps a condition such as "70,1" out.
    for (const std::string_view any : QV::Split(answer.attributeCondition, '|'))
      for (const std::string_view need : QV::Split(any, '#'))
        if (need.starts_with(kItemCondition))
          Need("attributeCondition", kItem, std::string(QV::Split(need, ',')[1]));
  }

  void CheckChapters(const std::string& member, const std::string& chapters) const {
    if (chapters.empty()) Fault(member, "expected \"9\", for every chapter, or a list such as \"0,2\"");
  }

  void CheckItem(const ItemTable& item) const {
    std::string all;
    for (const auto& [table, kind] : kItemKinds) all += (all.empty() ? "" : ", ") + std::string(table);
    // An item needs a row in one of the tables of kItemKinds besides its row in ItemTable. The
    // message lists these tables, so that the missing row can be added to the right one.
    if (KindOf(std::to_string(item.id)).empty()) Fault("", "no table tells of what kind it is (" + all + ")");
  }

  std::string KindOf(const std::string& item) const {
    // The first table that has the item decides, in the order of kItemKinds. An empty result means
    // that none has it.
    for (const auto& [table, kind] : kItemKinds)
      if (known_.at(table + std::string(".id")).contains(item)) return QV::nameOf(kind);
    return "";
  }

  // With a wrong itemType, the item would come into the wrong part of the bag.
  void CheckKind(const RecordType& type, const void* record) const {
    // Looks for the two members by name, so it covers any class that has both, without a list of
    // classes to maintain.
    const Field *item = type.Find("itemId"), *kind = type.Find("itemType");
    if (!item || !kind) return;
    const std::string right = KindOf(Value::Read(item->type, item->In(record)).ToText());
    const std::string given = Value::Read(kind->type, kind->In(record)).ToText();
    // An item of unknown kind is passed over here, which includes the number 0. CheckItem reports
    // items that lack a kind.
    if (!right.empty() && given != right) Fault("itemType", "expected " + right + ", not " + given);
  }

  void CheckDrop(const QV::DropConfig& drop) const {
    // An empty list may have the weight 0, as it has nothing to drop.
    if (!drop.dropItems.empty() && drop.weight <= 0) Fault("weight", "without any it never falls");
    for (const auto& item : drop.dropItems)
      if (!item || item->num <= 0 || (item->itemId == 0 && item->itemType != QV::EItemType::金币))
        Fault("dropItems", "expected a num, and an itemId or gold: nothing else can fall");
  }

  // The game cannot be saved until a delayed entry has run.
  void CheckDelay(const RecordType& type, const void* entry) const {
    constexpr float kMaxSeconds = 90;
    // Run calls this only for BaseEvent and classes derived from it, so the member is used without
    // a test for null.
    const Field* delay = type.Find("Delay");
    if (Value::Read(delay->type, delay->In(entry)).As<float>() > kMaxSeconds)
      Fault("Delay", "nobody can save for so long; expected at most 90 seconds");
  }

  // Chapters and lessons have no tables: the game finds their names, and the pictures of lessons, by these members.
  void CheckMembers() {
    // No record is being read at this point, so the messages are made to point to the header that
    // declares the enum.
    file_ = "src/data/enums/story.h";
    place_ = "EChapter";
    for (const auto& [name, number] : enumNames(QV::EChapter{}).Members()) Need(name, kEnglish, name);
    file_ = "src/data/enums/screens.h";
    place_ = "EGameGuide";
    // GetGuideTexturePath takes no device, so the loop below sets it through the global state of
    // QVConfig. That state stays changed afterwards, and checks added behind this one must not
    // count on its old values.
    QV::QVConfig::setupConfig = std::make_shared<QV::SetupConfig>();
    for (const auto& [name, number] : enumNames(QV::EGameGuide{}).Members()) {
      if (number == 0) continue;
      Need(name, kEnglish, name);
      for (const int device : {0, 1, 2}) {  // keys, pad, touch
        // Both flags are set on every turn, so that none is left over from the device before: 0
        // has neither, 1 only the pad and 2 only touch.
        QV::QVConfig::handlerActive = device == 1;
        QV::QVConfig::setupConfig->mobileMode = device == 2;
        const std::string picture = QV::QVConfig::GetGuideTexturePath(static_cast<QV::EGameGuide>(number));
        // With "*" as the pattern, the picture's path is itself the name that must exist.
        if (!picture.empty()) Need(name, "*", engine::NormalPath(picture));
      }
    }
  }

  void CheckSteps(const QV::EquipStrengthenConfig& weapon) const {
    // A child is a step of the same weapon. It is looked up in this weapon and not among gathered
    // names, where a step of another weapon would count as well.
    for (const auto& step : weapon.list)
      for (const int child : step->children)
        if (!weapon.GetEquipStrengthen(child))
          Fault("list", "step " + std::to_string(step->id) + " opens " + std::to_string(child) +
                            ", and there is none");
  }

  void CheckDeed(const QV::SpecMov& movie) const {
    // The name may stand for a deed in the code, which needs no file. Otherwise SourceOf gives the
    // name under which the script is looked up.
    if (!QVFw::IsStoryDeed(movie.movName))
      Need("movName", kScript, QV::MovieConverter::SourceOf(movie.movName));
  }

  // The constructor, CheckItem and KindOf all read this list, so a new kind of item needs just one
  // more entry here.
  static constexpr std::pair<const char*, QV::EItemType> kItemKinds[] = {
      {"FoodTable", QV::EItemType::料理},    {"MaterialTable", QV::EItemType::材料},
      {"ConsumeTable", QV::EItemType::消耗}, {"TreasureTable", QV::EItemType::珍贵},
      {"EquipTable", QV::EItemType::装备},   {"RecipeTable", QV::EItemType::食谱},
      {"OrnamentTable", QV::EItemType::饰品}};

  const std::map<std::string, PackedFile>& records_;
  const std::set<std::string>& assets_;
  std::vector<Row> references_;
  std::map<std::string, std::set<std::string>> known_;  // all names that exist, by the member that holds them
  // Each member to gather, with a pointer to its set in known_. A copy of this object would still
  // point into the original's sets.
  std::vector<std::pair<Member, std::set<std::string>*>> named_;
  std::set<std::uint32_t> lineIndices_;
  std::string file_, place_;  // of the current record
};

}  // namespace

void CheckNames(const std::map<std::string, PackedFile>& records, const std::vector<PackedFile>& templates,
                const std::set<std::string>& assets) {
  NameCheck check(records, assets);
  check.Run();
  for (const PackedFile& one : templates) check.CheckLabels(one);
}

}  // namespace pack

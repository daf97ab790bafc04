// What is said, and what floats up as words and numbers: lines of dialogues, texts on the screen, voices, harm, and what
// characters murmur to themselves when something happens.
//
//   GameFacade::GetDialogueMgr()->HitMurmurCondition(EMurmurOpenType::获得道具, {itemId});
#pragma once

#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/story/event_data.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/label.h"
#include "story/dialogue/trigger_rows.h"
#include "story/host/game_facade.h"
#include "ui/hud/qv_number.h"

struct DialogTable;
struct MurmurConditionTable;
struct MurmurRandomTable;

namespace QV {

class HudManager;
class RoleCharacter;
enum class HudGuidance : std::int32_t;

// One line of a dialogue, as its screen is asked for it.
struct DialogInfo : Record {
  std::uint32_t dialogId = 0;
  const DialogTable* dialogTable = nullptr;  // the screen looks it up
  int dialogCharacter = 0;                   // whom one talks to; 0: to whom one did so far
  bool bindHeroAtClose = false;              // the camera goes back to the hero
  RECORD(DialogInfo, dialogId, dialogCharacter, bindHeroAtClose)
};

// A text on the screen.
struct TextParam : Record {
  std::string content;
  ELabelArrange wordArrange = {};
  ETextShowType wordShowType = {};
  ETextCloseType wordCloseType = {};
  float closeTime = 0, wordShowInterval = 0;
  Vec2 offset;
  int wordSize = 0;
  Vec2 wordSpace;
  std::string wordColorStr;  // "#FFCC00"; empty: white
  TextEffect wordEffect = TextEffect::None;
  float effectSize = 0;
  std::string effectColorStr;
  RECORD(TextParam, content, wordArrange, wordShowType, wordCloseType, closeTime, wordShowInterval, offset,
         wordSize, wordSpace, wordColorStr, wordEffect, effectSize, effectColorStr)
};

struct MurmurInfo : Record {
  std::string content, dubName;
  std::uint32_t characterExpress = 0;
  RECORD(MurmurInfo, content, dubName, characterExpress)
};
struct MurmurRandomInfo : MurmurInfo {
  const MurmurRandomTable* table = nullptr;
  RECORD(MurmurRandomInfo)
};

class DialogueMgr : public SubMgr {
 public:
  // --- Lines, texts, voices
  const DialogTable* GetDialogTable(int id) const;    // null when there is none
  void ShowDialog(const DialogOperation& operation);  // goes on with the dialogue that is open
  void ShowText(std::uint32_t textId, const std::shared_ptr<TextParam>& param);
  void CloseText();
  AudioSource* PlayDialog(const std::string& name);  // null without a name or a file

  // --- Above characters and things
  void ShowNumbers(int number, Vec3 point, EBloodColor color, float spacing, float offsetY);
  Object* ShowNumber(int glyph, Vec3 point, EBloodColor color);
  void ShowSpecialWords(const RoleCharacter* role, ESpecialCharacter kind, float offsetY);
  // A text that follows somebody on the screen, drifts, and fades.
  void HudText(Object* target, const std::string& text, const Color& color, HudGuidance direction,
               float acceleration, int size, float speed);

  // --- Murmurs, for who is in the room
  void HitMurmurCondition(EMurmurOpenType kind, const Value::List& data = {});  // something happened
  void PlayMurmurFixed(std::uint32_t id);
  void PlayerMurmurCondition(std::uint32_t id);  // that row, whatever its conditions
  // By chance, in this room and at this time of day; the caller knows who speaks.
  void UpdateMurmurRandom();
  bool HasMurmurRandom() const;
  std::shared_ptr<MurmurInfo> GetMurmurRandom();  // null when there is none

  void OnAwake() override;

 private:
  std::vector<const MurmurConditionTable*> GetMurmurCondition(EMurmurOpenType kind, const std::string& key,
                                                              const Value::List& data);
  bool IsFresh(const std::string& triggerOut, const std::string& key);

  Dictionary<std::string, std::vector<const MurmurConditionTable*>>
      murmurConditionDic;  // by what triggers them
  std::vector<std::shared_ptr<MurmurRandomInfo>> murmurRandomList;
  Ref<HudManager> hudManager;
};

}  // namespace QV

// Shows dialogue lines, texts on the screen, floating words and damage numbers, and what characters murmur to
// themselves. Plays voices.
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

// One dialogue line, as passed to the dialogue's screen.
struct DialogInfo : Record {
  std::uint32_t dialogId = 0;
  const DialogTable* dialogTable = nullptr;  // filled in by the screen
  int dialogCharacter = 0;                   // the character talked to; 0: the same as before
  bool bindHeroAtClose = false;              // the camera returns to the hero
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
  bool comesAgain = false;  // with the enemy's next attack
};
struct MurmurRandomInfo : MurmurInfo {
  const MurmurRandomTable* table = nullptr;
  RECORD(MurmurRandomInfo)
};

class DialogueMgr : public SubMgr {
 public:
  // --- Lines, texts, voices
  const DialogTable* GetDialogTable(int id) const;    // null when there is none
  void ShowDialog(const DialogOperation& operation);  // continues an open dialogue
  void ShowText(std::uint32_t textId, const std::shared_ptr<TextParam>& param);
  void CloseText();
  AudioSource* PlayDialog(const std::string& name);  // null without a name or a file

  // --- Above characters and things
  void ShowNumbers(int number, Vec3 point, EBloodColor color, float spacing, float offsetY);
  Object* ShowNumber(int glyph, Vec3 point, EBloodColor color);
  void ShowSpecialWords(const RoleCharacter* role, ESpecialCharacter kind, float offsetY);
  // Shows a text that follows an object on the screen, drifts, and fades.
  void HudText(Object* target, const std::string& text, const Color& color, HudGuidance direction,
               float acceleration, int size, float speed);

  // --- Murmurs of characters in the room
  void HitMurmurCondition(EMurmurOpenType kind, const Value::List& data = {});  // something has happened
  void PlayMurmurFixed(std::uint32_t id);
  void PlayerMurmurCondition(std::uint32_t id);  // plays that row, whatever its conditions
  // Random murmurs, for this room and time of day. The caller knows the speaker.
  void UpdateMurmurRandom();
  bool HasMurmurRandom() const;
  std::shared_ptr<MurmurInfo> GetMurmurRandom();  // null when there is none

  void OnAwake() override;

 private:
  std::vector<const MurmurConditionTable*> GetMurmurCondition(EMurmurOpenType kind, const std::string& key,
                                                              const Value::List& data);
  bool IsFresh(const std::string& triggerOut, const std::string& key);

  Dictionary<std::string, std::vector<const MurmurConditionTable*>> murmurConditionDic;  // by trigger key
  std::vector<std::shared_ptr<MurmurRandomInfo>> murmurRandomList;
  Ref<HudManager> hudManager;
};

}  // namespace QV

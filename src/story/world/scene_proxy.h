// The state of the game being played: the save that goes on, and the story that goes with it. What needs no rule is read
// and changed in saveData itself; here stands what does.
#pragma once

#include <memory>

#include "data/enums/names.h"
#include "data/save/save_data.h"
#include "engine/facade/facade.h"
#include "framework/names.h"

namespace QV {

struct FlowData;
struct MissionData;
struct NpcPosition;

class SceneProxy : public Proxy {
 public:
  static constexpr const char* NAME = "SceneProxy";
  SceneProxy();
  static SceneProxy* Get();  // the one that the application registered, or null

  std::shared_ptr<SaveData> saveData;  // null until the first save is installed
  // The story that goes with it. Missions of all chapters so far; flows of this one only; and those of the whole game.
  std::shared_ptr<FlowData> flowData;        // never null
  std::shared_ptr<MissionData> missionData;  // never null

  // Goes on from a copy of the save, and reads the data files that go with it.
  void SetSaveData(const std::shared_ptr<SaveData>& save);
  // The game as it stands now; null while there is no map to return to, and while a script has more to come than its list
  // waits for: that would be lost. Tasks whose event scripts are still running count as complete.
  std::shared_ptr<SaveData> CopySave();

  // --- Chapters
  EChapter CurrentChapter() const;  // the first before there is a save
  // Tables say for which chapters a row is: "9" for all, else "1" or "0,2". Numbers only; anything else is none of them.
  bool CheckChapter(const std::string& chapters) const;

  // --- Day and night. They change when a room begins, once enough time was played in between.
  ETimePeriod CurrentTimePeriod() const;
  void SetTimePeriod(ETimePeriod period);
  void StopTimePeriod();  // it stays day, or night
  void ContinueTimePeriod();
  void AddTimePeriod(float seconds);
  bool IsTimePeriodChangable() const;
  bool CheckTimePeriod();             // true: it changed
  std::string GetTimePeriod() const;  // how long it has been so: "7分30秒"

  // --- Rooms, and who is in them
  int GetRoomArriveTime(EGameMap mapId) const;
  void AddRoomArriveTime(EGameMap mapId);
  bool NeverEnterRoom(EGameMap mapId) const;
  // Who stands there when the room begins: a day or a night that is over ends with that.
  std::vector<std::shared_ptr<NpcPosition>> GetAllNpcPos(EGameMap mapId) const;
  std::shared_ptr<NpcInfo> GetNpcInfo(int characterId);            // null without a game
  std::shared_ptr<NpcPosition> GetCurrentNpcPos(int characterId);  // now; null when he is nowhere

  // --- Once
  void CheckAndOpenGuide(EGameGuide guide);  // a lesson
  void CheckAndOpenCharacter(int characterId);
  void CheckAndOpenIllustration(int characterId);

  // --- What happened
  int GetHaoGanDu(int characterId) const;  // how much he likes the player; -1 when that is not known
  void AddHaoGanDu(int characterId, int increase);
  void SaveDialog(std::uint32_t dialogId);
  bool CheckDialogAppeared(std::uint32_t dialogId) const;
  void SaveDialogOption(std::uint32_t optionId, bool repeat);
  bool CheckOptionChoosed(std::uint32_t optionId, bool repeat) const;
  bool CheckMurmurRecord(const std::string& key) const;
  void AddMurmurRecord(const std::string& key);
  bool CheckExpressMurmur(const std::string& key) const;
  void AddExpressMurmur(const std::string& key);
  bool GetRedDot(const std::string& key) const;
  void SetRedDot(const std::string& key, bool show);
  void SetFlowFinished(int taskId);
  bool CheckFlowFinished(int taskId) const;
  bool CheckMissionFinished(int missionId) const;

  // --- The player's characters. Neutral answers for those who are not known.
  std::shared_ptr<PlayerInfo> GetPlayerInfo(EPlayerId playerId) const;
  int GetPlayerMaxHp(EPlayerId playerId) const;
  float GetPlayerAttributeCrit(EPlayerId playerId) const;
  bool CheckOrnamentEquiped(std::uint32_t itemId) const;  // by anybody
  OrnamentInfo* GetPlayerOrnament(EPlayerId playerId) const;
  // Null for a weapon that the character does not know.
  std::shared_ptr<WeaponInfo> InitWeaponInfo(int playerId, std::uint32_t weaponItemId);
  void UpdateBulletCount(int playerId, std::uint32_t weaponItemId, int number);
  void ConsumeBullet(int playerId, EWeaponMode mode, std::uint32_t weaponItemId, int number);
  int GetStyleAttribute(EAttributeType type) const;
  void SetStyleAttribute(EAttributeType type, int amount);  // adds to it
  // What a line or an answer changes: "3,10" the hero's third way, "7,110,5" how much character 110 likes him.
  void ChangeStyle(const std::string& change);

 private:
  int* StyleAttribute(EAttributeType type) const;  // null for None
};

}  // namespace QV

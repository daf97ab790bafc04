// The state of the running game: its save and its story. Plain values are read and changed in saveData itself; the
// functions here apply rules.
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
  static SceneProxy* Get();        // the one that the application registered, or null
  static SaveData* CurrentSave();  // its saveData, or null

  std::shared_ptr<SaveData> saveData;  // null until the first save is installed
  // The story: missions of all chapters so far, flows of the chapters played since loading, and both of the whole game.
  std::shared_ptr<FlowData> flowData;        // never null
  std::shared_ptr<MissionData> missionData;  // never null

  // Continues from a copy of the save, and reads the story files of its chapter.
  void SetSaveData(const std::shared_ptr<SaveData>& save);
  // Returns a save of the current state. Null while there is no map to return to, and while non-blocking script entries
  // are pending, which would be lost. Tasks whose event scripts are still running count as complete.
  std::shared_ptr<SaveData> CopySave();

  // --- Chapters
  EChapter CurrentChapter() const;  // the first one while there is no save
  // True when the current chapter is in a table's list: "9" means all, else "1" or "0,2". Any other text matches no
  // chapter.
  bool CheckChapter(const std::string& chapters) const;

  // --- Day and night. They change when a room begins, once enough time was played in between.
  std::uint32_t timePeriodRange = 600;  // seconds of play in a day or a night
  ETimePeriod CurrentTimePeriod() const;
  static bool IsNight();  // false while there is no game
  void SetTimePeriod(ETimePeriod period);
  void StopTimePeriod();  // day or night stays
  void ContinueTimePeriod();
  void AddTimePeriod(float seconds);
  bool IsTimePeriodChangable() const;
  bool CheckTimePeriod();             // true when it changed
  std::string GetTimePeriod() const;  // how long it has been day or night: "7分30秒"

  // --- Rooms, and who is in them
  int GetRoomArriveTime(EGameMap mapId) const;
  void AddRoomArriveTime(EGameMap mapId);
  bool NeverEnterRoom(EGameMap mapId) const;
  // Returns who stands in that room when it begins. A change of day or night that is due counts already.
  std::vector<std::shared_ptr<NpcPosition>> GetAllNpcPos(EGameMap mapId) const;
  std::shared_ptr<NpcInfo> GetNpcInfo(int characterId);            // null without a game
  std::shared_ptr<NpcPosition> GetCurrentNpcPos(int characterId);  // where he is now; null when he is nowhere
  // Returns the name by which the player knows him, in Chinese. 凯夏 is only "the girl" in the prologue.
  std::string KnownName(int characterId) const;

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

  // --- The player's characters. For unknown ones the answer is null, 0 or false.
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
  // Applies the change of a line or an answer: "3,10" adds 10 to the hero's third style value, "7,110,5" adds 5 to how
  // much character 110 likes him.
  void ChangeStyle(const std::string& change);

 private:
  int* StyleAttribute(EAttributeType type) const;  // null for None
};

}  // namespace QV

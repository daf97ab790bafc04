// The classes of the files in tests/data/records. In those files they are called "QV.Save" and so on; here
// "Qv", as the game has classes of the same names.
#pragma once

#include <string>

#include "data/enums/players.h"
#include "data/enums/story.h"
#include "data/record.h"
#include "data/record_vectors.h"
#include "engine/core/value.h"

// A row of a table: "ItemTable" in the file.
struct TestTable : engine::Record {
  std::uint32_t id = 0;
  std::optional<std::string> name;
  float rate = 0;
  RECORD(TestTable, AS(id, "_id"), AS(name, "_name"), AS(rate, "_rate"))
};

// Resets every reference between the records, so that circular references do not leak.
void takeApart(const engine::Type& type, void* root);
template <class T>
void TakeApart(T& root) {
  takeApart(engine::typeOf<T>(), &root);
}

namespace Qv {

using engine::Array;
using engine::Dictionary;
using engine::OrderedSet;

NAMED_ENUM(EChapter, None = 0)
NAMED_ENUM(EPlayerId, None = 0, 瓦德 = 1, 红莲 = 2, 浮叶 = 51)
NAMED_ENUM(EResourceStatus, None = 0, 显示 = 1, 已交互 = 2)

struct SaveFileInfo : engine::Record {
  std::uint32_t id = 0;
  engine::DateTime time;
  std::string name;
  RECORD(SaveFileInfo, id, time, name)
};

// Fits nowhere in a save.
struct SaveFileTrap : engine::Record {
  static inline int made = 0;
  SaveFileTrap() { ++made; }
  RECORD(SaveFileTrap)
};

struct CharacterStyle : QV::ClonableObject {
  int jieTou = 0, liXing = 0, reXue = 0, touQie = 0, ganXing = 0, kanJia = 0;
  RECORD(CharacterStyle, jieTou, liXing, reXue, touQie, ganXing, kanJia)
};

struct ItemData : QV::ClonableObject {
  std::uint32_t itemId = 0;
  int count = 0;
  std::shared_ptr<ItemData> next;
  int notStored = 0;
  RECORD(ItemData, itemId, count, next)
};

struct ResourceStatus : engine::Record {
  Dictionary<int, EResourceStatus> statusPermanentDic, statusTemporaryDic;
  RECORD(ResourceStatus, statusPermanentDic, statusTemporaryDic)
};

struct Save : engine::Record {
  EChapter currentChapter = EChapter::None;
  float timePeriodCount = 0;
  bool timePeriodStopFlag = false;
  EPlayerId currentHeroId = EPlayerId::None;
  std::shared_ptr<SaveFileInfo> saveInfo;
  std::shared_ptr<CharacterStyle> characterStyle, sameStyle, none;
  std::vector<std::shared_ptr<ItemData>> items;
  std::vector<int> ints;
  std::vector<std::optional<std::string>> texts;
  std::vector<QV::SVector3> points;
  std::vector<EPlayerId> team;
  OrderedSet<int> taskIdSet;
  OrderedSet<std::uint32_t> dialogAppeared;
  OrderedSet<std::string> murmurRecordSet;
  OrderedSet<QV::SVector3Int> cells;
  Dictionary<int, int> haoGanDuDic;
  Dictionary<std::string, bool> RedDot;
  Dictionary<EPlayerId, std::shared_ptr<ResourceStatus>> resourceDic;
  std::optional<Array<int>> arr;
  std::optional<Array<std::optional<std::string>>> sarr;
  std::shared_ptr<Array<std::shared_ptr<ItemData>>> oarr;
  std::optional<Array<std::optional<Array<int>>>> jagged;
  std::shared_ptr<std::vector<std::vector<int>>> lol;
  engine::Value boxed;
  std::int64_t l = 0;
  std::uint64_t ul = 0;
  std::int16_t s = 0;
  std::uint8_t b = 0;
  std::int8_t sb = 0;
  char16_t c = 0;
  double d = 0;
  engine::Decimal m;
  engine::TimeSpan ts;
  std::optional<Array<std::uint8_t>> bytes;
  std::optional<std::string> same1, same2, empty, nul;
  RECORD(Save, currentChapter, timePeriodCount, timePeriodStopFlag, currentHeroId, saveInfo, characterStyle,
         sameStyle, none, items, ints, texts, points, team, taskIdSet, dialogAppeared, murmurRecordSet, cells,
         haoGanDuDic, RedDot, resourceDic, arr, sarr, oarr, jagged, lol, boxed, l, ul, s, b, sb, c, d, m, ts,
         bytes, same1, same2, empty, nul)
};

// Renamed gives a file the class names of this header; Sample reads a sample file with them.
std::string Renamed(std::string bytes);
std::string Sample(const std::string& file);

}  // namespace Qv

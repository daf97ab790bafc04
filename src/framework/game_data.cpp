/*
 * Keeps the data sets of a run in one manager, found by their run-time class, and the entries of a
 * list by their index. Sets and entries are shared, so a caller's pointer stays valid after a
 * removal.
 */
#include "framework/game_data.h"

#include "engine/core/run.h"

namespace QVFw {

static std::shared_ptr<GameDataManager> _manager;
static const PerRun perRun(_manager);

std::string Language::getText(const std::string& str) const {
  const std::string* text = list_.find(str);
  return text ? *text : str;
}

GameDataBase::Entry GameDataList::find(std::uint32_t index) {
  const Entry* entry = _gameDataList.find(index);
  return entry ? *entry : nullptr;
}

bool GameDataList::add(std::uint32_t index, Entry obj) { return _gameDataList.insert(index, std::move(obj)); }

bool GameDataList::remove(std::uint32_t index) {
  // Returns true even when there was no such entry.
  _gameDataList.erase(index);
  return true;
}

void GameDataList::iterate(const std::function<void(const Entry&)>& it) {
  // Goes over a copy, so the callback may add or remove entries.
  for (const auto& [index, entry] : Dictionary(_gameDataList)) it(entry);
}

GameDataManager* GameDataManager::getInstance() {
  if (!_manager) _manager = std::make_shared<GameDataManager>();
  return _manager.get();
}

std::shared_ptr<GameDataBase> GameDataManager::addGameDataSet(std::shared_ptr<GameDataBase> gameDataSet) {
  gameDataSet->init();
  // typeid needs a reference to the set to give its derived class.
  const GameDataBase& added = *gameDataSet;
  std::erase(_gameDataSetList, Find(typeid(added)));
  return _gameDataSetList.emplace_back(std::move(gameDataSet));
}

std::shared_ptr<GameDataBase> GameDataManager::Find(const std::type_info& type) const {
  for (const auto& one : _gameDataSetList) {
    const GameDataBase& set = *one;
    // A derived set does not match its base, so findGameDataSet can cast statically.
    if (typeid(set) == type) return one;
  }
  return nullptr;
}

bool GameDataManager::Remove(const std::shared_ptr<GameDataBase>& set) {
  if (!set) return false;
  // The set can still be found while it shuts down.
  set->shutdown();
  std::erase(_gameDataSetList, set);
  return true;
}

void GameDataManager::CallAll(void (GameDataBase::*what)()) {
  // The copy lets a set add or remove sets during the call.
  for (const auto& set : std::vector(_gameDataSetList)) (*set.*what)();
}

}  // namespace QVFw

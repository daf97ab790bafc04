// Data sets of a running game, one of each class, found by exactly that class:
//
//   GameDataManager::getInstance()->addGameDataSet(std::make_shared<Friends>());
//   auto friends = GameDataManager::getInstance()->findGameDataSet<Friends>();
#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/core/component.h"
#include "engine/types/dictionary.h"
#include "framework/names.h"

namespace QVFw {

class GameDataBase : public Record {
 public:
  using Entry = std::shared_ptr<Record>;
  RECORD(GameDataBase)

  std::function<void()> notifyRefreshDelegate;
  void notifyRefresh() {
    if (notifyRefreshDelegate) notifyRefreshDelegate();
  }

  // Returns the entry with that index; here always the set itself.
  virtual Entry find(std::uint32_t /*index*/) { return shared_from_this(); }
  // Returns the entry as a T; null when there is none other than the set itself. Throws when the entry is of
  // another class.
  template <class T>
  std::shared_ptr<T> find(std::uint32_t index) {
    const Entry entry = find(index);
    if (!entry || entry.get() == this) return nullptr;
    static_cast<void>(dynamic_cast<T&>(*entry));
    return std::dynamic_pointer_cast<T>(entry);
  }
  // Returns false and changes nothing when the index is taken.
  virtual bool add(std::uint32_t /*index*/, Entry) { return true; }
  virtual bool remove(std::uint32_t /*index*/) { return true; }
  virtual void clear() {}
  virtual void iterate(const std::function<void(const Entry&)>& /*it*/) {}

  virtual void ResetWhenExitCurScene() {}
  virtual void ResetWhenExitInstance() {}
  virtual void ResetWhenBackToRoleSelect() {}
  virtual void ResetWhenBackToLogin() {}

  // Called when the set is added to the manager, and when it is removed.
  virtual void init() { regEvent(); }
  virtual void shutdown() { removeEvent(); }
  virtual void regEvent() {}
  virtual void removeEvent() {}
};

// A set that is its own single entry.
class GameData : public GameDataBase {
 public:
  RECORD(GameData)
};

// Texts by name. LDUtils::getLanguageString reads them from the registered set.
class Language : public GameData {
 public:
  Dictionary<std::string, std::string> list_;
  RECORD(Language, list_)

  void setLanguage(const std::string& /*Language*/) {}
  std::string getText(const std::string& str) const;  // the name itself when it has no text
};

// Entries by their index.
class GameDataList : public GameDataBase {
 public:
  RECORD(GameDataList)

  using GameDataBase::find;
  Entry find(std::uint32_t index) override;  // null when there is none
  bool add(std::uint32_t index, Entry obj) override;
  bool remove(std::uint32_t index) override;
  void clear() override { _gameDataList.clear(); }
  void iterate(const std::function<void(const Entry&)>& it) override;

 private:
  Dictionary<std::uint32_t, Entry> _gameDataList;
};

class GameDataManager {
 public:
  static GameDataManager* getInstance();  // created by the first call

  // Replaces a set of the same class.
  std::shared_ptr<GameDataBase> addGameDataSet(std::shared_ptr<GameDataBase> gameDataSet);

  // All of these look for a set of exactly that class. Without one they return null or false.
  template <class T>
  std::shared_ptr<T> findGameDataSet() const {
    return std::static_pointer_cast<T>(Find(typeid(T)));
  }
  template <class T>
  bool removeGameDataSet() {
    return Remove(findGameDataSet<T>());
  }
  template <class T, class Item>
  std::shared_ptr<Item> findGameData(std::uint32_t index) const {  // null for an entry of another class, too
    const auto set = findGameDataSet<T>();
    return set ? std::dynamic_pointer_cast<Item>(set->find(index)) : nullptr;
  }
  template <class T>
  bool add(std::uint32_t index, GameDataBase::Entry obj) {
    const auto set = findGameDataSet<T>();
    return set && set->add(index, std::move(obj));
  }
  template <class T>
  bool remove(std::uint32_t index) {
    const auto set = findGameDataSet<T>();
    return set && set->remove(index);
  }
  template <class T>
  void clear() {
    if (const auto set = findGameDataSet<T>()) set->clear();
  }

  // These call the function of the same name on every set.
  void ResetWhenExitCurScene() { CallAll(&GameDataBase::ResetWhenExitCurScene); }
  void ResetWhenExitInstance() { CallAll(&GameDataBase::ResetWhenExitInstance); }
  void ResetWhenBackToRoleSelect() { CallAll(&GameDataBase::ResetWhenBackToRoleSelect); }
  void ResetWhenBackToLogin() { CallAll(&GameDataBase::ResetWhenBackToLogin); }

 private:
  std::shared_ptr<GameDataBase> Find(const std::type_info& type) const;
  bool Remove(const std::shared_ptr<GameDataBase>& set);
  void CallAll(void (GameDataBase::*what)());

  std::vector<std::shared_ptr<GameDataBase>> _gameDataSetList;
};

// Holds a data set that belongs to a scene.
class SaveFileComponent : public Component {
 public:
  std::shared_ptr<GameData> gamedata;
  RECORD(SaveFileComponent, gamedata)
};

}  // namespace QVFw

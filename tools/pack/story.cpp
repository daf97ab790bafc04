/*
 * Looks through the packed dialogue tables, scripts, missions and flows for places where the story
 * could get stuck, run in an unclear order or leave lines unused. The Story constructor sorts the
 * records by type into shared maps and lists; Check then works out what each task can say and
 * which mission leads to which, before the checks that rest on both. Play and Say call each other
 * to follow scripts, lines and answers, and gather everything they meet in a Said. What the checks
 * find is logged, not thrown, so one run reports many problems.
 */
#include "pack/story.h"

#include <algorithm>
#include <limits>

#include "data/enums/number_ranges.h"
#include "data/enums/story.h"
#include "data/record.h"
#include "data/record_types.h"
#include "data/story/event_data.h"
#include "data/story/flow_data.h"
#include "data/story/mission_data.h"
#include "data/tables/texts.h"
#include "engine/core/log.h"
#include "framework/helper/text.h"

namespace pack {
namespace {

using QV::Mission, QV::MissionCondition, QV::MissionConfig, QV::MissionData, QV::Task;

// All that can come up in a talk: scripts by name, lines and answers by id.
struct Said {
  // The sets are the result and also the marks of what was visited: Play and Say go no further at
  // an entry that is already here, so talks that lead back to themselves come to an end.
  std::set<std::string> scripts;
  std::set<std::uint32_t> lines, answers;
};

class Story {
 public:
  // Everything has to be loaded before any talk is followed, since a script, a line and an answer
  // can stand in different files. That is why this only stores records and leaves the following to
  // Check.
  explicit Story(const std::map<std::string, PackedFile>& records) {
    for (const auto& [path, record] : records) {
      if (path.ends_with("/DialogTable.bytes") || path.ends_with("/DialogOptionTable.bytes")) {
        using Rows = engine::Array<std::shared_ptr<engine::Record>>;
        for (const auto& row : data::ReadRecord<Rows>(record.bytes, record.file))
          if (const auto line = std::dynamic_pointer_cast<DialogTable>(row)) {
            // The same row is stored under its id, by which scripts and answers name it, and under
            // its index, by which Say finds the row that follows. If an id or an index occurs
            // twice, the last row read stays.
            lines_[line->id] = byIndex_[line->index] = line;
            linesFile_ = record.file;
          } else if (const auto answer = std::dynamic_pointer_cast<DialogOptionTable>(row))
            answers_.push_back(answer);
      } else if (path.ends_with(".gtsk") || path.ends_with(".gmov")) {
        // The type of the root record decides where the content goes, not the ending of the path.
        // A root of another type is passed over.
        const auto root = data::ReadRecord<std::shared_ptr<engine::Record>>(record.bytes, record.file);
        if (const auto script = std::dynamic_pointer_cast<QV::EventData>(root))
          scripts_[path] = {record.file, script};
        else if (const auto missions = std::dynamic_pointer_cast<MissionData>(root))
          missions_.emplace_back(record.file, missions);
        else if (const auto flows = std::dynamic_pointer_cast<QV::FlowData>(root))
          flows_.push_back({record.file, flows});
      }
    }
  }

  // To be called once for each Story, as talks_ and next_ are added to and not cleared first.
  void Check() {
    // Every task is noted with all that it can say, so that CheckTalk can later search the talks
    // of all flow files for a single line or answer.
    for (const auto& [file, flows] : flows_)
      for (const auto& [id, flow] : flows->task)
        for (const auto& task : flow->tasks) talks_.push_back({*task, IsOpen(*flows, id), WhatIsSaid(*task)});
    // The links of all groups are gathered before CheckWeights, because Exclude asks LeadsTo which
    // of two missions comes first.
    for (const auto& [file, missions] : missions_)
      for (const auto& [id, group] : missions->mission)
        for (const auto& mission : group->missionList)
          for (const QV::MissionFinish& way : mission->finishList)
            next_[mission->id].insert(way.next.begin(), way.next.end());
    for (const auto& flows : flows_) CheckWeights(flows);
    CheckLines();
    for (const auto& [file, missions] : missions_)
      for (const auto& [id, group] : missions->mission) {
        // Fault and Warn take the file name from here, so it has to be set before CheckGroup.
        file_ = file;
        // A group without a head counts as one whose missions do not follow one another.
        const auto head = missions->GetGroup(id);
        CheckGroup(*group, head && (head->missionType == QV::EMissionType::主线 ||
                                    head->missionType == QV::EMissionType::支线));
      }
  }

 private:
  template <class T>
  struct Source {
    std::string file;
    std::shared_ptr<T> content;
  };
  struct Talk {
    // A reference into the flow data, which flows_ keeps alive through its shared pointers.
    const Task& task;
    bool isOpen;
    Said said;
  };

  void Fault(const Mission& mission, const std::string& problem) const {
    engine::LogError(file_ + ": mission " + std::to_string(mission.id) + " " + problem);
  }
  void Warn(const Mission& mission, const std::string& problem) const {
    engine::LogWarning(file_ + ": mission " + std::to_string(mission.id) + " " + problem);
  }

  // --- What a talk can contain

  void Play(const std::string& name, Said& said) const {
    // A name without a script is passed over in silence. The name is inserted before the script is
    // played, as one of its lines can have a movie that plays the same script again.
    const auto script = scripts_.find(PathOf(name));
    if (script != scripts_.end() && said.scripts.insert(name).second) Play(*script->second.content, said);
  }
  void Play(const QV::EventData& script, Said& said) const {
    for (const auto& entry : script.events)
      if (const auto* line = dynamic_cast<const QV::DialogOperation*>(entry.get())) Say(line->dialogId, said);
  }

  void Say(std::uint32_t id, Said& said) const {
    const auto found = lines_.find(id);
    if (found == lines_.end() || !said.lines.insert(id).second) return;
    const DialogTable& line = *found->second;
    const auto next = byIndex_.find(line.index + 1);
    // A positive nextOperationType is the id of the next line, while 0 means the row with the next
    // index. With index 7, a value of 20 goes to the line with id 20, and 0 goes to the row with
    // index 8.
    if (line.nextOperationType > 0) Say(line.nextOperationType, said);
    if (line.nextOperationType == 0 && next != byIndex_.end()) Say(next->second->id, said);
    Play(line.movie, said);
    for (const auto& answer : answers_) {
      const auto before = QV::Split(answer->dialogIdPre, ';');
      if (std::ranges::find(before, std::to_string(id)) == before.end()) continue;
      said.answers.insert(answer->id);
      Say(LineAfter(*answer), said);
    }
  }

  // The line to which an answer leads, or whose answers it opens; 0 if there is none.
  std::uint32_t LineAfter(const DialogOptionTable& answer) const {
    const auto leads = QV::Split(answer.dialogIdNext, ',');  // "20" leads to line 20, "1,20" to its answers
    const auto line = QV::ParseNumber<std::uint32_t>(leads[leads[0] == "1" && leads.size() > 1]).value_or(0);
    return lines_.contains(line) ? line : 0;
  }

  // Joins the scripts of all four sources without looking at their conditions or chances: the
  // result is what can be said, not what will be said in one run.
  Said WhatIsSaid(const Task& task) const {
    Said said;
    if (task.fixedMov) Play(task.fixedMov->eventName, said);
    for (const auto& movie : task.SpeMovs) Play(movie.movName, said);
    for (const auto& movie : task.condMovs) Play(movie.movName, said);
    for (const auto& movie : task.randomMovs) Play(movie.movName, said);
    return said;
  }

  void CheckLines() const {
    // One set serves all scripts, so a line counts as said if any of them reaches it, directly or
    // through answers and other lines.
    Said said;
    for (const auto& [path, script] : scripts_) Play(*script.content, said);
    for (const auto& [id, line] : lines_)
      if (!said.lines.contains(id))
        engine::LogWarning(linesFile_ + ": row " + std::to_string(id) +
                           ": nobody says it: no script, answer or other line leads to it");
  }

  // Has to give the same form as the keys of scripts_, which are the paths of the records: "a"
  // becomes "Data/Movies/a.gmov".
  static std::string PathOf(const std::string& script) { return "Data/Movies/" + script + ".gmov"; }

  // --- Whether a talk can come too early

  // Whether the player can start the tasks of this flow from the beginning on, by talking or interacting.
  static bool IsOpen(const QV::FlowData& flows, int id) {
    const auto flow = flows.GetFlow(id);
    return flow && (flow->taskType == QV::ETaskType::对话 || flow->taskType == QV::ETaskType::互动);
  }

  // Whether the condition cannot be met before the mission is finished.
  static bool HasToWaitFor(const QV::TaskCondition& needs, const Mission& mission) {
    // Only a condition that needs the mission finished makes a task wait. One that needs it
    // unfinished is met from the start.
    if (needs.eCountOperation == QV::EFlowCondition::完成任务)
      return needs.needed && needs.missionId == mission.id;
    if (needs.eCountOperation != QV::EFlowCondition::获得物品) return false;
    // A task that needs an item also waits if a way to finish the mission asks for the same item.
    // Only the item ids are compared.
    for (const QV::MissionFinish& way : mission.finishList)
      for (const MissionCondition& condition : way.conditionList)
        if (condition.conditionType == QV::EMissionCondition::获得物品 &&
            condition.itemId == static_cast<std::uint32_t>(needs.itemId))
          return true;
    return false;
  }

  // True when the talk waits for one of these missions or for another task, or repeats.
  static bool IsInTime(const Talk& talk, const std::vector<const Mission*>& before) {
    // A talk that is not open passes as well, since the player cannot start it at will from the
    // beginning.
    if (!talk.isOpen || talk.task.loop || !talk.task.pre.empty()) return true;
    for (const QV::TaskCondition& needs : talk.task.conditionList)
      for (const Mission* mission : before)
        if (HasToWaitFor(needs, *mission)) return true;
    return false;
  }

  // --- Whether it is clear which talk comes first

  // What the player does to start the task. Of several tasks that wait for the same, the heaviest starts.
  static QV::PlayerEvent EventOf(const QV::FlowConfig& flow, const Task& task) {
    // Without an evt the event stays at its defaults. For a conversation only the map is taken
    // from it, while the character comes from the flow and the action is always the key press, so
    // that two tasks of one person compare as equal.
    QV::PlayerEvent event = task.evt ? *task.evt : QV::PlayerEvent();
    if (flow.taskType != QV::ETaskType::对话) return event;
    return {event.map, flow.characterId, QV::EPlayerEvent::按键点击};
  }

  // Whether a mission comes before another, or is the same.
  bool LeadsTo(int mission, int later) const {
    // Follows next_ from mission to mission. The start is in the set from the outset, so a mission
    // leads to itself, and missions that were seen are not opened again, which ends loops.
    std::set<int> seen{mission};
    for (std::vector open{mission}; !open.empty();) {
      const auto next = next_.find(open.back());
      open.pop_back();
      if (next == next_.end()) continue;
      for (const int id : next->second)
        if (seen.insert(id).second) open.push_back(id);
    }
    return seen.contains(later);
  }

  // The lowest and the highest favour that meet the condition.
  static std::pair<int, int> FavourOf(const QV::TaskCondition& needs) {
    // Both ends belong to the range: "greater than 10" gives 11 up to the largest int, "less than
    // 10" the smallest int up to 9.
    constexpr int kLeast = std::numeric_limits<int>::min(), kMost = std::numeric_limits<int>::max();
    switch (needs.eOperator) {
      case QV::EOperator::等于:
        return {needs.haoGanDu, needs.haoGanDu};
      case QV::EOperator::大于:
        return {needs.haoGanDu + 1, kMost};
      case QV::EOperator::小于:
        return {kLeast, needs.haoGanDu - 1};
      case QV::EOperator::大于等于:
        return {needs.haoGanDu, kMost};
      case QV::EOperator::小于等于:
        return {kLeast, needs.haoGanDu};
    }
    // An operator that is not listed gives the full range, which excludes no other.
    return {kLeast, kMost};
  }

  // Whether both conditions can never be met at the same time.
  bool Exclude(const QV::TaskCondition& a, const QV::TaskCondition& b) const {
    using enum QV::EFlowCondition;
    // Conditions of different kinds are taken to be possible together. In doubt the answer is
    // false, which leads to a warning too many rather than one too few.
    if (a.eCountOperation != b.eCountOperation) return false;
    switch (a.eCountOperation) {
      case 时间:
        return a.timePeriod != b.timePeriod;
      case 所在场景:
        return a.mapId != b.mapId;
      case 怪物全部死亡:
        return a.needed != b.needed;
      case 小游戏:
        return a.miniGameType == b.miniGameType && a.needed != b.needed;
      case 好感度: {
        // Two ranges exclude each other if one ends before the other begins: "less than 10" ends
        // at 9 and "at least 10" begins at 10. This counts only for the same npcId.
        const auto [leastA, mostA] = FavourOf(a);
        const auto [leastB, mostB] = FavourOf(b);
        return a.npcId == b.npcId && (mostA < leastB || mostB < leastA);
      }
      case 完成任务:
        if (a.needed == b.needed) return false;
        // Say mission 101 leads to 102. One task that needs 102 finished and another that needs
        // 101 unfinished exclude each other, as 101 comes first. The other way round, 101 finished
        // and 102 unfinished, both are met while 102 is running.
        return a.needed ? LeadsTo(b.missionId, a.missionId) : LeadsTo(a.missionId, b.missionId);
      default:
        return false;
    }
  }

  bool CanBothWait(const Task& a, const Task& b) const {
    // A task that waits for another task is left out of the comparison. Otherwise one pair of
    // conditions that exclude each other is enough to keep the tasks apart.
    if (!a.pre.empty() || !b.pre.empty()) return false;
    for (const QV::TaskCondition& one : a.conditionList)
      for (const QV::TaskCondition& other : b.conditionList)
        if (Exclude(one, other)) return false;
    return true;
  }

  void CheckWeights(const Source<QV::FlowData>& flows) const {
    // Holds the tasks of this file met so far, across its flows. Each new task is compared with
    // them before it joins, so a pair is reported once and no task is compared with itself.
    std::vector<std::pair<QV::PlayerEvent, const Task*>> waiting;
    for (const auto& [id, tasks] : flows.content->task) {
      if (!IsOpen(*flows.content, id)) continue;
      for (const auto& task : tasks->tasks) {
        const QV::PlayerEvent event = EventOf(*flows.content->GetFlow(id), *task);
        // Without a character there is nobody for whom two tasks could compete.
        if (event.characterId == 0) continue;
        for (const auto& [same, other] : waiting)
          if (same == event && other->weight == task->weight && CanBothWait(*other, *task))
            engine::LogWarning(
                flows.file + ": tasks " + std::to_string(other->tid) + " and " + std::to_string(task->tid) +
                " can wait for the same person with the same weight: the first to wait comes first");
        waiting.emplace_back(event, task.get());
      }
    }
  }

  // --- Missions

  void CheckGroup(const MissionConfig& group, bool oneByOne) {
    std::map<int, std::vector<const Mission*>> before;  // by mission: those that lead to it
    // Gives every mission an empty entry first. The keys then tell which missions belong to the
    // group, even for a link to one that stands further down the list.
    for (const auto& mission : group.missionList) before[mission->id];
    for (const auto& mission : group.missionList) {
      // The division drops the number within the group: if missionIdRang were 100, mission 305
      // would belong to group 3.
      if (mission->id / QV::StoryRanges::missionIdRang != group.missionGroupId)
        Fault(*mission, "has no number of its group, which is " + std::to_string(group.missionGroupId));
      for (const QV::MissionFinish& way : mission->finishList) {
        if (!oneByOne && !way.next.empty())
          Fault(*mission, "has a \"next\": only those of 主线 and 支线 follow one another");
        // Both lists may name only missions of this group, but only "next" is recorded as leading
        // to a mission.
        for (const auto* list : {&way.next, &way.givs})
          for (const int id : *list)
            if (!before.contains(id))
              Fault(*mission, "leads to " + std::to_string(id) + ", which is no mission of this group");
            else if (list == &way.next)
              before[id].push_back(mission.get());
        for (const QV::MissionReward& reward : way.rewardList)
          if (reward.value == 0) Warn(*mission, "has a reward without a value, which gives nothing");
        if (way.fixedMov) CheckEnd(way.fixedMov->eventName);
        if (way.fixedMov) CheckAnswer(*mission, way);
      }
    }
    // The rest needs a fixed order of missions, in which the first of the list is the beginning.
    if (!oneByOne || group.missionList.empty()) return;
    for (const auto& mission : group.missionList)
      if (before[mission->id].empty() && mission != group.missionList[0])
        Warn(*mission, "never begins: it is the \"next\" of no other");
    std::set<int> there;
    Begin(*group.missionList[0], group, there);
    // Missions that begin at once are left out, as no talk can come before them. Those without a
    // predecessor are left out too, since CheckTalk names the first entry of the list it is given.
    for (const auto& mission : group.missionList)
      if (!there.contains(mission->id) && !before[mission->id].empty())
        for (const QV::MissionFinish& way : mission->finishList)
          for (const MissionCondition& condition : way.conditionList)
            if (condition.conditionType == QV::EMissionCondition::单NPC对话)
              CheckTalk(*mission, condition, before[mission->id]);
  }

  // Adds the missions that begin at once: the given one, and those that follow a mission without conditions.
  static void Begin(const Mission& mission, const MissionConfig& group, std::set<int>& there) {
    // Ends the recursion if missions without conditions lead back to one another.
    if (!there.insert(mission.id).second) return;
    for (const QV::MissionFinish& way : mission.finishList)
      for (const auto& next : group.missionList)
        if (way.conditionList.empty() && std::ranges::find(way.next, next->id) != way.next.end())
          Begin(*next, group, there);
  }

  // The story is stuck if the talk that finishes a mission can come before the mission begins, and only once.
  void CheckTalk(const Mission& mission, const MissionCondition& condition,
                 const std::vector<const Mission*>& before) const {
    // dialogOrOptionId is the id of a line or of an answer, depending on dialogType, so the set to
    // search has to be chosen first.
    const bool isLine = condition.dialogType == QV::EDialogType::对话;
    const Task* early = nullptr;
    for (const Talk& talk : talks_) {
      if (!(isLine ? talk.said.lines : talk.said.answers).contains(condition.dialogOrOptionId)) continue;
      // A single talk that comes in time is enough, as the player can finish the mission with it.
      // If no talk contains the id at all, nothing is reported here.
      if (IsInTime(talk, before)) return;
      early = &talk.task;
    }
    if (early)
      Fault(mission, "needs a talk that task " + std::to_string(early->tid) +
                         " can have before it, and only once: let that wait for 完成任务 " +
                         std::to_string(before[0]->id));
  }

  // A talk of the mission's script and the line after the answer would come at the same time: only one would be seen.
  void CheckAnswer(const Mission& mission, const QV::MissionFinish& way) const {
    Said said;
    Play(way.fixedMov->eventName, said);
    // A script that says nothing cannot get in the way of the line after the answer.
    if (said.lines.empty()) return;
    for (const MissionCondition& condition : way.conditionList)
      for (const auto& answer : answers_)
        if (condition.dialogType == QV::EDialogType::对话选项 && answer->id == condition.dialogOrOptionId &&
            LineAfter(*answer))
          Fault(mission, "plays a talk after answer " + std::to_string(answer->id) +
                             ", which leads to another line: wait for the end of that line instead");
  }

  // The script at the end of a mission must not end with a delayed talk: the player could leave the room before it.
  void CheckEnd(const std::string& name) const {
    // A missing or empty script passes. Otherwise only its last event is looked at, and a delay is
    // accepted if the event has the Wait flag.
    const auto script = scripts_.find(PathOf(name));
    if (script == scripts_.end() || script->second.content->events.empty()) return;
    const auto* last = dynamic_cast<const QV::DialogOperation*>(script->second.content->events.back().get());
    if (last && last->Delay > 0 && !last->Has(QV::BaseEvent::Wait))
      engine::LogError(script->second.file +
                       ": a mission's script ends with a talk that comes later: it needs \"wait\": true");
  }

  std::map<std::uint32_t, std::shared_ptr<DialogTable>> lines_, byIndex_;
  // A plain list, because answers are searched by the lines they follow, and one answer can follow
  // several.
  std::vector<std::shared_ptr<DialogOptionTable>> answers_;
  // By path, as PathOf builds it, not by the short name that lines and tasks use.
  std::map<std::string, Source<QV::EventData>> scripts_;
  std::vector<std::pair<std::string, std::shared_ptr<MissionData>>> missions_;
  std::vector<Source<QV::FlowData>> flows_;
  std::map<int, std::set<int>> next_;  // by mission: those that it leads to
  // Filled by Check; its entries refer to tasks in flows_, which must not change afterwards.
  std::vector<Talk> talks_;
  std::string file_;       // of the current missions
  std::string linesFile_;  // of the dialogue lines
};

}  // namespace

void CheckStory(const std::map<std::string, PackedFile>& records) { Story(records).Check(); }

}  // namespace pack

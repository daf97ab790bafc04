#include "data/story/flow_data.h"

#include "data/enums/number_ranges.h"
#include "data/lookup.h"
#include "engine/core/patch.h"

namespace QV {

using data::FindBy;
using engine::nameOf;

// --- What a task waits for

PlayerEvent::PlayerEvent(EGameMap map, int characterId, EPlayerEvent playerEvent)
    : map(map), characterId(characterId), playerEvent(playerEvent) {}

bool PlayerEvent::operator==(const PlayerEvent& other) const {
  return map == other.map && characterId == other.characterId && playerEvent == other.playerEvent;
}

// --- Tasks

bool Task::Equals(const Task& other) const { return tid == other.tid; }

std::int32_t Task::GetHashCode() const {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(tid) - 406633058u);
}

int Task::CompareTo(const Task& other) const { return (other.tid > tid) - (other.tid < tid); }

TaskConfig::TaskConfig(int flowId) : flowId(flowId) {}

std::shared_ptr<Task> TaskConfig::GetTask(int taskId) const { return FindBy(tasks, &Task::tid, taskId); }

int TaskConfig::GetNewId() const { return data::FreeId(flowId * StoryRanges::flowIdRang, tasks, &Task::tid); }

void TaskConfig::ResetId(int flowId) {
  this->flowId = flowId;
  for (const auto& task : tasks)
    if (task) task->tid = task->tid % StoryRanges::flowIdRang + flowId * StoryRanges::flowIdRang;
}

std::vector<std::string> TaskConfig::GetNameArr() const { return data::Texts(tasks, &Task::tname); }

// --- Flows

static std::string Title(const FlowConfig& flow) { return "【" + nameOf(flow.taskType) + "】" + flow.name; }

FlowConfig::FlowConfig(int id) : id(id) {}

std::shared_ptr<FlowConfig> FlowData::GetFlow(int id) const { return FindBy(flow, &FlowConfig::id, id); }

std::shared_ptr<TaskConfig> FlowData::GetTaskConfig(int flowId) const { return data::Lookup(task, flowId); }

void FlowData::Concat(const FlowData& otherData) {
  data::Append(flow, otherData.flow);
  data::Append(task, otherData.task);
}

int FlowData::GetNewId(int chapter) const {
  return data::FreeId(chapter * StoryRanges::flowGroupIdRang + 1, flow, &FlowConfig::id);
}

int FlowData::CreateFlow(int chapter) {
  flow.push_back(std::make_shared<FlowConfig>(GetNewId(chapter)));
  return flow.back()->id;
}

void FlowData::CopyFlow(int flowId, int chapter) {
  const auto copy = data::CopyRecord(GetFlow(flowId));
  if (!copy) return;
  copy->id = GetNewId(chapter);
  copy->name += "(复制)";
  flow.push_back(copy);
  const auto tasks = data::CopyRecord(GetTaskConfig(flowId));
  if (!tasks) return;
  tasks->ResetId(copy->id);
  task.insert(copy->id, tasks);
}

std::string FlowData::GetFlowName(int id) const {
  const auto found = GetFlow(id);
  return found ? found->name : "";
}

int FlowData::GetFlowIndex(int id) const { return data::IndexBy(flow, &FlowConfig::id, id); }

std::vector<std::string> FlowData::GetFlowNameArr() const { return data::Texts(flow, Title); }

std::vector<std::string> FlowData::GetFlowFilterNameArr(ETaskType taskType) const {
  return data::Texts(GetFlowFilterItemArr(taskType), Title);
}

std::vector<std::shared_ptr<FlowConfig>> FlowData::GetFlowFilterItemArr(ETaskType taskType) const {
  std::vector<std::shared_ptr<FlowConfig>> some;
  for (const auto& one : flow)
    if (one && one->taskType == taskType) some.push_back(one);
  return some;
}

}  // namespace QV

std::size_t std::hash<QV::PlayerEvent>::operator()(const QV::PlayerEvent& event) const {
  const auto map = static_cast<std::size_t>(event.map), action = static_cast<std::size_t>(event.playerEvent);
  return (map * 31 + action) * 10007 + static_cast<std::size_t>(event.characterId);
}

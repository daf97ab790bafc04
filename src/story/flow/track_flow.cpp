#include "story/flow/track_flow.h"

#include <algorithm>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/movie_converter.h"
#include "story/flow/story_deeds.h"
#include "story/flow/task_conditions.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
const std::string kNoMovie = "无";
const std::string kResourceTask = "互动资源点";  // part of the names of tasks that open or gather something
}  // namespace

TrackFlow* TrackFlow::Get() {
  TrackMgr* track = GameFacade::GetTrackMgr();
  return track ? track->trackFlow.get() : nullptr;
}

// --- From files

void TrackFlow::LoadTaskDic(const FlowData& data) {
  for (const auto& [flow, config] : data.task)
    for (const TaskPtr& task : config->tasks) taskDic[task->tid] = task;
}

std::vector<TrackFlow::TaskPtr> TrackFlow::LoadFlow(const FlowData& data) {
  std::vector<TaskPtr> first;
  const auto add = [&first](const TaskPtr& task, ETaskType type) {
    task->flowType = type;
    first.push_back(task);
  };
  for (const auto& [id, config] : data.task) {
    const auto flow = data.GetFlow(config->flowId);
    if (!flow) continue;
    if (flow->taskType == ETaskType::流程) {
      if (const TaskPtr start = config->GetTask(flow->startTaskId)) add(start, flow->taskType);
    } else if (flow->taskType == ETaskType::互动) {
      for (const TaskPtr& task : config->tasks) add(task, flow->taskType);
    } else if (flow->taskType == ETaskType::对话 && flow->characterId != 0) {
      for (const TaskPtr& task : config->tasks) {
        if (!task->evt) task->evt = std::make_shared<PlayerEvent>();
        task->evt->characterId = flow->characterId;
        task->evt->playerEvent = EPlayerEvent::按键点击;
        add(task, flow->taskType);
      }
    }
  }
  return first;
}

void TrackFlow::UpdateFlow(SaveData& saveData) {
  for (const int id : std::vector(saveData.taskIdSet.begin(), saveData.taskIdSet.end())) {
    if (taskDic.contains(id)) continue;
    saveData.taskIdSet.erase(id);
    Log("移除已删除流程：" + std::to_string(id));
  }
  for (const TaskPtr& task : LoadFlow(*SceneProxy::Get()->flowData)) {
    if (task->flowType == ETaskType::流程 || SceneProxy::Get()->CheckFlowFinished(task->tid)) continue;
    if (!saveData.taskIdSet.insert(task->tid)) continue;
    const auto flow = SceneProxy::Get()->flowData->GetFlow(task->flowId);
    Log("增加新增流程：" + QVConfig::GetFlowFileName(task->flowId) + "/" + (flow ? flow->name : "") + "/" +
        task->tname);
  }
}

void TrackFlow::Clear() {
  for (const TaskPtr& task : tasks) UnRegister(task);
  taskMonitorDic.clear();
  tasks.clear();
  taskDic.clear();
  taskNextList.clear();
  waits_.clear();
  currentTask = nullptr;
}

void TrackFlow::SaveTo(SaveData& saveData) const {
  saveData.taskIdSet.clear();
  const auto runs = [&saveData](int id) {
    if (!IsTemporary(id)) saveData.taskIdSet.insert(id);
  };
  for (const TaskPtr& task : tasks) runs(task->tid);
  for (const int id : taskNextList) runs(id);
  for (const auto& list : GameFacade::GetEventMgr()->runningList) {
    const TaskPtr* task = taskDic.find(list->taskId);
    if (!task) continue;
    for (const int id : (*task)->next) runs(id);
    for (const int id : (*task)->givs)
      if (saveData.taskIdSet.erase(id)) saveData.finishedTask.insert(id);
  }
}

// --- Begin

void TrackFlow::CheckNextTask() {
  for (const int id : std::exchange(taskNextList, {})) Accept(id);
}

bool TrackFlow::Accept(int tid) {
  const TaskPtr* known = taskDic.find(tid);
  return known && Accept(TaskPtr(*known));
}

bool TrackFlow::Accept(const TaskPtr& task) {
  if (!task) return false;
  task->IsExecuted = false;
  if (IsContantTask(task->tid)) GiveUp(task);
  ExecuteTask(task);
  return true;
}

void TrackFlow::ExecuteTask(const TaskPtr& task) {
  tasks.push_back(task);
  if (!task->conditionList.empty()) AddMonitoTask(task);
  Log("------接受流程 : " + task->tname);
  Preprocess(task);
}

bool TrackFlow::IsContantTask(int tid) const {
  return std::any_of(tasks.begin(), tasks.end(), [&](const TaskPtr& one) { return one->tid == tid; });
}

void TrackFlow::AddMonitoTask(const TaskPtr& task) { taskMonitorDic[task->tid] = task; }
void TrackFlow::RemoveMonitorTask(int tid) { taskMonitorDic.erase(tid); }

void TrackFlow::Preprocess(const TaskPtr& task) {
  const bool waitsForPlayer = task->evt && task->evt->characterId != 0;
  if (waitsForPlayer && (!task->conditionList.empty() || !task->evt->forceComplate))
    return PlayerEventListener::AddObserver(*task->evt, task);
  const float seconds = !waitsForPlayer && task->waittime ? task->waittime->delaytime : 0;
  if (seconds == 0 || !ShowTimer(task)) return Achieve(task);
  waits_.push_back({task, seconds});
}

// Opens the timer's screen. While it is open, the player cannot control the hero.
bool TrackFlow::ShowTimer(const TaskPtr& task) const {
  return UIService::Instance()->OpenUI(UIName::UITimer, {task->waittime, task});
}

void TrackFlow::CountDown(float seconds) {
  std::erase_if(waits_, [this](const Wait& wait) { return !IsContantTask(wait.task->tid); });
  std::vector<TaskPtr> over;
  for (Wait& wait : waits_)
    if ((wait.seconds -= seconds) <= 0) over.push_back(wait.task);
  std::erase_if(waits_, [](const Wait& wait) { return wait.seconds <= 0; });
  // Closed first: the tasks that follow may need the player's control.
  if (!over.empty()) UIService::Instance()->ClosePop(UIName::UITimer);
  for (const TaskPtr& task : over) Achieve(task);
  // A change of rooms closes the timer's screen, and so does the end of another timer: it opens again.
  if (!waits_.empty() && !UIService::Instance()->IsPopOpened(UIName::UITimer)) ShowTimer(waits_.front().task);
}

void TrackFlow::StopTimers() { waits_.clear(); }

std::optional<float> TrackFlow::TimeLeft(const Task& task) const {
  const auto wait = std::ranges::find(waits_, &task, [](const Wait& one) { return one.task.get(); });
  return wait == waits_.end() ? std::nullopt : std::optional(wait->seconds);
}

// --- Complete

bool TrackFlow::CheckMonitorTask() {
  Log("检查触发带条件流程");
  std::vector<TaskPtr> waiting;
  for (const auto& [id, task] : taskMonitorDic)
    if (!task->evt || task->evt->forceComplate) waiting.push_back(task);
  bool completed = false;
  for (const TaskPtr& task : waiting) {
    if (!CheckPre(*task, false).result) continue;
    Achieve(task, false);
    completed = true;
  }
  PlayerEventListener::CheckDiruEventTip();
  return completed;
}

TaskPreResult TrackFlow::CheckPre(const Task& task, bool showInfo) {
  for (const PreTaskNeed& need : task.pre) {
    const TaskPtr* other = taskDic.find(need.taskID);
    if (other && (*other)->IsExecuted != need.stateNeed) return {false};
  }
  const auto fails = std::find_if_not(task.conditionList.begin(), task.conditionList.end(), IsConditionMet);
  if (fails == task.conditionList.end()) return {true};
  const EMurmurOpenType refusal = RefusalOf(*fails);
  if (showInfo && PlayerEventListener::HasCurrentEvent()) {
    if (refusal != EMurmurOpenType{}) GameFacade::GetDialogueMgr()->HitMurmurCondition(refusal);
    if (!fails->taskMovie.empty()) GameFacade::GetEventMgr()->PlayMovie(fails->taskMovie);
  }
  return {false, refusal};
}

void TrackFlow::Achieve(const TaskPtr& task, bool needCheckPre) {
  Log("调用 " + task->tname + ". Achieve()");
  if (!IsContantTask(task->tid)) return UnRegister(task);
  if (needCheckPre && !CheckPre(*task, true).result) return Log("前置条件不满足 : " + task->tname);
  if (task->loop && std::find(task->next.begin(), task->next.end(), task->tid) == task->next.end())
    task->next.push_back(task->tid);
  Finish(task);
  task->IsExecuted = true;
}

void TrackFlow::UnRegister(const TaskPtr& task) {
  if (!task->evt) return;
  const PlayerEvent& key = *task->evt;
  PlayerEventListener::RemoveObserver(key, task);
  Log("移除" + nameOf(key.map) + "-" + QVHelper::GetCharacterName(key.characterId) + "-" +
      nameOf(key.playerEvent) + "事件监听");
}

void TrackFlow::Finish(const TaskPtr& task) {
  Log("执行流程 : " + task->tname);
  currentTask = task;
  GiveUp(task);
  if (task->tname.find(kResourceTask) != std::string::npos)
    HandleResourceTask(task);
  else
    HandleCommonTask(task);
}

void TrackFlow::HandleResourceTask(const TaskPtr& task) {
  Map* room = GameFacade::GetMapMgr()->mapComponent.get();
  if (room && task->evt) room->HandleResource(task->evt->characterId);
  Addition(task);
}

// Builds one list of a task's scripts: its special movies, its own script, the one for the time of day, and a random
// one. Special movies that are story actions are done at once.
static std::shared_ptr<RunNeed> MoviesOf(const Task& task) {
  auto list = std::make_shared<RunNeed>();
  list->taskId = task.tid;
  const auto append = [&list](const std::shared_ptr<EventData>& script) {
    if (script) list->events.insert(list->events.end(), script->events.begin(), script->events.end());
  };

  bool ownMovie = task.fixedMov != nullptr;
  for (const SpecMov& movie : task.SpeMovs) {
    const StoryDeed done = DoStoryDeed(movie.movName);
    if (done == StoryDeed::None) append(MovieConverter::Load(movie.movName, task.evt.get()));
    if (done == StoryDeed::InPlaceOfMovie) ownMovie = false;
  }
  if (ownMovie) {
    list->movieName = task.fixedMov->eventName;
    list->saveFlag = task.fixedMov->saveFlag;
    if (list->movieName != kNoMovie) append(TrackMgr::ImportEvent(list->movieName));
  }
  const ETimePeriod now = SceneProxy::Get()->CurrentTimePeriod();
  const auto timely = std::ranges::find(task.condMovs, now, &CondMov::timePeriod);
  if (timely != task.condMovs.end()) append(TrackMgr::ImportEvent(timely->movName));
  const auto random = RandomByWeight(task.randomMovs, &RandomMov::randomWeight);
  if (random != task.randomMovs.end() && !random->movName.empty()) {
    append(TrackMgr::ImportEvent(random->movName));
    Log("插入随机演出：" + random->movName);
  }
  return list;
}

void TrackFlow::HandleCommonTask(const TaskPtr& task) {
  if (task->SpeMovs.empty() && !task->fixedMov && task->condMovs.empty() && task->randomMovs.empty())
    return Addition(task);
  const auto list = MoviesOf(*task);
  list->action = [this, task] { Addition(task); };
  GameFacade::GetEventMgr()->Play(list, true, false);
}

void TrackFlow::Addition(const TaskPtr& task) {
  Log("接受后续任务");
  NextTask(*task);
  // Temporary tasks that follow were for this time only.
  if (!IsTemporary(task->tid)) std::erase_if(task->next, IsTemporary);
  for (const int id : task->givs) GiveUp(id);
}

void TrackFlow::NextTask(const Task& task) {
  taskNextList.insert(taskNextList.end(), task.next.begin(), task.next.end());
}

// --- Given up

bool TrackFlow::GiveUp(const TaskPtr& task) {
  Log("------放弃流程 : " + task->tname);
  UnRegister(task);
  RemoveMonitorTask(task->tid);
  std::erase_if(waits_, [&](const Wait& wait) { return wait.task->tid == task->tid; });
  if (!IsTemporary(task->tid) && SceneProxy::Get()) {
    Log("------缓存流程完成 : " + std::to_string(task->tid));
    SceneProxy::Get()->SetFlowFinished(task->tid);
  }
  const auto running =
      std::find_if(tasks.begin(), tasks.end(), [&](const TaskPtr& one) { return one->tid == task->tid; });
  if (running == tasks.end()) return false;
  tasks.erase(running);
  return true;
}

bool TrackFlow::GiveUp(int tid) {
  const TaskPtr* known = taskDic.find(tid);
  if (!known) return false;
  if ((*known)->waittime && (*known)->waittime->delaytime != 0) Notify(QVEventType::CV_TIMER_STOP);
  return GiveUp(TaskPtr(*known));
}

void TrackFlow::RemoveTempTask() {
  for (const TaskPtr& task : std::vector(tasks))
    if (IsTemporary(task->tid)) GiveUp(task);
}

void TrackFlow::RemoveLifeTask(EPlayerEvtLifeRange range) {
  std::vector<TaskPtr> running(tasks.rbegin(), tasks.rend());
  for (const TaskPtr& task : running)
    if (task->evt && task->evt->lifeRange == range && !task->loop && CheckPre(*task, false).result)
      GiveUp(task);
}

}  // namespace QV

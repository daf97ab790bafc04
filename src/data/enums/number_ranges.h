// Number ranges of ids.
#pragma once

namespace QV {

// States of roles (ERoleState). A range begins after its first number and ends with its last.
struct StateRanges {
  static constexpr int commonSkillStart = 40, commonSkillActiveEnd = 60, commonSkillPassiveEnd = 80;
  static constexpr int commonStateEnd = 100;
  static constexpr int roleSkillStart = 200, roleSkillActiveEnd = 300, roleSkillPassiveEnd = 400;
};

// The story. A chapter has room for 1000 flows, and a flow for 10000 tasks: flow 2001 is the first of chapter 2, and
// task 20010000 its first task. Likewise, mission group 2001 is the first of chapter 2, and 2001000 its first mission.
struct StoryRanges {
  static constexpr int flowGroupIdRang = 1000, flowIdRang = 10000;
  static constexpr int missionGroupIdRang = 1000, missionIdRang = 1000;
};

}  // namespace QV

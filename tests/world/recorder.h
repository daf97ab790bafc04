// Replaces an operation, and records the calls to it:
//
//   Recorder<std::shared_ptr<Task>> tasks("QV.TrackMgr.AddTempFlow");
#pragma once

#include "engine/core/patch.h"

namespace QV {

// Records the first argument after the object, until the test ends.
template <class T>
class Recorder {
 public:
  std::vector<T> calls;

  explicit Recorder(const char* operation) {
    findOperations(operation).at(0)->Replace(std::make_unique<Listener>(this));
  }
  Recorder(const Recorder&) = delete;

 private:
  struct Listener : Patch {
    Recorder* recorder;
    explicit Listener(Recorder* recorder) : recorder(recorder) {}
    Value Call(std::span<const Value> arguments) override {
      recorder->calls.push_back(arguments[1].As<T>());
      return {};
    }
    Routine Run(std::vector<Value> /*arguments*/) override { co_return; }
  };
};

}  // namespace QV

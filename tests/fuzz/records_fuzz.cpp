// Reads damaged record files: this must throw a RecordError, not crash.
#include <cstdint>

#include "tests/data/sample_records.h"

template <class Root>
static void Read(const std::string& bytes) {
  Root root{};
  try {
    QV::UBinder binder;
    root = data::ReadRecord<Root>(bytes, "fuzz", &binder);
  } catch (const data::RecordError&) {
    return;
  }
  // A record that was read must survive writing and reading again.
  Root again = data::ReadRecord<Root>(data::WriteRecord(root), "again");
  for (Root* r : {&root, &again}) TakeApart(*r);
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  const std::string bytes = Qv::Renamed({reinterpret_cast<const char*>(data), size});
  Read<std::shared_ptr<Qv::Save>>(bytes);
  Read<std::shared_ptr<engine::Record>>(bytes);
  Read<engine::OrderedSet<QV::SVector3Int>>(bytes);
  try {
    data::ShowRecord(bytes);
  } catch (const data::RecordError&) {
  }
  return 0;
}

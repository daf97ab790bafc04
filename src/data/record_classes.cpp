/*
 * Clones records by way of their stored form and finds classes by their stored names.
 */
#include "data/record.h"
#include "data/record_types.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(ClonableObject)

std::shared_ptr<ClonableObject> ClonableObject::DepthClone() const {
  // This pointer has no owner, so that releasing it does not delete the object being cloned.
  const std::shared_ptr<ClonableObject> self(std::shared_ptr<void>(), const_cast<ClonableObject*>(this));
  return data::CopyRecord(self);
}

UBinder::UBinder() {}

const engine::RecordType* UBinder::BindToType(const std::string& assemblyName, const std::string& typeName) {
  return engine::findType(data::className(typeName));
}

}  // namespace QV

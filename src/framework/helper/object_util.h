// Sorting of lists of values, and display names for editors.
#pragma once

#include <string>
#include <vector>

#include "engine/core/value.h"
#include "engine/types/enum.h"
#include "framework/names.h"

namespace QVFw {

class LDObjectUtil {
 public:
  class CompareBase {
   public:
    bool DoHaveSimpleSort = true;  // Sort does all the work; false: QuickSort calls Compare
    virtual ~CompareBase() = default;
    // Returns -1, 0 or 1; any other result counts as 0.
    virtual int Compare(const Value& /*x*/, const Value& /*y*/) { return 0; }
    virtual void Prepare() {}
    virtual void Sort(std::vector<Value>& /*array*/, int /*startIndex*/, int /*length*/) {}
  };

  // Sorts `length` items from startIndex on; equal ones end up in any order. Does nothing when the list has
  // no such part.
  static void QuickSort(std::vector<Value>& array, CompareBase* comparer, int startIndex, int length);
  static void DoQuickSort(std::vector<Value>& array, CompareBase& comparer, int low, int high);
  // Moves smaller items to the left of the first one and greater ones to its right. Returns the new index of
  // the first one.
  static int QuickSortUnit(std::vector<Value>& array, CompareBase& comparer, int low, int high);
};

struct LDDisplayNameAttribute {
  std::string GDisplayName;
  bool IsDefaultAttribute() const { return GDisplayName.empty(); }
  bool operator==(const LDDisplayNameAttribute&) const = default;
};

class AttributeHelper {
 public:
  // Members are described by their names.
  template <NamedEnum E>
  static std::string GetAttribute(E member) {
    return nameOf(member);
  }
};

}  // namespace QVFw

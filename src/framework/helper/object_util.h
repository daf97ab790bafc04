// Sorting of lists of anything, and names of things for editors.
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
    bool DoHaveSimpleSort = true;  // Sort does the whole work
    virtual ~CompareBase() = default;
    // -1, 0 or 1; every other answer counts as 0.
    virtual int Compare(const Value& /*x*/, const Value& /*y*/) { return 0; }
    virtual void Prepare() {}
    virtual void Sort(std::vector<Value>& /*array*/, int /*startIndex*/, int /*length*/) {}
  };

  // Sorts a part of the list, equal ones in any order. Nothing happens when there is no such part.
  static void QuickSort(std::vector<Value>& array, CompareBase* comparer, int startIndex, int length);
  static void DoQuickSort(std::vector<Value>& array, CompareBase& comparer, int low, int high);
  // Smaller ones to the left of the first one, greater ones to its right; returns its new place.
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

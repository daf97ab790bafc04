/*
 * QuickSort checks the requested part of the list and calls the comparer's Prepare, then either
 * leaves the work to its Sort or partitions the part in place with its Compare.
 */
#include "framework/helper/object_util.h"

namespace QVFw {

void LDObjectUtil::QuickSort(std::vector<Value>& array, CompareBase* comparer, int startIndex, int length) {
  // The subtraction avoids an overflow of startIndex + length. With 5 items, start 3 and length 3,
  // 3 > 2 returns.
  if (!comparer || startIndex < 0 || length > static_cast<int>(array.size()) - startIndex) return;
  comparer->Prepare();
  if (comparer->DoHaveSimpleSort)
    comparer->Sort(array, startIndex, length);
  else
    DoQuickSort(array, *comparer, startIndex, startIndex + length - 1);
}

void LDObjectUtil::DoQuickSort(std::vector<Value>& array, CompareBase& comparer, int low, int high) {
  while (low < high) {
    const int pivot = QuickSortUnit(array, comparer, low, high);
    // Only the shorter side is a call of its own: this limits their depth for every order of the list.
    if (pivot - low < high - pivot) {
      DoQuickSort(array, comparer, low, pivot - 1);
      low = pivot + 1;
    } else {
      DoQuickSort(array, comparer, pivot + 1, high);
      high = pivot - 1;
    }
  }
}

int LDObjectUtil::QuickSortUnit(std::vector<Value>& array, CompareBase& comparer, int low, int high) {
  const auto at = [&](int index) -> Value& { return array[static_cast<std::size_t>(index)]; };
  // The copy turns `low` into a gap that may be overwritten; the gap changes sides until both ends
  // meet. 3,1,5,2 becomes 2,1,5,2, then 2,1,5,5, and the pivot lands at index 2: 2,1,3,5.
  const Value pivot = at(low);
  while (low < high) {
    while (low < high && comparer.Compare(at(high), pivot) != -1) --high;
    at(low) = at(high);
    while (low < high && comparer.Compare(at(low), pivot) != 1) ++low;
    at(high) = at(low);
  }
  at(low) = pivot;
  return low;
}

}  // namespace QVFw

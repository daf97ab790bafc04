/*
 * Keeps a light cell for every row, and clones the pattern into a row only when it comes near the
 * visible area. Callers clear the list, add the cells and then call Show, which brings made_ to
 * the length of cells so that both share one index. After that, ShowInSight runs in each late
 * update and does its work only when the view has moved. Focus arrives through Reach, which
 * creates the row and scrolls to it before the screen hears of it.
 */
#include "ui/menu/row_list.h"

#include <algorithm>

#include "data/config/qv_config.h"
#include "engine/assets/template.h"
#include "engine/ui/scroll_view.h"
#include "ui/screen/ui_base.h"

namespace QV {

static const engine::CanBeEmpty optional(RowList::description(), {"noneTip"});

namespace {

constexpr float kMinTouchHeight = 80;

// The visible area of the scroll view around an object.
struct Sight {
  ScrollView* view;
  // Takes a point from the part's own space to that of the view, where the area is measured.
  Mat4 toView;
  Rect area;
};
// Returns null when the part has no scroll view with a panel around it, or is flat.
std::optional<Sight> SightOf(const Object& part) {
  auto* view = part.InParents<ScrollView>();
  const auto* panel = view ? view->object().Get<Panel>() : nullptr;
  if (!panel || IsFlat(part)) return std::nullopt;  // hidden
  return Sight{view, view->object().LocalToWorld().Inverse() * part.LocalToWorld(), panel->ClipArea()};
}

}  // namespace

void RowList::Clear() {
  for (const auto& cell : cells)
    if (cell) Destroy(&cell->object());
  cells.clear();
  made_.clear();
}

void RowList::Place(UIInteractive& cell) {
  if (!screen_) screen_ = object().InParents<UIBase>();
  // Cells fill line by line: with 3 per line, index 7 gets x = 1 and y = 2. A maxPerLine of 0
  // counts as 1, which avoids a division by zero.
  const int index = static_cast<int>(cells.size()), perLine = std::max(maxPerLine, 1);
  cell.x = index % perLine;
  cell.y = index / perLine;
  cells.emplace_back(&cell);
  cell.object().layer = object().layer;
  // Without a screen the cell is listed and placed, but gets no events.
  if (!screen_) return;
  Object* row = &cell.object();
  // Focus goes through Reach instead of straight to the screen, because a row out of sight may
  // have no content yet.
  cell.pitchOn = {.component = this, .operation = "Reach", .argument = row};
  cell.endPitchOn = screen_->GetEventDelegate(row, "EndPickOn");
  cell.use = screen_->GetEventDelegate(row, "Trigger");
}

void RowList::Show(Fill fill, bool staysThere) {
  fill_ = std::move(fill);
  if (QVConfig::IsTouchMode()) cellHeight = std::max(cellHeight, kMinTouchHeight);
  // Rows made before keep their content when more are added. Until this call, Make returns null
  // for the new ones.
  made_.resize(cells.size());
  pattern->SetActive(false);
  if (noneTip) noneTip->SetActive(cells.empty());
  Reposition();
  if (!cells.empty())
    for (const auto& end : {cells.front(), cells.back()})  // the view measures the list by them
      if (end) Make(*end);
  if (auto* view = object().InParents<ScrollView>())
    staysThere ? view->UpdatePosition() : view->ResetPosition();
  // Forgets the last position, as ShowInSight would otherwise skip new rows while the view stands
  // still.
  seen_.reset();
  ShowInSight();
}

UIInteractive* RowList::CellOf(std::uint32_t id) const {
  for (const auto& cell : cells)
    if (cell && cell->id == id) return cell.get();
  return nullptr;
}

Object* RowList::Make(UIInteractive& cell) {
  const std::size_t index = std::find(cells.begin(), cells.end(), Ref(&cell)) - cells.begin();
  if (index >= made_.size()) return nullptr;
  Ref<Object>& made = made_[index];
  // A row that exists is only switched on again. It is not filled a second time, so changed data
  // needs Clear and new cells.
  if (made) {
    made->SetActive(true);
    return made.get();
  }
  Object& row = cell.object();
  made = CloneEntry(*pattern, &row);
  auto* target = row.GetOrAdd<PointerTarget>();
  // Rows have no gaps for a finger.
  if (const auto* widget = made->Get<Widget>())
    target->size = {widget->Width(), std::max(widget->Height(), cellHeight)};
  if (screen_) screen_->RegisterMouseEvent(&row);
  if (fill_) fill_(row, cell);
  return made.get();
}

void RowList::ShowInSight() {
  const auto sight = SightOf(object());
  // Being hidden also resets seen_, so the rows are checked afresh when the list comes back.
  if (!sight) return seen_.reset();
  const Rect& area = sight->area;
  const Vec2 at{area.x, area.y};
  if (seen_ == at) return;
  seen_ = at;
  const float roomX = cellWidth, roomY = cellHeight;  // a margin, so that a row exists before it is seen
  for (std::size_t i = 0; i < made_.size(); ++i) {
    if (!cells[i]) continue;
    // With cellHeight 64 and an area from -300 to 0, rows placed between -364 and 64 count as
    // seen.
    const Vec3 place = sight->toView.Point(cells[i]->object().localPosition());
    const bool seen = place.x > area.x - roomX && place.x < area.x + area.width + roomX &&
                      place.y > area.y - roomY && place.y < area.y + area.height + roomY;
    // Rows that leave the area are switched off and kept for later. The first and the last stay
    // active, since the view measures the list by them.
    if (seen)
      Make(*cells[i]);
    else if (made_[i] && i > 0 && i + 1 < made_.size())
      made_[i]->SetActive(false);
  }
}

void RowList::OnLateUpdate() { ShowInSight(); }

void RowList::Reach(Object* row) {
  auto* cell = row ? row->Get<UIInteractive>() : nullptr;
  if (!cell) return;
  // The content must exist before scrolling, which measures it.
  Make(*cell);
  ScrollToShow(*row);
  // Fills the rows around the new position now, without waiting for the late update.
  ShowInSight();
  if (screen_) screen_->PickOn(row);
}

void ScrollToShow(const Object& part) {
  const auto sight = SightOf(part);
  if (!sight) return;
  const Rect box = Around(sight->toView, ContentOf(part)), &area = sight->area;
  // Larger y is higher. For an area from -300 to 0 and a part from -340 to -276, below is 40 and
  // the view scrolls by 40. If the part sticks out at both ends, its top is brought into view.
  const float above = box.y + box.height - (area.y + area.height), below = area.y - box.y;
  if (above > 0 || below > 0) sight->view->ScrollBy({0, above > 0 ? -above : below});
}

}  // namespace QV

/*
 * Fills a page with a grid that has one row for each sport and five columns for the views of its
 * night ground.
 */
#include "court/PitchData.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "screens/NightGround.h"

namespace orlax {

void BuildGroundsPage() {
  using namespace Gallery;
  SceneObject& page = AddPage();
  const auto sports = EnumNamesOf(Sport());
  const auto rows = static_cast<float>(sports.size());
  float row = 0;
  for (const auto& [sport, name] : sports) {
    const NightGround& ground = NightGroundOf(sport);
    constexpr float columns = 5;
    float column = 0;
    for (const NightView* view : {&ground.whole, &ground.failed, &ground.isOut, &ground.isReady, &ground.isFarAway}) {
      Rectangle& cell = CreateRectangle("View", &page);
      // Anchors count from the bottom but rows from the top, hence the 1 minus. With four rows,
      // the first spans 0.75 to 1, and the second column spans 0.2 to 0.4.
      cell.SetAnchors({column / columns, 1 - (row + 1) / rows}, {(column + 1) / columns, 1 - row / rows});
      cell.SetSizeDelta({-4, -4});
      AddNight(cell.Object(), "Ground", sport, *view);
      ++column;
    }
    ++row;
  }
}

}  // namespace orlax

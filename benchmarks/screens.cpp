#include <string>

#include "Figures.h"
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"
#include "engine/render/Screen.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/WarmUp.h"
#include "ui_kit/translations/TranslationsTemplate.h"

using namespace orlax;
using namespace Kit;
using Translations = TranslationsApiManager;

namespace {

DrawList s_list;

/// All that the interface does in a frame, up to the batches that are handed to the graphics library.
void Frame() {
  Workers::Finish();
  FrameLoop::Current().Step();
  s_list.items.clear();
  for (Canvas* canvas : Canvas::All()) canvas->GetRenderer().Draw(s_list);
}

void Use(const std::string& p_language) {
  Translations::UpdateCurrentLanguage(p_language, {Translations::FileLocationType::Relative_To_Streaming_Assets});
  for (int i = 0; i < 10; ++i) Frame();
}

/// 100 controls: rows of a list with a name, a figure, an icon and a button.
SceneObject& AddPage() {
  SceneObject& object = SceneObject::Create("Page");
  SceneObject& panel = Column(ScreenOn(object, 1), {.ground = Ground::Night, .pad = 12, .width = 400, .height = 340});
  PlaceAt(panel, Spot::MiddleCentre);
  SceneObject& rows = List(panel, {.gap = 4});
  for (int i = 0; i < 50; ++i) {
    SceneObject& row = Row(rows, {.ground = Ground::Row, .pad = {12, 4}, .gap = 8});
    Share(Text(row, Type::Strong, "Player_Camera_Angle_Title"));
    Text(row, Type::Score).SetText(std::to_string(i) + " - 4");
    Icon(row, Icons::Play);
    OnTap(row, row, [] {});
    OnTap(TextButton(row, Press::Quiet, "Retry_Btn"), row, [] {});
  }
  return object;
}

}  // namespace

int main() {
  Files::SetAssetFolder(ORLAX_ASSETS);
  Screen::Current().SetSize(1624, 750);
  TranslationsTemplate.Make();
  Translations::SetTranslationsConfig({"English", {"English", "French", "Arabic"}});
  Use("English");

  Figures figures;
  double longest = 0;
  const Task<> warmUp = WarmUpScreens();
  while (warmUp.IsRunning()) {
    const double start = ThreadMilliseconds();
    Frame();
    longest = std::max(longest, ThreadMilliseconds() - start);
  }
  figures.AtMost("making letters and icons ready, the longest frame", longest, "ms", 12);

  const double start = ThreadMilliseconds();
  SceneObject& page = AddPage();
  Frame();
  figures.AtMost("a page with 100 controls, made and drawn first", ThreadMilliseconds() - start, "ms", 20);
  for (const char* language : {"French", "Arabic", "English"}) {
    const double before = ThreadMilliseconds();
    Use(language);
    const std::string name = std::string("its texts change to ") + language;
    figures.AtMost(name.c_str(), ThreadMilliseconds() - before, "ms", 50);
  }
  page.DestroyNow();
  return figures.Result();
}

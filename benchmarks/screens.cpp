/*
 * Times the interface without a window's loop: making letters and icons ready, building and first
 * drawing a page of 100 buttons, and changing its language. All three advance through Frame, which
 * steps the loop and collects what every canvas draws into one shared list. The warm-up comes
 * first, so that the page's figure doesn't include it.
 */
#include <string>

#include "Figures.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"
#include "engine/render/Screen.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/WarmUp.h"
#include "ui_kit/translations/TranslationsExtensions.h"
#include "ui_kit/translations/TranslationsTemplate.h"

using namespace orlax;
using namespace Kit;
using Translations = TranslationsApiManager;

namespace {

DrawList s_list;

/// All that the interface does in a frame, up to the batches that are handed to the graphics library.
void Frame() {
  // Waits for background work before the step, so that a frame doesn't depend on how quickly the
  // workers happen to run.
  Workers::Finish();
  FrameLoop::Current().Step();
  s_list.items.clear();
  for (Canvas* canvas : Canvas::All()) canvas->GetRenderer().Draw(s_list);
}

// The ten frames let the change reach the texts and be drawn. The 50 ms allowed for a change cover
// all ten together.
void Use(const std::string& p_language) {
  Translations::UpdateCurrentLanguage(p_language, {Translations::FileLocationType::Relative_To_Streaming_Assets});
  for (int i = 0; i < 10; ++i) Frame();
}

/// 100 buttons with translated texts, all to be seen.
SceneObject& AddPage() {
  SceneObject& object = SceneObject::Create("Page");
  SceneObject& rows = Column(ScreenOn(object, 1), {.ground = Ground::Night, .gap = 4});
  PlaceAt(rows, Spot::MiddleCentre);
  for (int i = 0; i < 20; ++i) {
    SceneObject& row = Row(rows, {.gap = 4});
    for (int j = 0; j < 5; ++j) OnTap(TextButton(row, Press::Quiet, "Retry_Btn", Icons::Play), row, [] {});
  }
  return object;
}

}  // namespace

int main() {
  Files::SetAssetFolder(ORLAX_ASSETS);
  Screen::Current().SetSize(1624, 750);
  TranslationsTemplate.Make();
  Translations::SetTranslationsConfig({"English", {"English", "French", "Arabic"}});
  // Loads the first language before anything is measured.
  Use("English");

  Figures figures;
  double longest = 0;
  // The task moves on while frames run, so the loop has to keep calling Frame. The longest frame
  // is kept, not the sum, since a single long one is what people notice.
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
  // Holds the text of the first label in the page, to compare with after each change.
  std::string shown = page.GetComponentInTree<Label>()->Text();
  // Each language must differ from the one before, as the check below refuses an unchanged text.
  // The page starts in English, so English can only come last.
  for (const char* language : {"French", "Arabic", "English"}) {
    const double before = ThreadMilliseconds();
    Use(language);
    const std::string name = std::string("its texts change to ") + language;
    figures.AtMost(name.c_str(), ThreadMilliseconds() - before, "ms", 50);
    const std::string text = page.GetComponentInTree<Label>()->Text();
    // Both tests are needed: the first finds a label that wasn't updated, the second a translation
    // that stayed the same in spite of the new language.
    if (text != Translate("Retry_Btn") || text == shown) throw Error("the texts did not change to " + name);
    shown = text;
  }
  page.DestroyNow();
  return figures.Result();
}

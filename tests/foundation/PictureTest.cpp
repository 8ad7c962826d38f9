/*
 * Exercises loading pictures over HTTP into interface elements, and beside it a few helpers for
 * textures, pointer hits and the frame-rate text. The loader tests share a world with one loader,
 * a canvas, a test server and a folder of their own: a test sets an answer, asks for a picture,
 * then runs frames until callbacks have left their letters in a common string. That string tells
 * how often callbacks came and with what outcome, while the width of the texture tells which
 * picture is on show.
 */
#include <algorithm>

#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Toggle.h"
#include "engine/render/Texture.h"
#include "engine/scene/Layers.h"
#include "foundation/offered/FPSDisplay.h"
#include "foundation/picture/ImageLoader.h"
#include "foundation/picture/RawImageHelper.h"
#include "foundation/picture/Utils.h"
#include "support/HttpTestServer.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"

namespace orlax {
namespace {

using TextureType = ImageLoader::TextureType;

// The bytes are copied by range, so zero bytes inside the PNG survive, where construction from a C
// string would end at the first one. Tests give each path its own width to tell the pictures
// apart.
std::string PngOf(int p_width, int p_height) {
  const std::vector<std::uint8_t> png = Image(p_width, p_height).EncodePng();
  return std::string(png.begin(), png.end());
}

class ImageLoaderTest : public TestWorld {
 public:
  ImageLoaderTest() : placeHolder(Texture::FromColor(Color::Black())) {
    // Comes before the loader is made, so that the cache lies in this test's own folder, where a
    // later test looks for ImageCache.
    Files::SetPersistentFolder(folder.path);
    loader = SceneObject::Create("Loaders").AddComponent<ImageLoader>();
    loader->Init(100, 50, 10, 10, 0);
    canvas = SceneObject::Create("Canvas").AddComponent<Canvas>();
    server.Answer("/ann.png", {.headers = {{"ETag", "\"1\""}}, .body = PngOf(20, 10)});
    server.Answer("/bob.png", {.body = PngOf(30, 10)});
  }
  void TearDown() override {
    // Members die only after TearDown has run, so the fixture gives up its share of the texture
    // here, while the world still stands.
    placeHolder = nullptr;
    TestWorld::TearDown();
  }

  Picture& AddPicture() { return CreateElement<Picture>("Photo", &canvas->Object()); }
  // Appends 'p' when the callback reports the placeholder and 'i' when it reports a picture, so
  // "ppi" reads as two failures and then a success.
  void Show(Picture& p_picture, const std::string& p_path) {
    ImageLoader::LoadInto(p_picture, p_path.empty() ? "" : server.Url(p_path), placeHolder,
                          Callback<bool>([this](bool p_hasPlaceholder) { calls += p_hasPlaceholder ? 'p' : 'i'; }));
  }
  // Counts the callbacks of all elements since calls was last cleared; a test that clears it
  // starts again from 1.
  bool AdvanceUntilCalled(std::size_t p_count) {
    return AdvanceUntil([&] { return calls.size() >= p_count; });
  }
  /// 0 for the placeholder.
  int WidthIn(const Picture& p_picture) const {
    // Compares texture objects, not their look, so a loaded picture is told from the placeholder
    // whatever its size. The picture must have some texture, since its width is read directly.
    return p_picture.GetTexture() == placeHolder ? 0 : p_picture.GetTexture()->Width();
  }

  TestFolder folder;
  HttpTestServer server;
  Ref<ImageLoader> loader;
  Ref<Canvas> canvas;
  std::shared_ptr<Texture> placeHolder;
  std::string calls;
};

// The second request comes before a single frame has run, so it joins the download of the first,
// and both elements end up with the same texture object.
TEST_F(ImageLoaderTest, ElementsShareAPictureForAsLongAsOneShowsIt) {
  Picture& first = AddPicture();
  Picture& second = AddPicture();
  Show(first, "/ann.png");
  Show(second, "/ann.png");
  ASSERT_TRUE(AdvanceUntilCalled(2));
  EXPECT_EQ(WidthIn(first), 20);
  EXPECT_EQ(first.GetTexture(), second.GetTexture());
  // The picture is still in memory, so the callback runs inside the call: the third letter is
  // there without a frame in between.
  Show(AddPicture(), "/ann.png");
  EXPECT_EQ(calls, "iii") << "at once";
  EXPECT_EQ(server.Requests().size(), 1u);

  // A weak pointer doesn't keep the texture alive, so it shows whether anything else, the loader
  // included, still holds it once the elements are gone.
  const std::weak_ptr<Texture> texture = first.GetTexture();
  canvas->Object().DestroyNow();
  Frame();
  EXPECT_TRUE(texture.expired());
}

// The picture starts at width 20. The rounds then go from 20 to the placeholder, from the
// placeholder to 20, and from 20 to 30, each time with a request for the slow picture overtaken by
// a second one.
TEST_F(ImageLoaderTest, TheLastRequestOfAnElementWins) {
  server.Answer("/slow.png", {.body = PngOf(40, 10), .delaySeconds = 0.05});
  Picture& picture = AddPicture();
  Show(picture, "/ann.png");
  ASSERT_TRUE(AdvanceUntilCalled(1));
  for (const std::string path : {"", "/ann.png", "/bob.png"}) {
    calls.clear();
    const int shown = WidthIn(picture);
    Show(picture, "/slow.png");
    EXPECT_EQ(WidthIn(picture), shown) << "until the next one is there";
    Show(picture, path);
    ASSERT_TRUE(AdvanceUntilCalled(1));
    // Waits longer than the 0.05 seconds of the slow answer, so a late arrival would have the time
    // to replace the texture or add a second letter.
    AdvanceReally(0.1);
    EXPECT_EQ(WidthIn(picture), path.empty() ? 0 : path == "/ann.png" ? 20 : 30);
    EXPECT_EQ(calls, path.empty() ? "p" : "i");
  }
}

// A 404 and a body that can't be decoded end the same way, with the placeholder and a 'p'. Neither
// outcome is remembered, so the third request reaches the server and gets the picture of width 7.
TEST_F(ImageLoaderTest, ShowsThePlaceholderAndTriesAgainNextTime) {
  Picture& picture = AddPicture();
  server.Answer("/late.png", {.status = 404});
  Show(picture, "/late.png");
  ASSERT_TRUE(AdvanceUntilCalled(1));
  EXPECT_EQ(WidthIn(picture), 0);
  server.Answer("/late.png", {.body = "<html>not a picture</html>"});
  Show(picture, "/late.png");
  ASSERT_TRUE(AdvanceUntilCalled(2));
  server.Answer("/late.png", {.body = PngOf(7, 7)});
  Show(picture, "/late.png");
  ASSERT_TRUE(AdvanceUntilCalled(3));
  EXPECT_EQ(WidthIn(picture), 7);
  EXPECT_EQ(calls, "ppi");
  EXPECT_THROW(ImageLoader::LoadInto(picture, "", nullptr), ArgumentError);
}

/// A bad moment of the network must not cost the flags for a whole match.
TEST_F(ImageLoaderTest, AsksOnForWhatOnlyTheNetworkHasLost) {
  Picture& picture = AddPicture();
  Picture& hidden = AddPicture();
  server.Answer("/late.png", {.status = 503});
  Show(picture, "/late.png");
  Show(hidden, "/late.png");
  ASSERT_TRUE(AdvanceUntilCalled(2));
  hidden.Object().SetActive(false);
  Advance(1.1);
  server.Answer("/late.png", {.body = PngOf(7, 7)});
  // Retries wait on simulated time but their answers need real frames, so each round first passes
  // a second and then gives the server a moment. It gives up after 20 rounds.
  const auto waitFor = [&](const Picture& p_picture) {
    for (int i = 0; i < 20 && WidthIn(p_picture) != 7; ++i) {
      Advance(1);
      AdvanceUntil([&] { return WidthIn(p_picture) == 7; }, 0.5);
    }
    return WidthIn(p_picture) == 7;
  };
  EXPECT_TRUE(waitFor(picture));
  EXPECT_EQ(WidthIn(hidden), 0) << "nobody sees it";
  hidden.Object().SetActive(true);
  EXPECT_TRUE(waitFor(hidden));
  EXPECT_EQ(calls, "ppii");
}

TEST_F(ImageLoaderTest, DoesNotAskOnForWhatIsMissingOrNoLongerShown) {
  server.Answer("/none.png", {.status = 404});
  server.Answer("/busy.png", {.status = 503});
  Picture& shown = AddPicture();
  Picture& ended = AddPicture();
  Show(shown, "/none.png");
  Show(ended, "/busy.png");
  ASSERT_TRUE(AdvanceUntilCalled(2));
  ended.Object().DestroyNow();
  const std::size_t before = server.Requests().size();
  // Passes 300 simulated seconds in all, with a short wait after each step so that a retry, if
  // there were one, would reach the server and be counted.
  for (int i = 0; i < 10; ++i) {
    Advance(30);
    AdvanceReally(0.01);
  }
  EXPECT_EQ(server.Requests().size(), before);
}

TEST_F(ImageLoaderTest, KeepsFilesAndReplacesDamagedOnes) {
  server.Answer("/kept.png", {.headers = {{"Cache-Control", "no-cache"}}, .body = PngOf(9, 9)});
  // Destroying the picture and running a frame lets the texture leave memory, so the next call has
  // to go to the cached file. It counts from the present length of calls because the letters add
  // up.
  const auto showAnew = [&] {
    Picture& picture = AddPicture();
    const std::size_t before = calls.size();
    Show(picture, "/kept.png");
    ASSERT_TRUE(AdvanceUntilCalled(before + 1));
    EXPECT_EQ(WidthIn(picture), 9);
    for (int i = 0; i < 5; ++i) Frame(0);
    picture.Object().DestroyNow();
    Frame();
  };
  showAnew();
  showAnew();
  EXPECT_EQ(server.Requests().size(), 1u) << "pictures are kept whatever the server says";
  // The damage shows only when the file is decoded; the loader then has to fetch the picture
  // again, which makes the second request.
  for (const auto& file : Files::List(folder.path / "ImageCache")) Files::Write(file, "damaged");
  showAnew();
  EXPECT_EQ(server.Requests().size(), 2u);
}

// Clear drops a request without calling back and leaves the placeholder on show. Destroying the
// element is different: its callback still comes, which is the single 'i'.
TEST_F(ImageLoaderTest, ClearingAndEndingElementsLeaveNothingBehind) {
  Picture& cleared = AddPicture();
  Show(cleared, "/ann.png");
  loader->Clear();
  Picture& ended = AddPicture();
  Show(ended, "/bob.png");
  ended.Object().DestroyNow();
  ASSERT_TRUE(AdvanceUntilCalled(1));
  AdvanceReally(0.05);
  EXPECT_EQ(calls, "i") << "only of the one that ended";
  EXPECT_EQ(cleared.GetTexture(), placeHolder);
}

TEST_F(ImageLoaderTest, ACallbackMayAskForTheNextPictureOrEndItAll) {
  Picture& picture = AddPicture();
  for (const std::string first : {"", "/ann.png", "/ann.png"}) {  // at once, later, and kept
    // The outer callback leaves no letter itself, so the one that is waited for belongs to the
    // picture of width 30 asked for from inside it.
    ImageLoader::LoadInto(picture, first.empty() ? "" : server.Url(first), placeHolder,
                          Callback<bool>([&](bool) { Show(picture, "/bob.png"); }));
    ASSERT_TRUE(AdvanceUntilCalled(1));
    EXPECT_EQ(WidthIn(picture), 30);
    calls.clear();
  }
  // Here the callback destroys both the element and the loader that is calling it, once within
  // LoadInto and once from a later frame. A new loader is made for the next round.
  for (const std::string path : {"", "/cid.png"}) {
    bool called = false;
    Picture& last = AddPicture();
    ImageLoader::LoadInto(last, path.empty() ? "" : server.Url(path), placeHolder, Callback<bool>([&](bool) {
                            called = true;
                            last.Object().DestroyNow();
                            loader->Object().DestroyNow();
                          }));
    ASSERT_TRUE(AdvanceUntil([&] { return called; }));
    Frame();
    loader = SceneObject::Create("Loaders").AddComponent<ImageLoader>();
  }
}

// The fitter comes with the helper and holds ratio 1 until a picture arrives; the 20 by 10 picture
// makes it 2. Handing the helper a null texture leaves the shown one in place.
TEST_F(ImageLoaderTest, TheHelperKeepsThePicturesRatio) {
  Picture& picture = AddPicture();
  picture.Object().AddComponent<RawImageHelper>(AspectMode::WidthControlsHeight);
  const Ref<AspectFitter> fitter = picture.GetComponent<AspectFitter>();
  EXPECT_EQ(fitter->Ratio(), 1);
  EXPECT_EQ(fitter->Mode(), AspectMode::WidthControlsHeight);
  Show(picture, "/ann.png");
  ASSERT_TRUE(AdvanceUntilCalled(1));
  EXPECT_EQ(fitter->Ratio(), 2);
  picture.GetComponent<RawImageHelper>()->SetTexture(nullptr);
  EXPECT_EQ(WidthIn(picture), 20);
}

TEST_F(ImageLoaderTest, GetTextureSaysWhyThereIsNone) {
  server.Answer("/text", {.body = "text"});
  server.Answer("/silent", {.delaySeconds = HttpTestServer::Never});
  const auto texture = Utils::GetTexture(server.Url("/ann.png"));
  const auto missing = Utils::GetTexture(server.Url("/missing"));
  const auto text = Utils::GetTexture(server.Url("/text"));
  const auto silent = Utils::GetTexture(server.Url("/silent"), 10);
  ASSERT_TRUE(AdvanceUntil([&] { return !texture.IsRunning() && !missing.IsRunning() && !text.IsRunning(); }));
  // The silent request was given 10 seconds, so a frame of 11 ends it. It is left out of the wait
  // above, as its answer never comes.
  Frame(11);
  EXPECT_EQ(texture.Result()->Width(), 20);
  EXPECT_EQ(missing.Result(), nullptr);
  EXPECT_EQ(text.Result(), nullptr);
  EXPECT_EQ(silent.Result(), nullptr);
  EXPECT_EQ(CountLog("status 404 at path " + server.Url("/missing") + "."), 1);
  EXPECT_EQ(CountLog("not a picture at path " + server.Url("/text") + "."), 1);
}

using PictureUtilsTest = TestWorld;

TEST_F(PictureUtilsTest, CountsWhatLiesUnderThePointer) {
  Screen::Current().SetSize(100, 100);
  SceneObject& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>().Object();
  for (const int layer : {Layers::Interface, Layers::IgnoreRaycast, Layers::Players}) {
    auto& element = CreateElement<Picture>("Element", &canvas);
    element.GetRectangle().SetSize({50, 50});
    element.SetTouchTarget(true);
    element.Object().SetLayer(layer);
  }
  WindowInput input;
  input.MoveMouse({50, 50});
  Frame();
  // The expectations fit a strict comparison. With IgnoreRaycast counted, three elements are more
  // than 2 but not more than 3; without it two remain, more than 1; leaving out Players as well
  // gives one, which is not.
  EXPECT_TRUE(Utils::IsPointerOverUIObject(2, true, -1));
  EXPECT_FALSE(Utils::IsPointerOverUIObject(3, true, -1));
  EXPECT_TRUE(Utils::IsPointerOverUIObject(1, false, -1));
  EXPECT_FALSE(Utils::IsPointerOverUIObject(1, false, Layers::Players));
  input.MoveMouse({5, 5});
  Frame();
  EXPECT_FALSE(Utils::IsPointerOverUIObject(0, true, -1));
  // Maps the screen to -1 to 1 on both axes: 25 / 100 * 2 - 1 = -0.5 and 100 / 100 * 2 - 1 = 1.
  EXPECT_EQ(ToScreenRatio({25, 100}), Vector2(-0.5f, 1));
}

TEST_F(PictureUtilsTest, TheFrameRateTurnsRedWhenItIsLow) {
  SceneObject& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>().Object();
  auto& label = CreateElement<Label>("Label", &canvas);
  auto& toggle = CreateElement<Picture>("Toggle", &canvas).Object().AddComponent<Toggle>();
  toggle.SetOn(true);
  SceneObject& object = SceneObject::Create("Display");
  // The display stays inactive until its label and toggle are assigned, because it uses them as
  // soon as it is activated: the toggle goes off at that moment.
  object.SetActive(false);
  auto& display = object.AddComponent<FPSDisplay>();
  display.TextFPS = label;
  display.ToggleDisplayON = toggle;
  object.SetActive(true);
  EXPECT_FALSE(toggle.IsOn());
  Frame(1.0 / 60);
  EXPECT_EQ(label.Text(), "0 FPS");
  for (int i = 0; i < 6; ++i) Frame(1.0 / 60);
  EXPECT_EQ(label.Text(), "60 FPS");
  EXPECT_EQ(label.GetColor(), Color::White());
  // A rate of 30 is still red and 31 is white. The first pair is spelled out so that the type of
  // the list can be deduced from it.
  for (const auto& [rate, color] : {std::pair(20, Color{1, 0, 0}), {30, Color{1, 0, 0}}, {31, Color::White()}}) {
    for (int i = 0; i < 5; ++i) Frame(1.0 / rate);
    EXPECT_EQ(label.Text(), std::to_string(rate) + " FPS");
    EXPECT_EQ(label.GetColor(), color) << rate;
  }
}

}  // namespace
}  // namespace orlax

/*
 * Films moving pages for the boards around a pitch. AddBoardNews sets up a canvas with a camera of
 * its own, whose picture becomes the texture of the boards' material. AddReel then adds a page
 * with its animation to the border, and AddReelText and AddReelPicture fill the page's row in the
 * order in which they are called.
 */
#include "venues/pitches/BoardNews.h"

#include "engine/animation/Animator.h"
#include "engine/interface/Canvas.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/text/Font.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "venues/CourtWriting.h"

namespace orlax {

namespace {

constexpr Vector2 s_film{1024, 1024 / BoardRepeat};  // pixels, and units of the canvas

/// From the side where one begins to read.
void Turn(LinearGroup& p_row, Material& p_boards) {
  // Called when a reel starts, not when it is built, so a change of language shows from the next
  // start. The boards share one material, so the reel begun last decides which way they scroll.
  const bool isRightToLeft = MivoLocalization::CurrentLanguageIsRTL();
  constexpr float speed = 0.035f;  // repeats a second
  p_row.SetReversed(isRightToLeft);
  p_boards.SetFloat("_Scroll_Speed", isRightToLeft ? -speed : speed);
}

}  // namespace

PitchBorder& AddBoardNews(PitchData& p_data) {
  // Far below the pitch, where nothing else is.
  SceneObject& studio = SceneObject::Create("Studio", p_data.PitchRoot.Get());
  studio.SetLocalPosition({0, -2000, 0});
  auto& canvas = SceneObject::Create("Canvas", &studio).AddComponent<Canvas>(CanvasSpace::World);
  canvas.GetRectangle().SetSize(s_film);
  canvas.Object().SetLayer(FilmedLabel::Layer);
  auto& camera = SceneObject::Create("Camera", &studio).AddComponent<Camera>();
  camera.Object().SetLocalPosition({0, 0, -10});
  camera.orthographic = true;
  // Half the height of the canvas, so that the film holds it exactly, with one unit to a pixel.
  camera.orthographicSize = s_film.y / 2;
  // A mask with a single bit: the camera sees the layer of the canvas and nothing else.
  camera.layers = 1u << FilmedLabel::Layer;
  camera.background = Camera::Background::Color;
  // Repeats, because scrolling moves the texture coordinates past the edge.
  camera.target =
      std::make_shared<RenderTexture>(static_cast<int>(s_film.x), static_cast<int>(s_film.y), PixelFormat::Color8,
                                      TextureOptions{TextureWrap::Repeat, TextureFilter::Linear});
  camera.SetEnabled(false);

  auto& border = canvas.Object().AddComponent<PitchBorder>();
  border._BorderCamera = camera;
  border.BorderMaterial = Material::Create("BoardNews");
  border.BorderMaterial->SetTexture("_MainTex", camera.target);
  return border;
}

// p_state names both the page and its animation. The border needs its material by now, as the
// animation refers to it.
BoardReel AddReel(PitchBorder& p_border, const std::string& p_state, float p_seconds) {
  Rectangle& root = CreateRectangle(p_state, &p_border.Object());
  Kit::Cover(root);
  BoardReel reel;
  reel.Root = root.Object();
  auto& ground = CreateElement<Picture>("Ground", &root.Object());
  Kit::Cover(ground);
  reel.Background = ground;
  auto& shine = CreateElement<Picture>("Shine", &root.Object());
  Kit::Cover(shine);
  shine.SetGradient(Gradient({{Color::White(), 0}}, {{0, 0}, {0.35f, 0.5f}, {0, 1}}), 90);
  SceneObject& row = Kit::Row(root, {.keepsSides = true});
  Kit::Cover(row);
  reel.Row = row;
  auto& flash = CreateElement<Picture>("Flash", &root.Object());
  Kit::Cover(flash);

  auto& animator = root.Object().AddComponent<Animator>();
  // Runs at each start of the state. The parts belong to the same page as the animator, so the
  // references stay good as long as it does.
  animator.AddState(p_state, [&row, &flash, &shine, &boards = *p_border.BorderMaterial, p_seconds] {
    Turn(*row.GetComponent<LinearGroup>(), boards);
    Sequence play;
    play.Insert(0, Tween::To(flash, Animated::Alpha, 0, 0.5f).From(1).With(Ease::OutQuad));
    play.Insert(0, Tween::To(row, Animated::LocalScale, Vector3::One(), 0.45f).From({1, 0, 1}).With(Ease::OutBack));
    // Eight passes of an eighth each, so the shine fills p_seconds; with 8 seconds, a pass takes
    // one. The flash and the unfolding are over within the first half second.
    play.Insert(0, Tween::To(shine, Animated::Alpha, 0.25f, p_seconds / 8).From(1).BackAndForth(8));
    return play;
  });
  animator.SetDefaultState(p_state);
  reel.Animator = root.Object().AddComponent<AnimatorHelper>();
  p_border.AnimRoots.emplace_back(reel.Root);
  return reel;
}

Label& AddReelText(const BoardReel& p_reel, float p_size) {
  // The space goes before the text, so there is also a gap where the film repeats and the end
  // meets the beginning.
  Kit::Space(p_reel.Row);
  Label& text = Kit::Text(p_reel.Row, Type::Plain);
  text.SetFont(Fonts::DisplayBlack);
  text.SetFontSize(p_size);
  return text;
}

Picture& AddReelPicture(const BoardReel& p_reel, float p_size) {
  Kit::Space(p_reel.Row);
  auto& picture = CreateElement<Picture>("Picture", p_reel.Row.Get());
  // A square to fit into; the picture keeps its shape inside it.
  Kit::SetSize(picture, p_size, p_size);
  picture.SetKeepsAspect(true);
  return picture;
}

}  // namespace orlax

/*
 * Checks what the renderer of an avatar does to its materials, meshes and parts: the dissolve that
 * shows and hides a player, the court values, the colours and textures from a lineup, and a
 * changed head. SetUp only prepares the init infos, and a test calls Start itself once it has
 * altered them. Results are mostly read from material values, with time moved on by hand. The last
 * test covers the component that swaps materials by number and bakes a posed part.
 */
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "tracked_players/SkeletonFixture.h"
#include "tracked_players/offered/SkeletonInitialization.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"

namespace orlax {
namespace {

class RendererTest : public SkeletonFixture {
 public:
  void SetUp() override {
    SkeletonFixture::SetUp();
    const auto options = std::make_shared<TrackingPlayersOptions>();
    // The same id under which the base fixture built its court.
    options->TrackingInstanceId = "3D";
    infos = std::make_shared<SkinTonedSkeletonRendererInfos>();
    for (auto* textures : {&infos->TexturesA, &infos->TexturesB}) textures->Top = Texture::FromColor(Color::White());
    options->SkeletonOptions.emplace().RendererInfos = infos;
    initInfos.BuildOptions = options;
  }
  // The renderer is initialised before it gets a model. MaterialOf and Shown need `avatar`, so
  // they work only after this.
  void Start() {
    renderer.Init(initInfos);
    avatar = &MakeAvatar();
    renderer.SetModel(avatar->Object(), ModelType::Placeholder);
  }
  const Material& MaterialOf(const char* p_part) const {
    return *avatar->Object().FindChild(p_part)->GetComponent<SkinnedMeshRenderer>()->SharedMaterial();
  }
  // 1 is fully shown and 0 fully hidden.
  float Shown() const { return MaterialOf("body").GetFloat("_Cutoff_value"); }

  std::shared_ptr<SkinTonedSkeletonRendererInfos> infos;
  SkeletonRendererInitInfos initInfos;
  SkinTonedSkeletonRenderer renderer;
  SkeletonPlayerController* avatar = nullptr;
};

TEST_F(RendererTest, HidesInHalfASecond) {
  // Marks the hair as transparent, so it isn't dissolved but switched off and on as an object.
  initInfos.IsTransparentMaterialCheck = [](const Renderer& p_renderer) { return p_renderer.Name() == "hair"; };
  Start();
  const SceneObject& hair = *avatar->Object().FindChild("head")->FindChild("hair");
  const Task<> hiding = renderer.ToggleVisibility(false, true);
  // No time has passed yet: the effect has to be on as soon as the call returns.
  EXPECT_EQ(MaterialOf("body").GetFloat("_ActivateDissolveEffect"), 1);
  EXPECT_EQ(MaterialOf("body").GetFloat("_IsShowAnim"), 0);
  Advance(0.25);
  // A quarter of a second is half of the fade, so the value is near 0.5. The margin of 0.07 leaves
  // room for about 35 ms of frame time.
  EXPECT_NEAR(Shown(), 0.5f, 0.07f);
  EXPECT_FALSE(hair.IsActiveSelf());
  EXPECT_TRUE(hiding.IsRunning());
  Advance(0.3);
  EXPECT_EQ(Shown(), 0);
  EXPECT_FALSE(hiding.IsRunning());
  EXPECT_EQ(MaterialOf("body").GetFloat("_ActivateDissolveEffect"), 0);
  // Without animation the value is set during the call, with no time passing.
  renderer.ToggleVisibility(true, false);
  EXPECT_EQ(Shown(), 1);
  EXPECT_TRUE(hair.IsActiveSelf());
}

TEST_F(RendererTest, TheNewestWishWins) {
  Start();
  renderer.ToggleVisibility(false, false);
  renderer.ToggleVisibility(true, true);
  Advance(0.3);
  renderer.ToggleVisibility(false, false);
  // Far longer than a fade. If the one begun above still ran, it would bring the player back to 1
  // by now.
  Advance(2);
  EXPECT_EQ(Shown(), 0);
  const Task<> showing = renderer.ToggleVisibility(true, true);
  Advance(0.1);
  showing.Cancel();  // nobody waits any more, but the player must not stay half hidden
  Advance(2);
  EXPECT_EQ(Shown(), 1);
}

TEST_F(RendererTest, MaterialsKnowTheCourt) {
  Start();
  pitch->root->SetPosition({0, 3, 0});
  pitch->root->SetLocalScale({2, 2, 2});
  // Called by hand, as the renderer isn't driven by frames in this test.
  renderer.Update();
  EXPECT_EQ(MaterialOf("body").GetFloat("_PitchScale"), 2);
  EXPECT_EQ(MaterialOf("body").GetFloat("_PitchHeight"), 3);
}

TEST_F(RendererTest, LineupGivesSkinAndClothes) {
  Start();
  const auto player = std::make_shared<match::TennisLineup>();
  player->id = "somebody";
  player->skinColor = "#804020";
  renderer.SetLineupPlayer(player);
  for (const char* part : {"head", "body"}) EXPECT_EQ(MaterialOf(part).GetColor("_Color"), Color::Hex(0x804020));
  EXPECT_EQ(MaterialOf("outfit_top").GetTexture("_MainTex"), infos->TexturesB.Top);
  // A colour that can't be read leaves the skin as it was, instead of falling back to a default.
  player->skinColor = "unknown";
  renderer.SetLineupPlayer(player);
  EXPECT_EQ(MaterialOf("head").GetColor("_Color"), Color::Hex(0x804020));
}

// It comes when the workers have grown it, keeps its dissolve, and leaves others as they are.
TEST_F(RendererTest, AvatarsCanChangeTheirHeads) {
  Start();
  const SkeletonPlayerController& other = MakeAvatar();
  const auto meshOf = [](const SkeletonPlayerController& p_avatar, const char* p_part) {
    return p_avatar.Object().FindChild(p_part)->GetComponent<SkinnedMeshRenderer>()->mesh;
  };
  // Both avatars start with the very same mesh object, so a change made inside it would show on
  // both. The changed avatar has to get another mesh.
  EXPECT_EQ(meshOf(*avatar, "head"), meshOf(other, "head"));
  // The dissolve values live in the material, so keeping this object keeps them. Its address is
  // compared for that reason.
  const Material* before = &MaterialOf("hat");
  ChangeHead(avatar->Object(), {.headwear = AthleteHeadwear::Cap, .face = AthleteFace::Long});
  ASSERT_TRUE(AdvanceUntil([&] { return meshOf(*avatar, "head") != meshOf(other, "head"); }));
  EXPECT_NE(meshOf(*avatar, "hat"), meshOf(other, "hat"));
  EXPECT_EQ(&MaterialOf("hat"), before);
}

TEST_F(RendererTest, EyesOfADownloadedPlayerSeeNeitherHeadNorTrunk) {
  SceneObject& model = SceneObject::Create("Model");
  const char* gone[] = {"head", "outfit_top", "leftEye", "rightEye"};
  for (const char* part : gone) SceneObject::Create(part, &model).AddComponent<SkinnedMeshRenderer>();
  SceneObject::Create("body", &model).AddComponent<SkinnedMeshRenderer>();
  // Neither Init nor an avatar is needed: bare renderers with the expected names are enough.
  // "body" is the part that stays visible.
  renderer.SetModel(model, ModelType::Online);
  renderer.SetActiveHeadAndBody(false);
  for (const char* part : gone) EXPECT_FALSE(model.FindChild(part)->IsActiveSelf()) << part;
  EXPECT_TRUE(model.FindChild("body")->IsActiveSelf());
}

TEST_F(RendererTest, APartOfAnAvatarCanBeCastAsItStands) {
  SceneObject& body = SceneObject::Create("Body");
  SceneObject& bone = SceneObject::Create("Bone", &body);
  auto& part = body.AddComponent<SkinnedMeshRenderer>();
  part.mesh = std::make_shared<Mesh>();
  part.mesh->positions = {{0, 1, 0}};
  part.mesh->boneWeights.resize(1);
  part.mesh->bindPoses.resize(1);
  part.bones = {bone};
  body.SetPosition({5, 0, 0});
  bone.SetLocalEulerAngles({0, 0, 90});

  auto& parts = body.AddComponent<SkeletonInitialization>();
  // The part is registered under number 3, and that number selects it below.
  parts._SkeletonRenderers = {{3, part}};
  parts.Init();
  const std::shared_ptr<Material> gold = Material::Create("Lit");
  Mesh statue;
  parts.UpdateSelectedMeshRenderer(3, gold, &statue);
  EXPECT_EQ(part.SharedMaterial(), gold);
  ASSERT_EQ(statue.positions.size(), 1u);
  // The bone's quarter turn about z takes (0, 1, 0) to (-1, 0, 0). The body's place at x = 5
  // doesn't appear, so the statue is in the part's own space.
  EXPECT_LT(Distance(statue.positions[0], {-1, 0, 0}), 1e-5f);
  // Nothing is registered under 4, so the call changes nothing, even with a null material.
  parts.UpdateSelectedMeshRenderer(4, nullptr);
  EXPECT_EQ(part.SharedMaterial(), gold);
}

}  // namespace
}  // namespace orlax

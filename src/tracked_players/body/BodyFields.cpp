/*
 * Describes the shape of a body as distance fields, from which a caller can ask how far a point
 * lies from the trunk, a limb or the hand in the original pose. Tables of cross sections are
 * fitted to the build and laid along the bones as lofts; muscles, kneecap, ankles and fingers are
 * blended onto them. Both builds are made on first use and shared. Limbs, hand, chest and shoulder
 * muscle stand at positive x alone, so a point of the left half has to be mirrored before it is
 * measured.
 */
#include "tracked_players/body/BodyFields.h"

namespace orlax::athlete {

namespace {

using Section = Loft::Section;

// Metres, for a man of 1.85 m. The trunk is measured from the ground, a limb from the joint where it starts.

constexpr std::array<Section, 17> ManTrunk{{
    {0.870f, 0.060f, 0.060f, 0.045f, 0.055f},
    {0.905f, 0.125f, 0.125f, 0.078f, 0.095f},
    {0.945f, 0.156f, 0.156f, 0.094f, 0.114f},
    {0.985f, 0.160f, 0.160f, 0.098f, 0.118f},
    {1.030f, 0.154f, 0.154f, 0.098f, 0.107f},
    {1.075f, 0.147f, 0.147f, 0.097f, 0.092f},
    {1.120f, 0.143f, 0.143f, 0.097f, 0.082f},
    {1.170f, 0.144f, 0.144f, 0.100f, 0.081f},
    {1.230f, 0.152f, 0.152f, 0.107f, 0.090f},
    {1.290f, 0.164f, 0.164f, 0.116f, 0.103f},
    {1.345f, 0.176f, 0.176f, 0.121f, 0.113f},
    {1.395f, 0.181f, 0.181f, 0.117f, 0.117f},
    {1.440f, 0.176f, 0.176f, 0.102f, 0.116f},
    {1.480f, 0.160f, 0.160f, 0.080f, 0.106f},
    {1.512f, 0.122f, 0.122f, 0.062f, 0.092f},
    {1.542f, 0.078f, 0.078f, 0.052f, 0.078f},
    {1.570f, 0.055f, 0.055f, 0.046f, 0.066f},
}};
// Unlike the limbs, the trunk has a table for each build and isn't scaled. Heights must match the
// figure: this one starts 0.048 lower than the man's, as the woman's hips do.
constexpr std::array<Section, 17> WomanTrunk{{
    {0.822f, 0.060f, 0.060f, 0.045f, 0.055f},
    {0.857f, 0.128f, 0.128f, 0.078f, 0.100f},
    {0.897f, 0.164f, 0.164f, 0.092f, 0.118f},
    {0.937f, 0.168f, 0.168f, 0.096f, 0.122f},
    {0.982f, 0.160f, 0.160f, 0.094f, 0.108f},
    {1.022f, 0.145f, 0.145f, 0.090f, 0.088f},
    {1.062f, 0.132f, 0.132f, 0.086f, 0.074f},
    {1.107f, 0.126f, 0.126f, 0.085f, 0.071f},
    {1.162f, 0.128f, 0.128f, 0.090f, 0.079f},
    {1.217f, 0.137f, 0.137f, 0.096f, 0.090f},
    {1.270f, 0.147f, 0.147f, 0.100f, 0.099f},
    {1.318f, 0.152f, 0.152f, 0.097f, 0.102f},
    {1.362f, 0.148f, 0.148f, 0.086f, 0.101f},
    {1.400f, 0.134f, 0.134f, 0.069f, 0.092f},
    {1.432f, 0.098f, 0.098f, 0.054f, 0.079f},
    {1.460f, 0.062f, 0.062f, 0.046f, 0.066f},
    {1.488f, 0.046f, 0.046f, 0.040f, 0.056f},
}};
// Along a leg, "right" is the inner side; along an arm, "left" is the folding side and "front" the one toward the body.
constexpr std::array<Section, 12> ThighSections{{
    {-0.110f, 0.030f, 0.035f, 0.040f, 0.045f},
    {-0.050f, 0.066f, 0.068f, 0.074f, 0.086f},
    {0.000f, 0.078f, 0.083f, 0.088f, 0.098f},
    {0.060f, 0.082f, 0.084f, 0.092f, 0.098f},
    {0.130f, 0.079f, 0.080f, 0.092f, 0.090f},
    {0.200f, 0.073f, 0.074f, 0.088f, 0.080f},
    {0.270f, 0.066f, 0.067f, 0.079f, 0.070f},
    {0.330f, 0.060f, 0.060f, 0.069f, 0.061f},
    {0.380f, 0.057f, 0.055f, 0.062f, 0.054f},
    {0.420f, 0.054f, 0.052f, 0.059f, 0.049f},
    {0.450f, 0.052f, 0.051f, 0.057f, 0.047f},
    {0.480f, 0.050f, 0.050f, 0.055f, 0.047f},
}};
// Starts 0.030 before the knee, just as the thigh's table runs 0.030 beyond the man's knee at
// 0.450. Leg passes from one loft to the other within this overlap, so shorten neither end alone.
// The last row, at 0.440, is the man's ankle.
constexpr std::array<Section, 11> ShinSections{{
    {-0.030f, 0.052f, 0.051f, 0.057f, 0.047f},
    {0.010f, 0.050f, 0.050f, 0.055f, 0.047f},
    {0.045f, 0.049f, 0.051f, 0.050f, 0.055f},
    {0.090f, 0.051f, 0.054f, 0.046f, 0.068f},
    {0.135f, 0.051f, 0.055f, 0.045f, 0.074f},
    {0.185f, 0.047f, 0.051f, 0.044f, 0.069f},
    {0.240f, 0.040f, 0.043f, 0.041f, 0.055f},
    {0.300f, 0.033f, 0.034f, 0.037f, 0.041f},
    {0.360f, 0.029f, 0.029f, 0.033f, 0.035f},
    {0.410f, 0.032f, 0.031f, 0.032f, 0.036f},
    {0.440f, 0.036f, 0.034f, 0.034f, 0.038f},
}};
constexpr std::array<Section, 10> UpperArmSections{{
    {-0.040f, 0.038f, 0.040f, 0.036f, 0.030f},
    {0.005f, 0.054f, 0.056f, 0.046f, 0.046f},
    {0.050f, 0.058f, 0.058f, 0.046f, 0.054f},
    {0.095f, 0.055f, 0.054f, 0.044f, 0.052f},
    {0.145f, 0.051f, 0.053f, 0.043f, 0.045f},
    {0.195f, 0.046f, 0.051f, 0.042f, 0.041f},
    {0.245f, 0.041f, 0.043f, 0.041f, 0.040f},
    {0.285f, 0.039f, 0.037f, 0.042f, 0.041f},
    {0.315f, 0.037f, 0.035f, 0.043f, 0.041f},
    {0.350f, 0.037f, 0.038f, 0.043f, 0.043f},
}};
constexpr std::array<Section, 9> ForearmSections{{
    {-0.025f, 0.037f, 0.034f, 0.042f, 0.040f},
    {0.015f, 0.037f, 0.038f, 0.043f, 0.043f},
    {0.055f, 0.035f, 0.042f, 0.043f, 0.044f},
    {0.095f, 0.033f, 0.041f, 0.040f, 0.041f},
    {0.140f, 0.031f, 0.036f, 0.034f, 0.035f},
    {0.185f, 0.029f, 0.031f, 0.027f, 0.028f},
    {0.225f, 0.028f, 0.029f, 0.022f, 0.022f},
    {0.255f, 0.029f, 0.029f, 0.020f, 0.021f},
    {0.275f, 0.030f, 0.029f, 0.019f, 0.020f},
}};
constexpr std::array<Section, 7> NeckSections{{
    {-0.030f, 0.070f, 0.070f, 0.054f, 0.068f},
    {0.010f, 0.058f, 0.058f, 0.052f, 0.060f},
    {0.060f, 0.054f, 0.054f, 0.052f, 0.057f},
    {0.105f, 0.053f, 0.053f, 0.048f, 0.058f},
    {0.145f, 0.050f, 0.050f, 0.043f, 0.052f},
    {0.185f, 0.044f, 0.044f, 0.036f, 0.032f},
    {0.220f, 0.030f, 0.030f, 0.030f, 0.010f},
}};

// Scales the places along the limb and the widths round it separately, because a woman's limbs
// differ more in girth than in length. With 0.94 and 0.80, the last row of the upper arm moves
// from 0.350 to 0.329, still beyond her elbow at 0.310, and a width of 0.043 becomes 0.0344.
template <std::size_t N>
std::vector<Section> Fit(const std::array<Section, N>& p_sections, float p_length, float p_girth) {
  std::vector<Section> fitted(p_sections.begin(), p_sections.end());
  for (Section& s : fitted) {
    s.at *= p_length;
    s.right *= p_girth;
    s.left *= p_girth;
    s.front *= p_girth;
    s.back *= p_girth;
  }
  return fitted;
}

// Starts at the bone's joint and follows its +y, with the bone's +z as the front of the sections.
// Turning a bone in MakeBones therefore turns the flesh as well.
Loft Limb(const Bone& p_bone, std::span<const Section> p_sections) {
  return Loft(p_bone.position, p_bone.rotation.Up(), p_bone.rotation.Forward(), p_sections);
}

}  // namespace

// The lofts read the bones while they are made, so the bones must be declared before them in the
// class: members are initialised in the order of their declaration, not of this list. The trunk
// starts at the origin and goes straight up, since its table counts from the ground. The factors
// fit the man's tables to the woman's shorter and thinner limbs.
BodyFields::BodyFields(AthleteBuild p_build)
    : figure(Figure::Of(p_build)),
      build(p_build),
      bones(BonesOf(p_build)),
      _trunk({}, Vector3::Up(), Vector3::Forward(),
             p_build == AthleteBuild::Man ? std::span<const Section>(ManTrunk) : std::span<const Section>(WomanTrunk),
             2.35f),
      _neck(Limb(bones[BoneIndex::Neck], Fit(NeckSections, 1.0f, p_build == AthleteBuild::Man ? 0.94f : 0.79f))),
      _upperArm(Limb(bones[BoneIndex::UpperArm], Fit(UpperArmSections, p_build == AthleteBuild::Man ? 1.0f : 0.94f,
                                                     p_build == AthleteBuild::Man ? 1.0f : 0.80f))),
      _forearm(Limb(bones[BoneIndex::Forearm], Fit(ForearmSections, p_build == AthleteBuild::Man ? 1.0f : 0.93f,
                                                   p_build == AthleteBuild::Man ? 1.0f : 0.83f))),
      _thigh(Limb(bones[BoneIndex::Thigh], Fit(ThighSections, p_build == AthleteBuild::Man ? 1.0f : 0.96f,
                                               p_build == AthleteBuild::Man ? 1.0f : 0.97f))),
      _shin(Limb(bones[BoneIndex::Shin], Fit(ShinSections, p_build == AthleteBuild::Man ? 1.0f : 0.96f,
                                             p_build == AthleteBuild::Man ? 1.0f : 0.90f))) {}

// Both are made once, on the first call, and live as long as the program, so callers may keep the
// reference.
const BodyFields& BodyFields::Of(AthleteBuild p_build) {
  static const BodyFields man(AthleteBuild::Man);
  static const BodyFields woman(AthleteBuild::Woman);
  return p_build == AthleteBuild::Man ? man : woman;
}

float BodyFields::Trunk(Vector3 p) const {
  float d = _trunk(p);
  if (build == AthleteBuild::Man) {
    d = Blend(d, Ellipsoid(p, {0.080f, 1.360f, 0.075f}, {0.085f, 0.062f, 0.048f}), 0.05f);  // chest
  } else {
    // Lower, rounder and a little nearer to the middle than the man's chest. The heights are
    // absolute and don't follow the figure if that is changed.
    d = Blend(d, Ellipsoid(p, {0.070f, 1.262f, 0.078f}, {0.060f, 0.062f, 0.058f}), 0.05f);
  }
  // The muscle from the neck to the shoulder.
  d = Blend(d,
            Rod(p, figure.neck + Vector3{0.012f, 0.032f, -0.028f}, figure.shoulder + Vector3{-0.012f, 0.004f, -0.006f},
                0.034f, 0.036f),
            0.050f);
  return d;
}

float BodyFields::Neck(Vector3 p) const {
  return _neck(p);
}

float BodyFields::UpperArm(Vector3 p) const {
  return _upperArm(p);
}

float BodyFields::Forearm(Vector3 p) const {
  return _forearm(p);
}

// Chooses between the two lofts by where the point lies along the line from shoulder to wrist. The
// measure is zero at the elbow, negative toward the shoulder and positive toward the wrist: about
// 0.05 for a point 5 cm down the forearm. The change takes place within 0.018, less than the
// tables' overlap of 0.025 for a man.
float BodyFields::Arm(Vector3 p) const {
  const Vector3 along = (figure.wrist - figure.shoulder).Normalised();
  return Join(UpperArm(p), Forearm(p), Dot(p - figure.elbow, along), 0.018f);
}

float BodyFields::Thigh(Vector3 p) const {
  return _thigh(p);
}

float BodyFields::Shin(Vector3 p) const {
  return _shin(p);
}

float BodyFields::Leg(Vector3 p) const {
  const Vector3 down = (figure.ankle - figure.hip).Normalised();
  // Works like the elbow in Arm, with the line from hip to ankle as the measure.
  float d = Join(Thigh(p), Shin(p), Dot(p - figure.knee, down), 0.018f);
  const Vector3 knee = figure.knee;
  // Kneecap and ankle bones are set off from the joints by fixed distances, the same for both
  // builds.
  d = Blend(d, Ellipsoid(p, knee + Vector3{0, 0.012f, 0.034f}, {0.022f, 0.028f, 0.020f}), 0.025f);  // kneecap
  // Ankle bones.
  d = Blend(d, Ball(p, figure.ankle + Vector3{0.030f, 0.008f, 0.0f}, 0.010f), 0.018f);
  // On this right leg, negative x is the inner side. The inner ankle bone sits higher than the
  // outer one, 0.014 against 0.008 above the joint.
  d = Blend(d, Ball(p, figure.ankle + Vector3{-0.030f, 0.014f, 0.004f}, 0.011f), 0.018f);
  return d;
}

float BodyFields::Hand(Vector3 p) const {
  const Bone& hand = bones[BoneIndex::Hand];
  const float size = build == AthleteBuild::Man ? 1.0f : 0.9f;
  // Takes the point into the hand's own axes and to a man's size, so the shapes of the palm need
  // just one set of numbers.
  const Vector3 q = hand.rotation.Inverse() * (p - hand.position) / size;
  // The palm, thicker toward the wrist and at the balls of thumb and little finger.
  float d = Box(q, {0.001f, 0.054f, -0.002f}, {0.040f, 0.046f, 0.0125f}, 0.012f);
  // The thumb is at negative x and the palm looks toward +z, so this swelling lies on the palm's
  // inner face. The next one is the little finger's.
  d = Blend(d, Ellipsoid(q, {-0.024f, 0.038f, 0.008f}, {0.018f, 0.034f, 0.016f}), 0.014f);
  d = Blend(d, Ellipsoid(q, {0.027f, 0.040f, 0.004f}, {0.014f, 0.036f, 0.014f}), 0.014f);
  // Reaches 0.02 behind the wrist, so that the hand overlaps the end of the forearm.
  d = Blend(d, Rod(q, {0, -0.02f, 0}, {0, 0.03f, 0}, 0.021f, 0.017f), 0.022f);
  // Dividing the point by the size shrank or stretched distances too; this brings them back to
  // metres. For a woman, 0.010 measured at a man's size is really 0.009. The fingers below are
  // measured in metres from the start.
  d *= size;

  // The thumb first, as in the bones. Four radii for three rods: the root, the two joints and the
  // tip. Neighbouring rods use the same radius where they meet, so there is no step at a joint.
  constexpr std::array<std::array<float, 4>, 5> girths{{{0.0125f, 0.0110f, 0.0100f, 0.0080f},
                                                        {0.0102f, 0.0092f, 0.0080f, 0.0066f},
                                                        {0.0104f, 0.0094f, 0.0082f, 0.0068f},
                                                        {0.0100f, 0.0090f, 0.0078f, 0.0064f},
                                                        {0.0088f, 0.0078f, 0.0068f, 0.0058f}}};
  // How far the last rod's axis goes, shorter than the bone because the round end adds its radius.
  // For the index finger 0.016 + 0.0066 comes to 0.0226, close to the bone's 0.022.
  constexpr std::array<float, 5> tips{0.021f, 0.016f, 0.017f, 0.017f, 0.0145f};
  // A metre is more than any distance that matters near a hand, so the first finger replaces it
  // there.
  float fingers = 1.0f;
  for (std::size_t finger = 0; finger < 5; ++finger) {
    const auto first = static_cast<std::size_t>(BoneIndex::FirstFinger) + finger * 3;
    // These places already include the size of the build's hand, so the radii and the tip are
    // scaled here but the bones are not.
    const Vector3 a = bones[first].position;
    const Vector3 b = bones[first + 1].position;
    const Vector3 c = bones[first + 2].position;
    const Vector3 end = c + bones[first + 2].rotation * bones[first + 2].along * (tips[finger] * size);
    const auto& girth = girths[finger];
    float rod = Rod(p, a, b, girth[0] * size, girth[1] * size);
    rod = Blend(rod, Rod(p, b, c, girth[1] * size, girth[2] * size), 0.003f);
    rod = Blend(rod, Rod(p, c, end, girth[2] * size, girth[3] * size), 0.003f);
    // A plain minimum keeps the fingers apart. Blending them with each other would grow webs
    // between them; they are blended with the palm alone, at the end.
    fingers = std::min(fingers, rod);
  }
  return Blend(d, fingers, 0.010f * size);
}

}  // namespace orlax::athlete

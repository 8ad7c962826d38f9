#pragma once

namespace orlax {

/// Joint numbers of the tracking data, which are also the keys of an avatar's bones.
namespace Joint {
enum : int {
  Nose = 0,
  Neck = 1,
  RightShoulder = 2,
  RightElbow = 3,
  RightWrist = 4,
  LeftShoulder = 5,
  LeftElbow = 6,
  LeftWrist = 7,
  Hips = 8,
  RightHip = 9,
  RightKnee = 10,
  RightAnkle = 11,
  LeftHip = 12,
  LeftKnee = 13,
  LeftAnkle = 14,
  LeftBigToe = 19,
  LeftSmallToe = 20,
  RightBigToe = 22,
  RightSmallToe = 23,
  LeftThumb = 25,
  LeftPinky = 26,
  RightThumb = 27,
  RightPinky = 28,

  // Bones without a joint in the data. Some avatars offer the spine and the head under the second number.
  MidSpine = 32,
  MidSpineOther = 98,
  UpperSpine = 33,
  UpperSpineOther = 90,
  Head = 35,
  Skull = 36,  // on the head, which only turns; this one nods. An avatar may do without.

  // Points of the held racket, from the end of its handle on. The avatar's racket is the bone 200.
  HeldObject = 200,
  HeldObjectThroat = 201,
  HeldObjectTop = 202,
  HeldObjectSide = 204,
};
}  // namespace Joint

}  // namespace orlax

#pragma once

/// The numbers that the tracking data gives to the joints of a body. Right and left are the body's own.
namespace orlax::sample::Joints {

inline constexpr int Nose = 0, Neck = 1, RightShoulder = 2, RightElbow = 3, RightWrist = 4, LeftShoulder = 5,
                     LeftElbow = 6, LeftWrist = 7, Hips = 8, RightHip = 9, RightKnee = 10, RightAnkle = 11,
                     LeftHip = 12, LeftKnee = 13, LeftAnkle = 14, RightEye = 15, LeftEye = 16, RightEar = 17,
                     LeftEar = 18, LeftBigToe = 19, LeftSmallToe = 20, LeftHeel = 21, RightBigToe = 22,
                     RightSmallToe = 23, RightHeel = 24, LeftThumb = 25, LeftPinky = 26, RightThumb = 27,
                     RightPinky = 28;
/// Of the racket in his hand.
inline constexpr int RacketButt = 200, RacketThroat = 201, RacketTip = 202, RacketSide = 204;

}  // namespace orlax::sample::Joints

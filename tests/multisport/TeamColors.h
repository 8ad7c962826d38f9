#pragma once

namespace orlax {

/// What services call their teams' colours, as 0xRRGGBB: white, yellow, lime, orange, sky blue, green, red and navy.
inline constexpr unsigned TeamColors[] = {0xffffff, 0xffe600, 0xa5f02c, 0xff8000,
                                          0x87ceeb, 0x4caf50, 0xe6332a, 0x0b1f4b};

}  // namespace orlax

/*
 * Holds the icons as SVG path data on a grid of 24 by 24: M moves, L, H and V draw lines, A draws
 * arcs, Z closes, and small letters count from the last point. As inline constants they can be
 * included in many places without a second definition. Only Pause, Play and Stop set the first
 * flag; the two side arrows, the two side chevrons, Exit, ExternalLink and List set the second.
 */
#pragma once

#include "engine/text/IconShape.h"

/// The icons of all screens. Most come from Feather, whose licence stands beside the fonts' in assets/; one more is one
/// more line. What plays and pauses points the same way everywhere; arrows turn with the writing.
namespace orlax::Kit::Icons {

inline constexpr IconShape Activity{"M22 12L18 12L15 21L9 3L6 12L2 12"};
// The last part is a line only 0.01 long, which round line ends turn into a dot; Help, Info, List
// and Offline do the same.
inline constexpr IconShape Alert{
    "M10.29 3.86L1.82 18a2 2 0 0 0 1.71 3h16.94a2 2 0 0 0 1.71-3L13.71 3.86a2 2 0 0 0-3.42 0zM12 9L12 13M12 17L12.01 "
    "17"};
// Mirrors ArrowRight about the middle, x becoming 24 - x: its tip at 5 stands at 19 there. Change
// the two together.
inline constexpr IconShape ArrowLeft{"M19 12L5 12M12 19L5 12L12 5", false, true};
inline constexpr IconShape ArrowRight{"M5 12L19 12M12 5L19 12L12 19", false, true};
// The body starts at x 3, runs 11 to the right and adds a corner of 2 on both sides, so it spans 1
// to 16, where the triangle has its tip.
inline constexpr IconShape Camera{
    "M23 7L16 12L23 17ZM3 5h11a2 2 0 0 1 2 2v10a2 2 0 0 1 -2 2h-11a2 2 0 0 1 -2 -2v-10a2 2 0 0 1 2 -2Z"};
inline constexpr IconShape Check{"M20 6L9 17L4 12"};
inline constexpr IconShape ChevronDown{"M6 9L12 15L18 9"};
inline constexpr IconShape ChevronLeft{"M15 18L9 12L15 6", false, true};
inline constexpr IconShape ChevronRight{"M9 18L15 12L9 6", false, true};
inline constexpr IconShape ChevronUp{"M18 15L12 9L6 15"};
// A circle takes two half arcs, 20 to the right and 20 back, since SVG leaves out an arc that ends
// where it starts. It begins at the centre less the radius: 12 - 10 = 2.
inline constexpr IconShape Clock{"M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0ZM12 6L12 12L16 14"};
inline constexpr IconShape Close{"M18 6L6 18M6 6L18 18"};
inline constexpr IconShape Exit{"M9 21H5a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2h4M16 17L21 12L16 7M21 12L9 12", false, true};
inline constexpr IconShape ExternalLink{
    "M18 13v6a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2h6M15 3L21 3L21 9M10 14L21 3", false, true};
inline constexpr IconShape Eye{"M1 12s4-8 11-8 11 8 11 8-4 8-11 8-11-8-11-8zM9 12a3 3 0 1 0 6 0a3 3 0 1 0 -6 0Z"};
inline constexpr IconShape Globe{
    "M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0ZM2 12L22 12M12 2a15.3 15.3 0 0 1 4 10 15.3 15.3 0 0 1-4 10 15.3 15.3 0 0 "
    "1-4-10 15.3 15.3 0 0 1 4-10z"};
// Squares of 7 at 3 and 14 leave 4 between them and 3 around.
inline constexpr IconShape Grid{"M3 3h7v7h-7ZM14 3h7v7h-7ZM14 14h7v7h-7ZM3 14h7v7h-7Z"};
inline constexpr IconShape Help{
    "M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0ZM9.09 9a3 3 0 0 1 5.83 1c0 2-3 3-3 3M12 17L12.01 17"};
inline constexpr IconShape Info{"M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0ZM12 16L12 12M12 8L12.01 8"};
inline constexpr IconShape Layers{"M12 2L2 7L12 12L22 7ZM2 17L12 22L22 17M2 12L12 17L22 12"};
inline constexpr IconShape List{"M8 6L21 6M8 12L21 12M8 18L21 18M3 6L3.01 6M3 12L3.01 12M3 18L3.01 18", false, true};
// Small m moves from where the last arc ended: (16.24, 16.25) less 8.48 and 0.01 gives (7.76,
// 16.24), where the left arc begins.
inline constexpr IconShape Live{
    "M10 12a2 2 0 1 0 4 0a2 2 0 1 0 -4 0ZM16.24 7.76a6 6 0 0 1 0 8.49m-8.48-.01a6 6 0 0 1 0-8.49m11.31-2.82a10 10 0 0 "
    "1 0 14.14m-14.14 0a10 10 0 0 1 0-14.14"};
inline constexpr IconShape Lock{
    "M5 11h14a2 2 0 0 1 2 2v7a2 2 0 0 1 -2 2h-14a2 2 0 0 1 -2 -2v-7a2 2 0 0 1 2 -2ZM7 11V7a5 5 0 0 1 10 0v4"};
inline constexpr IconShape Maximize{
    "M8 3H5a2 2 0 0 0-2 2v3m18 0V5a2 2 0 0 0-2-2h-3m0 18h3a2 2 0 0 0 2-2v-3M3 16v3a2 2 0 0 0 2 2h3"};
inline constexpr IconShape Minus{"M5 12L19 12"};
inline constexpr IconShape Next{"M5 4L15 12L5 20ZM19 5L19 19"};
inline constexpr IconShape Offline{
    "M1 1L23 23M16.72 11.06A10.94 10.94 0 0 1 19 12.55M5 12.55a10.94 10.94 0 0 1 5.17-2.39M10.71 5.05A16 16 0 0 1 "
    "22.58 9M1.42 9a15.91 15.91 0 0 1 4.7-2.88M8.53 16.11a6 6 0 0 1 6.95 0M12 20L12.01 20"};
// Two bars 4 wide at 6 and 14, so the icon spans 6 to 18 about the middle, as Stop does.
inline constexpr IconShape Pause{"M6 4h4v16h-4ZM14 4h4v16h-4Z", true};
inline constexpr IconShape Photo{
    "M23 19a2 2 0 0 1-2 2H3a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2h4l2-3h6l2 3h4a2 2 0 0 1 2 2zM8 13a4 4 0 1 0 8 0a4 4 0 1 0 -8 "
    "0Z"};
inline constexpr IconShape Pin{"M21 10c0 7-9 13-9 13s-9-6-9-13a9 9 0 0 1 18 0zM9 10a3 3 0 1 0 6 0a3 3 0 1 0 -6 0Z"};
inline constexpr IconShape Play{"M5 3L19 12L5 21Z", true};
inline constexpr IconShape Plus{"M12 5L12 19M5 12L19 12"};
inline constexpr IconShape Previous{"M19 20L9 12L19 4ZM5 19L5 5"};
inline constexpr IconShape Reload{
    "M23 4L23 10L17 10M1 20L1 14L7 14M3.51 9a9 9 0 0 1 14.85-3.36L23 10M1 14l4.64 4.36A9 9 0 0 0 20.49 15"};
inline constexpr IconShape Replay{"M1 4L1 10L7 10M3.51 15a9 9 0 1 0 2.13-9.36L1 10"};
inline constexpr IconShape Search{"M3 11a8 8 0 1 0 16 0a8 8 0 1 0 -16 0ZM21 21L16.65 16.65"};
// Adjacent literals join without a gap, so the space at a piece's end keeps numbers apart: without
// it, -2.83 and 0 would become -2.830 and the arc would lack a number.
inline constexpr IconShape Settings{
    "M9 12a3 3 0 1 0 6 0a3 3 0 1 0 -6 0ZM19.4 15a1.65 1.65 0 0 0 .33 1.82l.06.06a2 2 0 0 1 0 2.83 2 2 0 0 1-2.83 "
    "0l-.06-.06a1.65 1.65 0 0 0-1.82-.33 1.65 1.65 0 0 0-1 1.51V21a2 2 0 0 1-2 2 2 2 0 0 1-2-2v-.09A1.65 1.65 0 0 0 9 "
    "19.4a1.65 1.65 0 0 0-1.82.33l-.06.06a2 2 0 0 1-2.83 0 2 2 0 0 1 0-2.83l.06-.06a1.65 1.65 0 0 0 .33-1.82 1.65 1.65 "
    "0 0 0-1.51-1H3a2 2 0 0 1-2-2 2 2 0 0 1 2-2h.09A1.65 1.65 0 0 0 4.6 9a1.65 1.65 0 0 0-.33-1.82l-.06-.06a2 2 0 0 1 "
    "0-2.83 2 2 0 0 1 2.83 0l.06.06a1.65 1.65 0 0 0 1.82.33H9a1.65 1.65 0 0 0 1-1.51V3a2 2 0 0 1 2-2 2 2 0 0 1 2 "
    "2v.09a1.65 1.65 0 0 0 1 1.51 1.65 1.65 0 0 0 1.82-.33l.06-.06a2 2 0 0 1 2.83 0 2 2 0 0 1 0 2.83l-.06.06a1.65 1.65 "
    "0 0 0-.33 1.82V9a1.65 1.65 0 0 0 1.51 1H21a2 2 0 0 1 2 2 2 2 0 0 1-2 2h-.09a1.65 1.65 0 0 0-1.51 1z"};
inline constexpr IconShape Share{"M4 12v8a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2v-8M16 6L12 2L8 6M12 2L12 15"};
// Shares its loudspeaker, up to the first Z, with SoundOff, so that it stands still when one
// replaces the other.
inline constexpr IconShape Sound{
    "M11 5L6 9L2 9L2 15L6 15L11 19ZM19.07 4.93a10 10 0 0 1 0 14.14M15.54 8.46a5 5 0 0 1 0 7.07"};
inline constexpr IconShape SoundOff{"M11 5L6 9L2 9L2 15L6 15L11 19ZM23 9L17 15M17 9L23 15"};
inline constexpr IconShape Star{
    "M12 2L15.09 8.26L22 9.27L17 14.14L18.18 21.02L12 17.77L5.82 21.02L7 14.14L2 9.27L8.91 8.26Z"};
inline constexpr IconShape Statistics{"M18 20L18 10M12 20L12 4M6 20L6 14"};
inline constexpr IconShape Stop{"M6 6h12v12h-12Z", true};
// Radii of 10, 6 and 2 begin at 2, 6 and 10, which gives them a common centre at 12.
inline constexpr IconShape Target{
    "M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0ZM6 12a6 6 0 1 0 12 0a6 6 0 1 0 -12 0ZM10 12a2 2 0 1 0 4 0a2 2 0 1 0 -4 "
    "0Z"};
inline constexpr IconShape Timeline{
    "M4.18 2h15.64a2.18 2.18 0 0 1 2.18 2.18v15.64a2.18 2.18 0 0 1 -2.18 2.18h-15.64a2.18 2.18 0 0 1 -2.18 "
    "-2.18v-15.64a2.18 2.18 0 0 1 2.18 -2.18ZM7 2L7 22M17 2L17 22M2 12L22 12M2 7L7 7M2 17L7 17M17 17L22 17M17 7L22 7"};
inline constexpr IconShape User{"M20 21v-2a4 4 0 0 0-4-4H8a4 4 0 0 0-4 4v2M8 7a4 4 0 1 0 8 0a4 4 0 1 0 -8 0Z"};
inline constexpr IconShape Users{
    "M17 21v-2a4 4 0 0 0-4-4H5a4 4 0 0 0-4 4v2M5 7a4 4 0 1 0 8 0a4 4 0 1 0 -8 0ZM23 21v-2a4 4 0 0 0-3-3.87M16 3.13a4 4 "
    "0 0 1 0 7.75"};
inline constexpr IconShape Zap{"M13 2L3 14L12 14L11 22L21 10L12 10Z"};

}  // namespace orlax::Kit::Icons

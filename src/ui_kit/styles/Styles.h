#pragma once

#include <algorithm>
#include <iterator>
#include <string_view>

#include "engine/maths/Color.h"

// What the style file in assets/UIStyles holds, by name. Colours, letters and corners stand nowhere else, so that this
// one file changes the look of the whole application. Colours are those of a companion that stays quiet beside a bright
// court; Accent, the tennis ball's, says "here": the ball, the current score, the main action, what is selected.
namespace orlax {

class Label;
class Picture;
struct TextFormat;

/// An id of the style file. One that it lacks doesn't compile.
consteval std::string_view StyleId(std::string_view p_id) {
  constexpr std::string_view all[] = {ORLAX_STYLE_IDS};  // see cmake/KnownNames.cmake
  if (std::ranges::find(all, p_id) == std::end(all)) throw "this id is missing in assets/UIStyles";
  return p_id;
}

/// A colour. Goes wherever one is wanted:
///
///   _score->SetColor(Paint::Live);
struct Paint {
  std::string_view id;

  operator Color() const;
  Color WithAlpha(float p_alpha) const { return Color(*this).WithAlpha(p_alpha); }
  bool operator==(const Paint&) const = default;

  static const Paint Clear;
  static const Paint Ink, Soft;                                       // texts
  static const Paint Accent, OnAccent;                                // and what is written on it
  static const Paint Night, Card, Raised, KeyPoint;                   // grounds, from the back to the front
  static const Paint Live, BreakPoint, SetPoint, MatchPoint, Replay;  // the same on a badge, a row and the court
  static const Paint PlayerA, PlayerB;
};

/// What to write in on a colour that a service tells, such as a team's: Ink, or OnAccent where Ink is hard to read.
///
///   _name->SetColor(InkOn(team));
Color InkOn(const Color& p_ground);
/// The same colour, as dark as it has to be under texts that stay Ink.
Color UnderInk(const Color& p_color);

/// How a text is set: its letters, their size, and whether it breaks into lines.
struct Type {
  std::string_view id;
  void ApplyTo(Label& p_label) const;
  void ApplyTo(TextFormat& p_format) const;
  bool operator==(const Type&) const = default;

  static const Type Caps;      // 9, for badges and what stands over a title; write capital letters
  static const Type Small;     // 11
  static const Type Note;      // 11, breaks into lines
  static const Type Plain;     // 13
  static const Type Body;      // 13, breaks into lines
  static const Type Strong;    // 14
  static const Type Score;     // 18
  static const Type Title;     // 22, breaks into lines
  static const Type Headline;  // 28, breaks into lines
};

/// What an element stands on: a colour and its corners.
struct Ground {
  std::string_view id;
  explicit constexpr operator bool() const { return !id.empty(); }
  void ApplyTo(Picture& p_picture) const;
  bool operator==(const Ground&) const = default;

  static const Ground None;
  static const Ground Night;  // a panel over the court
  static const Ground Card;
  static const Ground Row;  // in a list
  static const Ground Raised;
  static const Ground KeyPoint;  // a row that stands out
  static const Ground Accent;
  static const Ground Badge;  // takes the colour of what it tells
};

inline constexpr Paint Paint::Clear{StyleId("ColorClear")};
inline constexpr Paint Paint::Ink{StyleId("ColorInk")};
inline constexpr Paint Paint::Soft{StyleId("ColorSoft")};
inline constexpr Paint Paint::Accent{StyleId("ColorAccent")};
inline constexpr Paint Paint::OnAccent{StyleId("ColorOnAccent")};
inline constexpr Paint Paint::Night{StyleId("ColorNight")};
inline constexpr Paint Paint::Card{StyleId("ColorCard")};
inline constexpr Paint Paint::Raised{StyleId("ColorRaised")};
inline constexpr Paint Paint::KeyPoint{StyleId("ColorKeyPoint")};
inline constexpr Paint Paint::Live{StyleId("ColorLive")};
inline constexpr Paint Paint::BreakPoint{StyleId("ColorBreakPoint")};
inline constexpr Paint Paint::SetPoint{StyleId("ColorSetPoint")};
inline constexpr Paint Paint::MatchPoint{StyleId("ColorMatchPoint")};
inline constexpr Paint Paint::Replay{StyleId("ColorReplay")};
inline constexpr Paint Paint::PlayerA{StyleId("ColorPlayerA")};
inline constexpr Paint Paint::PlayerB{StyleId("ColorPlayerB")};

inline constexpr Type Type::Caps{StyleId("RichTextCaps")};
inline constexpr Type Type::Small{StyleId("RichTextSmall")};
inline constexpr Type Type::Note{StyleId("RichTextNote")};
inline constexpr Type Type::Plain{StyleId("RichTextPlain")};
inline constexpr Type Type::Body{StyleId("RichTextBody")};
inline constexpr Type Type::Strong{StyleId("RichTextStrong")};
inline constexpr Type Type::Score{StyleId("RichTextScore")};
inline constexpr Type Type::Title{StyleId("RichTextTitle")};
inline constexpr Type Type::Headline{StyleId("RichTextHeadline")};

inline constexpr Ground Ground::None{};
inline constexpr Ground Ground::Night{StyleId("ImageNight")};
inline constexpr Ground Ground::Card{StyleId("ImageCard")};
inline constexpr Ground Ground::Row{StyleId("ImageRow")};
inline constexpr Ground Ground::Raised{StyleId("ImageRaised")};
inline constexpr Ground Ground::KeyPoint{StyleId("ImageKeyPoint")};
inline constexpr Ground Ground::Accent{StyleId("ImageAccent")};
inline constexpr Ground Ground::Badge{StyleId("ImageBadge")};

}  // namespace orlax

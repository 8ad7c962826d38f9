/*
 * Draws portraits, flags, crests and logos as PNG from a name like "players/1004-hero-big.png".
 * DrawPicture takes the name apart and the folder decides who paints; a name that it can't make
 * out gives no picture. The painters fill shapes on an InkCanvas one over another, so their order
 * decides what covers what. A shape is a function of a point that is below 0 inside: std::min
 * joins two shapes, std::max keeps what they share, and a minus sign turns one inside out.
 */
#include "sample_match/Pictures.h"

#include "sample_match/InkCanvas.h"
#include "sample_match/SamplePeople.h"
#include "sample_match/teams/Crests.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

namespace {

enum class Wears { Tennis, Shirt, Vest };

/// Head and shoulders, smaller and lower with a scale below 1.
void PaintPerson(InkCanvas& p_canvas, const Person& p_person, Wears p_wears, float p_scale, Vector2 p_middle) {
  const Ink skin = Ink::Of(p_person.skinColor), hair = Ink::Of(p_person.hairColor),
            shirt = Ink::Of(p_person.shirtColor);
  // Shapes are written for a person of scale 1 around the origin. The point is brought into that
  // space and the result is multiplied by the scale again, so that it is a distance on the canvas:
  // at a scale of 0.72, 0.1 becomes 0.072.
  const auto fill = [&](Ink p_ink, const auto& p_shape, float p_alpha = 1) {
    p_canvas.Fill(
        p_ink, [&](Vector2 p) { return p_shape((p - p_middle) / p_scale) * p_scale; }, p_alpha);
  };
  const bool isWoman = p_person.isWoman;
  // Long hair comes first, so that shoulders, neck and head are painted over it.
  if (isWoman) {
    fill(hair.Darker(0.25f), [](Vector2 p) { return Ellipse(p, {0, -0.02f}, {0.46f, 0.62f}); });
    fill(hair.Darker(0.2f), [](Vector2 p) { return Ellipse(p, {0.30f, -0.42f}, {0.17f, 0.36f}); });
  }
  // Shoulders and a white collar
  const auto shoulders = [](Vector2 p) {
    return std::min(Ellipse(p, {0, -1.05f}, {0.78f, 0.50f}), Box(p, {0, -1.6f}, {0.78f, 0.55f}, 0.1f));
  };
  fill(p_wears == Wears::Vest ? skin.Darker(0.06f) : shirt, shoulders);
  if (p_wears == Wears::Vest) {
    // The shoulders have just been filled with skin. The vest covers only their middle, up to 0.46
    // on each side, and leaves out an ellipse at the neck, so arms and neckline stay bare.
    fill(shirt, [&](Vector2 p) {
      return std::max({shoulders(p), std::abs(p.x) - 0.46f, -Ellipse(p, {0, -0.56f}, {0.30f, 0.30f})});
    });
  }
  fill((p_wears == Wears::Vest ? skin : shirt).Darker(0.18f),
       [](Vector2 p) {
         // Shade on the outer part of one shoulder, where x is above 0.42.
         return std::max(Ellipse(p, {0, -1.05f}, {0.78f, 0.50f}), 0.42f - p.x);
       },
       0.8f);
  if (p_wears != Wears::Vest) {
    fill(p_wears == Wears::Tennis ? Ink{1, 1, 1} : shirt.Darker(0.35f), [](Vector2 p) {
      // Only the part of the ellipse below -0.47 is kept; the neck, painted next, covers its
      // middle and leaves a collar.
      return std::max(Ellipse(p, {0, -0.56f}, {0.27f, 0.20f}), p.y + 0.47f);
    });
  }
  // Neck and head
  fill(skin.Darker(0.14f), [](Vector2 p) {
    return std::min(Box(p, {0, -0.42f}, {0.155f, 0.24f}, 0.08f), Ellipse(p, {0, -0.58f}, {0.20f, 0.14f}));
  });
  // The ears are centred at 0.365, about where the head ends. The head is painted after them and
  // leaves their outer halves.
  fill(skin.Darker(0.08f), [](Vector2 p) {
    return std::min(Ellipse(p, {-0.365f, 0.03f}, {0.06f, 0.10f}), Ellipse(p, {0.365f, 0.03f}, {0.06f, 0.10f}));
  });
  fill(skin, [](Vector2 p) {
    return std::min(Ellipse(p, {0, 0.10f}, {0.36f, 0.42f}), Ellipse(p, {0, -0.12f}, {0.27f, 0.32f}));
  });
  fill(
      {0.9f, 0.35f, 0.3f},
      [](Vector2 p) {
        return std::min(Circle(p, {-0.2f, -0.08f}, 0.07f), Circle(p, {0.2f, -0.08f}, 0.07f));
      },
      0.10f);
  // Hair, and a headband
  fill(hair, [&](Vector2 p) {
    // Hair is what lies inside the cap and above a lower edge. Over the forehead that edge is a
    // wave, shifted differently for women and men; beyond 0.31 to either side it drops to 0.02,
    // which makes the hair reach down at the temples.
    const float cap = Ellipse(p, {0, 0.24f}, {0.41f, isWoman ? 0.40f : 0.37f});
    const float brow = 0.24f + 0.10f * std::sin(p.x * 4.5f + (isWoman ? 0.8f : 0.2f));
    const float side = std::abs(p.x) > 0.31f ? 0.02f : brow;
    return std::max(cap, side - p.y);
  });
  if (p_wears == Wears::Tennis) {
    fill({1, 1, 1}, [](Vector2 p) {
      // A band 0.09 wide, cut off at the head's outline. Its middle sinks towards the sides, from
      // 0.30 in the centre to about 0.28 at x = 0.3, so it seems to go round the head.
      return std::max(Ellipse(p, {0, 0.16f}, {0.405f, 0.42f}), std::abs(p.y - 0.30f + 0.25f * p.x * p.x) - 0.045f);
    });
  }
  // Face
  const Ink dark = hair.Darker(0.55f).Towards({0.12f, 0.08f, 0.08f}, 0.5f);
  for (const float side : {-1.0f, 1.0f}) {
    fill({1, 1, 1}, [&](Vector2 p) { return Ellipse(p, {side * 0.14f, 0.045f}, {0.058f, 0.034f}); });
    // Both pupils are shifted the same way, not mirrored, so the eyes look in one direction.
    fill(dark, [&](Vector2 p) { return Circle(p, {side * 0.14f + 0.008f, 0.045f}, 0.03f); });
    fill(hair.Darker(0.35f), [&](Vector2 p) {
      return Line(p, {side * 0.085f, 0.125f}, {side * 0.205f, 0.118f}, 0.028f);
    });
  }
  fill(
      skin.Darker(0.2f),
      [](Vector2 p) {
        return Line(p, {0.015f, 0.01f}, {0.035f, -0.10f}, 0.022f);
      },
      0.8f);
  fill(
      skin.Darker(0.2f),
      [](Vector2 p) {
        return Line(p, {0.035f, -0.10f}, {-0.02f, -0.11f}, 0.02f);
      },
      0.8f);
  fill(isWoman ? Ink{0.75f, 0.28f, 0.32f} : skin.Darker(0.42f), [](Vector2 p) {
    // The mouth is a piece of a thin ring: only what is below -0.18 and within 0.1 of the middle
    // remains, which is the bottom of the circle and so a smile.
    return std::max(std::abs(Circle(p, {0, -0.06f}, 0.17f)) - 0.014f, std::max(p.y + 0.18f, std::abs(p.x) - 0.1f));
  });
}

void PaintRacket(InkCanvas& p_canvas, Vector2 p_middle, float p_turn) {
  const float c = std::cos(p_turn), s = std::sin(p_turn);
  // Turns the point back instead of the racket, so that all parts can be described upright, with
  // the handle pointing down.
  const auto turned = [&](Vector2 p) {
    const Vector2 q = p - p_middle;
    return Vector2{q.x * c + q.y * s, q.y * c - q.x * s};
  };
  p_canvas.Fill(
      {1, 1, 1},
      [&](Vector2 p) {
        const Vector2 q = turned(p);
        const float head = Ellipse(q, {0, 0}, {0.34f, 0.45f});
        // The remainder is the distance to the nearest multiple of 0.075, so one expression gives
        // all strings of a direction. At x = 0.16 the nearest string is at 0.15 and 0.01 away,
        // more than its half width of 0.004.
        const float grid =
            std::min(std::abs(std::remainder(q.x, 0.075f)), std::abs(std::remainder(q.y, 0.075f))) - 0.004f;
        return std::max(head, grid);
      },
      0.55f);
  p_canvas.Fill({0.98f, 0.98f, 0.98f}, [&](Vector2 p) {
    const Vector2 q = turned(p);
    const float frame = std::abs(Ellipse(q, {0, 0}, {0.36f, 0.47f})) - 0.024f;
    const float throat =
        std::min(Line(q, {-0.16f, -0.43f}, {0, -0.72f}, 0.045f), Line(q, {0.16f, -0.43f}, {0, -0.72f}, 0.045f));
    return std::min({frame, throat, Line(q, {0, -0.7f}, {0, -1.25f}, 0.09f)});
  });
}

std::string DrawPlayer(const Person& p_person, bool p_isHero, int p_size, Wears p_wears = Wears::Tennis) {
  const Ink ground = Ink::Of(p_person.shirtColor).Lighter(0.55f);
  // A hero picture is upright, 384 by 512 at the big size; the others are square.
  InkCanvas canvas(p_isHero ? p_size * 3 / 4 : p_size, p_size, ground);
  canvas.Fill(
      ground.Darker(0.3f), [](Vector2) { return -1.0f; }, 0.0f);
  // Light from above
  for (int ring = 0; ring < 12; ++ring)
    canvas.Fill(
        {1, 1, 1},
        [&](Vector2 p) {
          // Twelve circles with radii from 1.3 down to 0.2 lie on each other. Each is nearly
          // transparent, but in the centre they add up to about a third of white, which makes a
          // soft glow.
          return Circle(p, {0, 0.5f}, 1.3f - static_cast<float>(ring) * 0.1f);
        },
        0.035f);
  canvas.Fill(
      ground.Darker(0.25f), [&](Vector2 p) { return p.y + 0.55f + p.x * 0.25f; }, 0.25f);
  if (p_isHero) {
    // The racket comes before the person, who covers the part of it that is behind him.
    if (p_wears == Wears::Tennis) PaintRacket(canvas, {0.30f, 0.36f}, -0.45f);
    PaintPerson(canvas, p_person, p_wears, 0.72f, {-0.05f, -0.12f});
  } else {
    PaintPerson(canvas, p_person, p_wears, 1.0f, {0, 0.08f});
  }
  return canvas.ToPng();
}

// The flag is half as wide again as it is high. A country without a branch here gets the plain
// grey ground.
std::string DrawFlag(std::string_view p_country, int p_height) {
  InkCanvas canvas(p_height * 3 / 2, p_height, Ink{0.8f, 0.8f, 0.8f});
  const float right = canvas.Right();
  // Stripes of equal width from left to right. The shape reads `left` by reference, so it may only
  // move on once the stripe is filled.
  const auto upright = [&](std::initializer_list<const char*> p_stripes) {
    float left = -right;
    const float width = 2 * right / static_cast<float>(p_stripes.size());
    for (const char* color : p_stripes) {
      canvas.Fill(Ink::Of(color), [&](Vector2 p) { return std::max(left - p.x, p.x - left - width); });
      left += width;
    }
  };
  const auto level = [&](std::initializer_list<const char*> p_stripes) {
    float top = 1;
    const float height = 2 / static_cast<float>(p_stripes.size());
    for (const char* color : p_stripes) {
      canvas.Fill(Ink::Of(color), [&](Vector2 p) { return std::max(p.y - top, top - height - p.y); });
      top -= height;
    }
  };
  if (p_country == "SWE") {
    level({"#006AA7"});
    // The cross is a level and an upright bar, each 0.4 wide; the upright one stands left of the
    // middle.
    canvas.Fill(Ink::Of("#FECC00"),
                [&](Vector2 p) { return std::min(std::abs(p.y) - 0.2f, std::abs(p.x + right * 0.375f) - 0.2f); });
  } else if (p_country == "ITA") {
    upright({"#009246", "#F4F5F0", "#CE2B37"});
  } else if (p_country == "FRA") {
    upright({"#0055A4", "#FFFFFF", "#EF4135"});
  } else if (p_country == "NED") {
    level({"#AE1C28", "#FFFFFF", "#21468B"});
  } else if (p_country == "JPN") {
    level({"#FFFFFF"});
    canvas.Fill(Ink::Of("#BC002D"), [](Vector2 p) { return Circle(p, {0, 0}, 0.6f); });
  } else if (p_country == "GHA") {
    level({"#CE1126", "#FCD116", "#006B3F"});
    canvas.Fill({0, 0, 0}, [](Vector2 p) {
      // A star of five points: fold the plane into one of them.
      const float angle = std::remainder(std::atan2(p.x, p.y), 2 * Pi / 5);
      const float radius = p.Length();
      const Vector2 q{std::abs(radius * std::sin(angle)), radius * std::cos(angle)};
      constexpr float Outer = 0.33f, Inner = 0.126f;
      // The notch lies at 36 degrees from the tip: 0.5878 and 0.8090 are the sine and cosine of
      // that.
      const Vector2 tip{0, Outer}, notch{Inner * 0.5878f, Inner * 0.8090f};
      const Vector2 edge = notch - tip;
      // Distance from the edge along its outward normal; the star's centre gives a value below 0.
      return Dot(q - tip, Vector2{-edge.y, edge.x}.Normalised());
    });
  }
  return canvas.ToPng();
}

std::string DrawLogo(std::string_view p_color) {
  InkCanvas canvas(256, 128, Ink::Of(p_color));
  canvas.Fill(Ink::Of(p_color).Darker(0.25f), [](Vector2 p) { return p.y + p.x * 0.5f; });
  // A tennis ball that leaves a trail
  for (int i = 0; i < 3; ++i) {
    // Three lines, each starting further right than the one above. They end at 0.2, under the ball
    // that is painted next.
    const float y = 0.35f - static_cast<float>(i) * 0.35f;
    canvas.Fill(
        {1, 1, 1},
        [&](Vector2 p) {
          return Line(p, {-1.5f + static_cast<float>(i) * 0.25f, y}, {0.2f, y}, 0.1f);
        },
        0.85f);
  }
  canvas.Fill(Ink::Of("#DDF247"), [](Vector2 p) { return Circle(p, {0.7f, 0}, 0.68f); });
  canvas.Fill({1, 1, 1}, [](Vector2 p) {
    // The seams are two rings whose centres lie left and right of the ball's middle; the ball's
    // own circle cuts off what is outside it.
    const float seams =
        std::min(std::abs(Circle(p, {-0.12f, 0.3f}, 0.6f)), std::abs(Circle(p, {1.52f, -0.3f}, 0.6f))) - 0.035f;
    return std::max(seams, Circle(p, {0.7f, 0}, 0.68f));
  });
  return canvas.ToPng();
}

/// Somebody of a team, in its colours.
std::optional<std::string> DrawMember(std::string_view p_id, bool p_isHero, int p_size) {
  // Goes through the sports in turn; the first sheet that knows the id decides on the colours and
  // on what is worn.
  for (const auto& [sport, match] : TeamSports) {
    const TeamSheet& sheet = TeamSheetOf(sport);
    const TeamMember* member = sheet.Find(p_id);
    if (!member) continue;
    Person person{};
    person.id = member->id;
    person.skinColor = member->skinColor;
    person.hairColor = member->hairColor;
    person.shirtColor = sheet.ClubOf(*member).color;
    return DrawPlayer(person, p_isHero, p_size, sport == TeamSport::Basketball ? Wears::Vest : Wears::Shirt);
  }
  return std::nullopt;
}

}  // namespace

std::optional<std::string> DrawPicture(std::string_view p_name) {
  if (!p_name.ends_with(".png")) return std::nullopt;
  p_name.remove_suffix(4);
  const auto slash = p_name.find('/');
  if (slash == std::string_view::npos) return std::nullopt;
  const std::string_view folder = p_name.substr(0, slash);
  std::string_view name = p_name.substr(slash + 1);
  // A logo has one size, so its name is used whole, before the part that looks for a size after
  // the last dash.
  if (folder == "broadcasters") {
    const Broadcaster* broadcaster = FindBroadcaster(name);
    return broadcaster ? std::optional(DrawLogo(broadcaster->color)) : std::nullopt;
  }

  // The name is read from its end: from "1004-hero-big" first "big" is taken off, then "hero", and
  // "1004" is left. Dashes within an id therefore do no harm.
  const auto dash = name.rfind('-');
  if (dash == std::string_view::npos) return std::nullopt;
  const std::string_view size = name.substr(dash + 1);
  // An unknown size becomes 0 and gives no picture.
  const int height = size == "small" ? 64 : size == "medium" ? 256 : size == "big" ? 512 : 0;
  if (height == 0) return std::nullopt;
  name = name.substr(0, dash);
  // Flags get half the height: 256 for the big size, which makes them 384 wide.
  if (folder == "flags") return DrawFlag(name, height / 2);
  // The part after the last remaining dash is dropped. If there is none, rfind gives npos and the
  // name stays whole.
  if (folder == "clubs") return DrawCrest(name.substr(0, name.rfind('-')), height);
  if (folder != "players" && folder != "members") return std::nullopt;
  const auto kind = name.rfind('-');
  if (kind == std::string_view::npos) return std::nullopt;
  // Any other word than "hero" gives the square portrait.
  const bool isHero = name.substr(kind + 1) == "hero";
  if (folder == "members") return DrawMember(name.substr(0, kind), isHero, height);
  const Person* person = FindPerson(name.substr(0, kind));
  if (!person) return std::nullopt;
  return DrawPlayer(*person, isHero, height);
}

}  // namespace orlax::sample

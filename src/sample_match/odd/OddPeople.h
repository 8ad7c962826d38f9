#pragma once

#include <string>
#include <string_view>

/// How another service calls the sample's people: in its documents, and in its tracking data.
namespace orlax::sample::OddPeople {

struct Names {
  std::string_view usualId, id, trackingId, firstName, lastName;
};

/// Their ids are in another order than they come in.
inline constexpr Names All[] = {{"1001", "ath_a3f1", "yellow", "Jo", "Ng"},
                                {"1002", "ath_b70c", "blue", "Konstantin", "von Hohenlichtenberg"},
                                {"1003", "ath_d41e", "yellow", "Anastasia", "Papadimitrakopoulou"},
                                {"1004", "ath_e98d", "blue", "María Ángeles", "Fernández Villaverde"},
                                {"1005", "ath_f002", "yellow 2", "Ö", "Đặng"},
                                {"1006", "ath_f7aa", "blue 2", "Oluwaseun", "Adégbóyèga-Okonkwo"}};

constexpr const Names* Find(std::string_view p_usualId) {
  for (const Names& names : All)
    if (names.usualId == p_usualId) return &names;
  return nullptr;
}

inline std::string TrackingId(const std::string& p_usualId) {
  const Names* names = Find(p_usualId);
  return names ? std::string(names->trackingId) : p_usualId;
}

}  // namespace orlax::sample::OddPeople

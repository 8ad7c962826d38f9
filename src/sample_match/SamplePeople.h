/*
 * Fixed tables of people and broadcasters, searched from the front by an exact key. Both searches
 * return a pointer into the table, valid for as long as the program runs, or null for an unknown
 * key.
 */
#pragma once

#include <string_view>

namespace orlax::sample {

/// Somebody whom the documents and pictures speak of. Nobody of them exists.
struct Person {
  std::string_view id, firstName, lastName, country, birthDate;
  bool isWoman;
  std::string_view skinColor, hairColor, shirtColor;  // "#RRGGBB"
  // In the table, whoever has a seed has an empty entryStatus, and the others the reverse.
  std::string_view seed, entryStatus;
};

inline constexpr Person People[] = {
    {"1001", "Anders", "Holmqvist", "SWE", "1996-03-14", false, "#E8B894", "#D9B25F", "#F2C21A", "3", ""},
    {"1002", "Matteo", "Rinaldi", "ITA", "1999-08-02", false, "#D9A066", "#3A2618", "#2A7DE1", "6", ""},
    {"1003", "Hana", "Nakamura", "JPN", "2000-11-21", true, "#F0C8A0", "#1D1A1E", "#F2C21A", "", "WC"},
    {"1004", "Claire", "Dumontier", "FRA", "1997-05-09", true, "#EFC3A4", "#8A4B2A", "#2A7DE1", "11", ""},
    {"1005", "Tom", "van der Laan", "NED", "1994-01-30", false, "#EBB894", "#B5793A", "#F2C21A", "2", ""},
    {"1006", "Kwame", "Adjei", "GHA", "1998-09-17", false, "#6B4226", "#15100D", "#2A7DE1", "", "Q"}};

// The table is constexpr, so that this works in constant expressions too.
constexpr const Person* FindPerson(std::string_view p_id) {
  for (const Person& person : People)
    if (person.id == p_id) return &person;
  return nullptr;
}

/// Who shows the match in a country.
struct Broadcaster {
  std::string_view country, name, color;
};

inline constexpr Broadcaster Broadcasters[] = {
    {"GB", "Baseline TV", "#1F5FBF"}, {"FR", "Canal Court", "#C8372D"}, {"US", "Rally Network", "#2B8A3E"}};

// Case matters: "GB" finds the first entry, "gb" finds nothing.
constexpr const Broadcaster* FindBroadcaster(std::string_view p_country) {
  for (const Broadcaster& broadcaster : Broadcasters)
    if (broadcaster.country == p_country) return &broadcaster;
  return nullptr;
}

}  // namespace orlax::sample

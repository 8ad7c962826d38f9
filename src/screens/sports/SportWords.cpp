/*
 * Collects the text keys that a sport has to replace, as pairs of the key the application asks for
 * and the key to use in its place. Three tables are laid over each other: tennis takes none of
 * them, football the first, hockey all three and the remaining sports the first two. No usual key
 * occurs twice, so the order in which the tables are taken does not decide a word.
 */
#include "screens/sports/SportWords.h"

#include "court/PitchData.h"
#include "ui_kit/kit/TextKey.h"

namespace orlax {

namespace {

struct Word {
  TextKey usual, own;
};

constexpr Word s_notTennis[] = {{"OnBoarding_Replay_Title", "OnBoarding_Players_Title"},
                                {"OnBoarding_Replay_Desc", "OnBoarding_Players_Desc"},
                                {"OnBoarding_Stats_Desc", "OnBoarding_Overlay_Desc"},
                                {"OnBoarding_Start_Button", "OnBoarding_Arena_Button"}};

// Tennis does not get these either: WordsOf leaves it out along with football, so that its texts
// stay as they are. Both keys for full time end at the same word.
constexpr Word s_notFootball[] = {{"ExtraTime_Full", "Overtime_Full"},
                                  {"Animations_ExtraTime_Truncated_Left", "Animations_Overtime_Truncated_Left"},
                                  {"Animations_ExtraTime_Truncated_Right", "Animations_Overtime_Truncated_Right"},
                                  {"FullTime_Full", "Animations_EndPanel_Final"},
                                  {"Animations_EndPanel_FullTime", "Animations_EndPanel_Final"}};
constexpr Word s_hockey[] = {{"HalfTime_Full", "Intermission_Full"},
                             {"Animations_HalfTime_Truncated_Left", "Animations_Intermission_Truncated_Left"},
                             {"Animations_HalfTime_Truncated_Right", "Animations_Intermission_Truncated_Right"},
                             {"Penalties_Full", "Shootout_Full"},
                             {"Animations_Penalties_Truncated_Left", "Animations_Shootout_Truncated_Left"},
                             {"Animations_Penalties_Truncated_Right", "Animations_Shootout_Truncated_Right"}};

}  // namespace

TranslationsApiManager::Replacements WordsOf(Sport p_sport) {
  TranslationsApiManager::Replacements replacements;
  const auto take = [&](const auto& p_words) {
    for (const Word& word : p_words) replacements.emplace_back(word.usual.Key(), word.own.Key());
  };
  if (p_sport != Sport::Tennis) take(s_notTennis);
  if (p_sport != Sport::Football && p_sport != Sport::Tennis) take(s_notFootball);
  if (p_sport == Sport::Hockey) take(s_hockey);
  return replacements;
}

}  // namespace orlax

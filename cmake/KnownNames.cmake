# Writes the names that stand in assets into headers, so that the compiler finds a misspelt one. They only change when a
# name comes or goes.
set(generated ${CMAKE_BINARY_DIR}/generated)
target_include_directories(ui_kit PUBLIC ${generated})

# The keys of the English translations.
set(translations ${CMAKE_SOURCE_DIR}/assets/Translations/EnglishTranslations.txt)
set_property(DIRECTORY ${CMAKE_SOURCE_DIR} APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${translations})
file(READ ${translations} text)
string(REGEX MATCHALL "\n *\"[A-Za-z0-9_.-]+\" *:" names "${text}")
list(SORT names)
string(REGEX REPLACE "\n *(\"[^\"]+\") *:;?" "    \\1,\n" names "${names}")
file(CONFIGURE OUTPUT ${generated}/ui_kit/kit/TextKeys.inc CONTENT "${names}" @ONLY)

# The ids of the style file: the kind and the name of each asset and preset.
set(styles ${CMAKE_SOURCE_DIR}/assets/UIStyles/AppliedConfiguration.txt)
set_property(DIRECTORY ${CMAKE_SOURCE_DIR} APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${styles})
file(READ ${styles} text)
set(asset_kinds Color Alpha Texture Font RichTextFont Size Material BorderRadius)
set(preset_kinds Text RichText Image Button Material Graphic BorderRadiusToken)
string(REGEX MATCHALL "\"typeOf(Asset|Preset)\": *[0-9]+, *\"name\": *\"[^\"]+\"" entries "${text}")
set(names)
foreach(entry IN LISTS entries)
  string(REGEX MATCH "typeOf(Asset|Preset)\": *([0-9]+), *\"name\": *\"([^\"]+)" match "${entry}")
  string(TOLOWER ${CMAKE_MATCH_1} group)
  list(GET ${group}_kinds ${CMAKE_MATCH_2} kind)
  string(APPEND names "    \"${kind}${CMAKE_MATCH_3}\",\n")
endforeach()
file(CONFIGURE OUTPUT ${generated}/ui_kit/styles/StyleIds.inc CONTENT "${names}" @ONLY)

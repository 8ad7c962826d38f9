# Tells the compiler which names stand in assets, so that it finds a misspelt one. They reach it as definitions in a file
# of arguments, which the build doesn't follow: a new name builds what uses it and nothing else. Whoever still uses a name
# that has gone hears of it when that file is built next, in a fresh build at the latest.
set(known_names ${CMAKE_BINARY_DIR}/KnownNames.rsp)

# The keys of the English translations.
set(translations ${CMAKE_SOURCE_DIR}/assets/Translations/EnglishTranslations.txt)
file(READ ${translations} text)
string(REGEX MATCHALL "\n *\"[A-Za-z0-9_.-]+\" *:" names "${text}")
list(SORT names)
string(REGEX REPLACE "\n *(\"[^\"]+\") *:;?" "\\1," text_keys "${names}")

# The ids of the style file: the kind and the name of each asset and preset.
set(styles ${CMAKE_SOURCE_DIR}/assets/UIStyles/AppliedConfiguration.txt)
file(READ ${styles} text)
set(asset_kinds Color Alpha Texture Font RichTextFont Size Material BorderRadius)
set(preset_kinds Text RichText Image Button Material Graphic BorderRadiusToken)
string(REGEX MATCHALL "\"typeOf(Asset|Preset)\": *[0-9]+, *\"name\": *\"[^\"]+\"" entries "${text}")
set(style_ids)
foreach(entry IN LISTS entries)
  string(REGEX MATCH "typeOf(Asset|Preset)\": *([0-9]+), *\"name\": *\"([^\"]+)" match "${entry}")
  string(TOLOWER ${CMAKE_MATCH_1} group)
  list(GET ${group}_kinds ${CMAKE_MATCH_2} kind)
  string(APPEND style_ids "\"${kind}${CMAKE_MATCH_3}\",")
endforeach()

file(CONFIGURE OUTPUT ${known_names} @ONLY CONTENT "'-DORLAX_TEXT_KEYS=${text_keys}'\n'-DORLAX_STYLE_IDS=${style_ids}'\n")
target_compile_options(ui_kit PUBLIC @${known_names})
set_property(DIRECTORY ${CMAKE_SOURCE_DIR} APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${translations} ${styles})
# Holds all keys while the program runs.
set_source_files_properties(${CMAKE_SOURCE_DIR}/src/ui_kit/kit/TextKey.cpp PROPERTIES OBJECT_DEPENDS ${known_names})

# What the program loads at run time: pictures made from drawings, sounds made from tunes, scene
# files, tables and fonts.

# It is no part of the game, so it has none of a tree's options and stays in that tree.
pkg_check_modules(DRAWING REQUIRED IMPORTED_TARGET librsvg-2.0 libpng)
add_executable(draw tools/draw.cpp)
set_target_properties(draw PROPERTIES COMPILE_OPTIONS "-O2;-Wall;-Wextra" LINK_OPTIONS ""
                      RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})
target_link_libraries(draw PRIVATE PkgConfig::DRAWING)

foreach(font "PTSERIF;PTF55F.ttf;DejaVuSerif.ttf" "PTSERIF_BOLD;PTF75F.ttf;DejaVuSerif-Bold.ttf")
  list(POP_FRONT font name)
  find_file(${name} NAMES ${font} PATHS /usr/share/fonts/truetype
            PATH_SUFFIXES paratype dejavu REQUIRED)
endforeach()
# Between them these two have the signs of most scripts.
find_file(SPARE_FONT_1 FreeSerif.ttf PATHS /usr/share/fonts/truetype/freefont REQUIRED)
find_file(SPARE_FONT_2 wqy-microhei.ttc PATHS /usr/share/fonts/truetype/wqy REQUIRED)
foreach(program abc2midi mftext fluidsynth sox)
  find_program(${program}_PROGRAM ${program} REQUIRED)
endforeach()
find_file(SOUND_FONT TimGM6mb.sf2 PATHS /usr/share/sounds/sf2 REQUIRED)

set(DRAWN game)
if(CHECKED OR DEVELOPER)
  set(DRAWN game|tests)
endif()

# The scripts themselves find out what changed, so that a new drawing needs no new configuration.
add_custom_target(assets
  COMMAND sh ${CMAKE_SOURCE_DIR}/tools/assets.sh ${CMAKE_SOURCE_DIR}
          ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/assets ${PTSERIF} ${PTSERIF_BOLD}
          ${SPARE_FONT_1} ${SPARE_FONT_2} $<TARGET_FILE:draw> ${DRAWN}
  COMMAND sh ${CMAKE_SOURCE_DIR}/tools/sounds.sh ${CMAKE_SOURCE_DIR}
          ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/assets ${SOUND_FONT}
  COMMENT "Drawing the pictures and playing the tunes that are new" VERBATIM)

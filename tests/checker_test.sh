#!/bin/sh
# The checker must fail on a damaged copy of the assets, and name each fault where a person can mend it.
#
# usage: checker_test.sh BUILD
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
assets="$folder/with a blank"
cp -r "$1/assets" "$assets"
yard=$assets/levels/workshop/rm_yard

sed -i '1a <sprite name="spr_a" at="1"/>\n<sprite name="spr_b" on_press="rm_yard.Fly()"/>' "$yard/mod_yard.xml"
sed -i '1a <sprite name="spr_c" picture="nowhere"/>' "$assets/levels/workshop/mod_workshop.xml"
echo '<assets><sound name="aud_a" seconds="long"/></assets>' > "$assets/fonts/assets.xml"
sed -i '1i inventory_size = many\nno pair' "$assets/config.txt"
sed -i '3,$ { /^inventory_size/d }' "$assets/config.txt"
sed -i '/"spr_puzzle_1"/ s/at="[^"]*"/at="1100 200"/' "$assets/levels/level/rm_entrypoint/mod_entrypoint.xml"
echo 'spr_card_1 = rm_yard' >> "$assets/levels/common/awards/collectibles.txt"
touch "$yard/aud_b.ogg"
sed -i '1a <sound name="aud_c"/><sound name="aud_d" cue="tuba"/>' "$yard/assets.xml"
hall=$assets/levels/level/rm_entrypoint
echo 'pop_inv_scissors = Shears' >> "$hall/strings.en.txt"
sed -i '1a <sound name="assets/levels/common/audio/reserved/aud_get_inv" seconds="2"/>' "$hall/assets.xml"
sed -i '1a <sprite name="spr_d" size="40 40"/>' "$hall/mod_entrypoint.xml"
sed -i '1a <group name="gfx_e" size="40 40" visible="0"/>' "$hall/mod_entrypoint.xml"
echo 'bbt_after_clk_nothing = Never said' >> "$hall/strings.en.txt"
sed -i '/"spr_teacherofficeext_zz_shuttersext_jackext"/ s/at="[^"]*"/at="-600 200"/' \
  "$assets/levels/levelext/rm_teacherofficeext/mod_teacherofficeext.xml"
echo 'again = get_whistle' >> "$assets/levels/level/progress.txt"
sed -i 's/clk_outro3/clk_outro/' "$assets/levels/level/progress.txt"
sed -i '/^inv_screw/d' "$assets/levels/level/parts.txt"
sed -i 's/^leveltask_2 = .*/leveltask_2 = dlg_nobody/' "$assets/levels/level/tasks.txt"
sed -i '/"grm_gallery_castlehall_focus"/d' "$assets/levels/level/rm_gallery/mod_gallery.xml"
sed -i '/"spr_cache_way_back"/ s/at="[^"]*"/at="0 0"/' "$assets/levels/level/mg_cache/mod_cache.xml"
sed -i '/"spr_onship_way_back"/d' "$assets/levels/level/ho_onship/mod_onship.xml"
sed -i '/"obj_map_impl_rocks_spot"/d' "$assets/interface/int_map/int_map.xml"
sed -i '/"grm_greenhouse_gallery"/,/<\/gate>/d' "$assets/levels/level/rm_greenhouse/mod_greenhouse.xml"
sed -i '/"grm_castlehall_kingroom"/,/<\/gate>/d' "$assets/levels/level/rm_castlehall/mod_castlehall.xml"
sed -i '/^pop_gallery/d' "$assets/levels/level/rm_gallery/strings.en.txt"
echo 'pop_gallery = Loft' >> "$assets/levels/workshop/strings.en.txt"
sed -i '/^ifo_lattice/d' "$hall/strings.en.txt"
find "$assets" -name strings.en.txt -exec sed -i '/^str_skip_hardcore\|^str_dialog_common_quit\|^str_tutorial_map1\|^bbt_need_whistle\|^str_achievement_ho_less_3min_5_d/d' {} +
sed -i "s/ on_press=\"rm_castlecorridor.need_valve('idle_tap')\"//" \
  "$assets/levels/level/rm_castlecorridor/mod_castlecorridor.xml"
rm "$assets/documents/terms.en.txt"
mkdir "$assets/levels/workshop/rm_loft"
mv "$assets/levels/workshop/mg_stones/mod_stones.xml" "$assets/levels/workshop/rm_loft/mod_loft.xml"

if "$1/checker" "$assets" > "$folder/said"; then
  echo "the checker is content"
  exit 1
fi
for fault in \
  'tests/workshop/rm_yard/mod_yard.xml:2: at="1"' \
  'tests/workshop/rm_yard/mod_yard.xml:3: on_press' \
  'spr_c: there is no assets/levels/workshop/nowhere' \
  'game/fonts/assets.xml:1: seconds="long"' \
  'game/config.txt:1: inventory_size' \
  'game/config.txt:2: ' \
  "spr_puzzle_1: can't be seen or clicked" \
  "spr_card_1: doesn't lie in rm_yard" \
  'rm_entrypoint/strings.en.txt: there is already a text pop_inv_scissors' \
  'rm_entrypoint/assets.xml:2: there is already assets/levels/common/audio/reserved/aud_get_inv' \
  'aud_c: would be silent, it has no cue' \
  'aud_d: would be silent, there is no assets/sounds/tuba' \
  'spr_d: has no picture' \
  "gfx_e: can't be seen, and takes the clicks" \
  'bbt_after_clk_nothing: there is no clk_nothing' \
  'spr_teacherofficeext_zz_shuttersext_jackext: a click on it misses gzz_teacherofficeext_shuttersext' \
  'get_whistle: stands twice' \
  'clk_outro3: a handler waits for it' \
  'use_screw: nothing gives inv_screw' \
  'has no dlg_nobody' \
  'grm_gallery_castlehall: has no light' \
  "spr_cache_way_back: a click on it doesn't lead out" \
  'grm_onship_behindpicture: has no sign' \
  'rm_rocks: has no spot on the map' \
  'rm_greenhouse: there is no way back grm_greenhouse_gallery' \
  'rm_kingroom: no place before it has a gate there' \
  'rm_gallery: has no text pop_gallery' \
  'win_lattice: there is no text ifo_lattice' \
  'tutorial_map1: there is no text str_tutorial_map1' \
  'game/levels/common/hud.cpp: there is no text str_skip_hardcore' \
  'txt_dialog_common: there is no text str_dialog_common_quit' \
  'there is no text str_achievement_ho_less_3min_5_description' \
  'game/levels/level/rm_entrypoint/cellar.cpp: there is no text bbt_need_whistle' \
  'use_valve: a click on gfx_watertaps_valve_zone without the item has no answer' \
  "there is no $assets/documents/terms.en.txt" \
  'rm_loft/mod_loft.xml: no module is registered' \
  'mg_stones/mod_stones: is registered, but has no scene file' \
  'tests/workshop/rm_yard/aud_b.ogg: '; do
  grep -qF "$fault" "$folder/said" && continue
  echo "not found: $fault"
  cat "$folder/said"
  exit 1
done

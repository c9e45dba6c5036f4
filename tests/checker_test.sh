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
  'tests/workshop/rm_yard/aud_b.ogg: '; do
  grep -qF "$fault" "$folder/said" && continue
  echo "not found: $fault"
  cat "$folder/said"
  exit 1
done

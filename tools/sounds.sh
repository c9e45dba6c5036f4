#!/bin/sh
# Has the orchestra play each tune of game/sounds/ into the folder "sounds" of the assets, and drops
# what has no tune any more. Only what changed is played again. The folder of a tune tells how loud
# it is and whether it comes round.
#
# usage: sounds.sh PROJECT ASSETS SOUND_FONT
set -eu
export LC_ALL=C
script=$(realpath "$0")
mkdir -p "$2/sounds"
sounds=$(realpath "$2/sounds")
font=$(realpath "$3")
cd "$1/game/sounds"
shift 3
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

fail() {
  echo "game/sounds/$1" >&2
  exit 1
}

# All these tunes into played.wav, each with a pause behind it.
play() {
  printf 'X:1\nM:4/4\nL:1/4\nQ:1/4=60\nK:C\nz4\n' > "$work/pause.abc"
  abc2midi "$work/pause.abc" -o "$work/pause.mid" > /dev/null
  count=0
  for tune; do
    count=$((count + 1))
    said=$(abc2midi "$tune.abc" -o "$work/$count.mid" 2>&1) || fail "$tune.abc: $said"
    case $said in *Error* | *Warning*) fail "$tune.abc: $said" ;; esac
  done
  fluidsynth -niq -r 24000 -O float -z 8192 -g 0.5 -C 0 -o synth.dynamic-sample-loading=1 \
    -o synth.reverb.room-size=0.6 -o synth.reverb.damp=0.4 \
    -F "$work/played.wav" "$font" $(seq -f "$work/%g.mid $work/pause.mid" $count)
}

# usage: keep FILE TUNE. In two steps, so that an interrupted build leaves no half file.
keep() {
  file=$sounds/$2.oga
  [ -d "${file%/*}" ] || mkdir -p "${file%/*}"
  mv "$1" "$file.$$"
  mv "$file.$$" "$file"
}

# The pause before the first note is longer than the coder's blur, so that a file begins from silence
# whatever plays it.
die_away='reverse silence 1 1s -54d fade h 0.05 reverse fade h 0.002 pad 0.012'

# usage: come_round TUNE PEAK. What still rings after the last bar sounds into the first. The tune
# must keep its tempo; its tracks end a little after the last bar line.
come_round() {
  seconds=$(mftext "$work/1.mid" | awk -F '[= ]+' '
    /division=/ { quarter = $NF }
    /Tempo/ { tempo = $NF / 1e6 }
    /end of track/ && $2 > end { end = $2 }
    END { printf "%.5f", int(end / quarter * 2) / 2 * tempo }')
  sox -V1 "$work/played.wav" "$work/rings.wav" trim "$seconds"
  sox -V1 -m "$work/played.wav" "$work/rings.wav" "$work/round.wav" trim 0 "$seconds"
  sox -V1 "$work/round.wav" -C 2 "$work/round.ogg" fade h 0.003 -0 0.003 norm "$2"
  keep "$work/round.ogg" "$1"
}

# usage: come_to_an_end TUNE PEAK
come_to_an_end() {
  sox -V1 "$work/played.wav" -C 2 "$work/piece.ogg" norm "$2" $die_away
  keep "$work/piece.ogg" "$1"
}

# usage: cut_apart PEAK TUNE... Seating the orchestra takes longer than a cue lasts, so cues are
# played in a row.
cut_apart() {
  sox -V1 "$work/played.wav" "$work/cut%1n.wav" silence 1 1s -74d 1 1.0 -74d \
    norm "$1" $die_away : newfile : restart
  loudest=$(($1 - 9))
  shift
  # The pause behind the last cue becomes a file too.
  [ "$(soxi -D "$work"/cut*.wav | awk '$1 > 0.05' | wc -l)" -eq $# ] ||
    fail ": one of these is silent, or rests for a second: $*"
  count=0
  for tune; do
    count=$((count + 1))
    # A note that is held is heard louder than a plucked one with the same peak.
    down=$(sox "$work/cut$count.wav" -n stats 2>&1 |
      awk -v loudest="$loudest" '/^RMS Pk/ { print ($4 > loudest ? loudest - $4 : 0) }')
    sox -V1 "$work/cut$count.wav" -C 2 "$work/cut$count.ogg" gain "$down"
    keep "$work/cut$count.ogg" "$tune"
  done
}

if [ $# -gt 0 ]; then
  play "$@"
  case $1 in
    themes/*) come_round "$1" -14 ;;
    ambience/*) come_round "$1" -24 ;;
    pieces/*) come_to_an_end "$1" -14 ;;
    voices/*) cut_apart -12 "$@" ;;
    *) cut_apart -9 "$@" ;;
  esac
  exit
fi

find . -name '*.abc' | sed 's,^\./,,; s,\.abc$,,' | sort > "$work/tunes"
(cd "$sounds" && find . -name '*.oga' | sed 's,^\./,,; s,\.oga$,,' | sort |
  comm -23 - "$work/tunes" | sed 's,$,.oga,' | xargs -r rm -f)
while read -r tune; do
  [ "$sounds/$tune.oga" -nt "$tune.abc" ] && [ "$sounds/$tune.oga" -nt "$script" ] || echo "$tune"
done < "$work/tunes" |
  awk '/^(themes|ambience|pieces)\// { print; next }
       { row = /^voices\// ? "voices" : int(NR / 48); rows[row] = rows[row] " " $0 }
       END { for (row in rows) print rows[row] }' |
  xargs -r -L 1 -P "$(nproc)" sh "$script" ../.. "${sounds%/*}" "$font"

#!/bin/bash
# The program that players get, built by the very steps of ./play. Somebody starts it for the first
# time, and on another evening goes on where he stopped.
#
# usage: program_test.sh HAND, the library made of program_hand.cpp
set -euo pipefail
env -u DEVELOPER ./play --help
saves=$(mktemp -d)
trap 'rm -rf "$saves"' EXIT

# usage: evening HAND EVENT... <<< WHAT_HE_DOES. Afterwards these events are saved as done.
evening() {
  local event
  # A blank in its path would end it.
  timeout 300 env SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy \
    LD_PRELOAD="$(realpath --relative-to=. "$1")" build/hidden-hall --saves "$saves"
  for event in "${@:2}"; do
    grep -qF "\"$event\":{\"done\":1" "$saves/profiles/1.json" && continue
    echo "$event isn't saved. build/program.png shows what he saw last."
    exit 1
  done
}

evening "$1" dlg_entrypoint_zaveze1 get_zavezebag << END
wait 7.5
click 486 444 accept
wait 1
click 919 32 skip the film
wait 3
type Ada
click 486 420 that's me
wait 1
click 486 474 play
wait 1.5
click 250 277 without help
click 486 418 begin
wait 15
click 919 32 skip the letter
wait 2
click 493 297 Zaveze
wait 3
click 919 32 skip what she says
wait 6
picture build/program.png
END

evening "$1" dlg_entrypoint_zaveze1 get_scissors << END
wait 7.5
click 486 444 accept
wait 1
click 919 32 skip the film
wait 3
click 486 474 play
wait 1.5
click 416 379 continue
wait 3
click 702 273 a closer look at the lattice
wait 2
click 715 225 take the scissors
wait 3
picture build/program.png
END

# Read by ./play and ./test: installs what is missing and builds what changed.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

game_packages=(
  g++ cmake ninja-build pkg-config mold
  libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev libsdl2-mixer-dev librsvg2-dev fonts-paratype
  libpugixml-dev nlohmann-json3-dev libutf8proc-dev
  fonts-freefont-ttf fonts-wqy-microhei
  abcmidi fluidsynth timgm6mb-soundfont sox libvorbis-dev
)

# usage: as_root COMMAND. Whoever isn't root goes through sudo, and through su where that refuses him.
as_root() {
  local code=1  # with which both end when they refuse; apt-get never does
  if [ "$(id -u)" = 0 ]; then
    sh -c "$1"
    return
  fi
  # sudo takes Ctrl+C for a wrong password. After su nothing that is typed would be seen: a shell sets
  # its terminal right again only when a signal ended the program.
  trap 'trap - INT; kill -INT $$' INT
  if command -v sudo > /dev/null; then
    sudo sh -c "$1" && return || code=$?
  fi
  if ((code == 1)) && [ -t 0 ]; then
    echo "This needs the password of root."
    su - -c "$1" && return || code=$?
  fi
  ((code != 1)) || echo "Only root can install that, with: $1" >&2
  return "$code"
}

# usage: install_missing PACKAGE...
install_missing() {
  local installed package missing=()
  installed=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "$@" 2>/dev/null || true)
  for package; do
    grep -qxF "$package installed" <<< "$installed" || missing+=("$package")
  done
  ((${#missing[@]})) || return 0
  echo "Installing ${missing[*]}"
  as_root "apt-get update -q && env DEBIAN_FRONTEND=noninteractive \
apt-get install -q -y --no-install-recommends ${missing[*]}"
}

# usage: configured TREE. A moved or copied one still builds the folder where it was made.
configured() {
  [ -f "$1/build.ninja" ] &&
    [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt")" -ef . ]
}

# usage: build FOLDER OPTION=VALUE. Ninja configures again by itself when anything else changes.
build() {
  local tree=build/$1
  # At some of these CMake fails, and with the others everything is built anew each time.
  local stumble_over=']['\''"&#;\`|<>*?^'
  local signs=${PWD//[^"$stumble_over"]/}
  if [ -n "$signs" ]; then
    echo "The build tools stumble over $signs in the name of $PWD: please rename or move it." >&2
    exit 1
  fi
  if ! configured "$tree"; then
    echo "A first build: the program is compiled, its pictures drawn and its tunes played." \
      "That takes some minutes."
    rm -f "$tree/build.ninja"  # else it would count as configured after a failure here
    cmake --fresh -S . -B "$tree" -G Ninja -D"$2"  # also where somebody began without Ninja
  elif ! grep -qxF "${2/=/:BOOL=}" "$tree/CMakeCache.txt"; then
    cmake "$tree" -D"$2"
  fi
  cmake --build "$tree"
}

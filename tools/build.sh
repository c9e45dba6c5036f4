# Read by ./play and ./test: installs what is missing and builds what changed.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages=(
  g++ cmake ninja-build pkg-config mold
  libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev libsdl2-mixer-dev librsvg2-dev fonts-paratype
  libpugixml-dev nlohmann-json3-dev libutf8proc-dev
  libgtest-dev libbenchmark-dev clang-format
  fonts-freefont-ttf fonts-wqy-microhei
  abcmidi fluidsynth timgm6mb-soundfont sox libvorbis-dev
)

install_missing() {
  local installed package missing=() root=()
  installed=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' "${packages[@]}" 2>/dev/null || true)
  for package in "${packages[@]}"; do
    grep -qxF "$package installed" <<< "$installed" || missing+=("$package")
  done
  ((${#missing[@]})) || return 0
  echo "Installing ${missing[*]}"
  ((EUID == 0)) || root=(sudo)
  "${root[@]}" apt-get update -q
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive \
    apt-get install -q -y --no-install-recommends "${missing[@]}"
}

# usage: build FOLDER CHECKED. Ninja configures again by itself when that is needed.
build() {
  install_missing
  if [ ! -f "build/$1/build.ninja" ]; then
    echo "A first build: the program is compiled, its pictures drawn and its tunes played." \
      "That takes some minutes."
    cmake -S . -B "build/$1" -G Ninja -DCHECKED="$2"
  fi
  cmake --build "build/$1"
}

#!/bin/bash
# Whoever isn't root installs what is missing through sudo or su. An apt-get that fails isn't run again,
# and whom neither lets through is told what root has to run.
set -euo pipefail
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

# usage: fake PROGRAM LINE
fake() {
  printf '#!/bin/sh\n%s\n' "$2" > "$folder/$1"
  chmod +x "$folder/$1"
}
fake id 'echo 1000'
fake dpkg-query ''
for program in sh dirname env grep; do ln -s "$(command -v $program)" "$folder"; done

# usage: expect CODE WORDS SUDO SU APT_GET, what the three do. Without a line for sudo there is none.
expect() {
  local code=0 said
  rm -f "$folder/sudo"
  [ -z "$3" ] || fake sudo "$3"
  fake su "$4"
  fake apt-get "echo \$1; $5"
  said=$(script -qec "PATH=$folder $BASH -c '. tools/build.sh; install_missing pebble'" /dev/null) ||
    code=$?
  said=$(sed -En 's/^(update|install|Only)( .* pebble)?\r?$/\1/p' <<< "$said" | xargs)
  [ "$code $said" = "$1 $2" ] && return
  echo "sudo '$3', su '$4', apt-get '$5': ended with $code and said '$said'"
  exit 1
}

expect 0 'update install' 'exec "$@"' 'exit 1' 'exit 0'
expect 0 'update install' 'exit 1' 'exec sh -c "$3"' 'exit 0'
expect 0 'update install' '' 'exec sh -c "$3"' 'exit 0'
expect 100 'update' 'exec "$@"' 'exec sh -c "$3"' 'exit 100'
expect 1 'Only' 'exit 1' 'exit 1' 'exit 0'

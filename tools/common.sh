# What ./play, ./test and .ci/run share. Sourced from the project's folder.

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }

# Installs the Debian packages that are missing. Asks first, unless there is nobody to ask or nothing to ask for.
install_packages() {
  local wanted missing=() present root=()
  wanted=$(grep -v '^#' tools/packages.txt)
  present=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p')
  for package in $wanted; do grep -qx "$package" <<<"$present" || missing+=("$package"); done
  [ ${#missing[@]} -eq 0 ] && return
  command -v apt-get >/dev/null || { say "Please install by hand what tools/packages.txt names."; exit 1; }
  say "Missing packages: ${missing[*]}"
  if [ "$(id -u)" != 0 ]; then
    root=(sudo)
    if [ -t 0 ]; then
      read -rp "Install them with administrator rights (sudo apt-get)? [Y/n] " answer
      case "$answer" in [nN]*) exit 1 ;; esac
    fi
  fi
  "${root[@]}" apt-get update -q
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends "${missing[@]}"
}

# Runs a command quietly; shows its output only when it fails.
quietly() {
  mkdir -p build
  local log="build/last-command.log"
  "$@" >"$log" 2>&1 && return
  tail -n 60 "$log" >&2
  say "This failed: $*"
  exit 1
}

# A build, which may take minutes: says how far it is to whoever watches.
building() {
  [ -t 2 ] || { quietly "$@"; return; }
  mkdir -p build
  local log="build/last-command.log" line
  if "$@" 2>&1 | tee "$log" | while IFS= read -r line; do
       [[ "$line" =~ ^\[([0-9]+)/([0-9]+)\] ]] || continue
       printf '\r%3d %%' $((100 * BASH_REMATCH[1] / BASH_REMATCH[2])) >&2
     done; [ "${PIPESTATUS[0]}" = 0 ]; then
    printf '\r     \r' >&2
    return
  fi
  printf '\n' >&2
  tail -n 60 "$log" >&2
  say "This failed: $*"
  exit 1
}

configure() {  # configure PRESET: only when there is no build folder yet; ninja notices later changes by itself
  [ -f "build/$1/build.ninja" ] || quietly cmake --preset "$1"
}

build_content() {
  [ -f build/content/build.ninja ] ||
    quietly cmake -S assets -B build/content -G Ninja -DCMAKE_CXX_COMPILER=clang++-16 -DCMAKE_C_COMPILER=clang-16 \
      -DCMAKE_CXX_COMPILER_LAUNCHER=ccache
  building cmake --build build/content
}

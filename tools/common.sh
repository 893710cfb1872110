# What ./play, ./test and the tools share. Sourced from the project's folder.

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }
give_up() { say "$@"; exit 1; }

wishes=/dev/null  # what else is installed whenever something is missing; nobody has to have it

# What is missing of a list as tools/packages.txt. Of alternatives, the first one counts that is there, or else can be had.
missing_packages() {  # missing_packages FILE...
  local installed alternatives packages missing
  installed=" $(dpkg-query -W -f '${db:Status-Status}:${Package} ')"
  missing_of() { for package; do [[ $installed == *" installed:$package "* ]] || printf ' %s' "$package"; done; }
  grep -hv '^#' "$@" | while IFS='|' read -ra alternatives; do
    for packages in "${alternatives[@]}"; do [ -n "$(missing_of $packages)" ] || continue 2; done
    for packages in "${alternatives[@]}"; do apt-cache show ${packages%% *} >/dev/null 2>&1 && break; done
    missing_of $packages
  done
}

# Installs the Debian packages that are missing. Only root needs not be asked.
install_packages() {
  command -v apt-get >/dev/null || return 0  # other systems have other names for them: CMake says what it lacks
  local missing root=() install="apt-get install -y --no-install-recommends"
  missing=$(missing_packages tools/packages.txt)
  [ -n "$missing" ] || return 0
  missing=$(missing_packages tools/packages.txt "$wishes")
  say "Missing packages:$missing"
  if [ "$(id -u)" != 0 ]; then
    [ -t 0 ] && command -v sudo >/dev/null ||
      give_up "An administrator installs them: apt-get update && $install$missing"
    root=(sudo)
    read -rp "Install them with administrator rights (sudo apt-get)? [Y/n] " answer
    case "$answer" in [nN]*) exit 1 ;; esac
  fi
  "${root[@]}" apt-get update -q && missing=$(missing_packages tools/packages.txt "$wishes") &&
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive $install -q $missing ||
    give_up "They could not be installed. An administrator does it: apt-get update && $install$missing"
}

# The folder may belong to root since a sudo ./play. What vanishes while it is looked at belongs to nobody.
open_build_folder() {
  local folder=$PWD/build closed
  mkdir -p "$folder" 2>/dev/null || folder=$PWD
  closed=$(find "$folder" ! -type l ! -writable -exec test -e {} \; -print -quit 2>/dev/null)
  [ -z "$closed" ] || give_up "$folder belongs to $(stat -c %U "$closed"), so that $(id -un) can't build there." \
    "This mends it: sudo chown -R $(id -un) ${folder@Q}"
}

# Where the home is closed, the compiler's cache can't lie there.
open_cache() {
  local cache
  cache=$(ccache --get-config cache_dir)
  if ! mkdir -p "$cache" 2>/dev/null || [ ! -w "$cache" ]; then export CCACHE_DIR=$PWD/build/ccache; fi
}

# Before a first build: what it takes.
announce() {  # announce FOLDER MEGABYTES WHAT
  [ ! -d "build/$1" ] || return 0
  local size="$(($2 / 1000)).$(($2 % 1000 / 100)) GB" free
  free=$(df --output=avail -BMB . | tail -n 1)
  [ "${free%MB}" -gt "$2" ] || give_up "This takes $size of disk space, and there are only$free left here."
  say "$3 This takes some minutes and $size, once."
}

log=build/last-command.log
may_lack=   # what is built here and may hold faults: see go_on_without_faults
strict=OFF  # ./test takes warnings for errors; players may have newer libraries

# What tools and compilers say, without the commands that ninja repeats above it.
messages() {
  awk '/^FAILED: /{getline; next} !/^(\[[0-9]+\/[0-9]+\]|ninja: [^e]|-- )/' "$log" | tail -n 60
}

failed() {  # what matters comes last
  say "This failed: $*"
  messages >&2
  if grep -q "No space left" "$log" || [ "$(df --output=avail . | tail -n 1)" -lt 1000 ]; then say "The disk is full."; fi
  exit 1
}

quietly() { "$@" >"$log" 2>&1 || failed "$@"; }

# A folder that was moved or copied still names its old place everywhere, so it begins anew.
configure() {
  local source=. built_from
  [ "$1" != content ] || source=assets
  if [ -f "build/$1/build.ninja" ]; then
    built_from=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt")
    if [ "$built_from" -ef $source ]; then return; fi
  fi
  if [ "$1" = content ]; then
    quietly cmake --fresh -S assets -B build/content -G Ninja -DQUORVEL_STRICT=$strict
  else
    quietly cmake --fresh --preset "$1" -DQUORVEL_STRICT=$strict
  fi
}

# A slip in a drawing, a score or a list costs what it stands in. Players and authors are told, and what is sound is
# played.
faults=build/content/faults  # is there while the content build finds any
go_on_without_faults() {  # go_on_without_faults FOLDER/TARGET
  case $1 in
    content/*) touch "$faults"; cmake --build build/content --target sound-songs || [ -f build/content/SongData.json ] ;;
    *) cmake --build --preset "${1%/*}" --target quorvel ;;
  esac >/dev/null 2>&1 || return 1
  messages >&2
  say "The game goes on without that, or with what it was before."
}

# Reads what one of several builds says, and tells whoever watches how far they are together.
show_progress() {  # show_progress NUMBER COUNT
  local line
  while IFS= read -r line; do
    if [[ -t 2 && $line =~ ^\[([0-9]+)/([0-9]+)\]\ [^R] ]]; then  # not "Re-running CMake", after which it begins anew
      printf '\r%3d %%\r' $(((100 * $1 + 100 * BASH_REMATCH[1] / BASH_REMATCH[2]) / $2)) >&2
    fi
  done
}

# Installs what is missing and brings folders of build/ up to date: build content/game-content release/quorvel
# Only one at a time does so.
build() {  # build FOLDER/TARGET...
  open_build_folder
  (
    flock -n 9 || { say "Something is being built here already. This goes on when it is done."; flock 9; }
    install_packages 9>&-  # what it may start goes on longer
    open_cache
    local part folder number=0 all
    for part; do configure "${part%/*}"; done
    for part; do
      folder="--preset ${part%/*}" all=
      if [ "${part%/*}" = content ]; then folder=build/content all="-- -k 0"; fi  # each fault is told at once
      cmake --build $folder --target "${part#*/}" $all 2>&1 | tee "$log" 2>/dev/null | show_progress $((number++)) $#
      if [ "${PIPESTATUS[0]}" != 0 ]; then
        [[ " $may_lack " = *" $part "* ]] && go_on_without_faults "$part" ||
          failed "cmake --build $folder --target ${part#*/}"
      elif [ "$part" = content/game-content ]; then
        rm -f "$faults"
      fi
      # What has lost its source would be found as if it were still there.
      [ -z "$all" ] || ninja -C build/content -t cleandead >/dev/null
    done
  ) 9>build/lock
}

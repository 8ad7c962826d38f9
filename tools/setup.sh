# Sourced by play, test and benchmark: installs what is missing and builds. Says in one line what went wrong.

set -euo pipefail
called_from=$PWD  # files that the caller names lie there
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages_build=(
  g++ cmake ninja-build pkg-config lld ccache
  libsdl2-dev libepoxy-dev libegl-dev libgles-dev libegl-mesa0 libgl1-mesa-dri libpng-dev libjpeg-dev
  libfreetype-dev libharfbuzz-dev libfribidi-dev
  libcurl4-openssl-dev libboost1.81-dev libssl-dev
  libgrpc++-dev libprotobuf-dev protobuf-compiler protobuf-compiler-grpc
  libsimdjson-dev libyaml-cpp-dev
  fonts-noto-core fonts-wqy-microhei
)
packages_test=(libgtest-dev libgmock-dev nodejs npm openssl)

# How the application starts: with large pages, since getting small ones takes a fifth of the start, and keeping what the
# graphics driver gives back, since getting it anew for each program makes the very first start 3 to 4 % longer.
memory_settings=GLIBC_TUNABLES=glibc.malloc.hugetlb=1
memory_settings+=:glibc.malloc.mmap_threshold=33554432:glibc.malloc.trim_threshold=268435456

fail() {
  printf '\n%s\n' "$1" >&2
  exit 1
}

# tell_usage ARGUMENT...: when they ask for help, prints what stands at the head of the script, and ends
tell_usage() {
  [[ ${1-} == --help || ${1-} == -h ]] || return 0
  sed -n '2,/^[^#]/s/^# //p' "${0##*/}"
  exit
}

# first_error LOG: what a build's output complains about first, on one line; else its last words
first_error() {
  { grep -m 1 -E 'error: |Error at |Error: ' "$1" || tail -n 1 "$1"; } | sed 's/^\(\.\.\/\)*//'
}

# steps PATTERN: shows the lines that match, one after the other, on one line of the terminal. The others stay.
steps() {
  local line width=0 clear=''
  if [[ -t 1 ]]; then
    width=$(tput cols 2>/dev/null) || width=80
    clear=$'\r\e[K'
  fi
  while IFS= read -r line; do
    if [[ ! $line =~ $1 ]]; then
      printf '%s%s\n' "$clear" "$line"
    elif ((width)); then
      printf '%s%s' "$clear" "${line:0:width-1}"
    fi
  done
  printf '%s' "$clear"
}

# install_packages NAME...
install_packages() {
  local installed missing=() as_root=(env DEBIAN_FRONTEND=noninteractive)
  # One question for all of them, because every start asks it.
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package} ' "$@" 2>/dev/null) || true
  for package in "$@"; do
    case "$package" in  # what the machine may have from elsewhere
      nodejs) command -v node >/dev/null && continue ;;
      npm) command -v npm >/dev/null && continue ;;
      cmake | ccache) command -v "$package" >/dev/null && continue ;;
    esac
    [[ " $installed" == *" installed $package "* ]] || missing+=("$package")
  done
  ((${#missing[@]})) || return 0
  if ((EUID != 0)); then
    command -v sudo >/dev/null && sudo -v ||
      fail "These packages are missing, and only root may install them: ${missing[*]}"
    as_root=(sudo "${as_root[@]}")
  fi
  echo "Installing: ${missing[*]}"
  "${as_root[@]}" apt-get update -qq -o APT::Update::Error-Mode=any ||
    fail "The package lists could not be fetched. Is there a network?"
  "${as_root[@]}" dpkg --configure -a >/dev/null 2>&1 || true  # what an interrupted installation left
  "${as_root[@]}" apt-get install -y -q --no-install-recommends "${missing[@]}" 2>&1 | steps '^([^E]|.[^:])' ||
    fail "These packages could not be installed: ${missing[*]}"
}

# build PRESET [TARGET...]
build() {
  local folder=build/$1 log=build/$1.log
  { mkdir -p build && : >"$log"; } 2>/dev/null ||
    fail "Nothing can be built, because $PWD/build can't be written. Copy the project to a folder of your own."
  if [[ ! -f $folder/build.ninja ]]; then
    cmake --preset "$1" >"$log" 2>&1 || fail "The build could not be set up. All about it stands in $log: $(first_error "$log")"
  fi
  shift
  cmake --build "$folder" ${1:+--target "$@"} 2>&1 | tee "$log" | steps '^(\[[0-9]+/|ninja: |-- |FAILED: |: && |/)' ||
    fail "The build failed: $(first_error "$log")"
}

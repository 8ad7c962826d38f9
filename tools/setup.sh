# Sourced by play, test and benchmark: installs what is missing and builds. Says in one line what went wrong.

set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages_build=(
  g++ cmake ninja-build pkg-config lld ccache
  libsdl2-dev libepoxy-dev libegl-dev libgles-dev libegl-mesa0 libgl1-mesa-dri libpng-dev libjpeg-dev
  libfreetype-dev libharfbuzz-dev libfribidi-dev
  libcurl4-openssl-dev libboost1.81-dev libssl-dev
  libgrpc++-dev libprotobuf-dev protobuf-compiler protobuf-compiler-grpc
  libsimdjson-dev libyaml-cpp-dev
  fonts-inter fonts-noto-core fonts-wqy-microhei
)
packages_test=(libgtest-dev libgmock-dev nodejs npm)

fail() {
  printf '\n%s\n' "$1" >&2
  exit 1
}

# install_packages NAME...
install_packages() {
  local missing=()
  for package in "$@"; do
    case "$package" in  # what the machine may have from elsewhere
      nodejs) command -v node >/dev/null && continue ;;
      npm) command -v npm >/dev/null && continue ;;
      cmake | ccache) command -v "$package" >/dev/null && continue ;;
    esac
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  ((${#missing[@]})) || return 0
  local root=()
  ((EUID == 0)) || root=(sudo)
  echo "Installing: ${missing[*]}"
  "${root[@]}" apt-get update -qq -o APT::Update::Error-Mode=any || fail "The package lists could not be fetched. Is there a network?"
  DEBIAN_FRONTEND=noninteractive "${root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" \
    >/dev/null || fail "These packages could not be installed: ${missing[*]}"
}

# build PRESET [TARGET...]
build() {
  local preset=$1
  shift
  [[ -f build/$preset/build.ninja ]] || cmake --preset "$preset" >build-configure.log 2>&1 || {
    tail -n 20 build-configure.log >&2
    fail "The build could not be set up. All of it stands in build-configure.log."
  }
  rm -f build-configure.log
  cmake --build "build/$preset" ${1:+--target "$@"} || fail "The build failed. The first error stands above."
}

# Shared by ./play, ./check and ./bench: what is missing is installed, then the wanted targets are built.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
export CCACHE_BASEDIR="$root" CCACHE_NOHASHDIR=1
jobs=${JOBS:-$(nproc)}

# Installs the Debian packages that are not there yet. Costs a few milliseconds when nothing is missing.
install_missing() {
  command -v dpkg-query >/dev/null || return 0
  local wanted missing
  wanted=$(sed -e 's/#.*//' -e '/^ *$/d' "$root/tools/packages.txt")
  missing=$(comm -13 <(dpkg-query -W -f='${db:Status-Abbrev}${Package}\n' 2>/dev/null | sed -n 's/^ii //p' | sort -u) <(sort -u <<<"$wanted"))
  [ -n "$missing" ] || return 0
  echo "Installing: $(echo $missing)" >&2
  local as_root=()
  if [ "$(id -u)" != 0 ]; then as_root=(sudo); fi
  "${as_root[@]}" apt-get update -qq >&2
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >&2
}

# build FOLDER TYPE SANITIZE TARGET... With EXTRAS=OFF as a phone package is built.
build() {
  local folder="$root/build/$1" type=$2 sanitize=$3
  shift 3
  if [ ! -f "$folder/build.ninja" ]; then
    cmake -S "$root" -B "$folder" -G Ninja -DCMAKE_BUILD_TYPE="$type" -DVANTREL_SANITIZE="$sanitize" \
      -DVANTREL_EXTRAS="${EXTRAS:-ON}" -DVANTREL_FUZZ="${FUZZ:-OFF}" >&2 || return 1
  fi
  cmake --build "$folder" -j "$jobs" --target "$@" >&2
}

# Shared by ./play, ./check and ./bench: installs what is missing and builds. To be sourced.
# The working folder becomes `root`, the top of the sources; `caller` is where the player stands.
set -euo pipefail
caller=$PWD
cd "$(dirname "${BASH_SOURCE[0]}")/.."
root=$PWD

say() { printf '%s\n' "$*" >&2; }

# Those of tools/packages.txt, and those that are given.
install_packages() {
    local installed missing
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u)
    missing=$(comm -23 <(printf '%s\n' "$@" | cat - tools/packages.txt | grep . | sort -u) <(printf '%s\n' "$installed"))
    [ -n "$missing" ] || return 0
    local as_root=
    if [ "$(id -u)" != 0 ]; then as_root=sudo; fi
    say "Installing" $missing
    mkdir -p build
    $as_root apt-get update -qq >build/install.log 2>&1 &&
        $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing \
            >>build/install.log 2>&1 || { cat build/install.log >&2; return 1; }
}

# build PRESET TARGET...: quiet, unless it fails.
build() {
    local preset=$1 log
    shift
    mkdir -p build
    log=build/$preset.log
    say "Building ($preset)"
    [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >"$log" 2>&1 || { cat "$log" >&2; return 1; }
    ninja -C "build/$preset" "$@" >"$log" 2>&1 || { grep -v '^\[' "$log" | head -n 200 >&2; return 1; }
}

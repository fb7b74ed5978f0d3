# Sourced by ./run and ./test: installs the packages that are missing and builds.

cd "$(dirname "${BASH_SOURCE[0]}")/.."

fail() {
    printf '%s\n' "$*" >&2
    exit 1
}

install_packages() {
    command -v dpkg-query >/dev/null || fail "Quenvar is set up for Debian; install the packages of packages.txt by hand."
    local wanted missing
    wanted=$(grep -v '^#' packages.txt)
    missing=$(comm -23 <(sort <<<"$wanted" | grep .) \
        <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0
    echo "Installing" $missing
    local root=()
    if [ "$(id -u)" != 0 ]; then
        # Who gave root a password when installing Debian may not use sudo.
        { command -v sudo >/dev/null && sudo true; } ||
            fail "Some packages are missing. Install them as root: apt-get install" $missing
        root=(sudo)
    fi
    "${root[@]}" apt-get update -qq || fail "The package lists could not be fetched; is there a network?"
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null ||
        fail "The packages could not be installed."
}

# build PRESET TARGET
build() {
    # A folder that was moved or copied holds the paths of its old place.
    local home
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2>/dev/null || true)
    [ "$home" -ef . ] || rm -rf "build/$1"
    if [ ! -f "build/$1/build.ninja" ]; then
        echo "The first build takes some minutes."
        cmake --preset "$1" >/dev/null || fail "The build could not be set up."
    fi
    if [ -t 1 ]; then
        cmake --build --preset "$1" --target "$2" || fail "The build failed."
    else
        local output
        output=$(cmake --build --preset "$1" --target "$2" 2>&1) || fail "$output"$'\n'"The build failed."
    fi
}

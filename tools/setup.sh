# Read by ./play and ./check: installs what is missing, then builds. Says what it does while it does it.
# shellcheck shell=bash
set -o pipefail

packages=(clang-19 cmake ninja-build mold ccache pkg-config libc6-dev
          libsdl2-dev libsdl2-ttf-dev libsdl2-mixer-dev libsdl2-image-dev libsqlite3-dev libicu-dev libssl-dev zlib1g-dev
          librsvg2-dev libcairo2-dev libfluidsynth-dev rapidjson-dev libcurl4-openssl-dev libwslay-dev)
test_packages=(libgtest-dev)
sanitizer_packages=(libclang-rt-19-dev llvm-19)

is_installed() { dpkg-query -W -f '${db:Status-Status}\n' "$1" 2>/dev/null | grep -x installed >/dev/null; }

# Of those that exclude each other, the player keeps what he has.
! is_installed libcurl4-gnutls-dev || packages=("${packages[@]/libcurl4-openssl-dev/libcurl4-gnutls-dev}")
! is_installed libjack-jackd2-0 || packages+=(libjack-jackd2-dev)

say() { printf '%s\n' "$*" >&2; }

fail() {
    say "$*"
    exit 1
}

# has PROGRAM: whether it is there, or the system offers a package of that name.
has() { command -v "$1" || apt-cache madison "$1" | grep .; } >/dev/null 2>&1

# The compiler is clang 19 where the system has it, else the system's own. Says what becomes of "-19" in the names of its
# programs and packages: it stays, or goes. CMakeLists.txt asks here, too.
clang_version() { ! has clang-19 || echo -19; }

# look_for PACKAGE...: fills `missing` with those that are not there yet.
look_for() {
    local package
    missing=()
    for package in "${@/-19/$(clang_version)}"; do
        is_installed "$package" || missing+=("$package")
    done
}

# Two that install or build here at once would disturb each other: the later one waits until the other is done.
take_turn() {
    flock -n 9 && return
    say "Another ./play or ./check is at work here: waiting for it ..."
    flock 9 || true # some network drives have no locks
}

# install PACKAGE...: those that are not there yet, from Debian's or Ubuntu's packages.
install() {
    [ "$(id -u)" -ne 0 ] || [ "${SUDO_UID:-0}" -eq 0 ] || [ "$(stat -c %u .)" -ne "$SUDO_UID" ] ||
        fail "Start it without sudo: it asks for the password itself."
    take_turn
    command -v dpkg-query >/dev/null && command -v apt-get >/dev/null ||
        fail "This is neither Debian nor Ubuntu. Install what these packages hold, then build with cmake and ninja: $*"
    local missing
    look_for "$@"
    [ ${#missing[@]} -gt 0 ] || return 0

    say "Installing ${missing[*]} (if the system is updating itself, this waits for it) ..."
    local root=()
    if [ "$(id -u)" -ne 0 ]; then
        root=(sudo)
        command -v sudo >/dev/null && sudo true ||
            fail "Without sudo, root's password installs what is missing: su - -c 'apt-get update; apt-get install ${missing[*]}'"
    fi
    local log end=$((SECONDS + 900))
    log=$(mktemp)
    # Only the update tells a fresh system what it has. Where a source is gone, what is known already has to do. sudo keeps
    # Ctrl+C from this script: what the player has stopped ends with 128 or more.
    until "${root[@]}" apt-get -qq update >"$log" 2>&1; do
        [ $? -lt 128 ] || exit 130
        grep -q /lists/lock "$log" && [ $SECONDS -lt $end ] || break
        sleep 1
    done
    look_for "$@"
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -q -o DPkg::Lock::Timeout=900 install \
        --no-remove --no-install-recommends -y "${missing[@]}" >>"$log" 2>&1 || {
        [ $? -lt 128 ] || exit 130
        cat "$log" >&2
        fail "The packages could not be installed; the lines above say why."
    }
    rm -f "$log"
    has_installed=1
} 9<.
has_installed=

# For a folder that the player can't write, since another user, such as root, has built there.
make_yours() { echo "This makes it yours: sudo chown -R $(id -un): ${PWD@Q}"; }

# fail_build FOLDER TEXT: the text, unless the reason is that the folder can't be written.
fail_build() {
    [ -z "$(find "$1" ! -writable -print -quit 2>&1)" ] ||
        fail "$PWD/$1 can't be written. $(make_yours)"
    fail "$2"
}

# build FOLDER CMAKE_OPTION... -- TARGET...
build() {
    local folder=$1 options=() log
    shift
    while [ "$1" != -- ]; do
        options+=("$1")
        shift
    done
    shift
    log=$(mktemp)
    take_turn
    # Files that came while the clock was ahead would have the build prepared without end. Others would be taken for built:
    # those that came since the last build and are older than it, as from an archive or another computer, and those that
    # were saved between its begin and its end. The log's last line, written then, names the milliseconds between them.
    local mistaken=(-newermt now) last=$folder/.ninja_log
    [ ! -f "$last" ] || {
        touch -r "$last" -d "-$(awk 'END { print $2 / 1000 }' "$last") seconds" "$log"
        mistaken+=(-o ! -newer "$last" \( -newercc "$last" -o -newer "$log" \))
    }
    find . \( -path './.git' -o -path './build*' \) -prune -o -type f \( "${mistaken[@]}" \) -exec touch {} + 2>/dev/null || true
    # A build knows its folder by name: one that was moved or copied with it begins anew. So does one that was made on another
    # release of the system, before an upgrade or on another computer: its libraries may be gone, and the new ones, as old as
    # their packages, would be taken for known. What another revision of the compiler has prepared would be refused. One whose
    # preparation failed would fail again by what it remembers.
    local place release made_on anew=()
    place=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null) || true
    release=$(dpkg-query -W -f '${Package} ${source:Upstream-Version} ' libc6-dev libicu-dev; "clang$(clang_version)" --version | head -n 1) || true
    made_on=$(cat "$folder/made-on" 2>/dev/null) || true
    # The programs of other collections know only their own libraries.
    local PATH=/usr/bin:/bin:$PATH
    if ! { [ "$place" -ef . ] && [ -f "$folder/build.ninja" ] && [ "$made_on" = "$release" ]; }; then
        anew=(--fresh)
        # Who works on the game has chosen how it is compiled.
        ! grep -qs '^QUICK:BOOL=ON' "$folder/CMakeCache.txt" || options+=(-DQUICK=ON)
    fi
    # What is new on the machine may be what the last preparation did without.
    if [ ${#anew[@]} -gt 0 ] || [ -n "$has_installed" ]; then
        say "Preparing the build in $folder ..."
        # Players who write programs may name another compiler there.
        env -u CC -u CXX -u CFLAGS -u CXXFLAGS -u LDFLAGS cmake "${anew[@]}" -S . -B "$folder" -G Ninja "${options[@]}" >"$log" 2>&1 || fail_build "$folder" "$(cat "$log"; echo "The build could not be prepared.")"
    fi
    rm -f "$log"
    [ "$made_on" = "$release" ] || echo "$release" >"$folder/made-on" || true # the disk may be full
    # What ninja says when there is nothing to do is not worth reading.
    ninja -C "$folder" "$@" 2>&1 | {
        said=
        while IFS= read -r line; do
            case "$line" in "ninja: Entering"*|"ninja: no work"*|*"Re-checking globbed"*) continue ;; esac
            [ -n "$said" ] || say "Building (the first time takes some minutes) ..."
            said=1
            say "$line"
        done
    } || fail_build "$folder" "The build failed; the lines above say where."
} 9<.

# Installs packages and builds. Sourced by the commands in the root folder.
# Prints to stderr, and only if there is something to do.

packages=(
    cmake ninja-build ccache g++ pkg-config qt6-base-dev qt6-wayland fonts-dejavu-core libicu-dev libexiv2-dev
    zlib1g-dev libjpeg-dev libpng-dev libtiff-dev libxcb1-dev
)
test_packages=(libgtest-dev libgmock-dev locales)
libraries=(Qt6Widgets icu-uc exiv2 zlib libjpeg libpng libtiff-4 xcb) # As pkg-config knows them

# Whether this user can build here. Others can only run what has been built.
may_build() {
    local folder=${BASH_SOURCE[0]%/*}/../build
    if [[ -e $folder ]]; then
        [[ -w $folder && (! -e $folder/$1 || -w $folder/$1) ]]
    else
        [[ -w ${folder%/*} ]]
    fi
}

# build PRESET [TARGET...]
build() (
    cd "${BASH_SOURCE[0]%/*}/.." || return 1
    local unfit='#$;[]<>|"\'
    if [[ $(pwd -P) == *["$unfit"]* ]]; then
        say "can't build in a folder whose path contains any of $unfit: $(pwd -P)"
        return 1
    fi
    # The lock is next to the build folder, since that may be deleted.
    take_lock "$1" "building" || return 1

    [[ $1 != sanitize ]] || { packages+=("${test_packages[@]}"); libraries+=(gmock); }
    if [[ $(surroundings) != "$(cat build/"$1"/surroundings 2>/dev/null)" ]]; then
        install_packages "${packages[@]}" || return 1
        rm -rf build/"$1" && mkdir build/"$1" || return 1
        surroundings >build/"$1"/surroundings
    fi
    # If ccache can't write to its cache or read its settings, it compiles nothing, so it is switched off.
    CCACHE_RECACHE=1 ccache gcc -fsyntax-only -x c /dev/null &>/dev/null ||
        export CCACHE_DISABLE=1 CCACHE_CONFIGPATH=/dev/null
    if [[ ! -e build/$1/build.ninja ]]; then
        CC=gcc CXX=g++ cmake --preset "$1" >/dev/null ||
            { say "building needs what Debian calls" "${packages[@]}"; return 1; }
    fi
    ninja -C build/"$1" -j "$(compilers_at_once)" "${@:2}" 2>&1 | show_progress
)

# What a build depends on besides the source files. After a change, everything is built anew: CMake would still use the
# old folder, and Ninja compares dates, but the files of a new package may be older than the build.
surroundings() {
    pwd -P
    echo "${packages[@]}"
    type -P cmake ninja ccache
    g++ -dumpfullversion
    for library in "${libraries[@]}"; do pkg-config --modversion "$library"; done
} 2>/dev/null

# One per processor, but no more than one per gigabyte of free memory.
compilers_at_once() {
    awk -v most="$(nproc)" '/^MemAvailable:/ { fit = int($2 / 2^20) + 1; print fit < most ? fit : most }' /proc/meminfo
}

# take_lock NAME WORK: other runs that take the same lock wait until this subshell ends.
take_lock() {
    mkdir -p build && exec 9>build/"$1".lock || return 1
    flock -n 9 || { say "waiting for another run that is $2"; flock 9; }
}

# install_packages PACKAGE...
install_packages() (
    command -v apt-get >/dev/null || return 0
    take_lock packages "installing packages" || return 1
    local missing
    missing=$(comm -23 <(printf '%s\n' "$@" | sort) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort))
    [[ $missing ]] || return 0

    local root=()
    if ((EUID != 0)); then
        command -v sudo >/dev/null || { say "please run as root: apt-get install" $missing; return 1; }
        root=(sudo)
    fi
    say "installing" $missing
    "${root[@]}" bash -c "$install_as_root" "${0##*/}" $missing >&2
)

# Ctrl-C ends the downloads at once. Later it would leave packages half installed, so apt-get then runs in a session of
# its own, which Ctrl-C doesn't reach. The shell that waits for it runs as root, too, because sudo passes Ctrl-C only to
# what it has started.
install_as_root='
    export DEBIAN_FRONTEND=noninteractive
    install=(apt-get install -y -qq --no-install-recommends -o DPkg::Lock::Timeout=600 "$@")
    [[ -t 2 ]] || install+=(-o Dpkg::Use-Pty=0) # Keeps progress bars out of log files
    trap "exit 1" INT
    apt-get update -qq # Another source may be down
    "${install[@]}" --download-only || exit
    trap "stopped=1; echo \"$0: stopping as soon as the packages are installed\"" INT
    setsid "${install[@]}" <&0 &
    while kill -0 $! 2>/dev/null; do wait $!; done
    wait $! && [[ ! $stopped ]]
'

# Shows the progress of a build on one line, and passes on everything that the compiler prints.
show_progress() {
    local line started= erase=
    [[ ! -t 2 ]] || erase=$'\r\033[K'
    while IFS= read -r line; do
        case $line in
            "["*"] Building "* | "["*"] Linking "*)
                [[ $started ]] || say "building"
                started=1
                [[ ! $erase ]] || printf '%s' "$erase${line%%]*}]" >&2
                ;;
            "["* | "-- "* | "ninja: Entering directory"* | "ninja: no work to do.") ;;
            *) printf '%s\n' "$erase$line" >&2 ;;
        esac
    done
    [[ ! $started ]] || printf '%s' "$erase" >&2
}

say() {
    echo "${0##*/}: $*" >&2
}

# What play and test share: the Debian packages that the game needs, and how it is built.

packages=(
    g++ cmake ninja-build pkg-config
    libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev libsdl2-mixer-dev libvorbis-dev
    libbox2d-dev nlohmann-json3-dev libsqlite3-dev libcurl4-openssl-dev
    fonts-comfortaa fonts-droid-fallback
    libgtest-dev libgmock-dev libbenchmark-dev
)

stop() {
    echo "$(basename "$0"): $*" >&2
    exit 1
}

install_missing() {
    type -P dpkg-query apt-get >/dev/null || stop "needs Debian 12 or a system like it, with apt-get"
    local missing=() package
    for package in "${packages[@]}"; do
        [[ $(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
    done
    ((${#missing[@]})) || return 0

    local root=() by_hand
    by_hand=$'\n'"As root, run this once, then start again:"$'\n'"    apt-get update && apt-get install ${missing[*]}"
    if ((EUID)); then
        type -P sudo >/dev/null || stop "some packages are missing.$by_hand"
        root=(sudo)
    fi
    echo "Installing ${missing[*]}"
    mkdir -p build
    {
        "${root[@]}" apt-get update &&
            "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"
    } >build/install.log 2>&1 && return
    local why
    why=$(grep -m1 '^E:' build/install.log) && stop "could not install them: $why; all of it stands in build/install.log"
    stop "could not install them: $(tail -n 1 build/install.log)$by_hand"
}

# Says what is done; on a terminal the same line shows how many of ninja's steps are.
count_steps() {
    local step
    echo -n "$1"
    while read -r step _; do
        [[ ! -t 1 || $step != \[[1-9]*/* ]] || echo -ne "\r$1 $step"
    done
    echo
}

# build KIND TARGET...: KIND is Release for playing and measuring, Check for tests with sanitizers.
build() (
    local kind=$1 folder=build/${1,,} home
    shift
    # Whoever starts twice builds once.
    mkdir -p build
    exec 9>"$folder.lock"
    flock -n 9 || { echo "Waiting for another start that builds"; flock 9; }
    # CMake notes where the game lies, and builds nowhere else: a moved or copied folder begins anew.
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
    [[ $home -ef . ]] || rm -rf "$folder"
    mkdir -p "$folder"
    [[ -f $folder/build.ninja ]] ||
        cmake -S . -B "$folder" -G Ninja -DCMAKE_BUILD_TYPE="$kind" >"$folder/build.log" 2>&1 ||
        stop "could not prepare the build: $(grep -m1 -A1 'CMake Error' "$folder/build.log" | tr '\n' ' ')"
    # By its full name: else ninja only answers that it would look for new files first.
    if [[ $(ninja -C "$folder" -f "$PWD/$folder/build.ninja" -n "$@" 2>&1) == *"no work to do"* ]]; then
        ninja -C "$folder" "$@" >"$folder/build.log" 2>&1 && return
    else
        ninja -C "$folder" "$@" 2>&1 | tee "$folder/build.log" |
            count_steps "Building the $([[ $kind == Check ]] && echo tests || echo game)" && return
    fi
    grep -E -m20 'error|undefined reference' "$folder/build.log" >&2 || tail -n 20 "$folder/build.log" >&2
    stop "does not build; all of it stands in $folder/build.log"
)
